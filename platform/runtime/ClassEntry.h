#pragma once

#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassRecord.h"

#include <span>

// The numbers of the own and of the inherited classes by their names.
struct ClassNumbers {
    NameMap<ClassIndex> own, members;

    NameMap<ClassIndex>& Of(ClassRecord const& record) { return record.isMember ? members : own; }
};

// The classes of one library entry, by number, and the rest of its text.
class ClassEntry {
public:
    // Names keep the numbers they had when the entry was loaded before.
    explicit ClassEntry(ClassNumbers formerNumbers = {});
    ClassEntry(ClassEntry const&);

    static constexpr std::uint16_t NumberOf(ClassIndex index) // leaves out ClassRef::none
    {
        return static_cast<std::uint16_t>(0x8000 + index + (index >= 0x4000));
    }
    static constexpr ClassIndex IndexOf(std::uint16_t number)
    {
        return static_cast<ClassIndex>(number - 0x8000 - (number > ClassRef::none));
    }

    ClassRecord* Find(ClassIndex index) const
    {
        return index < records.size() ? records[index].get() : nullptr;
    }
    ClassIndex FindName(std::string_view) const; // an own class before an inherited one
    ClassIndex FindOwn(std::string_view) const;
    ClassIndex FindMember(std::string_view) const; // inherited ones only
    std::size_t Size() const { return records.size(); }
    bool HoldsDeleted() const;
    bool IsFull() const;

    ClassIndex Add(ClassRecord); // noClass when the entry is full
    void Remove(ClassIndex);
    void Rename(ClassIndex, std::string_view name);
    void MoveInto(ClassIndex, ClassIndex enclosing);

    // An outer class before its inner ones, else as they were added. What lies within a deleted class is left
    // out.
    std::vector<ClassIndex> WritingOrder() const;
    std::span<ClassIndex const> Children(ClassIndex enclosing) const;

    // Compares the inherited classes with those of the ancestor: adds what is new there, and marks what is
    // gone as an orphan. False: nothing has changed there since the last time.
    bool FollowAncestor(EntryId, ClassEntry const*, std::uint32_t revision);

    ClassNumbers StoredNumbers() const; // for the next time the entry is loaded
    void NoteStored(std::size_t text); // the library has all of it as it is here, and this is its mark

    // The main class's global variables or external functions, which are saved by themselves, too.
    std::string_view Declarations(PieceKind) const;
    void NoteStored(PieceKind);
    bool IsKnown(PieceKind kind, std::string_view stored) const // no other program has stored that
    {
        auto const known = storedDeclarations.find(kind);
        return known != storedDeclarations.end() && known->second == MarkOf(stored);
    }
    std::string Text() const;

    ClassIndex main = noClass;
    int levels = 0; // of objects that lie in each other, those of placed user objects among them
    SourceText forward; // with its first and last line
    std::string rest; // what stands behind the last piece
    bool isChanged = false; // pieces were handed over and nobody has read them yet
    std::size_t storedText = 0; // tells apart what was loaded or saved last
    std::size_t readText = 0; // tells the text apart that the last compile has read whole; 0: none
    bool isOutdated = false; // classes have lost or changed their counterpart since their text was read
    std::vector<ClassIndex> counterparts; // of the ancestor's classes

private:
    ClassIndex ChooseIndex(ClassRecord const&);
    std::size_t FindFree() const; // the lowest number that no class has
    std::vector<ClassIndex> InOrder() const;
    void CollectChildren() const;
    void LinkMembers(EntryId, ClassEntry const&);
    void AddNewMembers(EntryId, ClassEntry const&);

    std::vector<std::unique_ptr<ClassRecord>> records;
    mutable std::size_t firstFree = 0; // all numbers below it are taken
    std::vector<ClassIndex> added; // in this order; some are gone or came again
    ClassNumbers numbers, formerNumbers;
    std::unordered_map<ClassIndex, std::string> storedNames; // of classes that were renamed since
    std::map<PieceKind, std::size_t> storedDeclarations; // their marks
    EntryId followed; // the ancestor's entry, and its revision
    std::uint32_t followedRevision = 0;

    // The one added last: thousands may come, and each is asked what it holds.
    ClassIndex emptyClass = noClass;
    // The children of all classes one after the other, and where those of each class begin.
    mutable std::vector<ClassIndex> children;
    mutable std::vector<std::uint32_t> firstChild;
};

#pragma once

#include "platform/runtime/ClassEntry.h"
#include "platform/runtime/TypeReader.h"

class ClassStore;

// Builds the classes of an entry from its source pieces: all of them, or none when there is a fault.
class EntryBuilder {
public:
    EntryBuilder(ClassStore&, ClassEntry&);

    // Takes a library entry's text apart and makes its classes. The text must outlive the builder.
    [[nodiscard]] bool ReadText(std::string_view);
    // Takes the pieces that were handed over.
    [[nodiscard]] bool ReadPieces();

    // Classes of other entries from which these descend. They must be loaded before Build.
    struct Needed {
        std::string_view name;
        std::size_t draft = 0; // that asked for it first
        bool isForMain = false;
    };
    std::vector<Needed> const& NeededClasses() const { return needed; }
    // Only the main class needs its ancestor. What else is read from a text can wait for it.
    bool CanLack(Needed const& wanted) const { return !source.empty() && !wanted.isForMain; }
    bool FailNeeded(Needed const&, std::string reason); // false, always

    // In the order of NeededClasses; none for what is lacking.
    [[nodiscard]] bool Build(std::vector<EntryId> const& neededEntries);

    // After Build, when each piece is whole: all of them as one text would give the same classes.
    bool IsOneText() const;

    std::string const& Reason() const { return reason; }
    int Line() const; // in the text as it is, or would be, saved

private:
    // A type declaration on its way to become a class.
    struct Draft {
        ClassIndex index = noClass;
        std::string_view text, createText;
        std::size_t body = 0; // where the header ends
        TypeHeader header;
        ClassRef ancestor;
        ClassIndex enclosing = noClass;
        bool lacksAncestor = false;
        TypeContent content;
    };

    bool AddSection(Piece const&);
    bool AddType(Piece const&);
    void AddScript(Piece const&, ClassRecord&);
    bool ReadForward(std::string_view);
    void AddForwardOnlyTypes();
    bool AddDraft(ClassIndex, std::string_view text);
    void CollectNeeded();

    bool TryBuild(std::vector<EntryId> const&);
    bool FindAncestors(std::vector<EntryId> const&);
    ClassIndex FindName(std::string_view) const;
    bool FindEnclosing(Draft&);
    ClassIndex AddLostContainer(std::string_view name);
    std::vector<ClassIndex> OuterClasses() const; // in which each class lies
    bool CheckNesting(std::span<ClassIndex const> outer);
    bool CheckLevels(std::span<ClassIndex const> outer);
    bool ReadContent(Draft&);
    void PartOffNonVisual();
    void Commit(Draft&);
    void CommitEvents(ClassRecord&, std::vector<ScriptPrototype>&);

    bool Fail(std::string_view piece, SourceFault const&);
    bool Fail(std::string_view piece, std::string text)
    {
        return Fail(piece, SourceFault { 0, std::move(text) });
    }

    ClassStore& store;
    ClassEntry& entry;
    std::string_view source; // the whole text, when there is one
    std::string_view forwardText;
    std::vector<TypeHeader> forwardTypes;
    ClassIndex current = noClass; // whose declaration was read last
    std::vector<Draft> drafts;
    NameMap<ClassIndex> newNames; // of classes whose declaration gives them another name
    std::vector<Needed> needed;
    NameMap<std::size_t> neededPlaces;
    std::uint32_t piecesRead = 0;
    std::string reason;
    char const* faultPlace = nullptr; // within the text or a piece
};

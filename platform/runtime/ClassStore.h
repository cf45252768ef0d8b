#pragma once

#include "platform/libraries/EntryPlaces.h"
#include "platform/runtime/EntryBuilder.h"
#include "platform/runtime/ScriptIds.h"
#include "platform/runtime/Source.h"

// The classes of all loaded entries. An entry is loaded when somebody asks for one of its classes, and with
// it those that its classes descend from. The calls of Classes.h, Instances.h, Scripts.h and Source.h stand
// on this.
class ClassStore {
public:
    explicit ClassStore(std::vector<std::string> const& libraryList);
    ~ClassStore();

    EntryPlaces entries;

    // Null when the entry is missing or cannot be understood: Failure tells why.
    ClassEntry* Open(EntryId);
    ClassEntry& Fill(EntryId, std::unique_ptr<ClassEntry>); // an entry that exists in memory only
    void FillCopy(EntryId copy, EntryId original); // its classes and scripts have the same numbers
    void Drop(EntryId);
    [[nodiscard]] bool Compile(EntryId);
    [[nodiscard]] bool Save(EntryId, std::string_view library, std::optional<std::string_view> comment);
    SourceFailure const& Failure() const { return failure; }
    void NoteMissing(std::string file); // that was looked for last

    // Other programs store objects, too. What they have changed is read again when somebody asks for it, but
    // for what the `used` entries are built from.
    void ForgetOutdated(std::span<EntryId const> used);

    // Null and none for system classes and for what is gone.
    ClassRecord* Find(ClassRef);
    ClassRef MainClass(EntryId);
    int LevelsOf(EntryId); // of objects that lie in each other
    ClassRef Ancestor(ClassRef);
    ClassRef FirstClass(ClassRef); // the last developer's class on the way up
    TypeCode SystemType(ClassRef);
    bool LacksAncestor(ClassRef); // the class from which it was made, or inherited, is missing
    ClassRef Counterpart(EntryId descendant, ClassRef); // the class there that stands for this one

    std::vector<EntryId> const& Parts(EntryId id) { return At(id).parts; } // its ancestor, and what it holds
    std::vector<EntryId> AllParts(EntryId) const; // itself, and whatever it descends from or holds
    bool IsBuiltFrom(EntryId, EntryId part) const;
    bool HasAllParts(EntryId); // the entries that it is built from can be loaded
    ClassRef AddClass(EntryId, ClassRecord); // none when the entry is full
    void NoteChange(EntryId); // classes came, went or got another name
    // Brings the inherited classes in line with what the ancestor has now. False: there is nothing new.
    bool FollowAncestor(ClassEntry&);

    // The event or function that a class knows by this id: its own, or that of the nearest ancestor.
    struct KnownScript {
        ClassRef owner;
        Script* script = nullptr;
        EventRow const* event = nullptr; // of a system class
        explicit operator bool() const { return script || event; }
    };
    KnownScript FindScript(ClassRef, ScriptId);
    ScriptId MakeScriptId(ClassRef, ScriptPrototype const&, bool isFunction);
    std::uint32_t NextStamp() { return ++scriptStamp; }

private:
    struct Slot {
        std::unique_ptr<ClassEntry> classes;
        ClassNumbers numbers; // of the classes while they are not loaded
        std::vector<EntryId> parts; // entries whose classes these descend from
        std::uint32_t revision = 1;
        std::uint32_t checked = 0; // the store's revision when the ancestors were last looked at
        bool isLoading = false;
        bool lacksParts = false; // some classes lack their ancestor
        bool isCopy = false; // whose parts are looked for where it will be stored
    };
    struct Loading;
    using LoadingLine = std::vector<Loading>;

    Slot& At(EntryId);
    void FollowAncestors(EntryId);
    EntryId AncestorOf(EntryId);
    bool Load(EntryId);
    bool Begin(EntryId, LoadingLine&);
    bool LoadNext(LoadingLine&);
    bool FindNeeded(EntryId, EntryBuilder&, EntryBuilder::Needed const&, EntryId& part);
    EntryId PresentPart(EntryId, std::string_view name);
    bool GoesOnWithoutLast(Loading&);
    bool Build(EntryId, EntryBuilder&, bool isRead);
    bool Finish(Loading&);
    void CollectParts(EntryId);
    void BindScripts(EntryId);
    void AddMissingDeclarations(ClassEntry&);
    bool CheckPieces(EntryId);
    bool CheckText(EntryId, std::string const&);
    bool Fail(EntryId, int line, std::string reason);

    std::vector<std::unique_ptr<Slot>> slots; // by entry number
    ScriptIds scriptIds;
    std::uint32_t revision = 1; // changes with every entry
    std::uint32_t scriptStamp = 0;
    SourceFailure failure;
};

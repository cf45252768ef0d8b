#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/values/Names.h"

#include <set>
#include <unordered_set>

class Connection;

// The names that scripts can use without declaring them, gathered once for a compile. What was looked for in
// vain is remembered too.
class KnownNames {
public:
    using NameSet = std::unordered_set<std::string, NameHash, NameEqual>;

    KnownNames(Runtime&, ClassRef application, Connection* = nullptr); // to the developer's database

    enum class Scope : std::uint8_t { nowhere, object, outerObject, shared, global };
    // What a name stands for, and the type of that as it is declared.
    struct Variable {
        Scope scope = Scope::nowhere;
        std::string_view type;
        EntryId typesFrom {}; // where it is looked for first

        explicit operator bool() const { return scope != Scope::nowhere; }
    };
    Variable FindVariable(ClassRef object, std::string_view name);
    Variable FindMember(ClassRef, std::string_view name); // behind a point
    // Other classes have members that only the running program knows.
    bool KnowsAllMembers(ClassRef);
    ClassRef FindClass(EntryId scope, std::string_view type); // none for a simple type
    bool IsType(EntryId scope, std::string_view name); // also objects of the libraries and of the scope
    bool IsWithin(EntryId scope, std::string_view structure, std::string_view type); // or the same
    std::vector<Argument> ArgumentsOf(ClassRef object, std::string_view event);

    bool IsTable(std::string_view name); // true while no database is open

    std::set<std::string, NameOrder> undeclared; // that texts of this compile use

    bool AreGlobalsKnown() const { return static_cast<bool>(application); }

    Runtime& runtime;

private:
    struct Type {
        std::string name;
        EntryId entry {};
    };
    using Variables = NameMap<Type>;
    struct Object {
        TypeCode type = 0;
        Variables variables; // and objects within it
    };

    Object const& Gather(ClassRef);
    Variables Read(EntryId, VariableScope);
    NameSet const& GatherLibraryClasses(EntryId scope);

    ClassRef const application;
    Connection* const connection;
    std::unordered_map<ClassRef, Object> objects;
    std::unordered_map<EntryId, Variables> shared;
    std::map<std::string, NameSet> libraryClasses; // by a library that is searched beside those of the list
    std::optional<Variables> globals;
    std::optional<NameSet> tables;
    NameMap<ClassRef> classesFound;
};

// A class, or a type of any kind, by the name that a variable's declaration tells.
ClassRef FindTypeClass(Runtime&, EntryId scope, std::string_view type);
// What "this", "parent" and "super" mean in a script of the object; nothing for any other word.
std::optional<ClassRef> FindPronoun(Runtime&, ClassRef object, std::string_view word);

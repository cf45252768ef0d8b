#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/values/Names.h"

#include <unordered_set>

class Connection;

// The names that scripts can use without declaring them, gathered once for a compile. What was looked for in
// vain is remembered too.
class KnownNames {
public:
    using NameSet = std::unordered_set<std::string, NameHash, NameEqual>;

    KnownNames(Runtime&, ClassRef application, Connection* = nullptr); // to the developer's database

    enum class Scope : std::uint8_t { nowhere, object, outerObject, shared, global };
    Scope FindVariable(ClassRef object, std::string_view name);
    bool IsType(EntryId scope, std::string_view name); // also objects of the libraries and of the scope
    bool IsWithin(EntryId scope, std::string_view structure, std::string_view type); // or the same
    std::vector<Argument> ArgumentsOf(ClassRef object, std::string_view event);

    bool IsTable(std::string_view name); // true while no database is open

    bool AreGlobalsKnown() const { return static_cast<bool>(application); }

private:
    struct Object {
        TypeCode type = 0;
        NameSet names; // of variables and objects within it
    };

    Object const& Gather(ClassRef);
    NameSet const& GatherLibraryClasses(EntryId scope);

    Runtime& runtime;
    ClassRef const application;
    Connection* const connection;
    std::unordered_map<ClassRef, Object> objects;
    std::unordered_map<EntryId, NameSet> shared;
    std::unordered_map<EntryId, NameSet> libraryClasses; // also those of the scope's own library
    std::optional<NameSet> globals, tables;
};

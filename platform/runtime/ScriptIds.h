#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/values/Names.h"

struct EventRow;

// The event of a system class or of one of its ancestors.
EventRow const* FindSystemEvent(TypeCode, std::string_view name);
EventRow const* FindSystemEvent(TypeCode, ScriptId);

// What tells a function from others of its name: its argument types.
std::string SignatureOf(ScriptPrototype const&);

// Ids of the developer's events and functions. All descendants of a class share them, so that a script and
// the one that it overrides have the same id.
class ScriptIds {
public:
    static std::string KeyOf(ScriptPrototype const&, bool isFunction);

    ScriptId Find(ClassRef firstClass, std::string_view key) const;
    ScriptId Make(ClassRef firstClass, std::string_view key); // noScript when there are too many
    void Copy(EntryId from, EntryId to); // whose classes have the same numbers
    void Forget(EntryId);

private:
    struct Family {
        NameMap<ScriptId> ids;
        std::size_t count = 0; // of ids ever given
    };
    std::unordered_map<ClassRef, Family> families; // by the first developer's class of the line
};

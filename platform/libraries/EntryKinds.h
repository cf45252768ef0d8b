#pragma once

#include "platform/values/ClassIds.h"

#include <span>
#include <string>
#include <string_view>

// Numbers by which the kinds of objects are known outside of the library. Each way of asking has its own.

namespace ObjectKind { // in requests to painters
enum Code {
    Application = 1000,
    Window = 1002,
    Menu = 1004,
    Gridsheet = 1006,
    Structure = 1008,
    Function = 1018,
    UserObject = 1022,
    Form = 1030,
};
}

namespace PainterKind { // by which a host opens a painter
enum Code {
    Application = 1012,
    Window = 1013,
    Menu = 1014,
    Function = 1015,
    FunctionOfObject = 1019,
    Structure = 1022,
    StructureOfObject = 1023, // the same painter
    UserObject = 1024,
    Form = 1027,
    Gridsheet = 1028,
};
}

namespace PainterType { // by which the shell finds a painter
enum Code {
    Application = 1003,
    Gridsheet = 1006,
    Form = 1010,
    Menu = 1013,
    Function = 1015,
    UserObject = 1036,
    Window = 1037,
    Structure = 1047,
    NonVisualObject = 1048,
};
}

namespace ScriptPainter { // whose scripts a script view shows
enum Code {
    Function = 1015,
    Application = 1040,
    Window = 1041,
    Menu = 1042,
    UserObject = 1043,
    Form = 1044,
};
}

namespace PainterIcon {
enum Code {
    Function = 1018,
    Structure = 6000,
    Form = 6030,
    UserObject = 6031,
    Window = 6032,
    Menu = 6033,
    Application = 6179,
};
}

enum class EntryKind {
    userObject,
    window,
    form,
    menu,
    structure,
    function,
    application,
    proxy,
    gridsheet,
    query,
    pipeline,
    project,
    count,
};

// What tells one kind of library entries from the others, wherever they are stored, listed, opened and
// printed.
struct EntryKindRow {
    EntryKind kind;
    char const* extension; // of the entry, ".srw"
    std::string_view stored; // ".win", another name for the same entry; none: it has no other
    TypeCode type; // from which its classes descend; 0: there is only a text
    char const *name, *plural;
    char const* picture;
    int objectKind = 0, painterKind = 0; // 0: there is no painter for it
    bool canBeCreated = false, canBeInherited = false;
    bool canBePlaced = false; // on a surface, by dragging it there
    bool (*holds)(std::string_view text) = nullptr; // null: all entries with the extension are of this kind
};
extern std::span<EntryKindRow const> const entryKinds; // a name is looked for in their order

EntryKindRow const& RowOf(EntryKind);
EntryKindRow const* FindEntryKind(std::string_view extension); // null: there is none

// The extension of entries that hold such a class. Anything without one of its own is a user object.
std::string_view SourceExtension(TypeCode);

#pragma once

#include "platform/libraries/EntryKinds.h"

#include <map>

// Asks a painter to open an object, or tells which one it holds.
struct PainterOpenRequest {
    enum Action { edit = 0, create = 1, inheritForm = 2, inherit = 6 };

    std::string entry, library; // without extension; path
    int action = edit; // any other number than those above opens nothing
    // The script to show: "line", and "event" (with "control"), "function", "functionproto", "structure" or
    // "view"; "level" when an ancestor's text is meant, 1 for the nearest. The kind of a new user object:
    // "udotype", "cv" when it is missing.
    std::map<std::string, std::string> attached;
    int objectKind = 0;
    int type = 0; // code of the system class from which a new object descends; 0: the usual one of its kind
};

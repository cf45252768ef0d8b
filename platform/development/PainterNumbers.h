#pragma once

// Numbers by which the kinds of painters are known outside of the library. Each way of asking has its own.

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

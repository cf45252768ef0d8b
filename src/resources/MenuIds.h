#pragma once

namespace MenuId {
enum Code {
    TreeMenuItem = 1416, // an item in the tree of a menu
    FunctionFile = 6178, // File menus
    ApplicationFile = 6179,
    FormFile = 6180,
    Control = 6182, // context menus, of what is clicked
    FormObject = 6183,
    Shape = 6184,
    Gridsheet = 6185,
    GridsheetOfForm = 6186,
    GridsheetWithoutScripts = 6187,
    ExternalObject = 6188,
    NonVisualObject = 6189,
    OleCustomControl = 6190,
    OleControl = 6191,
    Tab = 6193,
    TabPage = 6194,
    PaintedObject = 6196,
    UserObjectFile = 6197,
    WindowFile = 6198,
    StructureFile = 6199,
    Script = 6202, // its Paste Special stands in the Edit menu, too
    Structure = 6203,
    StructureList = 6204,
    FunctionList = 6205,
    EventList = 6206,
    EventPrototype = 6208,
    FunctionPrototype = 6210,
    CustomClassFile = 6219,
    Shortcuts = 6252, // commands that have keys only
    MenuFile = 7505,
    ShortcutsAndStyles = 7506,
};
}

// The keys of a painter.
namespace KeysId {
enum Code {
    Function = 6003,
    Application = 6004,
    Form = 6006,
    UserObject = 6007,
    Window = 6008,
    Menu = 6009,
    Structure = 6047,
    Class = 6048,
};
}

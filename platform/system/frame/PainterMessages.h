#pragma once

// What the shell asks and tells a painter window beyond the messages of the window system.
namespace PainterMessage {
enum Code : unsigned {
    PanePressed = 0x403, // to a script view: as WM_LBUTTONDOWN
    UserObjectChosen = 0x406, // lParam: char const*, the user object that the create tool places
    ObjectSaved = 0x409, // wParam: see ObjectChange; Environment::lastObject tells which object
    FindPainter = 0x40D, // wParam: a painter type. Gives the window of the painter of that type
    LayoutStatusPanes = 0x40F, // wParam: width of the status line; the painter calls sysSetStatusPanes
    GetCommandList = 0x41E, // wParam: which one, see CommandList; lParam: std::vector<int>*, filled in
    SetCloseNotify = 0x425, // wParam: the window that wants PainterClosed
    AttachedData = 0x426, // wParam: a companion window, lParam: char const*, its SELECT for the Gridsheet
    PainterClosed = 0x427, // wParam: its frame
    RefreshToolBars = 0x428, // they are new: the painter sets button states and style bar
    DeclarationsChanged = 0x430, // wParam: 1
    ApplicationChanging = 0x433, // gives 1 when something that was typed for the current one is wrong
    OptionsChanged = 0x431, // those of the painters, or the application
    ScriptMayAct = 0x432, // to a painter of functions or a script view. Gives 1
    DescribeObject = 0x437, // lParam: PainterOpenRequest*, filled in. Gives 1
    ActivateObject = 0x438, // lParam: PainterOpenRequest*. Its holder comes forward and gives its frame
    LineMarksChanged = 0x439, // lParam: LineMarkChange*
    SaveBeforeAction = 0x43A, // gives 1 when the shell must not go on
    SaveBeforeOtherAction = 0x43B, // the same
    MayAct = 0x43C, // gives 1: no painter speaks against it
    MayActOtherwise = 0x43D,
    MayClose = 0x447, // gives 1 when it may. lParam: Environment**, filled in
    GetEnvironment = 0x448, // lParam: Environment**, filled in
    KeepUnsaved = 0x449, // lParam: KeptWork*. The desktop has ended
    ShowScript = 0x44A, // lParam: PainterOpenRequest*, for a script of the object that it holds
};
}

namespace ObjectChange {
enum Code { saved = 2, other = 3 };
}

// The lists of GetCommandList, which gives the number of commands: 0 for a list that the painter does not
// have. CommandId::Gap parts groups.
namespace CommandList {
enum Code {
    ToolBar = 0,
    ScriptBar = 1,
    LayoutBar = 2,
    StyleBar = 8,
    All = 16,
    Return = 17, // the one that leads back to the painter from which this one was opened
    StandardCommand = 18, // lParam: a command. Gives the common one for which it stands, or 0
};
}

#pragma once

#include "platform/windows/Controls.h"

// The usual styles of dialogs and of what lies in them.
namespace DialogStyle {
constexpr Style dialog = WS_POPUP | WS_CAPTION | WS_SYSMENU, page = WS_CHILD;
constexpr Style button = WS_TABSTOP | BS_PUSHBUTTON, defaultButton = WS_TABSTOP | BS_DEFPUSHBUTTON;
constexpr Style checkBox = WS_TABSTOP | BS_AUTOCHECKBOX, radioButton = WS_TABSTOP | BS_AUTORADIOBUTTON;
constexpr Style field = WS_TABSTOP | ES_AUTOHSCROLL;
constexpr Style list = WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY;
constexpr Style dropDown = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
}

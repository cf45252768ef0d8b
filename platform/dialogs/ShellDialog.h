#pragma once

#include "platform/windows/Windows.h"

// An object of the shell behind a dialog, from WM_INITDIALOG on.
class ShellDialog {
public:
    ShellDialog(ShellDialog const&) = delete;
    ShellDialog& operator=(ShellDialog const&) = delete;

protected:
    ShellDialog() = default;
    virtual ~ShellDialog() = default;

    // Both are for DialogBoxParam and RunDialog.
    static std::intptr_t Procedure(Window, unsigned message, WPARAM, LPARAM);
    Parameter Self() { return this; }

    virtual std::intptr_t OnMessage(unsigned message, WPARAM, LPARAM) = 0; // 0: not handled

    Window dialog;
};

/*
 * Ties a dialog window to its object: WM_INITDIALOG stores the object's address in DWL_USER before
 * OnMessage runs, and later messages find it there.
 */
#include "platform/dialogs/ShellDialog.h"

std::intptr_t ShellDialog::Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLong(window, DWL_USER, lParam);
        RecordAt<ShellDialog>(lParam)->dialog = window;
    }
    auto* const object = RecordAt<ShellDialog>(GetWindowLong(window, DWL_USER));
    return object ? object->OnMessage(message, wParam, lParam) : 0;
}

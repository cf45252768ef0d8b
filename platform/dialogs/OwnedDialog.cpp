#include "platform/dialogs/OwnedDialog.h"

std::intptr_t RunOwnedDialog(MakeDialog make, Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG && !lParam) // a host forgot the record
        return EndDialog(window, IDCANCEL);
    if (message == WM_INITDIALOG)
        return DialogObjectBase::Procedure(window, message, wParam, Parameter(make(lParam).release()).value);
    std::unique_ptr<DialogObjectBase> const ended(
        message == WM_NCDESTROY ? DialogObjectBase::Of(window) : nullptr);
    return DialogObjectBase::Procedure(window, message, wParam, lParam);
}

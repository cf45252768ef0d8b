#include "foundation/OwnedDialog.h"

#include "KVUDO90.h"

std::intptr_t RunOwnedDialog(MakeDialog make, Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG)
        return KV_DialogBoxProc(window, message, wParam, Parameter(make(lParam).release()).value);
    std::unique_ptr<DialogObjectBase> const ended(
        message == WM_NCDESTROY ? RecordAt<DialogObjectBase>(GetWindowLong(window, GWL_USERDATA)) : nullptr);
    return KV_DialogBoxProc(window, message, wParam, lParam);
}

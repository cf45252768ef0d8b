#pragma once

#include "KVUDO90.h"
#include "platform/dialogs/DialogObjectBase.h"

// The procedure of a dialog that lives as long as its window. It is made from the record in lParam, so that a
// host may run the dialog, too.
template<class Dialog, class Record>
std::intptr_t RunOwnedDialog(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        auto dialog = std::make_unique<Dialog>(*RecordAt<Record>(lParam));
        return KV_DialogBoxProc(
            window, message, wParam, Parameter(static_cast<DialogObjectBase*>(dialog.release())).value);
    }
    std::unique_ptr<DialogObjectBase> const ended(
        message == WM_NCDESTROY ? RecordAt<DialogObjectBase>(GetWindowLong(window, GWL_USERDATA)) : nullptr);
    return KV_DialogBoxProc(window, message, wParam, lParam);
}

#pragma once

#include "foundation/WindowObjectBase.h"
#include "painted/PainterRecord.h"
#include "platform/dialogs/OwnedDialog.h"

// A dialog about what a painter shows. A host may close the painter meanwhile: the dialog keeps its record,
// and only ends.
class PainterDialog : public DialogObjectBase {
protected:
    PainterDialog(PainterRecord& record, DialogOwner owner = {}, int dialogId = 0)
        : DialogObjectBase(owner, dialogId)
        , painter(record)
        , keeper(WindowObjectBase::KeeperOf(record.painterWindow))
    {
    }

    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        return message == WM_COMMAND && !IsWindow(painter.painterWindow)
            ? EndDialog(window, IDCANCEL)
            : DialogObjectBase::DialogProc(message, wParam, lParam);
    }

    PainterRecord& painter;

private:
    Ref<WindowObjectBase> const keeper;
};

// The procedure of a dialog about what a painter shows. A host may run it for any painter and at any time:
// where there is nothing that it could be about, it ends at once.
template<class Dialog>
std::intptr_t RunPainterDialog(
    Window dialog, unsigned message, WPARAM wParam, LPARAM lParam, auto const& hasSubject)
{
    if (message == WM_INITDIALOG) {
        auto* const painter = RecordAt<PainterRecord>(lParam);
        if (!painter || !painter->mainObject || !hasSubject(*painter))
            return EndDialog(dialog, IDCANCEL);
    }
    return RunOwnedDialog<Dialog, PainterRecord>(dialog, message, wParam, lParam);
}

template<class Dialog>
std::intptr_t RunPainterDialog(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<Dialog>(
        dialog, message, wParam, lParam, [](PainterRecord const&) { return true; });
}

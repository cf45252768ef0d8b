#pragma once

#include "foundation/OwnedDialog.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"

// What the dialogs about Gridsheets and forms share.
class GridsheetDialog : public DialogObjectBase {
protected:
    static constexpr int helpButton = 7362;

    GridsheetDialog(PainterRecord& record, int topic)
        : DialogObjectBase({ record.frameWindow, {} })
        , painter(record)
        , helpTopic(topic)
    {
    }

    virtual void Start() = 0;
    virtual void Accept() = 0; // ends the dialog when it can

    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_INITDIALOG) {
            Start();
            return 1;
        }
        if (message != WM_COMMAND)
            return 0;
        if (LOWORD(wParam) == IDCANCEL)
            EndDialog(window, IDCANCEL);
        else if (LOWORD(wParam) == helpButton)
            sysShowHelp(painter.environment, helpTopic);
        else if (LOWORD(wParam) == IDOK)
            Accept();
        else
            OnNotification(LOWORD(wParam), HIWORD(wParam));
        return 1;
    }
    virtual void OnNotification(int, int) { }

    UndoManager* Undo() const { return painter.services.GetService<UndoManager>(); }

    PainterRecord& painter;

private:
    int const helpTopic;
};

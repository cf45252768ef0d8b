#pragma once

#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/OwnedDialog.h"
#include "platform/system/UserMessages.h"

constexpr int helpButton = 7362; // in each of them

// What the dialogs about Gridsheets and forms share.
class GridsheetDialog : public DialogObjectBase {
protected:
    GridsheetDialog(PainterRecord& record, int dialogId, int topic, Window owner = {})
        : DialogObjectBase({ owner, record.frameWindow }, dialogId)
        , painter(record)
        , helpTopic(topic)
    {
    }

    virtual void Start() = 0;
    virtual void Accept() = 0; // ends the dialog when it can

    bool OnInit() override
    {
        Start();
        return true;
    }
    bool OnCommand(int control, int notification) override
    {
        if (control == IDCANCEL)
            EndDialog(window, IDCANCEL);
        else if (control == helpButton)
            sysShowHelp(painter.environment, helpTopic);
        else if (control == IDOK)
            Accept();
        else
            OnNotification(control, notification);
        return true;
    }
    virtual void OnNotification(int, int) { }

    UndoManager* Undo() const { return painter.services.GetService<UndoManager>(); }

    PainterRecord& painter;

private:
    int const helpTopic;
};

/*
 * Gives the dialogs about Gridsheets and forms their common course: OnInit calls Start, and
 * OnCommand handles Cancel and help itself, sends OK to Accept and passes other controls to
 * OnNotification. Derived dialogs fill in these steps.
 */
#pragma once

#include "painted/PainterDialog.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"

constexpr int helpButton = 7362; // in each of them

// What the dialogs about Gridsheets and forms share.
class GridsheetDialog : public PainterDialog {
protected:
    GridsheetDialog(PainterRecord& record, int dialogId, int topic, Window owner = {})
        : PainterDialog(record, { owner, record.frameWindow }, dialogId)
        , helpTopic(topic)
    {
    }

    virtual void Start() = 0;
    // OnCommand does not end the dialog after this, so a plain return keeps it open, for instance
    // when an input is refused.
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

private:
    int const helpTopic;
};

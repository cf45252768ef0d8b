#pragma once

#include "platform/dialogs/PropertyPage.h"
#include "platform/windows/dialogs/Dialogs.h"

// The window in front of which a dialog opens.
struct DialogOwner {
    Window preferred;
    Window fallback; // when there is no preferred one

    Window Get() const { return preferred ? preferred : fallback; }
};

// An object behind a dialog or a property page. Derive from it and override OnInit and OnCommand, or
// DialogProc for other messages. One of them ends the dialog by EndDialog, or by DestroyWindow when it was
// opened without waiting.
class DialogObjectBase {
public:
    explicit DialogObjectBase(DialogOwner = {}, int templateId = 0);
    virtual ~DialogObjectBase();
    DialogObjectBase(DialogObjectBase const&) = delete;
    DialogObjectBase& operator=(DialogObjectBase const&) = delete;

    static DialogObjectBase* Of(Window dialog); // null: it has none

    std::intptr_t DoModal(); // what the dialog ended with; -1 when it could not be shown
    [[nodiscard]] bool DoModeless();
    PropertyPage Page(); // as one page of a property sheet

    // For dialogs and pages that others open. The parameter of WM_INITDIALOG is the object, or its page.
    static std::intptr_t Procedure(Window, unsigned message, WPARAM, LPARAM);
    static std::intptr_t PageProcedure(Window, unsigned message, WPARAM, LPARAM);
    Parameter Self() { return this; }

protected:
    // Call it for what is not handled. 0: nobody has handled it.
    virtual std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM);
    virtual bool OnInit() { return true; } // false: a control has the keyboard already
    virtual bool OnCommand(int /*control*/, int /*notification*/) { return false; } // false: not handled

    Window window; // null until WM_INITDIALOG

private:
    static std::intptr_t PassOn(DialogObjectBase* offered, Window, unsigned message, WPARAM, LPARAM);

    int const templateId;
    DialogOwner const owner;
};

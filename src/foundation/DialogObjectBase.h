#pragma once

#include "platform/dialogs/PropertyPage.h"
#include "platform/windows/dialogs/Dialogs.h"

// The window in front of which a dialog opens.
struct DialogOwner {
    Window preferred;
    Window fallback; // when there is no preferred one

    Window Get() const { return preferred ? preferred : fallback; }
};

// An object behind a dialog or a property page. Derive from it and override DialogProc, which ends the dialog
// by EndDialog, or by DestroyWindow when it was opened without waiting.
class DialogObjectBase {
public:
    explicit DialogObjectBase(DialogOwner, int templateId = 0);
    virtual ~DialogObjectBase();
    DialogObjectBase(DialogObjectBase const&) = delete;
    DialogObjectBase& operator=(DialogObjectBase const&) = delete;

    std::intptr_t DoModal(); // what the dialog ended with; -1 when it could not be shown
    [[nodiscard]] bool DoModeless();
    PropertyPage Page(); // as one page of a property sheet

    std::intptr_t Receive(Window dialog, unsigned message, WPARAM, LPARAM);

protected:
    virtual std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM); // 0: not handled

    Window window; // null until WM_INITDIALOG
    int templateId;

private:
    DialogOwner owner;
};

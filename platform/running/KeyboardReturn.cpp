/*
 * Remembers which window had the keyboard before a button and, once the scripts of a click are
 * done, decides whether the keyboard moves on from there. OnFocus has to run as the focus changes,
 * since OnClicked falls back on what it stored.
 */
#include "platform/running/KeyboardReturn.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/Grid.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogWindow.h"

static bool IsButton(Window window) { return (SendMessage(window, WM_GETDLGCODE) & DLGC_BUTTON) != 0; }

void KeyboardReturn::OnFocus(AttributeBlock const& control, Window focus)
{
    bool const isChoice = std::holds_alternative<CheckBoxExtension>(control.extension);
    // Push buttons are passed over, so former still names what had the focus before them. A check
    // box is stored only when no visible Gridsheet would be lost by it.
    if (IsButton(focus) && (TypedIn() || !isChoice)) // who types in rows goes on there behind a choice
        return;
    former = control.typeCode == SystemType::Gridsheet ? control.window
        : control.typeCode == SystemType::Tab          ? Window {} // there is nothing to go on with
                                                       : focus;
}

Window KeyboardReturn::TypedIn() const
{
    return IsWindowVisible(former) && GetClassName(former) == gridClass ? former : Window {};
}

void KeyboardReturn::OnClicked(AttributeBlock const& clicked, ScriptEvent const& event)
{
    Window const rows = IsWindowVisible(event.gridsheet) ? event.gridsheet : Window {};
    bool const isShown = rows && event.done >= ScriptEvent::shown;
    if (std::holds_alternative<CheckBoxExtension>(clicked.extension)) {
        if (isShown)
            former = rows; // for the next button
        return;
    }
    bool const isPressed = IsButton(GetFocus()), isLeft = isPressed && !IsPressedWithSpace();
    // Added rows count without a pressed button, found rows need one, though Space will do.
    bool const isMeant = event.done == ScriptEvent::added || (isPressed && event.done == ScriptEvent::found);
    if (isShown && (isLeft || isMeant))
        gsGoOn(rows);
    else if (isLeft && GetFocus() == clicked.window && (TypedIn() || rows))
        gsGoOn(IsWindowVisible(former) ? former : rows);
}

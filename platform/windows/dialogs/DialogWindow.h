#pragma once

#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <functional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// A dialog laid out in pixels: what templates and message boxes have in common.
struct DialogControl {
    std::string_view className, text;
    int id;
    Rect place;
    Style style; // WS_CHILD and WS_VISIBLE are added
    Style exStyle = 0;
};
struct DialogLayout {
    std::string_view caption;
    Size client;
    Style style, exStyle = 0;
    std::vector<DialogControl> controls;
    Point corner; // of a child dialog; others stand in the middle of their owner
};

// How a modal dialog ends.
struct ModalEnd {
    bool isOver = false;
    std::intptr_t result = -1;
};

Window OpenDialog(DialogLayout const&, Window owner, DLGPROC, Parameter, ModalEnd* = nullptr);
// Runs the dialog while its owner is disabled. `wait` tells tests which one it is.
std::intptr_t RunDialog(DialogLayout const&, Window owner, DLGPROC, Parameter, ModalWait wait);

// What the dialog class keeps of each window.
struct DialogState {
    ModalEnd* end = nullptr; // none: modeless
    Font font;
    Window focus; // the control that had it last
    Window defaultButton; // as the layout says
    Window shownDefault; // as it looks now
    bool lettersNeedAlt = false; // else they press buttons wherever nothing is typed
    int releasedKey = 0; // while the message is handled that tells of it
    bool isClickedTwice = false; // the last press was the second one of a double click
    std::function<bool(Message const&)> onShortcut; // sees keys before the dialog does; true: it is done
    std::function<bool(int letter)> onLetter; // with Alt, upper case; one that no control has
    std::function<void(Window control)> onFocus; // it has got the keyboard, or gets a key
    std::unordered_map<Window, int> letters; // that lead to a control with Alt, beside those of labels
    std::unordered_set<Window> waysOut; // buttons that lead out of a text that does not fit
    bool isUsed = false; // a key or a button of the mouse has been pressed in it
};
DialogState* FindDialogState(Window); // null for a window that is no dialog, or gone
// What does not fit in a field is mended before somebody goes on to the next control. Behind a message or
// another program he goes on where he was, and who cancels mends nothing.
bool IsLeftForNext(Window field, Window next);

void NoteDefaultButton(Window dialog, Window control); // if it is one
bool UsesLetter(Window dialog, int letter); // Alt and the letter can mean something in it
void CancelDialog(Window); // presses Cancel, even where there is no such button
// What happens now began with Space on a button, which shall do it again the next time.
bool IsPressedWithSpace();
bool IsClickedTwice(); // it began with the second click of a double click
// The button with the focus looks and works as the default one; without one, it is the layout's again.
void FollowFocus(Window dialog);

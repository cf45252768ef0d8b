#pragma once

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ScriptFunctions.h"

// Who has the keyboard in a running window after a question or a button. After a question it is whoever had
// it before: each dialog gives it back when it closes. After a button it is the rows that its scripts have
// shown, added or deleted, else whoever had it before, with the caret where it was, else the first Gridsheet
// that the scripts have used. A button keeps it when it was pressed with Space, unless rows were added or
// searched for, and so do check boxes and radio buttons in any case: whoever uses those keys goes on with
// them. Beside other controls it also keeps it when its scripts have used no Gridsheet. Nothing that is
// hidden gets it.
class KeyboardReturn {
public:
    void OnFocus(AttributeBlock const& control, Window focus); // or a part of it has the focus
    // The scripts of a click, on a menu item, too, are done.
    void OnClicked(AttributeBlock const&, ScriptEvent const&);

    Window TypedIn() const; // the Gridsheet that had it last, if it can be seen

private:
    Window former; // that goes on once a button was pressed
};

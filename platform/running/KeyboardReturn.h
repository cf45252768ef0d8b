#pragma once

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ScriptFunctions.h"

// Who has the keyboard in a running window after a question or a button. After a question it is whoever had
// it before: each dialog gives it back when it closes. After a button it is the first of these that is seen:
// - the rows that its scripts have shown, added or deleted
// - whoever had it before, with the caret where it was
// - the first Gridsheet that the scripts have used
// The button keeps it where none of them is a Gridsheet. It also keeps it after Space, unless rows were added
// or searched for, and check boxes and radio buttons always do: whoever uses those keys goes on with them.
class KeyboardReturn {
public:
    void OnFocus(AttributeBlock const& control, Window focus); // or a part of it has the focus
    // The scripts of a click, on a menu item, too, are done.
    void OnClicked(AttributeBlock const&, ScriptEvent const&);

    Window TypedIn() const; // the Gridsheet that had it last, if it can be seen

private:
    Window former; // that goes on once a button was pressed
};

/*
 * Opens, refreshes and closes the one field that lies over the current cell, and lets the owner
 * take over its text when the keyboard leaves. Show closes the old field before it asks the owner
 * for the next cell. Moving the focus can call back into this class, so Show and Close hold it,
 * and nested calls of Show, OnFieldUsed and OnFieldLeft return at once.
 */
#include "platform/windows/controls/CurrentCell.h"

#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"

static Window DialogAround(Window window)
{
    while (StyleOf(window) & WS_CHILD)
        window = GetParent(window);
    return window;
}

// Behind it lie other dialogs, other painters and the bars.
static Window FrameAround(Window window)
{
    while (StyleOf(window) & WS_CHILD && !(ExStyleOf(window) & WS_EX_MDICHILD))
        window = GetParent(window);
    return window;
}

bool CurrentCell::HasKeyboard() const
{
    Window const focus = GetFocus();
    return focus && (focus == list || IsChild(list, focus));
}

void CurrentCell::Show()
{
    if (isHeld)
        return;
    auto const held = Hold();
    typed.Leave(EditField(field.GetEdit()));
    // The list gets the keyboard before the field closes; as this is held, OnFieldLeft ignores the
    // loss.
    if (field.IsOpen() && HasKeyboard())
        SetFocus(list);
    field.Close();
    if (auto const typing = owner.TypeCurrent(); typing.content) {
        field.Open(typing.place, *typing.content, owner.TextToType(), typing.canChange);
        field.Focus();
        // With the left button down, the click itself decides where the caret goes.
        if (isAway && !IsDown(VK_LBUTTON))
            GoBack();
    } else {
        left = {};
    }
}

bool CurrentCell::Refresh()
{
    if (!field.IsOpen() || field.IsChanged())
        return false;
    auto const text = owner.TextToType();
    if (text == field.Text())
        return false;
    typed.Leave(EditField(field.GetEdit()));
    field.SetText(text);
    return true;
}

void CurrentCell::GoBack() const { typed.GoBack(EditField(field.GetEdit())); }

void CurrentCell::Finish()
{
    field.Select({});
    typed = {};
}

void CurrentCell::TakeBack()
{
    if (field.IsOpen())
        field.TakeBack(owner.TextToType());
}

void CurrentCell::Close()
{
    auto const held = Hold(); // the list itself gets the keyboard now
    typed.Leave(EditField(field.GetEdit()));
    field.Close();
}

void CurrentCell::Leave(Window next)
{
    // A move to a child, such as the field, is no loss. A null window counts as one.
    if (!IsChild(list, next))
        OnFieldLeft();
}

void CurrentCell::GoOn()
{
    // Copied first, since the change of focus may run code that sets `left` anew.
    auto const selected = left;
    SetFocus(list);
    if (field.IsOpen())
        field.Select(selected);
}

bool CurrentCell::OnFieldKey(int key)
{
    isAway = false;
    if (field.GetEdit())
        typed.OnKey(EditField(field.GetEdit()), key, field.IsChanged());
    return owner.OnKey(key);
}

void CurrentCell::OnFieldUsed()
{
    if (isHeld)
        return;
    isAway = false;
    owner.OnTyping();
}

void CurrentCell::OnFieldLeft()
{
    if (isHeld || !owner.TakeOver())
        return;
    left = SelectedText(field.GetEdit());
    bool const isBehind = DialogAround(GetFocus()) != DialogAround(list);
    bool const staysOpen = isBehind && owner.StaysOpenBehindQuestions();
    // FrameAround also stops at an MDI child, so another document in the same main window counts
    // as away, though DialogAround finds the same window for both.
    isAway = !staysOpen && FrameAround(GetFocus()) != FrameAround(list);
    if (!staysOpen)
        Close();
    owner.OnKeyboardLeft();
}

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
    if (field.IsOpen() && HasKeyboard())
        SetFocus(list);
    field.Close();
    if (auto const typing = owner.TypeCurrent(); typing.content) {
        field.Open(typing.place, *typing.content, owner.TextToType(), typing.canChange);
        field.Focus();
        if (away && !IsDown(VK_LBUTTON) && away->text == field.Text())
            field.Select(away->selected);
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
    field.SetText(text);
    return true;
}

void CurrentCell::GoBack()
{
    if (field.GetEdit())
        begun.GoBack(EditField(field.GetEdit()));
}

void CurrentCell::TakeBack()
{
    if (field.IsOpen())
        field.TakeBack(owner.TextToType());
}

void CurrentCell::Close()
{
    auto const held = Hold(); // the list itself gets the keyboard now
    field.Close();
}

void CurrentCell::Leave(Window next)
{
    if (!IsChild(list, next))
        OnFieldLeft();
}

void CurrentCell::GoOn()
{
    auto const selected = left;
    SetFocus(list);
    if (field.IsOpen())
        field.Select(selected);
}

bool CurrentCell::OnFieldKey(int key)
{
    away.reset();
    if (field.GetEdit() && !field.IsChanged())
        begun.OnKey(EditField(field.GetEdit()), key);
    return owner.OnKey(key);
}

void CurrentCell::OnFieldUsed()
{
    if (isHeld)
        return;
    away.reset();
    owner.OnTyping();
}

void CurrentCell::OnFieldLeft()
{
    if (isHeld || !owner.TakeOver())
        return;
    left = SelectedText(field.GetEdit());
    away.reset();
    bool const isBehind = DialogAround(GetFocus()) != DialogAround(list);
    if (!isBehind || !owner.StaysOpenBehindQuestions()) {
        if (FrameAround(GetFocus()) != FrameAround(list))
            away = { .text = field.Text(), .selected = left };
        Close();
    }
    owner.OnKeyboardLeft();
}

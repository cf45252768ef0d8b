/*
 * Wraps one control of a prototype, which may be a text field, a list, a list with typing or a
 * check box, and treats its value as text in each case. Beside the text in the control it keeps
 * the given one; the difference between them is what somebody has entered. SetText changes both,
 * Enter only the control. Focus, menus and the keys that leave a field are passed to the sink,
 * which decides what follows.
 */
#include "script/prototypes/PrototypeField.h"

#include "platform/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>

namespace {

constexpr int listHeight = 200, longestType = 80;

struct FieldClass {
    char const* name;
    Style style, exStyle;
};
// Kind is the index, so the order of the rows must be that of its values.
constexpr FieldClass classes[] = {
    { "Edit", ES_AUTOHSCROLL, WS_EX_CLIENTEDGE },
    { "ComboBox", CBS_DROPDOWNLIST | WS_VSCROLL, 0 },
    { "ComboBox", CBS_DROPDOWN | CBS_AUTOHSCROLL | WS_VSCROLL, 0 },
    { "Button", BS_AUTOCHECKBOX, 0 },
};

}

PrototypeField::PrototypeField(Window pane, FieldSink& told, Kind sort, TextId change, Texts offered)
    : step(change)
    , sink(told)
    , kind(sort)
    , texts(std::move(offered))
{
    auto const& fieldClass = classes[static_cast<std::size_t>(kind)];
    field = CreateWindowEx(fieldClass.exStyle, fieldClass.name, {},
        fieldClass.style | WS_CHILD | WS_VISIBLE | WS_TABSTOP, 0, 0, 0, listHeight, pane);
    if (!field)
        return;
    SetFont(field, GetStockFont(DEFAULT_GUI_FONT));
    if (kind == Kind::typedChoice)
        ComboBox(field).LimitText(longestType);
    // A list without typing can show only what it contains, so it is filled at once. The one with
    // typing waits for the keyboard.
    if (kind == Kind::choice)
        FillList();
    // In a list with typing the keyboard goes to the edit window inside it. That one becomes
    // window, while field remains the whole control.
    if (Window const focused = kind == Kind::typedChoice ? GetWindow(field, GW_CHILD) : field)
        SubclassWindowObject(focused);
}

// Values

std::string PrototypeField::Text() const
{
    if (kind == Kind::mark)
        return CheckBox(field).State() == BST_CHECKED ? markIsSet : "";
    // Spaces alone count as empty.
    return std::string(Trimmed(GetWindowText(field)));
}

void PrototypeField::SetText(std::string_view text)
{
    // Set even if the text already stands there, since it no longer counts as entered from now on.
    given = text;
    // Writing the same text again would move the caret.
    if (kind != Kind::mark && GetWindowText(field) == text)
        return;
    typed.Leave(EditField(EditWindow()));
    Enter(given);
    if (!HasFocus())
        return;
    TakeFocus(); // what is typed next replaces it
    GoBack();
}

void PrototypeField::GoBack() const { typed.GoBack(EditField(EditWindow())); }

void PrototypeField::Enter(std::string const& text)
{
    // A mark knows no text of its own: anything but an empty one checks it.
    if (kind == Kind::mark)
        CheckBox(field).SetState(text.empty() ? BST_UNCHECKED : BST_CHECKED);
    else if (kind == Kind::choice)
        ComboBox(field).SelectOrAdd(text); // it may be stored by somebody who offers more
    else
        SetWindowText(field, text);
}

void PrototypeField::Copy(PrototypeField const& other)
{
    // In this order, because SetText also replaces the text in the control. A field given
    // "integer" in which "long" was typed is copied with both, and IsEntered stays true.
    SetText(other.given);
    Enter(other.Text());
}

void PrototypeField::Accept() { SetText(Text()); }

// SetText assigns to given, so it gets a copy rather than a view into the same string.
void PrototypeField::TakeBack() { SetText(std::string(given)); }

void PrototypeField::Restore()
{
    TakeBack();
    TakeFocus();
}

bool PrototypeField::IsEntered() const { return Text() != given; }

void PrototypeField::FillList()
{
    // Asked for once; a list that has entries is not filled again.
    if (ComboBox const box(field); texts && box.Count() == 0)
        for (auto const& text : texts())
            box.Add(text);
}

// Window

void PrototypeField::Label(std::string const& text) { SetWindowText(field, text); }

void PrototypeField::Limit(std::size_t length) { EditField(field).LimitText(length); }

void PrototypeField::Enable(bool on) { EnableWindow(field, on); }

// A hidden field counts as disabled. Its own style is asked, so it makes no difference whether the
// windows around it are visible.
bool PrototypeField::IsEnabled() const { return IsWindowEnabled(field) && StyleOf(field) & WS_VISIBLE; }

void PrototypeField::Show(bool on) { ShowWindow(field, on ? SW_SHOWNA : SW_HIDE); }

void PrototypeField::Place(Rect place)
{
    bool const hasList = kind == Kind::choice || kind == Kind::typedChoice;
    // For a combo box the height includes the opened list, so the height of the place is not used.
    MoveWindow(field, place.left, place.top, place.Width(), hasList ? listHeight : place.Height());
}

Rect PrototypeField::Place() const { return MapWindowPoints({}, GetParent(field), GetWindowRect(field)); }

void PrototypeField::TakeFocus()
{
    SetFocus(window);
    if (EditWindow())
        EditField(window).SelectAll();
}

bool PrototypeField::HasFocus() const { return GetFocus() == window; }

Window PrototypeField::EditWindow() const
{
    return kind == Kind::text || kind == Kind::typedChoice ? window : Window();
}

LRESULT PrototypeField::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETFOCUS:
        FillList();
        // Compared when the keyboard leaves. This tells a change during this stay, whereas
        // IsEntered compares with the given text.
        found = Text();
        sink.OnFieldFocus();
        break;
    case WM_KILLFOCUS: {
        // The control finishes first, because the sink may fill fields or move the keyboard in its
        // answer.
        LRESULT const result = WindowObjectBase::WindowProc(message, wParam, lParam);
        sink.OnFieldLeft(*this, Text() != found);
        return result;
    }
    case WM_KEYDOWN:
        if (wParam == VK_APPS) {
            sink.OnFieldMenu(BelowText(GetWindowRect(window)));
            return 0;
        }
        // Keys for the pane go no further, so typed does not see them.
        if (TakeKey(static_cast<int>(wParam)))
            return 0;
        if (EditWindow())
            typed.OnKey(EditField(window), static_cast<int>(wParam), IsEntered());
        break;
    case WM_CHAR:
        // Their characters arrive separately after the key. A text field of one line would answer
        // them with a beep.
        if (wParam == '\t' || wParam == '\r' || wParam == VK_ESCAPE)
            return 0;
        break;
    case WM_RBUTTONDOWN:
        SetFocus(window); // the menu is about this field
        return 0;
    case WM_RBUTTONUP:
        sink.OnFieldMenu(GetCursorPos());
        return 0;
    }
    return WindowObjectBase::WindowProc(message, wParam, lParam);
}

// An open list takes the keys that close it.
bool PrototypeField::TakeKey(int key)
{
    bool const isForPane = key == VK_TAB || key == VK_RETURN || key == VK_ESCAPE;
    // False leaves the key to the control.
    if (!isForPane || ComboBox(field).IsListShown())
        return false;
    sink.OnFieldKey(key);
    return true;
}

/*
 * Reads and sets the controls of a dialog by their number: each function finds the control with
 * GetDlgItem and works through its text or a button message.
 */
#include "platform/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <charconv>

std::string GetDlgItemText(Window dialog, int id) { return GetWindowText(GetDlgItem(dialog, id)); }

bool SetDlgItemText(Window dialog, int id, std::string_view text)
{
    return SetWindowText(GetDlgItem(dialog, id), text);
}

// The whole text must be a number: "12" gives 12, while "12a", an empty text or one too large for
// int gives nothing.
std::optional<int> GetDlgItemInt(Window dialog, int id)
{
    std::string const typed = GetDlgItemText(dialog, id);
    auto const text = Trimmed(typed);
    int number = 0;
    auto const [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

bool SetDlgItemInt(Window dialog, int id, int number)
{
    return SetDlgItemText(dialog, id, std::to_string(number));
}

bool CheckDlgButton(Window dialog, int id, int state)
{
    Window const button = GetDlgItem(dialog, id);
    SendMessage(button, BM_SETCHECK, state);
    return bool(button);
}

// Goes through all numbers from first to last, so the others lose their mark. If `checked` lies
// outside, none keeps one and the result is false.
bool CheckRadioButton(Window dialog, int first, int last, int checked)
{
    for (int id = first; id <= last; ++id)
        CheckDlgButton(dialog, id, id == checked ? BST_CHECKED : BST_UNCHECKED);
    return checked >= first && checked <= last;
}

int IsDlgButtonChecked(Window dialog, int id)
{
    return static_cast<int>(SendMessage(GetDlgItem(dialog, id), BM_GETCHECK));
}

#pragma once

#include "platform/windows/Windows.h"

#include <string_view>

enum { IDOK = 1, IDCANCEL = 2, IDABORT = 3, IDRETRY = 4, IDIGNORE = 5, IDYES = 6, IDNO = 7 };

// Templates are found by number (Resources.h). The null window, or -1, when there is none.
[[nodiscard]] Window CreateDialogParam(int id, Window owner, DLGPROC, Parameter);
[[nodiscard]] std::intptr_t DialogBoxParam(int id, Window owner, DLGPROC, Parameter);
bool EndDialog(Window, std::intptr_t result);
bool IsDialogMessage(Window dialog, Message const&); // Tab, arrows, Return, Escape and the keys of labels
Rect MapDialogRect(Rect dialogUnits); // 4 by 8 units are 6 by 13 pixels

std::string GetDlgItemText(Window, int id);
bool SetDlgItemText(Window, int id, std::string_view);
std::optional<int> GetDlgItemInt(Window, int id);
bool SetDlgItemInt(Window, int id, int);
bool CheckDlgButton(Window, int id, int state);
bool CheckRadioButton(Window, int first, int last, int checked);
int IsDlgButtonChecked(Window, int id);
void FocusControl(Window); // selects the text of an edit control, so that typing replaces it
Window GetNextDlgTabItem(Window dialog, Window control, bool previous);
Window GetNextDlgGroupItem(Window dialog, Window control, bool previous);

enum : unsigned {
    MB_OK = 0x00,
    MB_OKCANCEL = 0x01,
    MB_ABORTRETRYIGNORE = 0x02,
    MB_YESNOCANCEL = 0x03,
    MB_YESNO = 0x04,
    MB_RETRYCANCEL = 0x05,
    MB_ICONHAND = 0x10,
    MB_ICONQUESTION = 0x20,
    MB_ICONEXCLAMATION = 0x30,
    MB_ICONASTERISK = 0x40,
    MB_DEFBUTTON2 = 0x100,
    MB_DEFBUTTON3 = 0x200,
};
// `textId` is the one by which tests answer; none for a text without a number. Gives the button's id.
int MessageBox(
    Window owner, std::string_view text, std::string_view caption, unsigned style, TextId textId = {});

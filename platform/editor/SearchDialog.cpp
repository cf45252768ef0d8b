/*
 * Runs the Find, Replace and Go To Line dialogs over an editor. Run blocks until EndDialog;
 * meanwhile the search dialog's DialogProc first copies the fields into the shared SearchText and
 * then carries out the button's command. A search starts at the end of the selection and selects
 * what it finds, so repeated presses walk through the script. The note line tells of a failed
 * search or the number of replacements.
 */
#include "platform/editor/SearchDialog.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"

namespace {

// A label comes right before its edit field, since the label's access key moves the focus to the
// next control that can take it.
constexpr DialogItemResource findItems[] = {
    { "Static", "Fi&nd what:", -1, 7, 9, 46, 8, SS_LEFT },
    { "Edit", "", SearchDialog::findWhat, 56, 7, 160, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "Match &case", SearchDialog::matchCase, 56, 26, 70, 10, DialogStyle::checkBox },
    { "Button", "&Whole words", SearchDialog::wholeWord, 130, 26, 70, 10, DialogStyle::checkBox },
    { "Static", "", SearchDialog::note, 56, 41, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Button", "&Find Next", SearchDialog::findNext, 223, 7, 55, 14, DialogStyle::defaultButton },
    { "Button", "Close", IDCANCEL, 223, 24, 55, 14, DialogStyle::button },
};
constexpr DialogItemResource replaceItems[] = {
    { "Static", "Fi&nd what:", -1, 7, 9, 46, 8, SS_LEFT },
    { "Edit", "", SearchDialog::findWhat, 56, 7, 160, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "Re&place with:", -1, 7, 26, 46, 8, SS_LEFT },
    { "Edit", "", SearchDialog::replaceWith, 56, 24, 160, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "Match &case", SearchDialog::matchCase, 56, 43, 70, 10, DialogStyle::checkBox },
    { "Button", "&Whole words", SearchDialog::wholeWord, 130, 43, 70, 10, DialogStyle::checkBox },
    { "Static", "", SearchDialog::note, 56, 60, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Button", "&Find Next", SearchDialog::findNext, 223, 7, 55, 14, DialogStyle::defaultButton },
    { "Button", "&Replace", SearchDialog::replaceOne, 223, 24, 55, 14, DialogStyle::button },
    { "Button", "Replace &All", SearchDialog::replaceAll, 223, 41, 55, 14, DialogStyle::button },
    { "Button", "Close", IDCANCEL, 223, 58, 55, 14, DialogStyle::button },
};
constexpr DialogItemResource lineItems[] = {
    { "Static", "&Line:", -1, 7, 9, 26, 8, SS_LEFT },
    { "Edit", "", GoToLineDialog::line, 36, 7, 60, 13, DialogStyle::field | ES_NUMBER, WS_EX_CLIENTEDGE },
    { "Button", "&Go To", IDOK, 103, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 103, 24, 50, 14, DialogStyle::button },
};
constexpr DialogResource dialogs[] = {
    { findDialog, "Find", 0, 0, 285, 55, DialogStyle::dialog, findItems },
    { replaceDialog, "Replace", 0, 0, 285, 79, DialogStyle::dialog, replaceItems },
    { goToLineDialog, "Go To Line", 0, 0, 160, 45, DialogStyle::dialog, lineItems },
};

}

ResourceTables const editorResources { .dialogs = dialogs };

void SearchDialog::Run(Kind kind)
{
    static_cast<void>(DialogBoxParam(
        kind == Kind::find ? findDialog : replaceDialog, editor.GetWindow(), Procedure, Self()));
}

std::intptr_t SearchDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG) {
        Start();
        return 1;
    }
    if (message != WM_COMMAND)
        return 0;
    int const command = LOWORD(wParam);
    // Edit fields send notices with a code here, such as EN_CHANGE while Start is still filling
    // them; taking the fields at that moment would overwrite kept values with empty ones. A button
    // click has the code 0.
    if (HIWORD(wParam) != 0)
        return 0;
    // Close comes this way too, so what was typed is kept for the next time.
    TakeFields();
    if (command == findNext)
        FindNext();
    else if (command == replaceOne)
        ReplaceOne();
    else if (command == replaceAll)
        ReplaceAll();
    else if (command == IDCANCEL)
        EndDialog(window, IDCANCEL);
    else
        return 0;
    return 1;
}

// What is selected is most likely what is looked for.
void SearchDialog::Start()
{
    auto const [from, to] = editor.GetSelection();
    auto const selected = editor.GetText().substr(from, to - from);
    // A selection of several lines, or an empty one, leaves the former search text in the field.
    bool const isOneLine = !selected.empty() && selected.find('\n') == std::string::npos;
    SetDlgItemText(window, findWhat, isOneLine ? selected : search.text);
    SetDlgItemText(window, replaceWith, search.replacement);
    CheckDlgButton(window, matchCase, search.matchCase);
    CheckDlgButton(window, wholeWord, search.wholeWord);
}

void SearchDialog::TakeFields()
{
    search.text = GetDlgItemText(window, findWhat);
    // The Find dialog has no such field, and the kept replacement must survive its use.
    if (GetDlgItem(window, replaceWith))
        search.replacement = GetDlgItemText(window, replaceWith);
    search.matchCase = IsDlgButtonChecked(window, matchCase);
    search.wholeWord = IsDlgButtonChecked(window, wholeWord);
}

// The dialog goes out of the way where a short text cannot scroll.
void SearchDialog::Show(TextRange found)
{
    editor.SetSelection(found);
    editor.ShowBeside(GetWindowRect(window));
    auto const line = editor.GetCaretRect(found.to);
    Rect const place = GetWindowRect(window),
               match { editor.GetCaretRect(found.from).left, line.top, line.right, line.bottom };
    if (match.Intersected(place).IsEmpty())
        return;
    // With a line bottom of 700, a dialog 200 high and a screen of 1080, 900 fits and the dialog
    // goes to 700; from 950 it would reach 1150, so it goes above the line.
    bool const hasRoomBelow = line.bottom + place.Height() <= GetWindowRect(GetDesktopWindow()).bottom;
    SetWindowPos(window, {}, place.left, hasRoomBelow ? line.bottom : line.top - place.Height(), 0, 0,
        SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

bool SearchDialog::FindNext()
{
    auto const found = search.FindIn(editor.GetText(), editor.GetSelection().to);
    SetDlgItemText(window, note, found ? "" : "The script has no such text.");
    if (found)
        Show(*found);
    else
        MessageBeep();
    return found.has_value();
}

// The selected text when it is the one, and then the next is shown.
void SearchDialog::ReplaceOne()
{
    auto const selection = editor.GetSelection();
    // The search begins at the selection's own start and must give back exactly that range, so a
    // selection that is no match is left alone and only the next match is shown.
    if (search.FindIn(editor.GetText(), selection.from) == selection)
        editor.Replace(selection, search.replacement);
    FindNext();
}

void SearchDialog::ReplaceAll()
{
    // The whole script is searched, wherever the selection is, and the editor gets the new text in
    // one call.
    auto const [text, count] = search.ReplaceAll(editor.GetText());
    editor.ChangeTo(text);
    SetDlgItemText(window, note, "Replaced: " + std::to_string(count));
}

void GoToLineDialog::Run()
{
    static_cast<void>(DialogBoxParam(goToLineDialog, editor.GetWindow(), Procedure, Self()));
}

std::intptr_t GoToLineDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG) {
        SetDlgItemInt(window, line, static_cast<int>(editor.GetCaretLine().line) + 1);
        EditField(GetDlgItem(window, line)).SelectAll();
        return 1;
    }
    int const command = LOWORD(wParam);
    if (message != WM_COMMAND || (command != IDOK && command != IDCANCEL))
        return 0;
    // A field without a number closes the dialog and moves nothing. The field counts from 1 and
    // the editor from 0: 12 goes to 11, and 0 is raised to 1, the first line.
    if (auto const wanted = GetDlgItemInt(window, line); wanted && command == IDOK)
        editor.GoTo(static_cast<std::size_t>(std::max(*wanted, 1) - 1));
    EndDialog(window, command);
    return 1;
}

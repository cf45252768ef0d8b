/*
 * Decides when completions are offered at the caret and writes the chosen one into the editor.
 * Open is called on request or by the timer that OnTyped starts; it gets its choices from
 * FindChoices and shows a list, or inserts a single choice at once if asked, leaving it selected
 * as a proposal. OnKey offers each key to the proposal, the list and the completed calls before
 * the editor may have it. While isTaking is set, changes of text and caret count as the
 * completer's own and not as typing.
 */
#include "script/completion/Completer.h"

#include "platform/CodePage.h"
#include "platform/compiler/Words.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "script/completion/PasteLists.h"
#include "script/texts/ShownScript.h"
#include "script/texts/StatementFrames.h"

#include <utility>

static constexpr int typingTimer = 1;

Completer::Completer(
    Ref<void> const& view, Window viewWindow, Environment& shell, ShownScript const& script, Editor& where)
    : environment(shell)
    , shown(script)
    , editor(where)
    , calls(script, where)
{
    ReadSettings();
    if (!CreateHeld(view, "KVRevoRarade", 0, viewWindow)) // never seen: it has the timer
        settings.opensByItself = false;
}

void Completer::ReadSettings() { settings.Read(environment); }

void Completer::Open(bool isAsked)
{
    // A Windows timer fires again and again until it is killed, so each opening ends it, including
    // the one that the timer itself has brought about.
    KillTimer(window, typingTimer);
    Close();
    if (isAsked)
        SetFocus(editor.GetWindow()); // the list goes when the editor loses the keyboard
    bool const canOffer = !editor.HasSelection() && !shown.Ancestor() // that one is only read
        && !IsDeclaration(shown.Place().kind);
    auto const line = editor.GetCaretLine();
    auto const caret = editor.GetSelection().to;
    auto choices = canOffer
        ? FindChoices(shown.NamesAt(caret), ListStatementFrames(), line, settings, isAsked)
        : std::vector<CompletionChoice>();
    openedAt = caret;
    // Turns a column of the line into an offset in the text: with the caret at 120 in column 10
    // and the word beginning in column 7, this gives 117.
    wordBegin = caret - (line.column - WordBegin(line));
    isAskedFor = isAsked;
    // A standing proposal is a selection, for which nothing is offered; asking again then brings
    // no refusal.
    if (choices.empty() && isAsked && proposal.added.IsEmpty())
        sysShowRefusal(environment, "There is nothing to offer here.");
    else if (choices.size() == 1 && isAsked)
        Insert(choices.front(), true);
    else
        Show(std::move(choices));
}

void Completer::OpenToPaste(int command)
{
    Close();
    SetFocus(editor.GetWindow());
    // Both offsets are the caret, so the typed word begins empty and letters typed from now on
    // narrow the list.
    wordBegin = openedAt = editor.GetSelection().to;
    isAskedFor = true;
    auto choices = ListNamesToPaste(environment, shown, command);
    if (choices.empty())
        sysShowRefusal(environment, "There is none to be pasted.");
    Show(std::move(choices));
}

void Completer::Show(std::vector<CompletionChoice> choices)
{
    if (choices.empty())
        return;
    list.emplace(editor.GetWindow(), editor.GetCaretRect(wordBegin), std::move(choices), [this] { Take(); });
    // Gives the new list its first selection by the same rules as later typing, and closes it at
    // once if nothing fits.
    OnCaretMoved();
}

void Completer::Take()
{
    auto const* const selected = list ? list->Selected() : nullptr;
    // The choice is copied because Selected points into the list, which Close destroys.
    auto const choice = selected ? std::optional(*selected) : std::nullopt;
    Close();
    if (choice)
        Insert(*choice, false);
}

// What is typed already stays as the developer writes it, in capitals or not. What nobody has chosen by hand
// is selected, so that typing on replaces it.
void Completer::Insert(CompletionChoice const& choice, bool isUnchosen)
{
    isTaking = true;
    auto const selection = editor.GetSelection();
    // The list may have opened some letters ago. If it opened at 102 behind "of", with 2
    // characters to replace, and the caret is now at 104 behind "of_c", the replacement runs from
    // 100 to 104.
    auto const from = std::min(openedAt - choice.replaced, selection.from);
    auto const typed = editor.GetText().substr(from, selection.to - from);
    bool const goesOn = SameName(std::string_view(choice.text).substr(0, typed.size()), typed);
    editor.Replace({ from, selection.to }, goesOn ? typed + choice.text.substr(typed.size()) : choice.text);
    // Whether the typed letters are kept or not, the inserted text is as long as choice.text, so
    // offsets within it hold in the script too.
    TextRange const toFillIn { from + choice.selected.from, from + choice.selected.to };
    if (isUnchosen)
        proposal = { { goesOn ? from + typed.size() : from, from + choice.text.size() }, toFillIn };
    editor.SetSelection(isUnchosen ? proposal.added : toFillIn);
    // Has to follow the replacement: OnTyped clears the awaited sign and would drop a call whose
    // text is only just being written.
    calls.Add({ from, from + choice.text.size() }, toFillIn);
    isTaking = false;
}

// Letters replace what was proposed; whatever cannot belong to a name takes it.
bool Completer::TakeProposal(unsigned message, int key)
{
    if (proposal.added.IsEmpty() || editor.GetSelection() != proposal.added)
        return false;
    // For a character, a sign such as "(" takes the proposal, while a letter is left to overwrite
    // the selection. For a key press it is Tab, Enter or the space bar.
    bool const isTaken = message == WM_CHAR ? key > ' ' && !HasNameCharacters("a" + CharacterOf(key))
                                            : key == VK_TAB || key == VK_RETURN || key == VK_SPACE;
    if (isTaken)
        editor.SetSelection(proposal.toFillIn);
    return isTaken;
}

void Completer::OnTyped(TextChange const& change)
{
    calls.OnTyped(change);
    // Pasted text and replacements do not open the list, only a single added character.
    bool const isTyped = CountCharacters(change.inserted) == 1 && change.removed.empty();
    // Setting a timer that is already running starts it afresh, so the delay counts from the last
    // character typed.
    if (settings.opensByItself && isTyped && !isTaking && !IsOpen())
        SetTimer(window, typingTimer, settings.delay);
}

// The list stays as long as the word does.
void Completer::OnCaretMoved()
{
    if (!isTaking && editor.GetSelection() != proposal.added)
        proposal = {};
    if (!IsOpen() || isTaking)
        return;
    auto const caret = editor.GetSelection().to;
    // Comes before any use of TypedWord, whose length would wrap round with the caret before
    // wordBegin. The second condition closes the list once the whole word is deleted, but spares
    // one that opened where nothing was typed.
    if (caret < wordBegin || (caret == wordBegin && openedAt > wordBegin))
        return Close();
    auto const typed = std::string_view(editor.GetText()).substr(0, caret);
    if (TypedWord().find_first_of("( .") != std::string_view::npos || !list->SelectFirst(typed, openedAt))
        Close();
    else if (!isAskedFor && TypedWord().empty())
        list->SelectNone(); // an arrow key leads to the first
}

std::string_view Completer::TypedWord() const
{
    return std::string_view(editor.GetText()).substr(wordBegin, editor.GetSelection().to - wordBegin);
}

// A list that nobody asked for must not come in the way of somebody who just types on.
bool Completer::TakesByKey(int key) const
{
    auto const* const selected = list->Selected();
    // Whoever asked for the list, or moved the selection by hand, means the selected entry. The
    // list must be open here, as it is used without a check.
    if (isAskedFor || !selected || list->IsChosen())
        return selected;
    std::string_view const label = selected->label;
    auto const name = Trimmed(label.substr(0, label.find('(')));
    // If the name is already typed in full, the key is left to the editor. Otherwise Tab takes the
    // entry, but Enter does so only if the typed word is not a reserved one, so that a line can
    // end with such a word.
    return !SameName(name, TypedWord()) && (key == VK_TAB || FindWord(TypedWord()).word == Word::None);
}

bool Completer::OnKey(unsigned message, int key)
{
    if (message == WM_CHAR) {
        // Windows sends the character of a key after the key press itself. If the press was used
        // here, its character must be swallowed too, or a tab or line break would still reach the
        // text.
        if (std::exchange(isCharTaken, false))
            return true;
        // A "(" typed on a proposal first selects what is to be filled in; that is the selection
        // Pass awaits with this sign, so the bracket is not written twice.
        TakeProposal(message, key);
        return calls.Pass(key);
    }
    // A space takes the proposal but is not used up by it: it goes on to the test for Ctrl and its
    // character may still be written.
    isCharTaken = TakeProposal(message, key) && key != VK_SPACE;
    if (isCharTaken)
        return true;
    if (key == VK_SPACE && IsDown(VK_CONTROL)) {
        Open(true);
        return isCharTaken = true;
    }
    if (!IsOpen())
        return false;
    switch (key) {
    case VK_UP:
    case VK_DOWN:
    case VK_PRIOR:
    case VK_NEXT:
        list->Step(key);
        return true;
    case VK_ESCAPE:
        Close();
        return isCharTaken = true;
    case VK_TAB:
    case VK_RETURN:
        if (!TakesByKey(key)) {
            Close();
            return false;
        }
        Take();
        return isCharTaken = true;
    }
    return false;
}

LRESULT Completer::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_TIMER)
        return HeldWindow::OnMessage(message, wParam, lParam);
    // The keyboard may have gone elsewhere during the delay. Then Open is not called, so the timer
    // has to be stopped here.
    if (GetFocus() == editor.GetWindow())
        Open(false);
    else
        KillTimer(window, typingTimer);
    return 0;
}

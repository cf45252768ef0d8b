/*
 * Implements the EditMask window class: an edit whose typing, deleting, pasting and spinning go
 * through a MaskedTyping. Procedure looks the window up in masks; without a typing there it
 * behaves as a plain edit, otherwise Change works out the next text and Show puts it in. CallEdit
 * goes straight to the Edit procedure, so the messages Show sends are not masked again. When the
 * focus leaves, Finish judges the text, and a refusal is told later through a posted message, with
 * refused marking the window until then.
 */
#include "platform/runtime/controls/EditMaskWindow.h"

#include "platform/CodePage.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/TypedSearch.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <unordered_map>

namespace {

struct Masked {
    std::shared_ptr<MaskedTyping const> typing; // null: as in any edit
    bool autoSkip = false;
    TypedSearch search; // among its choices
    MaskedText last; // after what was typed
    std::string accepted; // or given: only what somebody has typed is refused
    bool tellsRefusals = false;
};
std::unordered_map<Window, Masked> masks;
Window refused; // has been left, and its user has still to be told why that cannot be

constexpr unsigned tellRefusal = WM_USER; // posted: the focus is on its way elsewhere

LRESULT CallEdit(Window window, unsigned message, Parameter wParam = {}, Parameter lParam = {})
{
    static WNDPROC const edit = GetClassInfo("Edit")->procedure;
    return CallWindowProc(
        edit, window, message, static_cast<WPARAM>(wParam.value), static_cast<LPARAM>(lParam.value));
}

bool HasStyle(Window window, Style style) { return GetWindowLong(window, GWL_STYLE) & LRESULT { style }; }

struct Selected {
    MaskedText text; // the caret stands at the beginning of what is selected
    std::size_t end = 0;
};

Selected SelectedIn(Window window)
{
    unsigned begin = 0, end = 0;
    CallEdit(window, EM_GETSEL, &begin, &end);
    auto const& last = masks[window].last;
    MaskedText now { GetWindowText(window), begin, last.hasTypedSigns };
    // What was typed is known in two cases: at the beginning, where it is nothing, and where text
    // and caret are still as Show left them. After a click or an arrow key the caret has moved,
    // and typed stays as it came.
    if (begin == 0)
        now.typed.emplace();
    else if (begin == end && begin == last.caret && now.text == last.text)
        now.typed = last.typed;
    return { now, end };
}

void Show(Window window, MaskedText const& now)
{
    auto& last = masks[window].last;
    // Once set, the flag lasts until SetInputMask makes a new entry, even if now comes without it.
    bool const hasTypedSigns = last.hasTypedSigns || now.hasTypedSigns;
    last = now;
    last.hasTypedSigns = hasTypedSigns;
    // The whole text is selected and replaced in a way the edit can undo; an equal text is left
    // alone and only the caret moves.
    if (now.text != GetWindowText(window)) {
        CallEdit(window, EM_SETSEL, 0, -1);
        CallEdit(window, EM_REPLACESEL, true, now.text.c_str());
    }
    CallEdit(window, EM_SETSEL, now.caret, now.caret);
}

// Works out the text without changing the window. If the mask then takes no character or paste,
// Enter beeps and the selection is still there.
MaskedText WithoutSelected(Window window, Masked const& mask)
{
    auto const [now, end] = SelectedIn(window);
    return mask.typing->Clear(now, end);
}

void Enter(Window window, Masked const& mask, std::optional<MaskedText> const& now)
{
    if (!now)
        return void(MessageBeep());
    Show(window, *now);
    if (mask.autoSkip && mask.typing->IsFilled(*now))
        SendMessage(GetParent(window), WM_NEXTDLGCTL);
}

int Chosen(Window window)
{
    auto const choices = masks[window].typing->Choices();
    auto const text = GetWindowText(window);
    auto const found
        = std::ranges::find_if(choices, [&](CodeEntry const& choice) { return SameText(choice.text, text); });
    return found == choices.end() ? -1 : static_cast<int>(found - choices.begin());
}

void Choose(Window window, std::string_view character)
{
    auto& mask = masks[window];
    auto const choices = mask.typing->Choices();
    auto const count = static_cast<int>(choices.size());
    auto const textOf
        = [&](int row) -> std::string const& { return choices[static_cast<std::size_t>(row)].text; };
    auto const find = [&](int after, std::string_view typed, Match match) {
        // Each choice is tried at most once, beginning behind the current one and ending with it:
        // with 3 choices and after 1 the rows are 2, 0, 1; with after -1 they are 0, 1, 2.
        for (int row = after + 1; row <= after + count; ++row) {
            auto const& text = textOf(row % count);
            if (SameText(match == Match::whole ? text : CutAtCharacter(text, typed.size()), typed))
                return row % count;
        }
        return -1;
    };
    int const found = mask.search.Type(character, Chosen(window), find);
    if (found >= 0)
        Show(window, { textOf(found) });
}

// What does not fit is seen whole where nothing else stands, and can be mended there.
void Paste(Window window, Masked const& mask, std::string_view copied)
{
    auto const pasted = Trimmed(copied, " \t\r\n");
    auto const now = WithoutSelected(window, mask);
    auto next = mask.typing->Paste(now, copied);
    // Text goes in unmasked only if Refusal objects to it, so that Finish can still stop it later.
    // Tabs and line breaks inside it rule that out.
    bool const isSeen = mask.typing->ValueOf(now.text).empty()
        && pasted.find_first_of("\t\r\n") == pasted.npos && !mask.typing->Refusal(pasted).empty();
    if (!next && isSeen)
        next = MaskedText { std::string(pasted), pasted.size() };
    Enter(window, mask, next);
}

// What is selected, or the character on one side of the caret.
void Clear(Window window, Masked const& mask, int side)
{
    // Side 0 comes from cutting and clearing: with nothing selected, the mask is asked to clear an
    // empty range. With a selection the side does not matter; all of it goes.
    auto [now, end] = SelectedIn(window);
    if (now.caret == end && side < 0)
        return Show(window, mask.typing->Back(std::move(now)));
    if (now.caret == end && side > 0)
        return Show(window, mask.typing->Delete(std::move(now)));
    Show(window, mask.typing->Clear(now, end));
}

// False: it has to be mended.
bool Finish(Window window, Masked const& mask)
{
    auto now = SelectedIn(window).text; // the keyboard may come back
    now.text = mask.typing->Finished(now.text);
    if (now.text != GetWindowText(window))
        Show(window, now);
    // Text that is still as the program set it, or as it passed before, is let through even where
    // Refusal objects.
    bool const isAccepted
        = !mask.tellsRefusals || now.text == mask.accepted || mask.typing->Refusal(now.text).empty();
    if (isAccepted) {
        // Callers pass a copy of the entry, so the new value has to be written to the map.
        masks[window].accepted = now.text;
    } else if (!refused) {
        // Only one refusal waits at a time; a second one posts nothing, but its caller still gets
        // false.
        refused = window;
        PostMessage(window, tellRefusal);
    }
    return isAccepted;
}

void TellRefusal(Window window, Masked const& mask)
{
    MessageBox(window, mask.typing->Refusal(GetWindowText(window)), "Korvane", MB_OK | MB_ICONEXCLAMATION);
    // Not before the box is closed: until then refused keeps Finish from posting another one.
    refused = {};
    if (!IsWindowVisible(window)) // it would be mended unseen
        return;
    SetFocus(window);
    CallEdit(window, EM_SETSEL, 0, -1);
}

void Spin(Window window, Masked const& mask, int steps)
{
    Show(window, mask.typing->Spin(SelectedIn(window).text, steps));
}

// Behind it are only places where nothing stands yet: a digit there would leave some before it empty.
void GoToEnd(Window window, Masked const& mask)
{
    auto const end = mask.typing->End(GetWindowText(window));
    CallEdit(window, EM_SETSEL, end, end);
}

bool OnKey(Window window, Masked const& mask, int key)
{
    // Paste and cut are sent as messages to come back through Change. Shift with Delete has to be
    // tested before Delete alone.
    bool const control = IsDown(VK_CONTROL), shift = IsDown(VK_SHIFT);
    if ((key == 'V' && control) || (key == VK_INSERT && shift))
        SendMessage(window, WM_PASTE);
    else if ((key == 'X' && control) || (key == VK_DELETE && shift))
        SendMessage(window, WM_CUT);
    else if (key == VK_DELETE)
        Clear(window, mask, 1);
    else if (key == VK_END && !shift)
        GoToEnd(window, mask);
    else if ((key == VK_UP || key == VK_DOWN) && HasStyle(window, WS_VSCROLL))
        Spin(window, mask, key == VK_UP ? 1 : -1);
    else
        return false;
    return true;
}

// False: as in any edit.
bool Change(Window window, Masked const& mask, unsigned message, WPARAM wParam)
{
    switch (message) {
    case WM_CHAR: {
        auto const typed = static_cast<int>(wParam);
        // With choices, every character goes to the search, even a backspace.
        if (!mask.typing->Choices().empty())
            Choose(window, CharacterOf(typed));
        else if (typed == '\b')
            Clear(window, mask, -1);
        else if (typed >= ' ')
            Enter(window, mask, mask.typing->Type(WithoutSelected(window, mask), CharacterOf(typed)));
        // Codes below a blank, such as 22 from Ctrl+V, change nothing but count as handled, so the
        // edit never sees them.
        return true;
    }
    case WM_KEYDOWN:
        return OnKey(window, mask, static_cast<int>(wParam));
    case WM_CUT:
        CallEdit(window, WM_COPY);
        [[fallthrough]];
    case WM_CLEAR:
        Clear(window, mask, 0);
        return true;
    case WM_PASTE:
        if (OpenClipboard(window)) {
            auto const pasted = GetClipboardData(CF_TEXT).value_or("");
            CloseClipboard();
            Paste(window, mask, pasted.substr(0, pasted.find('\0')));
        }
        return true;
    case WM_VSCROLL: // its bar has arrows only
        if (int const code = LOWORD(wParam); code == SB_LINEUP || code == SB_LINEDOWN)
            Spin(window, mask, code == SB_LINEUP ? 1 : -1);
        return true;
    default:
        return false;
    }
}

LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // With the entry gone, the lookup below finds none and the edit still gets its last message.
    if (message == WM_NCDESTROY) {
        masks.erase(window);
        refused = refused == window ? Window {} : refused;
    }
    auto const found = masks.find(window);
    if (found == masks.end() || !found->second.typing)
        return CallEdit(window, message, wParam, lParam);
    auto const mask = found->second; // the window may go meanwhile
    if (message == WM_SETTEXT || message == EM_CHOOSETEXT) {
        auto const shown = mask.typing->Shown(TextAt(lParam));
        found->second.accepted = shown;
        return CallEdit(window, message, {}, shown.c_str());
    }
    if (message == WM_GETVAINWORD)
        return found->second.search.OnGetVainWord(Chosen(window), wParam, lParam);
    if (message == tellRefusal) {
        TellRefusal(window, mask);
        return 0;
    }
    if (!HasStyle(window, ES_READONLY) && Change(window, mask, message, wParam))
        return 0;
    // The result is not needed: the focus is already leaving, and Finish posts a refusal itself.
    if (message == WM_KILLFOCUS && IsLeftForNext(window, Window(wParam)))
        Finish(window, mask);
    LRESULT const result = CallEdit(window, message, wParam, lParam);
    // Where nothing stands yet, a click anywhere means the beginning.
    if (message == WM_LBUTTONUP && mask.typing->ValueOf(GetWindowText(window)).empty())
        CallEdit(window, EM_SETSEL, 0, 0);
    else if (message == WM_LBUTTONUP
        && SelectedIn(window).text.caret > mask.typing->End(GetWindowText(window)))
        GoToEnd(window, mask);
    return result;
}

ControlClass const editMaskClass { "EditMask", Procedure, CS_DBLCLKS, IDC_IBEAM };

}

void SetInputMask(Window window, InputMask const& mask)
{
    auto& masked = masks[window];
    // Only tellsRefusals outlives a new mask. accepted is empty again, so text already in the
    // window counts as typed until it is set or accepted.
    masked
        = { .typing = TypingUnder(mask), .autoSkip = mask.autoSkip, .tellsRefusals = masked.tellsRefusals };
    if (HasStyle(window, WS_VSCROLL))
        SetScrollInfo(window, SB_VERT, { .min = 0, .max = 2, .position = 1 }); // both arrows work
}

// Can come before SetInputMask: an entry without typing still behaves as a plain edit.
void TellRefusals(Window window) { masks[window].tellsRefusals = true; }

bool AcceptMaskedText()
{
    // False means that the focused edit has just been refused or that some edit still waits for
    // its message. A focus elsewhere, or on an edit that does not tell refusals, is no obstacle.
    auto const typed = masks.find(GetFocus());
    bool const isOwn = typed != masks.end() && typed->second.typing && typed->second.tellsRefusals;
    return (!isOwn || Finish(typed->first, Masked(typed->second))) && !refused;
}

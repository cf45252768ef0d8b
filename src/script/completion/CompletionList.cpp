/*
 * Shows the choices in a small popup at the caret, while the keyboard stays with the editor. The
 * constructor fills, places and shows the list; later its owner moves the selection through Step,
 * SelectFirst and SelectNone and reads it with Selected. isChosen tells a selection made by key or
 * mouse from one that merely follows the typing. Rows of the list box and entries of choices share
 * their index, so neither may be sorted or changed alone.
 */
#include "script/completion/CompletionList.h"

#include "platform/CodePage.h"
#include "platform/drawing/ImageList.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr int mostRows = 10, widestInCharacters = 50;
constexpr Size pictureSize { 16, 16 };
constexpr unsigned chosen = WM_USER; // posted, because the list has still to do with the click

ImageList KindPictures()
{
    static ImageList const pictures = [] {
        auto const list = CreateImageList(pictureSize);
        AddImageStrip(list, GetPackedPicture("NameKinds"));
        return list;
    }();
    return pictures;
}

}

CompletionList::CompletionList(
    Window owner, Rect caret, std::vector<CompletionChoice> offered, Listener listener)
    : HeldWindow({ .className = "KVCompletion",
        .style = WS_POPUP | WS_BORDER,
        .exStyle = WS_EX_TOPMOST | WS_EX_TOOLWINDOW,
        .rect = Rect {},
        .parent = owner })
    , choices(std::move(offered))
    , onChosen(std::move(listener))
{
    Window maker = window; // the list leaves the keyboard where it is
    // LBS_NOTIFY brings the messages about clicks that OnMessage relies on, and
    // LBS_NOINTEGRALHEIGHT keeps the box at the exact size that Arrange gives it.
    list = ListBox(CreateWindowEx(0, "ComboLBox", {},
        WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT, 0, 0, 0, 0, window, {},
        &maker));
    SetFont(list, GetStockFont(DEFAULT_GUI_FONT));
    Fill();
    Arrange(caret);
    list.Select(0);
    // Shows the window without activating it, so that the editor keeps the keyboard.
    ShowWindow(window, SW_SHOWNOACTIVATE);
}

void CompletionList::Fill()
{
    SetRedraw(list, false);
    list.SetPictures(KindPictures());
    for (auto const& choice : choices)
        list.SetPicture(list.Add(choice.label), choice.picture);
    SetRedraw(list, true);
}

void CompletionList::Arrange(Rect caret)
{
    WindowContext context(window);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    // Needs at least one choice, or the end would be dereferenced below; Completer::Show makes no
    // list without any. The label with the most bytes is taken for the widest, which saves
    // measuring them all.
    auto const longest = std::ranges::max_element(
        choices, {}, [](CompletionChoice const& choice) { return choice.label.size(); });
    int const text = std::min(GetTextExtentPoint(context, longest->label).width,
        widestInCharacters * GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).averageWidth);
    int const border = 2 * GetSystemMetrics(SM_CXBORDER);
    int const width = text + pictureSize.width + GetSystemMetrics(SM_CXVSCROLL) + border + 10;

    int const row = list.LineHeight();
    int const wanted = std::min(static_cast<int>(choices.size()), mostRows) * row + border;
    auto const screen = GetWindowRect(GetDesktopWindow());
    int const below = screen.bottom - caret.bottom, above = caret.top - screen.top;
    // The list goes below the caret if it fits there or if there is no more room above.
    bool const isBelow = wanted <= below || below >= above;
    // Rounds down to whole rows: with rows of 16, a border of 2 and 100 pixels below, 98 remain,
    // which is six rows. The next line grants one row even where there is no room.
    int const room = ((isBelow ? below : above) - border) / row * row + border;
    int const height = std::min(wanted, std::max(room, row + border));
    // A list too wide for the space right of the caret moves left, but not beyond the left edge of
    // the screen.
    int const left = std::max(std::min(caret.left, screen.right - width), screen.left);
    MoveWindow(window, left, isBelow ? caret.bottom : caret.top - height, width, height);
    auto const client = GetClientRect(window);
    MoveWindow(list, 0, 0, client.Width(), client.Height());
}

void CompletionList::Step(int key)
{
    isChosen = true;
    // The list box handles the key itself, paging included, although it has no keyboard focus.
    // With nothing selected, any of these keys leads to the first row.
    if (Selected())
        SendMessage(list, WM_KEYDOWN, key);
    else
        list.Select(0);
}

void CompletionList::SelectNone() { list.Select(-1); }

bool CompletionList::SelectFirst(std::string_view text, std::size_t openedAt)
{
    isChosen = false;
    auto const fits = [&](CompletionChoice const& choice) {
        // Each choice is compared from where its own replacement begins: behind "choose c" a
        // statement looks at all 8 characters, a name only at "c". The limit keeps substr from
        // throwing when the text has become shorter than that.
        auto const typed = text.substr(std::min(openedAt - choice.replaced, text.size()));
        return SameName(std::string_view(choice.label).substr(0, typed.size()), typed);
    };
    auto const found = std::ranges::find_if(choices, fits);
    list.Select(found == choices.end() ? -1 : static_cast<int>(found - choices.begin()));
    return found != choices.end();
}

CompletionChoice const* CompletionList::Selected() const
{
    int const selected = list.Selected();
    // The pointer is good only as long as this list lives.
    return selected < 0 ? nullptr : &choices[static_cast<std::size_t>(selected)];
}

LRESULT CompletionList::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_MOUSEACTIVATE)
        return MA_NOACTIVATE; // or the editor would lose the keyboard, and close the list
    // Windows sends this when the user changes the selection, not when LB_SETCURSEL does.
    if (message == WM_COMMAND && HIWORD(wParam) == LBN_SELCHANGE)
        isChosen = true;
    if (message == WM_COMMAND && HIWORD(wParam) == LBN_DBLCLK)
        PostMessage(window, chosen);
    if (message != chosen)
        return HeldWindow::OnMessage(message, wParam, lParam);
    // Called through a copy, because the listener may close the list and so destroy this object,
    // onChosen included. No member may be used after the call.
    auto const tell = onChosen;
    tell();
    return 0;
}

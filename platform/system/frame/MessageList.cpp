/*
 * Filters, orders and counts compiler messages and shows them in a report list with a row for each
 * message. New messages go to a SteadyMessages member, which calls Fill with those to show; the
 * row number is then the index that OnNotify uses to find the chosen message again. Activating a
 * row or pressing Escape in the list goes out through the two callbacks given to the constructor.
 * The column table drives the headers, the cell texts and the widths alike.
 */
#include "platform/system/frame/MessageList.h"

#include "platform/runtime/UntitledNames.h"
#include "platform/system/Settings.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

struct Column {
    char const* title;
    int width;
    std::string (*text)(CompilerMessage const&);
};
// The order here is the order on the screen. The last column takes the width left over, so the
// longest text belongs there.
constexpr Column columns[] = {
    { "Object", 130,
        [](CompilerMessage const& message) {
            return message.object.empty() ? ShownName({}) : message.object;
        } },
    { "Script", 150, [](CompilerMessage const& message) { return message.script; } },
    { "Line", 45,
        [](CompilerMessage const& message) {
            return message.line ? std::to_string(message.line) : std::string();
        } },
    { "Kind", 75, [](CompilerMessage const& message) { return std::string(NameOf(message.kind)); } },
    { "Message", 400, [](CompilerMessage const& message) { return message.text; } },
};

// A number with its word; nothing for 0.
void AddCount(std::string& text, std::ptrdiff_t count, std::string_view word)
{
    // The comma depends on the text so far, so a skipped count leaves no stray one: no errors and
    // 3 warnings give "3 warnings".
    if (count > 0)
        text.append(text.empty() ? "" : ", ")
            .append(std::to_string(count))
            .append(1, ' ')
            .append(word)
            .append(count > 1 ? "s" : "");
}

}

static char const* KeyOf(MessageKind kind) // null: it always shows
{
    // Indexed by the value of MessageKind, so the order must follow the enumeration, and a new
    // kind needs an entry at its own place.
    static constexpr char const* keys[]
        = { nullptr, "CompilerWarnings", "DatabaseWarnings", "InformationMessages", "ObsoleteMessages" };
    return keys[static_cast<std::size_t>(kind)];
}

bool IsWanted(Environment& environment, MessageKind kind)
{
    auto const* const key = KeyOf(kind);
    // The default of 1 shows a kind for which no setting has been stored.
    return !key || sysGetSettingInt(environment, "kv", key, 1) != 0;
}

void SetWanted(Environment& environment, MessageKind kind, bool isWanted)
{
    sysSetSetting(environment, "kv", KeyOf(kind), isWanted ? "1" : "0");
}

std::vector<CompilerMessage> ChooseMessages(Environment& environment, std::vector<CompilerMessage> messages)
{
    std::erase_if(messages, [&](auto const& message) { return !IsWanted(environment, message.kind); });
    // Stable, so both groups keep the order they came in: warning A, error B, warning C, error D
    // becomes B, D, A, C.
    std::ranges::stable_partition(
        messages, [](auto const& message) { return message.kind == MessageKind::error; });
    return messages;
}

std::string CountMessages(std::span<CompilerMessage const> messages)
{
    auto const errors = std::ranges::count(messages, MessageKind::error, &CompilerMessage::kind);
    auto const warnings = std::ranges::count(messages, MessageKind::warning, &CompilerMessage::kind)
        + std::ranges::count(messages, MessageKind::database, &CompilerMessage::kind);
    std::string text;
    AddCount(text, errors, "error");
    AddCount(text, warnings, "warning");
    // The remarks are what remains: 6 messages with 1 error, 2 warnings and 1 database warning
    // give 6 - 1 - 3 = 2. A new kind counts as a remark unless it is added above.
    AddCount(text, std::ssize(messages) - errors - warnings, "remark");
    return text;
}

// The list starts with no size and gets one at the first WM_SIZE. LVS_SHOWSELALWAYS keeps the
// chosen row marked while the keyboard is elsewhere, and the header offers no sorting, which would
// break the match between rows and messages.
MessageList::MessageList(
    Window parent, std::function<void(CompilerMessage const&)> choice, std::function<void()> escape)
    : HeldWindow({ .className = "KorvaneMessages", .style = WS_CHILD | WS_CLIPCHILDREN, .parent = parent })
    , onChoice(std::move(choice))
    , onEscape(std::move(escape))
    , list(CreateWindowEx(WS_EX_CLIENTEDGE, "SysListView32", "",
          WS_CHILD | WS_VISIBLE | WS_TABSTOP | LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS
              | LVS_NOSORTHEADER,
          0, 0, 0, 0, window))
{
    SetFont(list, GetStockFont(DEFAULT_GUI_FONT));
    // Without this style only the first column of the selected row would be highlighted.
    list.SetExtendedStyle(LVS_EX_FULLROWSELECT);
    int place = 0;
    for (auto const& column : columns)
        list.InsertColumn(place++, { .text = column.title, .width = column.width });
}

void MessageList::Fill(std::vector<CompilerMessage> const& shown) const
{
    // Drawing is off while the rows are replaced, so that the list does not flicker through each
    // change; what changed meanwhile must then be invalidated by hand.
    SetRedraw(list, false);
    list.Clear();
    for (int row = 0; row < std::ssize(shown); ++row) {
        list.Insert({ .item = row });
        for (int column = 0; column < std::ssize(columns); ++column)
            list.SetText(row, column, columns[column].text(shown[static_cast<std::size_t>(row)]));
    }
    SetRedraw(list, true);
    InvalidateRect(list);
}

LRESULT MessageList::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Hears each message before it is handled, including those for which the switch returns early.
    messages.Hear(window, message, wParam);
    switch (message) {
    case WM_SIZE:
        MoveWindow(list, 0, 0, GetClientRect(window).Width(), GetClientRect(window).Height());
        GiveRestToMessages();
        return 0;
    case WM_SETFOCUS:
        // The window itself shows nothing to type in, so the keyboard goes on to the list.
        SetFocus(list);
        return 0;
    case WM_NOTIFY:
        return OnNotify(*RecordAt<NotifyHeader>(lParam), lParam);
    default:
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
}

LRESULT MessageList::OnNotify(NotifyHeader const& header, LPARAM lParam)
{
    // The larger records begin with the header, so the same lParam may be read as one of them, but
    // not before the code has told which.
    if (header.code == LVN_KEYDOWN && RecordAt<KeyNotify>(lParam)->key == VK_ESCAPE)
        onEscape();
    if (header.code != LVN_ITEMACTIVATE)
        return 0;
    // An item of -1, which means no row, turns into the largest size_t and fails the comparison
    // with the count.
    auto const row = static_cast<std::size_t>(RecordAt<ListViewNotify>(lParam)->item);
    if (row < messages.Count())
        onChoice(messages.At(row));
    return 0;
}

void MessageList::GiveRestToMessages() const
{
    // Reads the present widths, so columns the user has dragged count too. With the initial ones,
    // which sum to 400 without the last, a list 1000 wide gives it 600; one 700 wide would leave
    // 300, so it keeps its 400.
    int rest = GetClientRect(list).Width();
    int const last = static_cast<int>(std::ssize(columns)) - 1;
    for (int column = 0; column < last; ++column)
        rest -= list.ColumnWidth(column);
    list.SetColumnWidth(last, std::max(rest, columns[last].width));
}

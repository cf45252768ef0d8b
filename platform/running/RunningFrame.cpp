/*
 * Turns the attributes of a window and the items of its menu into a status line and tool bars
 * along the edges. The constructor builds the bars once and Arrange puts them in place, which has
 * to be repeated after a change of size. Explain and HintOf turn a menu item into text for the
 * status line and the tool tip. The window's attributes and the menu are held by reference, so
 * both have to outlive this object.
 */
#include "platform/running/RunningFrame.h"

#include "platform/drawing/Labels.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <map>

namespace {

constexpr int withStatusLine = 5, atBottom = 3; // as "WindowType" and "ToolbarAlignment" have them
constexpr char noHelp[] = "Ready";

}

// Tool bars float, and stand at the sides, in the finished application only.
RunningFrame::RunningFrame(AttributeBlock const& shown, RunningMenu const& shownMenu)
    : window(shown)
    , menu(shownMenu)
    , commands(menu.GetMenu(), ButtonState::normal)
{
    auto const& look = window.As<WindowExtension>();
    if (look.windowType == withStatusLine)
        line.emplace(window.window, [] {}).Tell(this, { StatusKind::ready, noHelp });

    // An ordered map, so the bars are created and stacked by rising number. A number out of range
    // goes to the nearest bar: 0 becomes 1.
    std::map<int, std::vector<std::pair<int, MenuItemExtension const*>>> buttons; // by their bars
    for (auto const& [command, item] : menu.Commands())
        if (auto const& extension = item->As<MenuItemExtension>();
            look.toolbarVisible && extension.toolbarVisible && !extension.toolbarPicture.empty())
            buttons[std::clamp(extension.toolbarBar, 1, lastToolBar)].emplace_back(command, &extension);
    for (auto& [number, inBar] : buttons) {
        // Stable, so buttons with equal order numbers stay in the order of the menu's commands.
        std::ranges::stable_sort(inBar, {}, [](auto const& button) { return button.second->toolbarOrder; });
        std::vector<BarCommand> listed;
        for (auto const& [command, extension] : inBar) {
            if (extension->toolbarSpace > 0)
                listed.push_back(CommandBar::separator);
            listed.push_back({ command });
        }
        auto& bar = bars.emplace_back(std::make_unique<CommandBar>(window.window));
        bar->SetCommands(commands, std::move(listed));
        for (auto const& [command, extension] : inBar) {
            auto const pixels = PixelsOf(vmFindPicture(*window.runtime, extension->toolbarPicture));
            bar->SetPicture(command, pixels ? *pixels : PixelBuffer());
        }
    }
    Arrange();
}

// Controls lie over the bars, or the developer would not see them.
void RunningFrame::Arrange()
{
    // Each bar takes its strip off what is left of the room. In an area 600 high, a status line of
    // 20 gets 580 to 600, and a bar at the bottom then ends at 580.
    Rect room = GetClientRect(window.window);
    auto const place = [&](Window bar, int height, bool isBottom) {
        int const top = isBottom ? room.bottom - height : room.top;
        SetWindowPos(bar, HWND_BOTTOM, room.left, top, room.Width(), height, SWP_NOACTIVATE);
        (isBottom ? room.bottom : room.top) += isBottom ? -height : height;
    };
    if (line)
        place(line->GetHandle(), StatusLine::Height(), true);
    for (auto const& bar : bars)
        place(
            bar->GetHandle(), CommandBar::height, window.As<WindowExtension>().toolbarAlignment == atBottom);
}

void RunningFrame::Explain(AttributeBlock const* item)
{
    if (line)
        line->Tell(this, { StatusKind::hint, item ? item->As<MenuItemExtension>().microHelp : "" });
}

// The text of a button and its hint are parted by a comma. Without them the menu item names it.
std::string RunningFrame::HintOf(Window pointed) const
{
    auto const bar = std::ranges::find(bars, pointed, [](auto const& each) { return each->GetHandle(); });
    auto const command
        = bar == bars.end() ? std::nullopt : (*bar)->CommandAt(ScreenToClient(pointed, GetCursorPos()));
    auto const* const item = command ? menu.ItemOf(*command) : nullptr;
    if (!item)
        return {};
    std::string const& text = item->As<MenuItemExtension>().toolbarText;
    // Without a comma npos + 1 is 0, and the whole text is the hint. "Save, Store the rows" gives
    // "Store the rows"; "Save," leaves nothing and falls back on the menu item.
    auto const hint = text.find_first_not_of(' ', text.find(',') + 1);
    return hint == text.npos ? Label(MenuShortcut::LabelOf(item->text)).text : text.substr(hint);
}

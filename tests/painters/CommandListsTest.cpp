/*
 * Holds the tables of commands, pictures and keys against each other and against a running
 * painter. The first three tests only read the tables: buttons need hints and pictures, pictures
 * must load, and keys may not clash. The last one opens a painter with the menus and accelerators
 * of each kind, walks through its menu and compares the messages that an item sends with those
 * that its key sends. RecordingPainter collects these messages in seen, which is emptied before
 * each act.
 */
#include "platform/development/CommandLists.h"

#include "painted/PaintedKind.h"
#include "painters/PaintedKinds.h"
#include "platform/system/ShellResources.h"
#include "platform/windows/menus/MenuEntries.h"
#include "resources/PainterResources.h"
#include "tests/system/RecordingPainter.h"

#include <set>

// Lists name commands, and the rest stands in the row of each: whoever forgets it there hears it here.
TEST(CommandLists, EveryButtonHasAPictureAndAHint)
{
    // These need a hint like the others, but are not asked for a picture.
    std::set<int> const boxes { CommandId::StyleText, CommandId::StyleFont, CommandId::StyleFontSize };
    for (auto const* const kind : paintedKinds)
        for (auto const& bar : { kind->bars.tools, kind->bars.scripts, kind->bars.layout, kind->bars.style })
            for (int const listed : bar) {
                // Return only marks a place in the bar. The last of the kind's return commands is
                // looked up for it, so a kind that lists Return must have at least one.
                int const command
                    = listed == CommandId::Return ? kind->returnCommands.back().command : listed;
                // A picture may come from the row of the standard command, but the hint must stand
                // in the command's own row.
                auto const row = RowOfCommand(command), common = RowOfCommand(kind->StandardCommand(command));
                auto const picture = row.picture.empty() ? common.picture : row.picture;
                if (command == CommandId::Gap)
                    continue;
                EXPECT_NE(row.hint, "") << command;
                if (!boxes.contains(command))
                    EXPECT_NE(PictureOf({ 0, picture }).GetSize(), Size {}) << command;
            }
}

TEST(CommandLists, PicturesExist)
{
    for (CommandRow const& row : commandRows)
        if (!row.picture.empty())
            EXPECT_NE(PictureOf({ 0, row.picture }).GetSize(), Size {}) << row.picture;
}

// Groups that are joined may both want a key, and only the first would get it.
TEST(CommandLists, AKeyMeansOneThingInEachPainter)
{
    auto const& common = shellResources.accelerators.front();
    for (auto const& table : painterAccelerators) {
        // Made anew for each table, so two painters may use one key differently. A second emplace
        // of the same modifiers and key gives false, which is the clash.
        std::set<std::pair<unsigned, int>> keys;
        for (auto const& list : { table.keys, common.keys })
            for (auto const& [modifiers, key, command] : list)
                EXPECT_TRUE(keys.emplace(modifiers, key).second)
                    << "keys " << table.id << ", command " << command;
    }
}

namespace {

// "Ctrl+Shift+G", as menus name keys.
void Press(Bench& bench, std::string_view keys)
{
    // Each prefix is tried once and in this order: Ctrl+Shift+G leaves G with control and shift
    // held, while Shift+Ctrl+G would leave Ctrl+G and fail below.
    unsigned held = 0;
    for (auto const& [name, modifier] : { std::pair("Ctrl+", Bench::control), std::pair("Alt+", Bench::alt),
             std::pair("Shift+", Bench::shift) })
        if (keys.starts_with(name)) {
            held |= modifier;
            keys.remove_prefix(std::string_view(name).size());
        }
    constexpr std::pair<std::string_view, int> named[]
        = { { "Del", VK_DELETE }, { "Esc", VK_ESCAPE }, { "F1", VK_F1 } };
    auto const* const found = std::ranges::find(named, keys, &std::pair<std::string_view, int>::first);
    // What is neither named above nor a single character fails here, so a new key name in a menu
    // needs a row in the table.
    EXPECT_TRUE(found != std::end(named) || keys.size() == 1) << keys;
    bench.Key(found == std::end(named) ? keys.front() : found->second, held);
}

}

TEST_F(PainterTest, AKeyInAMenuDoesWhatItsItemDoes)
{
    for (auto const* const kind : paintedKinds) {
        RecordingPainter painter(environment);
        painter.record.menu = kind->frame.menu;
        painter.record.shortcutMenu = kind->frame.shortcutMenu;
        painter.record.accelerators = kind->frame.accelerators;
        ASSERT_TRUE(painter.Open());
        auto const heard = [&](auto const& act) {
            painter.seen.clear();
            act();
            std::vector<std::pair<unsigned, WPARAM>> orders;
            for (auto const& [message, wParam, lParam] : painter.seen)
                if (message == WM_COMMAND || message == WM_NOTIFY) // as styles of texts come
                    orders.emplace_back(message, wParam);
            return orders;
        };
        // A std::function, because the lambda calls itself for submenus.
        std::function<void(Menu)> const pressAll = [&](Menu menu) {
            for (auto const& item : std::vector(ItemsOf(menu))) { // some are made anew before they show
                auto const tab = item.text.find('\t');
                if (item.popup)
                    pressAll(item.popup);
                bool const isOfWindows = item.id == CommandId::ShellExit || item.id >= SC_SIZE;
                if (item.popup || tab == item.text.npos || isOfWindows)
                    continue;
                // An accelerator whose menu item is disabled sends no WM_COMMAND, so the item is
                // enabled before both ways are tried.
                EnableMenuItem(painter.GetMenu(), item.id, MF_ENABLED);
                auto const chosen = heard([&] { bench.Choose(item.id); });
                EXPECT_FALSE(chosen.empty());
                // The part after the tab is the key, as in Ctrl+A. Both ways must give the same
                // messages in the same order.
                EXPECT_EQ(heard([&] { Press(bench, std::string_view(item.text).substr(tab + 1)); }), chosen)
                    << kind->Entry().name << ": " << item.text;
            }
        };
        pressAll(painter.GetMenu());
        // Without a tab in its text an item is passed over, so a menu with no keys would pass
        // unchecked. This shows that there is at least one.
        EXPECT_EQ(
            GetMenuString(painter.GetMenu(), CommandId::EditSelectAll, MF_BYCOMMAND), "Select &All\tCtrl+A");
    }
}

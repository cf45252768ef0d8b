#include "platform/development/CommandLists.h"
#include "painted/PaintedKind.h"
#include "painters/PaintedKinds.h"
#include "resources/PainterResources.h"

#include <gtest/gtest.h>

#include <set>

// Lists name commands, and the rest stands in the row of each: whoever forgets it there hears it here.
TEST(CommandLists, EveryButtonHasAPictureAndAHint)
{
    std::set<int> const boxes { CommandId::StyleText, CommandId::StyleFont, CommandId::StyleFontSize };
    for (auto const* const kind : paintedKinds)
        for (auto const& bar : { kind->bars.tools, kind->bars.scripts, kind->bars.layout, kind->bars.style })
            for (int const listed : bar) {
                int const command
                    = listed == CommandId::Return ? kind->returnCommands.back().command : listed;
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
    for (auto const& table : painterAccelerators) {
        std::set<std::pair<unsigned, int>> keys;
        for (auto const& [modifiers, key, command] : table.keys)
            EXPECT_TRUE(keys.emplace(modifiers, key).second)
                << "keys " << table.id << ", command " << command;
    }
}

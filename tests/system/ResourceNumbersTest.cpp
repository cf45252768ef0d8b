/*
 * Checks the resource tables and command pictures that are built into the program. Numbers must
 * not repeat among the tables, each text number declared in a header needs exactly one text, and
 * each picture must fit its tool button. The header is read as source text, so a new constant is
 * covered without a change here if its line keeps the usual form.
 */
#include "platform/development/CommandTable.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/editor/SearchDialog.h"
#include "platform/system/ShellResources.h"
#include "platform/system/ValuePages.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "resources/PainterResources.h"
#include "tests/SourceFolder.h"

#include <gtest/gtest.h>

#include <fstream>
#include <regex>
#include <set>

// Of two with one number, only the one added last would ever be shown.
TEST(ResourceNumbers, AreInUseOnce)
{
    ResourceTables const* const tables[] = { &shellResources, &libraryDialogs, &databaseDialogs,
        &editorResources, &valuePages, &painterResources };
    // kind points to a member of ResourceTables, so that one lambda walks the same field of each
    // table. The set is new for each call: a dialog and a menu may share a number, two dialogs may
    // not.
    auto const check = [&](auto kind, char const* name) {
        std::set<int> seen;
        for (auto const* const each : tables)
            for (auto const& resource : each->*kind)
                EXPECT_TRUE(seen.insert(resource.id).second) << name << ' ' << resource.id;
    };
    check(&ResourceTables::texts, "text");
    check(&ResourceTables::dialogs, "dialog");
    check(&ResourceTables::menus, "menu");
    check(&ResourceTables::accelerators, "keys");
}

// What is missing would be shown as nothing.
TEST(ResourceNumbers, HaveTheirWords)
{
    std::ifstream header(sourceFolder + "/src/resources/TextIds.h");
    // Matches a line such as "    Name = 1234, // words". It needs a leading blank and a comma
    // right after the number; other lines are passed over.
    std::regex const declaration(R"( +(\w+) = (\d+),.*)");
    std::smatch parts;
    int found = 0;
    for (std::string line; std::getline(header, line);) {
        if (!std::regex_match(line, parts, declaration))
            continue;
        ++found;
        int const number = std::stoi(parts[2]);
        EXPECT_EQ(std::ranges::count(painterResources.texts, number, &TextResource::id), 1) << parts[1];
    }
    // With a wrong path or a pattern that no longer fits, the loop would check nothing and the
    // test would pass.
    EXPECT_GT(found, 400);
}

TEST(PicturesOfCommands, FitTheirButtons)
{
    constexpr int edges = 4;
    for (auto const& command : commandRows) {
        auto const size = GetPackedPicture(command.picture).GetSize();
        EXPECT_LE(size.width, toolButtonSize.width - edges) << command.picture;
        EXPECT_LE(size.height, toolButtonSize.height - edges) << command.picture;
        // A size of 0 by 0 passes both checks above, so it is allowed only where the command names
        // no picture.
        EXPECT_EQ(size == Size {}, command.picture.empty()) << command.picture;
    }
}

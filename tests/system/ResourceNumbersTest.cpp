#include "platform/development/CommandTable.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/editor/SearchDialog.h"
#include "platform/system/ShellResources.h"
#include "platform/system/ValuePages.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "resources/PainterResources.h"

#include <gtest/gtest.h>

#include <set>

// Of two with one number, only the one added last would ever be shown.
TEST(ResourceNumbers, AreInUseOnce)
{
    ResourceTables const* const tables[] = { &shellResources, &libraryDialogs, &databaseDialogs,
        &editorResources, &valuePages, &painterResources };
    auto const check = [&](auto kind, char const* name) {
        std::set<int> seen;
        for (auto const* const each : tables)
            for (auto const& resource : each->*kind)
                EXPECT_TRUE(seen.insert(resource.id).second) << name << ' ' << resource.id;
    };
    check(&ResourceTables::dialogs, "dialog");
    check(&ResourceTables::menus, "menu");
    check(&ResourceTables::accelerators, "keys");
}

TEST(PicturesOfCommands, FitTheirButtons)
{
    constexpr int edges = 4;
    for (auto const& command : commandRows) {
        auto const size = GetPackedPicture(command.picture).GetSize();
        EXPECT_LE(size.width, toolButtonSize.width - edges) << command.picture;
        EXPECT_LE(size.height, toolButtonSize.height - edges) << command.picture;
        EXPECT_EQ(size == Size {}, command.picture.empty()) << command.picture;
    }
}

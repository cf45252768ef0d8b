/*
 * Checks the tables that describe painted kinds against the tables they refer to. One test
 * compares the entry kinds with the painters and the file menu, the other looks up each menu,
 * accelerator table and text that a kind names. The helpers search the resource tables by id, so
 * an id without a resource fails here and not when a painter opens.
 */
#include "painters/PaintedKinds.h"

#include "painted/PaintedKind.h"
#include "platform/system/ShellResources.h"
#include "resources/PainterResources.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

bool HasMenu(int id) { return std::ranges::find(painterMenus, id, &MenuResource::id) != painterMenus.end(); }
bool HasKeys(int id)
{
    return std::ranges::find(painterAccelerators, id, &AcceleratorTableResource::id)
        != painterAccelerators.end();
}
bool HasText(TextId id)
{
    return std::ranges::find(painterTexts, static_cast<int>(id), &TextResource::id) != painterTexts.end();
}

}

// What a library holds and a painter edits can be opened from the menu, and somebody opens it.
TEST(PaintedKinds, EveryEntryWithAPainterHasOne)
{
    for (EntryKindRow const& entry : entryKinds) {
        bool const hasPainter = std::ranges::any_of(paintedKinds,
            [&](auto const* kind) { return kind->entryKind == entry.kind && kind->makePainter; });
        bool const isInMenu = std::ranges::find(fileMenuKinds, entry.kind) != fileMenuKinds.end();
        // Equality checks both directions: a row whose painterKind is 0 must have no kind that
        // makes a painter.
        EXPECT_EQ(hasPainter, entry.painterKind != 0) << entry.name;
        EXPECT_EQ(isInMenu, entry.objectKind != 0) << entry.name;
    }
}

TEST(PaintedKinds, HaveTheMenusKeysAndTextsThatTheyName)
{
    for (auto const* const kind : paintedKinds) {
        SCOPED_TRACE(kind->Entry().name);
        EXPECT_TRUE(HasMenu(kind->frame.menu));
        // Zero stands for no menu here, while the frame's own menu above is required.
        EXPECT_TRUE(!kind->frame.shortcutMenu || HasMenu(kind->frame.shortcutMenu));
        EXPECT_TRUE(!kind->contextMenu || HasMenu(kind->contextMenu));
        EXPECT_TRUE(HasKeys(kind->frame.accelerators));
        auto const& texts = kind->texts;
        for (TextId const text :
            { texts.caption, texts.name, texts.opening, texts.saving, texts.isOpenElsewhere })
            EXPECT_TRUE(HasText(text)) << static_cast<int>(text);
        // The application must have no such text, and all other kinds must have one.
        EXPECT_EQ(HasText(texts.untitledPrefix), kind->entryKind != EntryKind::application);
        // These may stay at the default id, but an id that is named needs its text.
        for (TextId const text : { texts.addStep, texts.deleteStep, texts.saveFailed })
            EXPECT_TRUE(text == TextId {} || HasText(text)) << static_cast<int>(text);
        EXPECT_FALSE(kind->commands.empty());
        EXPECT_FALSE(kind->bars.tools.empty());
    }
}

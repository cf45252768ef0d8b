/*
 * Checks the wording of an edit menu against the state of an undo manager and of the clipboard,
 * and that a clip is handed out under its own format alone. The fixture builds a popup menu with
 * plain captions; TextOf has ShowEditTexts rewrite them and gives back what the menu says then.
 * The paste cases fill the clipboard by the system's own calls, the last test goes through
 * ClipStore as well.
 */
#include "painters/EditMenu.h"

#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Clipboard.h"
#include "surface/clipboard/ClipStore.h"
#include "tests/painters/PainterBench.h"

#include <gtest/gtest.h>

namespace {

struct NamedUnit : UndoUnit {
    bool Undo() override { return true; }
    bool Redo() override { return true; }
    std::string Description() const override { return "Size/Move"; }
};

class EditMenuTest : public testing::Test {
protected:
    EditMenuTest()
    {
        AppendMenu(menu, MF_STRING, CommandId::EditUndo, "&Undo\tCtrl+Z");
        AppendMenu(menu, MF_STRING, CommandId::EditRedo, "&Redo\tCtrl+Y");
        AppendMenu(menu, MF_GRAYED, CommandId::EditPaste, "&Paste\tCtrl+V");
    }
    // Has the menu rewritten before it is read, so each call shows undo and clipboard as they are
    // at that moment. In front of the caption stands "-" for a grey item and "+" for one that can
    // be chosen.
    std::string TextOf(int command)
    {
        ShowEditTexts(menu, undo);
        bool const grey = *GetMenuState(menu, command, MF_BYCOMMAND) & MF_GRAYED;
        return (grey ? "-" : "+") + GetMenuString(menu, command, MF_BYCOMMAND);
    }

    PainterBench bench;
    Menu const menu = CreatePopupMenu();
    UndoManager undo;
};

TEST_F(EditMenuTest, UndoAndRedoNameTheNextStep)
{
    EXPECT_EQ(TextOf(CommandId::EditUndo), "-Can't &Undo\tCtrl+Z");
    undo.Add(std::make_shared<NamedUnit>());
    EXPECT_EQ(TextOf(CommandId::EditUndo), "+&Undo Size/Move\tCtrl+Z");
    EXPECT_EQ(TextOf(CommandId::EditRedo), "-Can't &Redo\tCtrl+Y");
    EXPECT_TRUE(undo.Undo());
    EXPECT_EQ(TextOf(CommandId::EditRedo), "+&Redo Size/Move\tCtrl+Y");
}

TEST_F(EditMenuTest, PasteNamesWhatIsOnTheClipboard)
{
    // Where CF_TEXT lies beside a format of the painters, the painters' one gives the name. Paste
    // stays grey throughout, as the fixture added it.
    struct {
        std::vector<unsigned> formats;
        char const* text;
    } const cases[] = {
        { {}, "-&Paste (Unknown Format)\tCtrl+V" },
        { { CF_TEXT, controlsClip }, "-&Paste Controls\tCtrl+V" },
        { { CF_TEXT, eventClip }, "-&Paste Event\tCtrl+V" },
        { { functionClip }, "-&Paste Function\tCtrl+V" },
        { { structureClip }, "-&Paste Structure\tCtrl+V" },
        { { CF_TEXT }, "-&Paste Text\tCtrl+V" },
        { { menuClip }, "-&Paste Menu Items\tCtrl+V" },
        { { RegisterClipboardFormat("OTHER") }, "-&Paste (Unknown Format)\tCtrl+V" },
    };
    for (auto const& c : cases) {
        OpenClipboard({});
        EmptyClipboard();
        for (unsigned const format : c.formats)
            SetClipboardData(format, "x");
        CloseClipboard();
        EXPECT_EQ(TextOf(CommandId::EditPaste), c.text);
    }
}

TEST_F(EditMenuTest, ACopyIsOnlyTakenForWhatItIs)
{
    ASSERT_TRUE(ClipStore::Put({}, eventClip, std::string("clicked")));
    ASSERT_TRUE(ClipStore::Get<std::string>(eventClip));
    EXPECT_EQ(*ClipStore::Get<std::string>(eventClip), "clicked");
    EXPECT_FALSE(ClipStore::Get<std::string>(functionClip));

    OpenClipboard({});
    // Kept from the first clip and put back after the second: the format is right then, but
    // "clicked" is no longer what ClipStore put there last, so Get has to refuse it.
    auto const earlier = GetClipboardData(eventClip);
    CloseClipboard();
    ASSERT_TRUE(ClipStore::Put({}, eventClip, std::string("open")));
    OpenClipboard({});
    SetClipboardData(eventClip, *earlier); // as another program would that kept it
    CloseClipboard();
    EXPECT_FALSE(ClipStore::Get<std::string>(eventClip));
}

}

#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Input.h"
#include "tests/painters/PaintedWindow.h"

namespace {

// What is being typed in the property list counts as soon as the developer does something else.
class TypedValues : public PaintedWindow {
protected:
    TypedValues()
    {
        library.Write("w_order.srw", "global type w_order from window\nstring Title = \"Old\"\nend type\n");
        EXPECT_TRUE(KVWS_CreatePaintSurface(record, { .entry = "w_order", .library = library.path }));
        bench.Run();
    }

    void TypeTitle(std::string_view text)
    {
        SendMessage(record.painterWindow, WM_COMMAND, CommandId::ShowProperties);
        auto const title = record.mainObject->GetPropertyText(Property::Title);
        for (int tries = 0; GetWindowText(GetFocus()) != title && tries < 100; ++tries)
            bench.Key(VK_TAB);
        bench.Key('A', Bench::control);
        bench.Type(text);
    }
    std::string StoredTitle() const
    {
        auto const text = library.Read("w_order.srw");
        auto const at = text.find("Title = ");
        return text.substr(at + 8, text.find('\r', at) - at - 8);
    }
    bool CanSave()
    {
        bench.Run();
        return sysGetButtonState(bench.environment, record.painterWindow, CommandId::FileSave)
            != ButtonState::disabled;
    }
};

TEST_F(TypedValues, CountForEveryCommand)
{
    EXPECT_FALSE(CanSave());
    TypeTitle("a");
    EXPECT_TRUE(CanSave());
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"a\"");
    EXPECT_FALSE(CanSave());

    TypeTitle("b");
    SendMessage(bench.environment.mainWindow, WM_COMMAND, CommandId::FileSaveAll);
    EXPECT_EQ(StoredTitle(), "\"b\"");

    TypeTitle("c");
    bench.Choose(CommandId::FileSave);
    EXPECT_EQ(StoredTitle(), "\"c\"");

    TypeTitle("d");
    bench.Key('Z', Bench::control);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "c");
    bench.Key('Y', Bench::control);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "d");
}

TEST_F(TypedValues, EscapeTakesThemBack)
{
    TypeTitle("a");
    bench.Key(VK_ESCAPE);
    EXPECT_FALSE(CanSave());
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "Old");
}

}

/*
 * Drives the structure painter as a user would, with typed keys, window messages and prepared
 * answers to questions, and compares the source that ends up in a test library. A test opens a
 * painter through the fixture, types into its grid, saves, and reads the .srs entry back. Answers
 * are registered before the step that asks, because the question comes up while that step runs.
 * The bench runs after opening, typing and saving, so that pending work is done before a check.
 */
#include "platform/development/CommandIds.h"
#include "platform/gridsheet/Grid.h"
#include "platform/runtime/Classes.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/KeyScript.h"

namespace {

// Paints structures that are library entries of their own.
class StructurePainterTest : public testing::Test {
protected:
    StructurePainterTest()
    {
        auto* const runtime = &bench.runtime;
        runtime->libraryList = { library.path };
    }

    // A painter with an object of the library, or without a name with a new one.
    TestPainter& Open(std::string_view name = {})
    {
        // The vector keeps each painter alive until the test ends. The reference that is returned
        // leads to the painter and not to the vector's element, so it stays valid when a second
        // Open makes the vector grow.
        painters.push_back(std::make_shared<TestPainter>(bench.environment, structureKind));
        PainterFrameBase::Open(painters.back());
        auto const action = name.empty() ? PainterOpenRequest::create : PainterOpenRequest::edit;
        EXPECT_TRUE(KVWS_CreatePaintSurface(
            painters.back()->record, PainterOpenRequest { std::string(name), library.path, action }));
        bench.Run();
        return *painters.back();
    }
    bool Save(TestPainter& painter, std::string const& name)
    {
        bool const isSaved = SaveObject(painter.record, { name, library.path, "" });
        bench.Run();
        return isSaved;
    }
    void Type(std::string_view keys)
    {
        Work(bench, keys);
        bench.Run();
    }

    TestLibrary library;
    PainterBench bench;
    // Declared last and so destroyed first, while bench and library still exist.
    std::vector<Ref<TestPainter>> painters;
};

TEST_F(StructurePainterTest, SavesANewStructureUnderEachName)
{
    auto& painter = Open();
    bench.AnswerMessage({}, IDOK);
    EXPECT_FALSE(Save(painter, "s_empty"));
    EXPECT_EQ(bench.shown.back().text, "All structures require at least one variable.");
    // The second return opens a third row, {up} goes back to zip, and {shift tab} moves from its
    // name to its type, where lnog is refused on saving.
    Type("street{return}zip{return}{up}{shift tab}lnog{return}");
    EXPECT_FALSE(Save(painter, "s_address"));
    Type("long"); // the wrong type has the keyboard
    if (auto const* const folder = std::getenv("PICTURES"))
        bench.SavePng(std::string(folder) + "/painter.png");
    ASSERT_TRUE(Save(painter, "s_address"));
    EXPECT_FALSE(painter.record.HasUnsaved());
    EXPECT_EQ(GetWindowText(painter.record.frameWindow), "s_address (" + library.path + ") - Structure");
    EXPECT_EQ(library.Read("s_address.srs"),
        "global type s_address from structure\r\n\tstring\t\tstreet\r\n\tlong\t\tzip\r\nend type\r\n");
    // Only the name in the header follows the new entry.
    ASSERT_TRUE(Save(painter, "s_other"));
    EXPECT_EQ(library.Read("s_other.srs"),
        "global type s_other from structure\r\n\tstring\t\tstreet\r\n\tlong\t\tzip\r\nend type\r\n");
}

// Each variable begins in the field of its name, with a type that is mostly right. Others write the type
// first, as it stands there.
TEST_F(StructurePainterTest, TheTypeCanBeTypedFirst)
{
    // A type followed by tab in the name field becomes the type, as long does before number. But
    // street is no type and stays a name, and so does date when its type is already given or
    // return follows. In the second case time gets long from the row above.
    constexpr std::pair<char const*, char const*> cases[] = {
        { "long{tab}number{return}decimal{tab}price{return}",
            "\tlong\t\tnumber\r\n\tdecimal{0}\t\tprice\r\n" },
        { "street{tab}long{tab}date{tab}{tab}time{return}",
            "\tstring\t\tstreet\r\n\tlong\t\tdate\r\n\tlong\t\ttime\r\n" },
        { "date{return}", "\tstring\t\tdate\r\n" },
    };
    for (int number = 0; auto const& [keys, variables] : cases) {
        auto& painter = Open();
        Type(keys);
        auto const name = "s_" + std::to_string(++number);
        ASSERT_TRUE(Save(painter, name));
        EXPECT_EQ(library.Read(name + ".srs"),
            "global type " + name + " from structure\r\n" + variables + "end type\r\n");
    }
}

TEST_F(StructurePainterTest, TakesItsReasonAlong)
{
    auto const status = [&] { return bench.mainWindow.GetStatusLine().GetText(); };
    Window const frame = Open().record.frameWindow;
    Type("street{shift tab}lnog{return}");
    EXPECT_NE(status().find("lnog"), std::string::npos) << status();
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    SendMessage(frame, WM_CLOSE);
    bench.Run();
    EXPECT_FALSE(IsWindow(frame));
    // The complaint about lnog goes away with the painter it belonged to.
    EXPECT_EQ(status(), "Ready");
}

TEST_F(StructurePainterTest, DeleteTakesSelectedRowsOrALetter)
{
    auto& painter = Open();
    // {home} puts the caret before zip, so {delete} takes one letter and leaves ip.
    Type("street{return}zip{return}{up}{home}{delete}{return}");
    Window const grid
        = GetWindow(FindWindowOfClass(painter.record.frameWindow, "CKVWS_StructureView"), GW_CHILD);
    // With row 1 selected the same key takes the whole row, so street goes.
    gsSelectRow(grid, 1);
    Type("{delete}");
    ASSERT_TRUE(Save(painter, "s_address"));
    EXPECT_EQ(library.Read("s_address.srs"),
        "global type s_address from structure\r\n\tstring\t\tip\r\nend type\r\n");
}

TEST_F(StructurePainterTest, AnActionOfTheShellCanBeStopped)
{
    Window const painter = Open().record.painterWindow;
    Type("street{return}");
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    // A result of 1 holds the action up and 0 lets it go on, even though No gives up the changes.
    EXPECT_EQ(SendMessage(painter, PainterMessage::SaveBeforeAction), 1);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    EXPECT_EQ(SendMessage(painter, PainterMessage::SaveBeforeAction), 0);
}

TEST_F(StructurePainterTest, KeepsOutWhatTheVariablesDoNotAllow)
{
    library.Write("s_inner.srs", "global type s_inner from structure\n\tlong\t\tnumber\nend type\n");
    library.Write("s_outer.srs", "global type s_outer from structure\n\ts_inner\t\tinner\nend type\n");
    auto& outer = Open("s_outer");
    // s_outer has a variable of type s_inner, so under that name it would contain itself. The
    // refusal must also leave the painter's entry as it was.
    bench.AnswerMessage(TextId::StructureNamedAsType, IDOK);
    EXPECT_FALSE(Save(outer, "s_inner"));
    EXPECT_EQ(vmGetEntryName(bench.runtime, outer.record.entry), "s_outer");

    auto& inner = Open("s_inner");
    // Here the circle is indirect: s_inner would hold s_outer, which holds s_inner.
    Type("{shift tab}s_outer{tab}outer{return}");
    EXPECT_FALSE(Save(inner, "s_inner"));
    EXPECT_TRUE(inner.record.HasUnsaved());
    EXPECT_EQ(
        bench.mainWindow.GetStatusLine().GetText(), "The variable type cannot be that of the structure.");
    SendMessage(inner.record.painterWindow, WM_COMMAND, CommandId::StructureUndo);
    EXPECT_TRUE(Save(inner, "s_inner"));
    EXPECT_EQ(library.Read("s_inner.srs"),
        "global type s_inner from structure\r\n\tlong\t\tnumber\r\nend type\r\n");
}

TEST_F(StructurePainterTest, LeadsBackToThePainterThatAskedForIt)
{
    library.Write("s_a.srs", "global type s_a from structure\n\tlong\t\tnumber\nend type\n");
    PainterOpenRequest const wanted { "s_a", library.path };
    // A window painter as opener is offered as the place to return to; with 0 there is none, and
    // the command is a plain close.
    for (auto const& [opener, command] :
        { std::pair<int, int> { PainterKind::Window, CommandId::ReturnToWindow },
            { 0, CommandId::StructureClose } }) {
        Window const frame = KVWS_Create(0, PainterKind::Structure, opener, &wanted, bench.environment);
        bench.Run();
        Window const painter = GetWindow(frame, GW_CHILD);
        std::vector<int> commands;
        SendMessage(painter, PainterMessage::GetCommandList, CommandList::Return, &commands);
        EXPECT_EQ(commands, std::vector { command });
        // The second round opens what the first has stored, so the file ends with both a and b,
        // each long like the number above them.
        Type(opener ? "a{return}" : "b{return}");
        SendMessage(painter, WM_COMMAND, CommandId::Return);
        bench.Run();
        EXPECT_FALSE(IsWindow(frame));
    }
    EXPECT_EQ(library.Read("s_a.srs"),
        "global type s_a from structure\r\n\tlong\t\tnumber\r\n\tlong\t\ta\r\n\tlong\t\tb\r\nend type\r\n");
}

TEST_F(StructurePainterTest, IsSavedBeforeItIsPrinted)
{
    library.Write("s_a.srs", "global type s_a from structure\n\tlong\t\tnumber\nend type\n");
    auto& painter = Open("s_a");
    Type("{down}next{return}");
    ASSERT_TRUE(painter.record.HasUnsaved());
    bench.AnswerMessage(TextId::SaveStructureToPrint, IDCANCEL);
    SendMessage(painter.record.painterWindow, WM_COMMAND, CommandId::StructurePrint);
    EXPECT_TRUE(painter.record.HasUnsaved());
    // Only the question was shown, so cancelling it ends the command without another message.
    EXPECT_EQ(bench.shown.size(), 1u);
}

}

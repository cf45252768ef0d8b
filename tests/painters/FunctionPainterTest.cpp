/*
 * Drives a function painter through its windows, with typed keys, window messages and prepared
 * answers, and checks the source it writes to a library. The fixture gives each test one library,
 * one bench and a list of painters; a test opens a painter, edits the declaration or script, saves
 * and reads the source back. Answers to questions have to be prepared before the step that raises
 * them, because the question comes up inside that step. Captions, the status line and the messages
 * shown are compared as well.
 */
#include "painters/FunctionPainter.h"

#include "platform/development/CommandIds.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "surface/saving/Saving.h"
#include "tests/SheetPages.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/KeyScript.h"

namespace {

// A painter of functions whose insides a test can see.
class OpenedFunction final : public FunctionPainter {
public:
    using FunctionPainter::FunctionPainter;
    using FunctionPainter::ShowObject;
    using LayoutPainterBase::record;
    using PainterFrameBase::services;
    // Replaces the inherited start, so nothing the base class does there runs in these tests.
    bool Start() override { return true; }
};

class FunctionPainterTest : public testing::Test {
protected:
    FunctionPainterTest()
    {
        auto* const runtime = &bench.runtime;
        runtime->libraryList = { library.path };
    }

    // A painter with a function of the library, or without a name with a new one.
    OpenedFunction& Open(std::string const& name = {})
    {
        // The list holds pointers, so the reference returned below stays valid when later calls
        // make the list grow, and after the painter's window has closed.
        painters.push_back(std::make_shared<OpenedFunction>(bench.environment, PainterStart {}));
        PainterFrameBase::Open(painters.back());
        auto const action = name.empty() ? PainterOpenRequest::create : PainterOpenRequest::edit;
        EXPECT_TRUE(painters.back()->ShowObject({ name, library.path, action }));
        bench.Run();
        return *painters.back();
    }
    Editor& TextOf(OpenedFunction& painter)
    {
        auto& panes = *painter.services.GetService<LayoutManager>();
        // The cast to a reference throws if the view is not a script view, so a wrong pane ends
        // the test here.
        return dynamic_cast<ScriptView&>(*panes.ShowView(ViewCode::script)).GetEditor();
    }
    bool Save(OpenedFunction& painter, std::string const& name)
    {
        bool const isSaved = SaveObject(painter.record, { name, library.path, "" });
        bench.Run();
        return isSaved;
    }
    std::string Caption(OpenedFunction& painter) { return GetWindowText(painter.record.frameWindow); }

    TestLibrary library;
    PainterBench bench;
    // Declared last and so destroyed first: the painters go while the bench and the library they
    // were opened with still exist.
    std::vector<Ref<OpenedFunction>> painters;
};

// The exact form a save writes: lines end in \r\n, and the script follows the semicolon of the
// declaration directly.
constexpr char stored[] = "global type f_sum from function_object\r\nend type\r\n"
                          "global function long f_sum (long al_a);return al_a\r\nend function\r\n";

TEST_F(FunctionPainterTest, GetsANameWhenTheDesktopHasEnded)
{
    // The first round leaves "unsaved" in the library, so the second has to move on to "unsaved2".
    for (std::string const name : { "unsaved", "unsaved2" }) {
        auto& painter = Open();
        // Three tabs pass over the return type and the name, leaving both unfilled; then come an
        // argument type and an argument name with a space in it. The script has to be kept in
        // spite of such a declaration.
        Work(bench, "{tab}{tab}{tab}long{tab}no name{tab}");
        TextOf(painter).Replace({}, "Beep(1)");
        bench.EndDesktop();
        EXPECT_NE(library.Read(name + ".srf").find("Beep(1)"), std::string::npos) << name;
    }
}

// Another painter was open meanwhile.
TEST_F(FunctionPainterTest, TypingGoesOnWhereItWas)
{
    Open();
    Work(bench, "{tab}f_on");
    // The second painter takes the keyboard and is closed again. The "e" typed afterwards has to
    // land behind "f_on" in the first one, without a click or a tab.
    SendMessage(Open().record.frameWindow, WM_CLOSE);
    bench.Run();
    bench.Type("e");
    EXPECT_EQ(GetWindowText(GetFocus()), "f_one");
}

TEST_F(FunctionPainterTest, DeclaresAndSavesUnderEachName)
{
    auto& painter = Open();
    EXPECT_EQ(Caption(painter), "(Untitled) - Function");
    EXPECT_FALSE(KVWS_GroupSave(painter.record, SaveUnder::sameName, SaveFor::good));
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "A prototype is needed for this script.");

    // "lnog" is a type that does not exist, so the declaration is filled in but the next save
    // still fails, now over the return type.
    Work(bench, "lnog{tab}f_first{tab}{tab}long{tab}al_a{return}");
    bench.Run();
    // An empty range inserts at the start of the text, which is why "// " further down ends up in
    // front of "return al_a".
    TextOf(painter).Replace({}, "return al_a");
    EXPECT_FALSE(KVWS_GroupSave(painter.record, SaveUnder::sameName, SaveFor::good));
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Return type is not defined.");
    Work(bench, "long{return}"); // the field has the keyboard
    bench.Run();
    if (auto const* const folder = std::getenv("PICTURES"))
        bench.SavePng(std::string(folder) + "/function.png");
    // Before the first save the caption has a star and no library; after it, the library's path
    // and no star.
    EXPECT_EQ(Caption(painter), "f_first (long al_a) returns long * - Function");
    // The declaration says f_first, but the name given to the save wins in the source and in the
    // caption.
    ASSERT_TRUE(Save(painter, "f_sum"));
    EXPECT_EQ(library.Read("f_sum.srf"), stored);
    EXPECT_EQ(Caption(painter), "f_sum (long al_a) returns long (" + library.path + ") - Function");
    EXPECT_EQ(TextOf(painter).GetText(), "return al_a");

    TextOf(painter).Replace({}, "// ");
    ASSERT_TRUE(Save(painter, "f_other"));
    EXPECT_EQ(library.Read("f_sum.srf"), stored);
    EXPECT_EQ(library.Read("f_other.srf"),
        "global type f_other from function_object\r\nend type\r\n"
        "global function long f_other (long al_a);// return al_a\r\nend function\r\n");
}

// Without a declaration there is nothing that could be saved.
TEST_F(FunctionPainterTest, GivesUpWhatIsIncomplete)
{
    auto const close = [&](OpenedFunction& painter) {
        SendMessage(painter.record.frameWindow, WM_CLOSE);
        bench.Run();
        return !IsWindow(painter.record.frameWindow);
    };
    EXPECT_TRUE(close(Open()));
    auto& painter = Open();
    TextOf(painter).Replace({}, "return 1");
    bench.answerOthers = [this](ModalWait const&) { // where others ask whether to save
        bench.Advance(1000);
        bench.Key(VK_RETURN);
        return true;
    };
    // Return accepts the question's default, the save then fails for want of a prototype, and so
    // the window and its text have to stay.
    EXPECT_FALSE(close(painter));
    EXPECT_EQ(TextOf(painter).GetText(), "return 1");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), LoadString(TextId::PrototypeNeeded));
    bench.AnswerMessage(TextId::DiscardScript, IDYES);
    EXPECT_TRUE(close(painter));
    EXPECT_EQ(bench.shown.size(), 2u);
}

TEST_F(FunctionPainterTest, AsksBeforeActionsAndForeignLibraries)
{
    library.Write("f_sum.srf", stored);
    auto& painter = Open("f_sum");
    TextOf(painter).Replace({}, "// ");
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    // One answer is prepared for both messages: after the No, the first yields 0 and the second 1.
    EXPECT_EQ(SendMessage(painter.record.painterWindow, PainterMessage::SaveBeforeOtherAction), 0);
    EXPECT_EQ(SendMessage(painter.record.painterWindow, PainterMessage::MayAct), 1);

    // With the list emptied, the library of the open painter is no longer in the path. No stops
    // the save; Yes leads on to the save dialog, which is confirmed as it stands.
    bench.runtime.libraryList.clear();
    bench.AnswerMessage(TextId::LibraryNotInPath, IDNO);
    EXPECT_FALSE(KVWS_GroupSave(painter.record, SaveUnder::sameName, SaveFor::good));
    bench.AnswerMessage(TextId::LibraryNotInPath, IDYES);
    bench.AnswerDialog(LibraryDialog::save, [](Window dialog) { SendMessage(dialog, WM_COMMAND, IDOK); });
    EXPECT_TRUE(KVWS_GroupSave(painter.record, SaveUnder::sameName, SaveFor::good));
    EXPECT_NE(library.Read("f_sum.srf").find(";// return"), std::string::npos);
}

TEST_F(FunctionPainterTest, ChangesOneThatAnotherLibraryHasToo)
{
    library.Write("f_sum.srf", stored);
    auto const first = library.folder / "first.kvl";
    // Copied after the write, so both libraries hold f_sum, and the copy comes first in the list.
    // The change still has to reach the library the painter was opened from.
    std::filesystem::copy_file(library.path, first);
    bench.runtime.libraryList = { first.string(), library.path };
    auto& painter = Open("f_sum");
    SendMessage(painter.record.painterWindow, WM_COMMAND, CommandId::FocusPrototype);
    Work(bench, "string{return}");
    ASSERT_TRUE(Save(painter, "f_sum")) << bench.mainWindow.GetStatusLine().GetText();
    EXPECT_NE(library.Read("f_sum.srf").find("function string f_sum"), std::string::npos);
}

TEST_F(FunctionPainterTest, TellsWhoCallsItWhenArgumentsChange)
{
    library.Write("f_sum.srf", stored);
    // The caller spells the name F_Sum, so it is found only if case is ignored.
    library.Write("w_bill.srw", "global type w_bill from window\nend type\nevent open;F_Sum(1)\nend event\n");
    SendMessage(Open("f_sum").record.painterWindow, WM_COMMAND, CommandId::FocusPrototype);
    bench.AnswerMessage(TextId::FunctionArgumentsChange, IDYES);
    Work(bench, "{tab}{tab}{tab}al_b{return}");
    // Stops the test when nothing was shown, since front() on an empty list is undefined.
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_TRUE(bench.shown.front().text.ends_with(": w_bill.")) << bench.shown.front().text;
}

TEST_F(FunctionPainterTest, OpensWhatIsStored)
{
    // Stored with plain \n; the save below has to turn this into the \r\n form.
    library.Write("f_sum.srf",
        "global type f_sum from function_object\nend type\n"
        "global function long f_sum (long al_a);return al_a\nend function\n");
    // The routine inside has another name than its object. Saving has to write f_named in the
    // declaration and leave the script alone.
    library.Write("f_named.srf",
        "global type f_named from function_object\nend type\n"
        "global subroutine f_elsewhere ();Beep(1)\nend subroutine\n");
    library.Write("f_empty.srf", "global type f_empty from function_object\nend type\n");

    auto& sum = Open("f_sum");
    EXPECT_EQ(TextOf(sum).GetText(), "return al_a");
    ASSERT_TRUE(Save(sum, "f_sum"));
    EXPECT_EQ(library.Read("f_sum.srf"), stored);
    // Built by hand because Open expects ShowObject to succeed, and here it has to refuse while
    // the first painter still has f_sum.
    auto& second
        = *painters.emplace_back(std::make_shared<OpenedFunction>(bench.environment, PainterStart {}));
    PainterFrameBase::Open(painters.back());
    bench.AnswerMessage(TextId::FunctionIsOpen, IDOK);
    EXPECT_FALSE(second.ShowObject({ "f_sum", library.path }));
    EXPECT_EQ(bench.shown.back().text,
        "Function f_sum is already open in another Function Painter and cannot be modified.");

    auto& named = Open("f_named");
    EXPECT_EQ(TextOf(named).GetText(), "Beep(1)");
    ASSERT_TRUE(Save(named, "f_named"));
    EXPECT_NE(library.Read("f_named.srf").find("subroutine f_named ();Beep(1)"), std::string::npos);
    EXPECT_EQ(TextOf(named).GetText(), "Beep(1)");

    // The sheet has to be ended in here, as the command sent below does not return while it is
    // open.
    bench.AnswerDialog(PropertySheetDialog::dialog, [](Window sheet) {
        EXPECT_EQ(GetWindowText(sheet), "Editor");
        EXPECT_TRUE(TurnTo(sheet, "Script"));
        EXPECT_FALSE(TurnTo(sheet, "General"));
        EndDialog(sheet, IDCANCEL);
    });
    SendMessage(named.record.painterWindow, WM_COMMAND, CommandId::Options);

    auto& empty = Open("f_empty");
    // An object without a function opens as untitled, yet the caption keeps its library.
    EXPECT_EQ(Caption(empty), "(Untitled) (" + library.path + ") - Function");
}

}

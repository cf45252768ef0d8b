/*
 * Tries the ways out of a window painter that holds an unsaved button, and checks when the
 * question about saving comes and what each answer does. The fixture opens a stored window and
 * places the button; a test then plans its answers, sends a command, a close or an end of the
 * session, and reads the caption and the library. An answer has to be planned before the question
 * appears, because the question is modal and holds up the call that raised it. The later tests let
 * the way out begin while a dialog, a preview or a report is still running.
 */
#include "platform/development/CommandIds.h"
#include "platform/printing/PrintJob.h"
#include "platform/running/RunningWindow.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "print/PrintRun.h"
#include "resources/TextIds.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// A stored window with an unsaved button on it, in front of somebody who wants to leave.
class SaveQuestion : public testing::Test {
protected:
    // The window is stored without the button, and the button is drawn with the tool and a click
    // as a user would do it. So "cb_1" gets into the library only by a save, which is what IsSaved
    // looks for.
    SaveQuestion()
    {
        bench.runtime.libraryList = { library.path };
        library.Write("w_a.srw",
            "global type w_a from window\ninteger width = 2000\ninteger height = 1600\nend type\n");
        PainterOpenRequest const request { .entry = "w_a", .library = library.path };
        frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        bench.Choose(CommandId::ToolCommandButton);
        bench.Click({ 100, 200 });
    }

    bool IsSaved() const { return library.Read("w_a.srw").find("cb_1") != std::string::npos; }
    std::string Caption() const // without the library
    {
        auto caption = IsWindow(frame) ? GetWindowText(frame) : "closed";
        // The three characters more than the path are the blank and the two parentheses.
        if (auto const place = caption.find(" (" + library.path + ")"); place != caption.npos)
            caption.erase(place, library.path.size() + 3);
        return caption;
    }
    void Send(int command) { SendMessage(GetWindow(frame, GW_CHILD), WM_COMMAND, command); }

    TestLibrary library;
    PainterBench bench;
    Window frame;
};

TEST_F(SaveQuestion, IsAskedOnEveryWayOut)
{
    for (int const command :
        { CommandId::FileClose, CommandId::FileNew, CommandId::FileOpen, CommandId::WindowInherit }) {
        bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
        Send(command);
        bench.Run();
        // After a cancel the object is still there and still has its star.
        EXPECT_EQ(Caption(), "w_a * - Window") << command;
    }
    EXPECT_EQ(bench.shown.size(), 4u);
    EXPECT_EQ(bench.shown[0].text, "Save changes to \n" + library.path + "(w_a)?");

    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Send(CommandId::FileNew);
    EXPECT_EQ(Caption(), "(Untitled) - Window");
    EXPECT_FALSE(IsSaved());
}

TEST_F(SaveQuestion, SavesBeforeThePainterCloses)
{
    bench.AnswerMessage(TextId::SaveChanges, IDYES);
    SendMessage(frame, WM_CLOSE);
    EXPECT_EQ(Caption(), "closed");
    EXPECT_TRUE(IsSaved());
}

TEST_F(SaveQuestion, KeepsTheShellOpen)
{
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    SendMessage(bench.environment.mainWindow, WM_CLOSE);
    EXPECT_EQ(Caption(), "w_a * - Window");

    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    SendMessage(bench.environment.mainWindow, WM_CLOSE);
    EXPECT_EQ(Caption(), "closed");
    EXPECT_FALSE(IsSaved());
}

// Not a click on the button of the frame, but the end of the session waits for a dialog.
TEST_F(SaveQuestion, IsAskedWhenTheSessionEnds)
{
    std::string answers;
    // The answer comes through a callback, perhaps much later, so the answers are gathered in the
    // order they arrive.
    auto const end = [&] { InputEnd([&](bool mayEnd) { answers += mayEnd ? "yes " : "no "; }); };
    constexpr unsigned while_ = 1000;
    bench.AnswerDialog(LibraryDialog::save, [&](Window) {
        // While the dialog is open the end of the session gets no answer, and a click to close
        // only beeps. Escape then frees the way for the question.
        end();
        InputClose();
        bench.Advance(while_);
        EXPECT_EQ(answers, "");
        EXPECT_EQ(bench.beeps, 1);
        bench.Key(VK_ESCAPE);
    });
    Send(CommandId::FileSaveAs);
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    bench.Advance(while_);
    EXPECT_EQ(answers, "no ");
    // The second end comes while the question of the first is open. One click on No answers both,
    // which adds "yes " twice.
    bench.answerOthers = [&](ModalWait const& question) { // who wishes it again gets the same answer
        end();
        bench.Click(GetDlgItem(question.window, IDNO));
        return true;
    };
    end();
    bench.Advance(while_);
    EXPECT_EQ(answers, "no yes yes ");
    bench.answerOthers = [&](ModalWait const& question) { // somebody is typing, and looks at his text
        // The keys typed must not answer the question: it is still the current one afterwards, and
        // only the click on Cancel closes it.
        bench.Type("n y\n");
        EXPECT_EQ(CurrentModalWait(), &question);
        bench.Click(GetDlgItem(question.window, IDCANCEL));
        return true;
    };
    end();
    bench.Advance(while_);
    EXPECT_EQ(answers, "no yes yes no ");
    EXPECT_EQ(Caption(), "w_a * - Window");
    // That the session may end closes nothing yet. Only this call does, and it asks no more.
    InputEnded();
    bench.Advance(while_);
    EXPECT_EQ(Caption(), "closed");
}

TEST_F(SaveQuestion, IsAskedWhenTheSessionEndsDuringAPreview)
{
    std::string answer;
    bench.AnswerDialog(
        runningWindow, [&](Window) { InputEnd([&](bool mayEnd) { answer = mayEnd ? "yes" : "no"; }); });
    Send(CommandId::Preview);
    // Planned after the preview command has returned, for the question is expected only then.
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    bench.Advance(1000);
    EXPECT_EQ(answer, "no");
}

// A report shows what is stored.
TEST_F(SaveQuestion, NothingIsPrintedWithoutASave)
{
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    // A refused save leads to a second message, and no file is opened for the printer.
    bench.AnswerMessage(TextId::NothingPrinted, IDOK);
    Send(CommandId::FilePrint);
    bench.Run();
    EXPECT_EQ(Caption(), "w_a * - Window");
    EXPECT_TRUE(bench.openedFiles.empty());
}

// And not only behind its last page.
TEST_F(SaveQuestion, IsAskedWhenTheProgramIsClosedDuringAReport)
{
    int pages = 0;
    // The text is long enough for several pages, so a count of one shows that the report stopped
    // at the close.
    watchPrintedPages = [&](PrintedPage const&) {
        ++pages;
        InputClose();
    };
    std::string text;
    for (int line = 0; line < 1000; ++line)
        text += "a line\n";
    PrintScriptText(bench.environment, bench.environment.mainWindow, "long", text);
    // The watcher refers to a local variable of this test and must not outlive it.
    watchPrintedPages = nullptr;
    EXPECT_EQ(pages, 1);
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    bench.Run();
    EXPECT_EQ(Caption(), "w_a * - Window");
}

// What another painter is about to do needs the saved object.
TEST_F(SaveQuestion, DoesNotLetAnActionGoOnWithoutASave)
{
    Window const painter = GetWindow(frame, GW_CHILD);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    // True stops the action and false lets it go on. Here No is not enough, because the action
    // would read an old text.
    EXPECT_TRUE(SendMessage(painter, PainterMessage::SaveBeforeAction));
    bench.AnswerMessage(TextId::SaveChanges, IDYES);
    EXPECT_FALSE(SendMessage(painter, PainterMessage::SaveBeforeAction));
    EXPECT_TRUE(IsSaved());
    EXPECT_EQ(Caption(), "w_a - Window");
}

}

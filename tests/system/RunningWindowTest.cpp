/*
 * Runs window classes out of a library and works them with the keyboard as a user would. What is
 * to be done inside the running window is given to the bench before vmRunClass is called, and what
 * must hold once the window has closed is checked after that call. The classes come from the
 * imported samples or from source that a test writes into the library.
 */
#include "platform/system/RunningWindow.h"

#include <gtest/gtest.h>

#include "KVUDO90.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/system/MainWindow.h"
#include "platform/system/ShellResources.h"
#include "platform/windows/Bench.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Dialogs.h"
#include "platform/windows/Input.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// The library comes first, since the environment takes its runtime by reference. The samples are
// imported before any test body asks for a class.
class RunningWindowTest : public testing::Test {
protected:
    RunningWindowTest()
    {
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        bench.Run();
    }
    ClassRef Find(char const* name)
    {
        return vmLoadEntryClass(*library.runtime, library.path, name, SystemType::Window);
    }

    TestLibrary library;
    Bench bench;
    Environment environment { *library.runtime };
    MainWindow mainWindow { environment };
};

TEST_F(RunningWindowTest, ControlsWorkAsInTheFinishedApplication)
{
    bench.AnswerDialog(runningWindow, [&](Window running) {
        EXPECT_EQ(GetWindowText(running), "Log in");
        EXPECT_FALSE(IsWindowVisible(mainWindow.GetHandle()));
        // Typing goes to whatever has the focus. So this also shows that the window opens with the
        // focus in the first field, and that Tab leads to the second before "tiger" is typed.
        for (char const* const text : { "scott", "tiger" }) {
            bench.Type(text);
            EXPECT_EQ(GetWindowText(GetFocus()), text);
            bench.Key(VK_TAB);
        }
        // The button is asked for through the focus, so Alt+R has to move there as well as check
        // it.
        bench.Key('R', Bench::alt);
        EXPECT_EQ(SendMessage(GetFocus(), BM_GETCHECK), BST_CHECKED);
        bench.Key(VK_RETURN); // OK, whose script does not run
        ASSERT_TRUE(IsWindow(running));
        bench.Key(VK_ESCAPE);
    });
    // Gives the focus a known place, so that the last line can tell that it has come back.
    SetFocus(environment.mdiClient);
    vmRunClass(environment, Find("w_login"));
    EXPECT_TRUE(IsWindowVisible(mainWindow.GetHandle()));
    EXPECT_TRUE(IsWindowEnabled(mainWindow.GetHandle()));
    EXPECT_EQ(GetFocus(), environment.mdiClient);
}

TEST_F(RunningWindowTest, TabOrderLeadsTheKeyboard)
{
    // The controls are created in the order last, none, first, while TabOrder says 10 for first
    // and 20 for last. An implementation that went by creation would start at the wrong button.
    library.Write("w_tabs.srw", R"(forward
global type w_tabs from window
end type
type cb_last from commandbutton within w_tabs
end type
type cb_none from commandbutton within w_tabs
end type
type cb_first from commandbutton within w_tabs
end type
end forward
global type w_tabs from window
end type
on w_tabs.create
this.cb_last=create cb_last
this.cb_none=create cb_none
this.cb_first=create cb_first
this.Control[]={this.cb_last,&
this.cb_none,&
this.cb_first}
end on
type cb_last from commandbutton within w_tabs
integer TabOrder = 20
string Text = "last"
end type
type cb_none from commandbutton within w_tabs
string Text = "none"
end type
type cb_first from commandbutton within w_tabs
integer TabOrder = 10
string Text = "first"
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window) {
        // From 10 to 20 and round to 10 again; cb_none, which states no TabOrder, is passed over.
        for (char const* const expected : { "first", "last", "first" }) {
            EXPECT_EQ(GetWindowText(GetFocus()), expected);
            bench.Key(VK_TAB);
        }
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_tabs"));
}

TEST_F(RunningWindowTest, TellsWhyAWindowCannotBeShown)
{
    // Loaded while the ancestor is still in the library. Later both classes are dropped from the
    // runtime, the descendant first, so that running the window has to go back to the library,
    // where the ancestor is now missing.
    ClassRef const order = Find("w_order");
    auto const file = vmOpenLibrary(library.path, LibraryAccess::Write);
    ASSERT_TRUE(vmLibDeleteEntry(*file, "w_dialog.srw")); // its ancestor
    vmDropEntryClass(*library.runtime, order.entry);
    vmDropEntryClass(*library.runtime, Find("w_dialog").entry);
    bench.AnswerMessage(openFailureText, IDOK);
    vmRunClass(environment, order);
    // The message has to name the missing ancestor and not just the window that was asked for. If
    // no message came, at() throws and the test fails.
    EXPECT_NE(bench.shown.at(0).text.find("w_dialog"), std::string::npos) << bench.shown.at(0).text;
}

}

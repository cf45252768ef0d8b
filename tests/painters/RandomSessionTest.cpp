/*
 * Drives the whole shell with random keys, clicks, commands and dialogs over a library of samples,
 * then checks that what is stored is still sound. A step picks one input; dialogs that come up on
 * the way are answered at random too, through a callback of the bench. One test makes such steps
 * one after the other, the other mixes in input that arrives while earlier input is still being
 * handled. Both end in EndSession, which saves each painter in several states, closes all and
 * loads the stored classes anew.
 */
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/UndoManager.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/Application.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/MessageLoop.h"
#include "surface/saving/Saving.h"
#include "tests/Seeds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <fstream>
#include <random>
#include <set>
#include <sstream>

namespace {

// Opens nothing for an object kind that has no row or whose row has no painter.
void OpenPainter(Environment& environment, PainterOpenRequest const& request)
{
    auto const kind = std::ranges::find(entryKinds, request.objectKind, &EntryKindRow::objectKind);
    if (kind != entryKinds.end() && kind->painterKind)
        KVWS_Create(0, kind->painterKind, 0, &request, environment);
}

// All painters at once, in the hands of somebody who knows nothing of them.
class RandomSession : public testing::TestWithParam<unsigned> {
protected:
    RandomSession()
    {
        setenv("HOME", library.folder.c_str(), true); // where files go that somebody names
        // A relative file name typed into a dialog also ends up in the folder of the test.
        std::filesystem::current_path(library.folder);
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        AddLibrary(bench.environment, library.path);
        EXPECT_TRUE(
            devMakeApplicationCurrent(bench.environment, MakeApplication(library.path), library.path));
        std::ifstream const sql(sourceFolder + "/samples/database/samples.sql");
        std::string reason;
        EXPECT_TRUE(MakeDatabase(
            bench.environment, library.path + ".db", (std::ostringstream() << sql.rdbuf()).str(), reason))
            << reason;
        // Replaces the opener of the bench. The text is read before the painter opens, so it is
        // what was stored before that painter could save, and it is kept under the frame that is
        // then in front.
        bench.mainWindow.openPainter = [this](PainterOpenRequest const& request) {
            Opened const entry { FileOf(request), library.Read(FileOf(request)) };
            OpenPainter(bench.environment, request);
            auto const* const painter = bench.mainWindow.GetPainterInFront();
            if (painter && request.action == PainterOpenRequest::edit)
                opened[painter->GetHandle()] = entry;
        };
        // Printing is replaced by functions that do nothing, as a random command may ask for it.
        bench.mainWindow.print = [](auto const&, auto const&) {};
        bench.mainWindow.printDirectory = [](auto const&) {};
        bench.mainWindow.RestoreLibraries();
        bench.answerOthers = [this](ModalWait const& wait) { return Answer(wait); };
        bench.Run();
    }
    ~RandomSession() override
    {
        // Gives back the handler that was swapped out when the fixture was built. The folder is
        // left here, before the members, the library among them, are destroyed.
        Bench::onFailure = fail;
        std::filesystem::current_path(sourceFolder);
    }

    // Gives 0 to count - 1, so Pick(3) gives 0, 1 or 2. The count must be at least 1, and the list
    // in Any below must not be empty.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    template<class List>
    auto const& Any(List const& list)
    {
        return *std::next(std::begin(list), Pick(static_cast<int>(std::size(list))));
    }
    Point InTree() { return { 10 + Pick(150), 80 + Pick(300) }; }
    Point Anywhere() { return { Pick(1024), 70 + Pick(690) }; }

    void AnyKey()
    {
        constexpr int keys[] = { VK_DELETE, VK_RETURN, VK_ESCAPE, VK_DOWN, VK_UP, VK_RIGHT, VK_LEFT, VK_TAB,
            VK_F6, VK_BACK, VK_HOME, VK_END, VK_F2, VK_SPACE };
        constexpr std::string_view commands = "ACKLSVXYZ12345";
        // Half of the keys are plain ones, a third of them with Shift; the others go with Control.
        if (Pick(2))
            bench.Key(Any(keys), Pick(3) ? Bench::none : Bench::shift);
        else
            bench.Key(Any(commands), Bench::control);
    }
    void HoldAnyKey() // or let it go
    {
        constexpr int keys[]
            = { VK_SHIFT, VK_CONTROL, VK_MENU, VK_SPACE, VK_RETURN, VK_ESCAPE, VK_DELETE, VK_APPS, VK_F10 };
        int const key = Any(keys);
        // erase returns 1 for a key that was held, which is then let go; otherwise the key is
        // noted and pressed. The set thus tells which keys are still to be released at the end.
        bool const isHeld = heldKeys.erase(key);
        if (!isHeld)
            heldKeys.insert(key);
        InputKey(key, !isHeld);
    }
    void AnyText()
    {
        constexpr char const* texts[] = { "a=1\n", "x", "w_a", "12", "string s\n", "if a then\n", "-1\t" };
        bench.Type(Any(texts));
    }
    // A stored one, a new one or a descendant.
    void AnyObject()
    {
        // Any returns a reference into a list that ends with this statement, so the entry has to
        // be copied here.
        auto const entry = Any(vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*"));
        auto const* const kind = FindEntryKind(std::filesystem::path(entry).extension().string());
        if (!kind || !kind->objectKind)
            return;
        // Edit stands twice, so about half of the objects are opened as they are stored.
        constexpr int actions[] = { PainterOpenRequest::edit, PainterOpenRequest::edit,
            PainterOpenRequest::create, PainterOpenRequest::inherit };
        int const action = Any(actions);
        bool const isNew = action == PainterOpenRequest::create;
        bench.mainWindow.Open({ isNew ? "" : std::string(WithoutExtension(entry)), library.path, action, {},
            isNew ? Any(entryKinds).objectKind : kind->objectKind });
        bench.Run();
    }

    static void Collect(Menu menu, std::vector<int>& commands)
    {
        // Goes into submenus and leaves out the command that ends the shell, as the session would
        // be over with it.
        for (int i = 0; i < GetMenuItemCount(menu); ++i)
            if (Menu const popup = GetSubMenu(menu, i))
                Collect(popup, commands);
            else if (int const command = GetMenuItemID(menu, i); command != CommandId::ShellExit)
                commands.push_back(command);
    }
    void AnyCommand()
    {
        auto* const painter = bench.mainWindow.GetPainterInFront();
        if (!painter)
            return AnyObject();
        // Keys and menus are put together, so a command that is in both is drawn more often.
        auto commands = painter->GetCommandList(CommandList::All);
        Collect(painter->commands.GetMenu(), commands);
        int const command = Any(commands);
        // The states are asked for anew, since the last change may have left old ones behind, and
        // a disabled command must not be sent.
        painter->AskCommandStates();
        if (painter->commands.GetState(command) != ButtonState::disabled)
            SendMessage(bench.mainWindow.GetHandle(), WM_COMMAND, command);
        bench.Run();
    }

    // One key or click: whoever still waits then asks again.
    bool Answer(ModalWait const& wait)
    {
        // A question about deleting an object is not answered here. The patience is set to 20
        // before a step, so twenty answers are given and the next call returns false, which keeps
        // a dialog that asks again from going on for ever.
        bool const isDeleting = wait.kind == ModalWait::Kind::messageBox
            && wait.id == static_cast<int>(LibraryDialog::deleteObject);
        if (--patience < 0 || isDeleting) // others may need it
            return false;
        if (wait.kind == ModalWait::Kind::menu)
            for (int steps = Pick(20); steps > 0; --steps)
                bench.Key(VK_DOWN);
        // Menus and message boxes get one key after a pause, Return in half of the cases.
        if (wait.kind != ModalWait::Kind::dialog) {
            bench.Pass(1000); // it is read
            constexpr int keys[] = { VK_RETURN, VK_RETURN, VK_ESCAPE, VK_RIGHT };
            bench.Key(Any(keys));
            return true;
        }
        // With both hands at work, half of the answers are input anywhere in the shell and not
        // just in the dialog.
        if (hasBothHands && IsOpen() && Pick(2))
            return AnyInput(), true;
        Rect const place = GetWindowRect(wait.window);
        Point const at { place.left + Pick(place.Width()), place.top + Pick(place.Height()) };
        switch (Pick(6)) {
        case 0:
            return AnyText(), true;
        case 1:
        case 2:
            return bench.Click(at), true;
        case 3:
            return bench.DoubleClick(at), true;
        default:
            return AnyKey(), true;
        }
    }

    // One random action. Of the 29 values five run a command, two use a tool with a click, and the
    // four without a case press a key.
    void Step()
    {
        patience = 20;
        switch (Pick(29)) {
        case 0:
            return AnyObject();
        case 1:
            return bench.DoubleClick(InTree());
        case 2:
            return bench.Drag(InTree(), Anywhere());
        case 3:
            return bench.RightClick(InTree());
        case 4:
        case 5:
            return bench.RightClick(Anywhere());
        case 6:
            return bench.DoubleClick(Anywhere());
        case 7:
        case 8:
        case 9:
            return AnyText();
        case 10:
        case 11:
        case 12:
            return bench.Click(Anywhere(), Pick(4) ? Bench::none : Bench::control);
        case 13:
        case 14:
            return bench.Drag(Anywhere(), Anywhere());
        case 15:
        case 16:
        case 17:
        case 18:
        case 19:
            return AnyCommand();
        case 20:
        case 21: // a tool is used
            AnyCommand();
            return bench.Click(Anywhere());
        case 22:
            return bench.Advance(600);
        case 23:
            return bench.Wheel(Pick(2) ? 1 : -1);
        case 24:
            // Gives 500 to 1099 by 350 to 799. A smaller screen leaves some points of Anywhere
            // outside of it, which goes up to 1023 by 759.
            return InputScreenSize({ 500 + Pick(600), 350 + Pick(450) });
        default:
            return AnyKey();
        }
    }

    bool IsOpen() { return IsWindow(bench.mainWindow.GetHandle()); } // Alt+F4 leaves in the midst of it all
    // Goes through siblings in the loop and children by recursion. A hidden window is passed over
    // with all that is in it.
    static void CollectShown(Window window, std::vector<Window>& shown)
    {
        for (; window; window = GetWindow(window, GW_HWNDNEXT))
            if (IsWindowVisible(window)) {
                shown.push_back(window);
                CollectShown(GetWindow(window, GW_CHILD), shown);
            }
    }
    Point InAnyWindow() // a splitter and a tab are hit as often as a large pane
    {
        std::vector<Window> shown;
        CollectShown(GetTopWindow({}), shown);
        Rect const place = GetWindowRect(Any(shown));
        // An empty window would give Pick a count of 0, so at least 1 is used and its corner is
        // hit.
        return { place.left + Pick(std::max(place.Width(), 1)),
            place.top + Pick(std::max(place.Height(), 1)) };
    }
    // What one hand does in the midst of what the other one has begun, often before that is handled.
    void AnyInput()
    {
        switch (Pick(16)) {
        case 0:
        case 1:
        case 2:
        case 3:
            InputMouseMove(InAnyWindow());
            break;
        case 4:
        case 5:
        case 6:
        case 7:
            // Each call turns the button over. It can stay pressed through several inputs, and the
            // moves between them become a drag.
            InputMouseButton(MouseButton::left, isPressed = !isPressed);
            break;
        case 8:
            InputMouseButton(MouseButton::right, true);
            InputMouseButton(MouseButton::right, false);
            break;
        case 9:
            return bench.DoubleClick(GetCursorPos());
        case 10:
            return bench.Pass(Pick(700));
        case 11:
            return AnyText();
        case 12:
            HoldAnyKey();
            break;
        case 13:
            // Undo in three of four cases, otherwise save.
            return bench.Key(Pick(4) ? 'Z' : 'S', Bench::control);
        default:
            return AnyKey();
        }
        // In one of three cases the loop does not run, so the next input queues up behind this
        // one.
        if (Pick(3))
            bench.Run();
    }
    void UseBothHands()
    {
        hasBothHands = true;
        for (int inputs = Pick(40); inputs > 0 && IsOpen(); --inputs) {
            patience = 20;
            AnyInput();
        }
        // Cleared before the rest, so that a dialog that comes up while things are put in order is
        // answered within itself.
        hasBothHands = false;
        // Button and keys are released whatever state they are in, as a key still held would
        // change the meaning of all later input.
        InputMouseButton(MouseButton::left, isPressed = false);
        // The set is emptied first and the loop goes over what was in it.
        for (int const key : std::exchange(heldKeys, {}))
            InputKey(key, false);
        bench.Run();
        // The limit turns a grab that does not end into a failed test and not an endless loop.
        constexpr int mostMenus = 10;
        for (int menus = 0; menus < mostMenus && CurrentGrab(); ++menus)
            bench.Key(VK_ESCAPE);
        EXPECT_FALSE(GetCapture()) << GetClassName(GetCapture());
    }

    std::map<std::string, std::string> Stored() const
    {
        std::map<std::string, std::string> texts;
        for (auto const& entry : vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*"))
            texts[entry] = library.Read(entry);
        return texts;
    }
    PainterRecord* RecordOf(PainterFrame const& painter)
    {
        // The window value is taken for a PainterRecord without a check of its type. It may be
        // null, which the callers test for.
        return static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, painter.GetHandle()));
    }
    bool Save(PainterRecord& record)
    {
        patience = 20;
        bool const isSaved = KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good);
        bench.Run();
        return isSaved;
    }
    // Sends the command until the history has no more steps that way. A step that stays would keep
    // the loop going, hence the limit.
    void Replay(PainterRecord& record, int command, bool (UndoManager::*can)() const)
    {
        constexpr int most = 500; // some steps cannot be shown, and stay
        auto const& undo = *record.services.GetService<UndoManager>();
        for (int steps = 0; steps < most && (undo.*can)(); ++steps) {
            SendMessage(record.painterWindow, WM_COMMAND, command);
            bench.Run();
        }
    }
    // The same is stored each time when everything is undone, when it is redone, and when it is opened again.
    void SaveInEachWay(PainterFrame& painter)
    {
        auto* const record = RecordOf(painter);
        if (!record || !record->mainObject)
            return;
        SCOPED_TRACE(vmGetEntryName(bench.runtime, record->entry));
        if (!Save(*record)) // which ends what holds steps back, such as the mode for the order of the Tab key
            return;
        std::vector<std::map<std::string, std::string>> texts;
        for (int times = 0; times < 4; ++times) {
            // The rounds are redo, undo, redo, undo, each with a save behind it. So texts 0 and 2
            // are both the newest state, and texts 1 and 3 both the oldest.
            if (times % 2)
                Replay(*record, CommandId::EditUndo, &UndoManager::CanUndo);
            else
                Replay(*record, CommandId::EditRedo, &UndoManager::CanRedo);
            if (!Save(*record))
                return;
            texts.push_back(Stored());
        }
        EXPECT_EQ(texts[2], texts[0]) << "redone";
        EXPECT_EQ(texts[3], texts[1]) << "undone";
        // Built before the painter is closed, as the record it reads from belongs to that painter.
        PainterOpenRequest const request { .entry = vmGetEntryName(bench.runtime, record->entry),
            .library = vmGetClassLibrary(bench.runtime, record->entry),
            .objectKind = record->kind.Entry().objectKind };
        auto const file = FileOf(request);
        // For a painter that was not opened to edit, this adds an empty entry, and the empty file
        // name then counts as new below.
        auto const first = opened[painter.GetHandle()];
        SendMessage(painter.GetHandle(), WM_CLOSE, true);
        bench.Run();
        if (!IsSameLibrary(request.library, library.path))
            return;
        auto const again = OpenAndSave(request);
        if (!again)
            return;
        // The last round was an undo, so the file holds the oldest state, and opening and saving
        // it must not change it.
        EXPECT_EQ(*again, texts[3][file]) << "opened again";
        bool const isNew = first.file != file; // or has another name
        if (isNew || request.objectKind == ObjectKind::Application) // whose variables all painters change
            return;
        // The text from before the painter was opened is put back and saved once through a
        // painter. That must equal the undone state, so undoing everything has led back to the
        // start, whatever the layout of the first text was.
        EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), file, first.text));
        EXPECT_EQ(OpenAndSave(request), texts[3][file]) << "as it was at first";
    }
    // An object kind without a row gives the name without an extension.
    static std::string FileOf(PainterOpenRequest const& request)
    {
        auto const kind = std::ranges::find(entryKinds, request.objectKind, &EntryKindRow::objectKind);
        return request.entry + (kind == entryKinds.end() ? "" : kind->extension);
    }
    // None: another painter has an heir or ancestor of it.
    std::optional<std::string> OpenAndSave(PainterOpenRequest const& request)
    {
        OpenPainter(bench.environment, request);
        bench.Run();
        auto const painter = bench.mainWindow.GetPainterInFront();
        auto* const record = painter ? RecordOf(*painter) : nullptr;
        // The painter in front has another object, so the request was not met by one of its own
        // and there is nothing to compare.
        if (record && vmGetEntryName(bench.runtime, record->entry) != request.entry)
            return {};
        // The failure comes back as a text, which differs from what is expected and shows up in
        // the message of the comparison.
        if (!record || !record->mainObject)
            return "not opened";
        if (!Save(*record))
            return "not saved";
        SendMessage(painter->GetHandle(), WM_CLOSE, true);
        bench.Run();
        return library.Read(FileOf(request));
    }

    void EndSession()
    {
        bench.answerOthers = nullptr; // what is typed at random would go on behind a dialog
        // Goes over a list of its own, as painters close in the course of it and the list of the
        // shell changes.
        for (auto const& painter : MainWindow::Painters(bench.mainWindow.GetPainters()))
            SaveInEachWay(*painter);
        for (auto const& painter : MainWindow::Painters(bench.mainWindow.GetPainters()))
            SendMessage(painter->GetHandle(), WM_CLOSE, true);
        bench.Run();
        // Counted after the last painter has closed; whatever is still open was left behind by one
        // of them.
        EXPECT_EQ(vmCountOpenObjects(bench.runtime), 0);
        // The classes are loaded after a restart, so they come from what is stored and not from
        // what the session had in memory.
        library.Restart();
        for (auto const& [entry, text] : Stored())
            if (entry.ends_with(".srw") || entry.ends_with(".sru") || entry.ends_with(".srm")
                || entry.ends_with(".sra"))
                library.Load(WithoutExtension(entry), SystemType::BaseObject);
    }

    TestLibrary library;
    PainterBench bench;
    struct Opened {
        std::string file, text;
    };
    std::map<Window, Opened> opened; // by the painter's frame, as it was then

private:
    // Keeps the handler of the bench and puts in one that does nothing. As a member it does so
    // before the body of the constructor runs.
    std::function<void(std::string const&)> const fail
        = std::exchange(Bench::onFailure, [](std::string const&) {});
    // All choices are drawn from this one engine, so a seed gives the same series of numbers.
    std::mt19937 random { GetParam() };
    int patience = 0; // with what asks again and again
    bool hasBothHands = false, isPressed = false; // the left button
    std::set<int> heldKeys;
};

TEST_P(RandomSession, LeavesNothingOpenAndEverythingReadable)
{
    for (int step = 0; step < 150; ++step)
        Step();
    EndSession();
}

TEST_P(RandomSession, BothHandsAtOnceDoNoHarm)
{
    // Alt+F4 may close the shell in any round, so each loop asks whether it is still there.
    for (int round = 0; round < 40 && IsOpen(); ++round) {
        // Tops up the painters, so that inputs have several to go wrong between.
        if (bench.mainWindow.GetPainters().size() < 3)
            AnyObject();
        for (int steps = Pick(4); steps > 0 && IsOpen(); --steps)
            Step();
        UseBothHands();
    }
    EndSession();
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomSession, testing::ValuesIn(Seeds({ 1, 4 })));

}

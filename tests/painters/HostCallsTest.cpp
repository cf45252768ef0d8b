/*
 * Calls the painter functions directly, as a host would, and checks that objects, records and
 * moments that do not fit change nothing. The fixture imports the samples into a library, opens
 * w_order and keeps the frame and its first child. Record and Control look up the painter's data
 * through the windows at each call, because some tests close a painter and open another. An
 * opening is complete after bench.Run has delivered its messages, so a test that leaves out that
 * call meets a painter without an object.
 */
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandLists.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/ShellResources.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// What programs that load the library do with a painter, right or wrong.
class HostCalls : public testing::Test {
protected:
    HostCalls()
    {
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        bench.runtime.libraryList = { library.path };
        Open();
    }
    void Open(int kind = PainterKind::Window, char const* entry = "w_order")
    {
        PainterOpenRequest const request { .entry = entry, .library = library.path };
        frame = KVWS_Create(0, kind, 0, &request, bench.environment);
        bench.Run();
        painter = GetWindow(frame, GW_CHILD);
    }
    // The reference ends with its painter: after a close or another Open it has to be fetched
    // again.
    PainterRecord& Record()
    {
        return *static_cast<PainterRecord*>(
            sysGetWindowValue(bench.environment, FindWindowOfClass(frame, "kvwssurface90")));
    }
    ControlObject& Control(std::string_view name)
    {
        for (auto& each : Record().controlList)
            if (each.GetAttributes().name == name)
                return each;
        // A name that is not found fails the test, but a reference has to be returned, so the test
        // goes on with the main object.
        ADD_FAILURE() << name;
        return *Record().mainObject;
    }

    TestLibrary library;
    PainterBench bench;
    Window frame, painter;
};

TEST_F(HostCalls, DeleteWhatTheCommandWouldDelete)
{
    auto& record = Record();
    auto const count = [&] { return std::ranges::distance(record.controlList); };
    auto const all = count();
    KVWS_ObjectControlDelete(record, Control("cb_ok")); // the ancestor's
    KVWS_ObjectControlDelete(record, *record.mainObject);
    EXPECT_EQ(count(), all);
    KVWS_ObjectControlDelete(record, Control("cbx_gift"));
    EXPECT_EQ(count(), all - 1);
}

TEST_F(HostCalls, WrongObjectsDoNothing)
{
    auto& record = Record();
    auto& window = *record.mainObject;
    PF_FormGSObjMove(record, window, 1, 1);
    PF_FormGSObjResize(record, window, { 0, 0, 9, 9 });
    PF_FormGSObjDelete(record, window);
    PF_FormGSBringToTop(record, window);
    PF_FormGSSendToBack(record, window);
    PF_FormGSObjSetText(record, Control("cbx_gift"), nullptr);
    EXPECT_FALSE(PF_UtilFormStyleLoadEntry(nullptr, nullptr, record));
    KVWS_GetMainObjectSize(Control("cbx_gift").GetAttributes());
    EXPECT_FALSE(record.HasUnsaved() && record.mainObject != &window);
    record.SetTool(CommandId::ToolColumn);
    PF_FormGSControlCreate(record, 0, 0); // beside any Gridsheet
    // Outside a Gridsheet the column tool places nothing, but the attempt still has to put the
    // tool away.
    EXPECT_FALSE(record.tool.IsArmed());
    constexpr std::pair<int, DLGPROC> dialogs[]
        = { { 6140, PF_DlgColProc }, { 6141, PF_DlgGridHgtProc }, { 6147, PF_DlgUpdateProc } };
    // DialogBoxParam returns when the dialog ends, so a procedure that accepted this record would
    // leave the test waiting for an answer.
    for (auto const& [id, procedure] : dialogs)
        EXPECT_EQ(DialogBoxParam(id, frame, procedure, &record), IDCANCEL) << id;
}

TEST_F(HostCalls, ADialogWithoutItsRecordEndsAtOnce)
{
    // One template serves for these procedures, since without a record they are to end before its
    // controls matter.
    for (auto* const procedure : { KVWS_ClipNameDlgProc, PU_MainNewStdProc, PU_MainStyleProc, PF_MainNewProc,
             PF_StyleJoinProc, PF_DlgActionProc, PF_DlgParmProc, PF_DlgMstDtlProc })
        EXPECT_EQ(DialogBoxParam(selectActionDialog.id, frame, procedure, nullptr), IDCANCEL);
    // These are called without a dialog: the frame takes its place, and lParam brings no record.
    for (auto* const page : { KVWS_DlgOptionsProc, KVWS_DlgPrefixesProc, KVWS_DlgTBProc })
        EXPECT_EQ(page(frame, WM_INITDIALOG, {}, {}), 0);
}

TEST_F(HostCalls, APainterNeedsAMainWindow)
{
    // The fixture's environment will not do here, as painters do open in it.
    Environment other { bench.runtime };
    PainterOpenRequest const request { .entry = "w_login", .library = library.path };
    EXPECT_FALSE(KVWS_Create(0, PainterKind::Window, 0, &request, other));
}

// A control that is gone, one of another painter, and the bands of a Gridsheet.
TEST_F(HostCalls, OnlyWhatLiesOnTheSurfaceIsDeletedAndMoved)
{
    auto& record = Record();
    auto& gone = Control("cbx_gift");
    KVWS_ObjectControlDelete(record, gone);
    // From here on gone is an address without an object. The calls have to compare it with what
    // the surface holds before they read from it.
    record.services.GetService<UndoManager>()->Clear(); // now it is freed
    PainterOpenRequest const request { .entry = "d_customers", .library = library.path };
    Window const other = KVWS_Create(0, PainterKind::Gridsheet, 0, &request, bench.environment);
    bench.Run();
    auto& gridsheet = *static_cast<PainterRecord*>(
        sysGetWindowValue(bench.environment, FindWindowOfClass(other, "kvwssurface90")));
    auto const count
        = [](PainterRecord const& painter) { return std::ranges::distance(painter.controlList); };
    auto const before = std::pair(count(record), count(gridsheet));
    // The second object is alive but belongs to the Gridsheet, so the list of the record passed
    // has to decide, not whether the object exists.
    for (auto* const object : { &gone, gridsheet.mainObject->GetChildren().back().get() })
        for (auto* const call : { KVWS_ObjectControlDelete, PF_FormGSObjDelete, PF_FormGSBringToTop,
                 PF_FormGSSendToBack, PF_FormGSSetCurrent, KVWS_SelectObject, KVWS_SurfaceInvalidateGSObj })
            call(record, *object);
    PF_FormGSObjSetText(record, gone, "text");
    KVWS_ScriptInvoke(record, gone);
    EXPECT_FALSE(KVWS_UtilObjectParent(record, gone));
    // The bands do belong to the record passed here and still must stay. The loop runs over the
    // children themselves, which a deletion would alter.
    for (auto const& band : gridsheet.mainObject->GetChildren())
        for (auto* const call : { KVWS_ObjectControlDelete, PF_FormGSObjDelete })
            call(gridsheet, *band);
    EXPECT_EQ(std::pair(count(record), count(gridsheet)), before);
    SendMessage(other, WM_CLOSE, true);
}

// From within its dialog, or by somebody who hears of the change.
TEST_F(HostCalls, APainterThatIsClosedMeanwhileDoesNothingMore)
{
    // Ends the dialog with IDOK after the frame is gone, so the caller gets a yes for a painter
    // that no longer exists. It captures this and thus closes the frame of the latest Open.
    auto const close = [this](Window dialog) {
        SendMessage(frame, WM_CLOSE, true);
        EndDialog(dialog, IDOK);
    };
    bench.AnswerDialog(LibraryDialog::save, close);
    EXPECT_FALSE(KVWS_GroupSave(Record(), SaveUnder::newName, SaveFor::good));
    EXPECT_FALSE(IsWindow(frame));

    Open();
    bench.AnswerDialog(openFileDialog, close);
    KVWS_UtilSelectOLE(Record());
    EXPECT_FALSE(IsWindow(frame));

    // Here the dialog's own procedure gets the OK, so it too has to cope with the closed painter,
    // not just the code that opened the dialog.
    auto const accept = [this](Window dialog) {
        SendMessage(frame, WM_CLOSE, true);
        SendMessage(dialog, WM_COMMAND, IDOK);
    };
    Open();
    bench.AnswerDialog(selectActionDialog.id, accept);
    EXPECT_EQ(PF_FormGSSetAction(Record()), IDCANCEL);
    EXPECT_FALSE(IsWindow(frame));

    Open(PainterKind::Gridsheet, "d_customers");
    bench.AnswerDialog(selectColumnDialog.id, accept);
    Record().SetTool(CommandId::ToolColumn);
    PF_FormGSControlCreate(Record(), 0, 0);
    EXPECT_FALSE(IsWindow(frame));

    Open();
    // A local class cannot use the fixture's members, so the receiver has a frame of its own,
    // which must be filled before the deletion sends NamesChanged.
    struct : NotificationReceiver {
        Answer OnNotify(NotifyCode code, Notice) override
        {
            if (code == NotifyCode::NamesChanged)
                SendMessage(frame, WM_CLOSE, true);
            return Answer::none;
        }
        Window frame;
    } closing;
    closing.frame = frame;
    Record().services.GetService<NotificationHub>()->Advise(closing);
    // The painter closes in the midst of this call, which then must not go on with the record and
    // control it was given.
    KVWS_ObjectControlDelete(Record(), Control("cbx_gift"));
    EXPECT_FALSE(IsWindow(frame));
}

// The object comes with a message.
TEST_F(HostCalls, BeforeTheObjectIsThereNothingIsDone)
{
    PainterOpenRequest const request { .entry = "w_login", .library = library.path };
    Window const other = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    auto& record
        = *static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, GetWindow(other, GW_CHILD)));
    ASSERT_FALSE(record.mainObject);
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good));
    EXPECT_FALSE(PF_FormGSSave(record));
    EXPECT_EQ(PF_FormGSSetAction(record), IDCANCEL);
    for (auto* const call : { PF_FormGSResize, PF_FormGSSetTabOrder, PF_FormGSSetStyle })
        call(record);
    PF_FormGSControlCreate(record, 0, 0);
    // A living control, but of the fixture's painter: this record has no object yet that could
    // hold it.
    KVWS_SelectObject(record, Control("cbx_gift"));
    constexpr std::pair<int, DLGPROC> dialogs[] = { { 6139, PF_DlgActionProc }, { 6140, PF_DlgColProc },
        { 6142, PF_DlgGridTextProc }, { 6144, PF_DlgMstDtlProc } };
    for (auto const& [id, procedure] : dialogs)
        EXPECT_EQ(DialogBoxParam(id, other, procedure, &record), IDCANCEL) << id;
    // The calls made too early must not have spoiled the opening: the object still arrives.
    bench.Run();
    EXPECT_TRUE(record.mainObject);
    SendMessage(other, WM_CLOSE, true);
}

TEST_F(HostCalls, AnotherObjectDropsNoChangesWithoutAQuestion)
{
    auto& record = Record();
    PainterOpenRequest const other { .entry = "w_login", .library = library.path };
    Control("cbx_gift").SetPropertyText(Property::Text, "Present");
    // Cancel has to leave both the object and its change in place. The yes further down saves
    // w_order before the record takes w_login, so Present is in the file although the control has
    // left the painter.
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    EXPECT_FALSE(KVWS_CreatePaintSurface(record, other));
    EXPECT_EQ(Control("cbx_gift").GetPropertyText(Property::Text), "Present");
    bench.AnswerMessage(TextId::SaveChanges, IDYES);
    EXPECT_TRUE(KVWS_CreatePaintSurface(record, other));
    EXPECT_EQ(record.mainObject->GetName(), "w_login");
    EXPECT_NE(library.Read("w_order.srw").find("Present"), std::string::npos);
}

TEST_F(HostCalls, AFunctionOrMenuThatIsNotThereGetsNoFrame)
{
    for (int const kind : { PainterKind::Function, PainterKind::Menu }) {
        PainterOpenRequest const request { .entry = "missing", .library = library.path };
        bench.AnswerMessage(openFailureText, IDOK);
        EXPECT_FALSE(KVWS_Create(0, kind, 0, &request, bench.environment)) << kind;
    }
}

TEST_F(HostCalls, PlacesStayWithinWhatAWindowCanHave)
{
    // These limits make plain arithmetic overflow: most minus least is 4294967295, too much for a
    // 32 bit int. Places and sizes have to be limited before they are added or subtracted.
    constexpr int most = std::numeric_limits<int>::max(), least = std::numeric_limits<int>::min();
    auto& box = Control("cbx_gift");
    for (int const far : { most, least }) {
        PF_FormGSObjMove(Record(), box, far, far);
        PF_FormGSObjResize(Record(), box, { far, least, most, far });
        AttributeBlock const window { .width = far, .height = far };
        EXPECT_GE(KVWS_GetMainObjectSize(window).width, 0);
        bench.AnswerMenu(0);
        KVWS_RightMouse(Record(), &box, { far, far });
    }
}

TEST_F(HostCalls, APainterThatCannotDoWhatIsAskedIsNotOpened)
{
    // The first pair is spelled out because the type of the list is deduced from it; the braces
    // that follow are converted to it.
    for (auto const& [kind, action] : { std::pair(PainterKind::Menu, 2), { PainterKind::Menu, 9 },
             { PainterKind::Structure, 2 }, { PainterKind::Structure, 6 } }) {
        PainterOpenRequest const request { .entry = "m_main", .library = library.path, .action = action };
        EXPECT_FALSE(KVWS_Create(0, kind, 0, &request, bench.environment)) << kind << " " << action;
    }
}

TEST_F(HostCalls, SaveAllSavesAll)
{
    Control("cbx_gift").SetPropertyText(Property::Text, "Present");
    SendMessage(painter, WM_COMMAND, CommandId::FileSaveAll);
    EXPECT_NE(library.Read("w_order.srw").find("Present"), std::string::npos);

    // No save is asked for after this: ending the desktop has to bring the change into the file by
    // itself, even though TabOrder was chosen before.
    bench.Choose(CommandId::TabOrder);
    Control("cbx_gift").SetPropertyText(Property::Text, "Last");
    bench.EndDesktop();
    EXPECT_NE(library.Read("w_order.srw").find("Last"), std::string::npos);
}

TEST_F(HostCalls, BeginTyping)
{
    KVWS_SelectObject(Record(), Control("cbx_gift"));
    bench.Run();
    SendMessage(painter, WM_COMMAND, CommandId::StyleText);
    bench.Type("Gift");
    // The typed text replaces the old one as a whole.
    EXPECT_EQ(Control("cbx_gift").GetPropertyText(Property::Text), "Gift");
}

TEST_F(HostCalls, EveryPainterAnswers)
{
    EXPECT_EQ(SendMessage(painter, PainterMessage::SaveBeforeOtherAction), 0);
    EXPECT_EQ(SendMessage(painter, PainterMessage::MayAct), 1);
    EXPECT_FALSE(PaintersMain(PROCESS_DETACH)); // it is in use
    EXPECT_TRUE(PaintersMain(PROCESS_ATTACH)); // a second host
    // Takes back what the second host's attach added. The fixture still uses the library, so the
    // window class has to stay registered.
    EXPECT_TRUE(PaintersMain(PROCESS_DETACH));
    EXPECT_TRUE(GetClassInfo("kvwssurface90"));
}

}

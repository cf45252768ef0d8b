#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandLists.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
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
        PainterOpenRequest const request { .entry = "w_order", .library = library.path };
        frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        painter = GetWindow(frame, GW_CHILD);
    }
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
    EXPECT_FALSE(record.modified && record.mainObject != &window);
    constexpr std::pair<int, DLGPROC> dialogs[]
        = { { 6140, PF_DlgColProc }, { 6141, PF_DlgGridHgtProc }, { 6147, PF_DlgUpdateProc } };
    for (auto const& [id, procedure] : dialogs)
        EXPECT_EQ(DialogBoxParam(id, frame, procedure, &record), IDCANCEL) << id;
}

TEST_F(HostCalls, BeginTyping)
{
    KVWS_SelectObject(Record(), Control("cbx_gift"));
    bench.Run();
    SendMessage(painter, WM_COMMAND, CommandId::StyleText);
    bench.Type("Gift");
    EXPECT_EQ(Control("cbx_gift").GetPropertyText(Property::Text), "Gift");
}

TEST_F(HostCalls, EveryPainterAnswers)
{
    EXPECT_EQ(SendMessage(painter, PainterMessage::SaveBeforeOtherAction), 0);
    EXPECT_EQ(SendMessage(painter, PainterMessage::MayAct), 1);
    EXPECT_FALSE(PaintersMain(PROCESS_DETACH)); // it is in use
    EXPECT_TRUE(PaintersMain(PROCESS_ATTACH)); // a second host
    EXPECT_TRUE(PaintersMain(PROCESS_DETACH));
    EXPECT_TRUE(GetClassInfo("kvwssurface90"));
}

}

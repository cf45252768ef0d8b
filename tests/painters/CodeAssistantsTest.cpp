#include "painters/AssistantChooser.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/ListView.h"
#include "platform/windows/menus/Menus.h"
#include "surface/SurfaceAssistants.h"
#include "tests/painters/PaintedWindow.h"

namespace {

class Critic final : public CodeAssistant {
public:
    std::vector<std::string> Check(ServiceRegistry&, ITypeSymbol&) override
    {
        return { "No comments.", "No title." };
    }
};

class CodeAssistantsTest : public PaintedWindow {
protected:
    CodeAssistantsTest()
    {
        auto const make = [] { return std::make_unique<Critic>(); };
        catalog.In(AssistantCategory::visualObject)
            = { { "{A}", "Style", 0, make }, { "{B}", "Marlock", 0, make } };
        bench.environment.services.RegisterService<AssistantCatalog>(catalog);
    }
    ~CodeAssistantsTest() override { bench.environment.services.Revoke<AssistantCatalog>(); }

    std::string Stored() const
    {
        return std::string(
            record.mainObject->GetSymbol().GetAttributes().Get("KV_ObjectCodeAssistants").value_or("none"));
    }
    std::string Attached() const
    {
        std::string names;
        for (auto const* const entry : AttachedAssistants(record))
            names += entry->name + ' ';
        return names;
    }

    AssistantCatalog catalog;
};

TEST_F(CodeAssistantsTest, AreAttachedToTheObjectAndTakenOffAgain)
{
    bench.AnswerDialog(AssistantDialog::add, [&](Window dialog) {
        ListView const list(GetDlgItem(dialog, AssistantDialog::ListOf(AssistantDialog::add)));
        bench.DoubleClick(ClientToScreen(list, list.LabelRect(0).Centre()));
    });
    record.SetModified(false);
    bench.Choose(CommandId::AssistantAdd);
    EXPECT_EQ(Stored(), "{A}");
    EXPECT_TRUE(record.HasUnsaved());
    bench.Choose(CommandId::AssistantMarlock);
    EXPECT_EQ(Stored(), "{A},{B}");

    Place(SystemType::CommandButton, { 100, 100 });
    EXPECT_EQ(Attached(), "Style Marlock ") << "also while a control is selected, which has other ones";
    bench.Choose(CommandId::AssistantMarlock);
    EXPECT_EQ(Stored(), "{A}");
    DetachAssistant(record, catalog.In(AssistantCategory::visualObject)[0]);
    EXPECT_EQ(Stored(), "none");
}

TEST_F(CodeAssistantsTest, TellWhatTheyObjectTo)
{
    AttachAssistant(record, catalog.In(AssistantCategory::visualObject)[1]);
    std::vector<CompilerMessage> messages;
    AddObjections(record, messages);
    ASSERT_EQ(messages.size(), 3U) << "with a heading";
    EXPECT_EQ(messages[2].text, "Marlock: No title.");
}

}

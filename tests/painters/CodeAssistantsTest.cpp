/*
 * Checks how assistants are attached to a painted object, stored with it and asked for their
 * objections. The fixture registers a catalogue of two fake assistants for each test, and the
 * tests attach them through menu commands or by calling AttachAssistant directly. What is attached
 * is read in two ways: as the ids in an attribute of the object, and as the entries that
 * AttachedAssistants finds. The answers of Check come back from AddObjections as messages, whose
 * texts are compared.
 */
#include "painters/AssistantChooser.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/ListView.h"
#include "platform/windows/menus/Menus.h"
#include "surface/SurfaceAssistants.h"
#include "symbols/ScriptChanges.h"
#include "tests/painters/PaintedWindow.h"

namespace {

// Gives the same two answers whatever the object is, so one attached critic makes three messages
// together with the heading.
class Critic final : public CodeAssistant {
public:
    std::vector<std::string> Check(ServiceRegistry&, ITypeSymbol&) override
    {
        return { "No comments.", "No title." };
    }
};

// Goes over all that there is in an object.
class Reader final : public CodeAssistant {
public:
    std::vector<std::string> Check(ServiceRegistry& services, ITypeSymbol& object) override
    {
        std::vector<std::string> found;
        // The result of FindVariable is used without a check, so a control that is placed while
        // this assistant is attached needs a Text variable.
        for (auto const& variable : object.EnumVariables())
            found.push_back(
                variable->GetName() + " says " + variable->GetType()->FindVariable("Text")->GetValueText());
        for (auto const& function : object.EnumFunctionsByName("of_sum"))
            for (auto const& argument : function->GetArguments())
                found.push_back(function->GetPrototype() + " takes " + argument->GetType()->GetName());
        auto const window = services.GetService<ISymbolServer>()->GetTypeByName("window");
        // Types are compared as symbols and not by name, so the event must lead to the very symbol
        // that the server gives for window.
        found.push_back(
            object.FindEvent("open")->GetOwner() == window ? "open is the window's" : "other open");
        return found;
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
    // The body of the destructor runs before the members go, so the service is revoked while the
    // catalogue still exists.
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
        // Row 0 is Style, the first entry of the category, so the double click has to store {A}.
        bench.DoubleClick(ClientToScreen(list, list.LabelRect(0).Centre()));
    });
    // Cleared first, so that the unsaved state seen below comes from adding the assistant.
    record.SetModified(false);
    bench.Choose(CommandId::AssistantAdd);
    EXPECT_EQ(Stored(), "{A}");
    EXPECT_TRUE(record.HasUnsaved());
    bench.Choose(CommandId::AssistantMarlock);
    EXPECT_EQ(Stored(), "{A},{B}");

    Place(SystemType::CommandButton, { 100, 100 });
    EXPECT_EQ(Attached(), "Style Marlock ") << "also while a control is selected, which has other ones";
    // Marlock is attached by now, so the same command takes it off: {A},{B} becomes {A}.
    bench.Choose(CommandId::AssistantMarlock);
    EXPECT_EQ(Stored(), "{A}");
    DetachAssistant(record, catalog.In(AssistantCategory::visualObject)[0]);
    // With the last id the attribute itself goes. If it stayed behind empty, Stored would give an
    // empty text instead.
    EXPECT_EQ(Stored(), "none");
}

TEST_F(CodeAssistantsTest, TellWhatTheyObjectTo)
{
    AttachAssistant(record, catalog.In(AssistantCategory::visualObject)[1]);
    std::vector<CompilerMessage> messages;
    AddObjections(record, messages);
    ASSERT_EQ(messages.size(), 3U) << "with a heading";
    // Message 0 is the heading, so message 2 is the second answer of the critic, with the
    // assistant's name in front.
    EXPECT_EQ(messages[2].text, "Marlock: No title.");
}

TEST_F(CodeAssistantsTest, SeeWhatHasJustBeenAdded)
{
    catalog.In(AssistantCategory::visualObject)
        = { { "{R}", "R", 0, [] { return std::make_unique<Reader>(); } } };
    AttachAssistant(record, catalog.In(AssistantCategory::visualObject)[0]);
    auto const read = [&] {
        std::vector<CompilerMessage> messages;
        AddObjections(record, messages);
        std::string text;
        for (auto const& message : messages)
            text += message.text + '\n';
        return text;
    };
    EXPECT_EQ(read(), "The code assistants object:\nR: open is the window's\n");
    Place(SystemType::CommandButton, { 100, 100 });
    ScriptPrototype const sum { .name = "of_sum", .returnType = "long", .arguments = { { "al_a", "long" } } };
    ASSERT_NE(DeclareScript(
                  painter->services, record.mainObject->GetClassRef(), noScript, ScriptForm::function, sum),
        noScript);
    // Nothing is attached anew between the two readings, so symbols kept from the first would lack
    // the control and the function.
    EXPECT_EQ(read(),
        "The code assistants object:\n"
        "R: cb_1 says none\n"
        "R: of_sum (long al_a) returns long takes long\n"
        "R: open is the window's\n");
}

}

/*
 * Drives two painters on one bench through a seeded random series of edits and checks that undo
 * and redo lead back to the same declarations. Each step picks a painter and an action; the
 * actions work through window commands, typed keys or direct calls, and run the bench before they
 * go on. State commits what is pending and returns the declarations as one text, which the save
 * and undo actions compare. All choices draw from one generator, so an added or removed draw
 * changes everything that follows for a seed.
 */
#include "painted/PaintedKind.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/windows/ListView.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/saving/Saving.h"
#include "tests/Seeds.h"
#include "tests/script/ScriptBench.h"
#include "tests/windows/KeyScript.h"

#include <random>

namespace {

// Two painters, between which events and functions are copied.
class RandomPrototypes
    : public ScriptBench
    , public testing::WithParamInterface<unsigned> {
protected:
    RandomPrototypes()
    {
        PainterFrameBase::Open(other);
        EXPECT_TRUE(KVWS_CreatePaintSurface(other->record, { .action = PainterOpenRequest::create }));
        // The last loop of the test undoes until CanUndo is false, and this point is where it has
        // to arrive: with nothing declared yet.
        for (auto const& each : { painter, other })
            each->undo.Clear();
        bench.Run();
        // Whoever is asked goes on, however often that happens.
        for (auto const text : { TextId::FunctionArgumentsChange, TextId::EventArgumentsChange,
                 TextId::DiscardIncompleteScript })
            for (int i = 0; i < 1000; ++i)
                bench.AnswerMessage(text, IDYES);
    }
    ~RandomPrototypes() override { Bench::onFailure = nullptr; } // most answers are left over

    template<std::size_t count>
    char const* Pick(char const* const (&texts)[count])
    {
        return texts[random() % count];
    }
    // Both painters sit under the same MDI client, so the frame is activated first; otherwise
    // focus, and the keys typed after the command, could belong to the other painter.
    void Command(TestPainter& in, int command)
    {
        SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, in.record.frameWindow);
        SendMessage(in.record.painterWindow, WM_COMMAND, command);
        bench.Run();
    }

    // All that is declared, with its texts: events before functions.
    std::string Declared(TestPainter& in)
    {
        std::string all;
        for (auto const& control : in.record.controlList) {
            auto const object = control.GetClassRef();
            for (auto const& event : vmGetDeclaredEvents(bench.runtime, object))
                all += libFormatPrototype(event) + " [" + event.eventId + "]\n";
            // Two passes over the same ids, false before true, give the fixed order that makes two
            // results comparable as plain strings. A control without events or scripts adds
            // nothing, so an object with controls can still yield "".
            for (bool const isFunction : { false, true })
                for (auto const id : vmGetOwnScripts(bench.runtime, object))
                    if (vmIsFunction(bench.runtime, object, id) == isFunction)
                        all += vmGetScriptText(bench.runtime, object, id).value_or("");
        }
        return all;
    }
    // Not a mere reading: it commits edits in the painter, so a call can itself change what is
    // declared or can be undone.
    std::string State(TestPainter& in) // as a save would write it
    {
        in.hub.Notify(NotifyCode::CommitEdits); // also what stands beside a field that is refused
        std::ignore = AskViewsToSave(in.record);
        return Declared(in);
    }
    void PlaceOrDelete(TestPainter& in)
    {
        auto& controls = in.record.mainObject->GetChildren();
        // With no controls there is nothing to delete, so one is added; otherwise two of three
        // draws add. The number in the name only grows and is shared by both painters, so b_4 is
        // not given again after its deletion.
        if (controls.empty() || random() % 3)
            AddControl(in.record,
                { systemClass(SystemType::CommandButton), *in.record.mainObject, Point { 10, 10 },
                    "b_" + std::to_string(++placed) });
        else
            DeleteControls(
                in.record, { std::next(controls.begin(), long(random() % controls.size()))->get() });
        bench.Run();
    }
    // For the first time, under the same name or under another one: nothing else changes.
    void Save(TestPainter& in)
    {
        auto const before = State(in);
        // The prefix differs per painter, so they don't save over each other by name, while only
        // three numbers make repeated names likely. What stands under the name is looked up before
        // the save and passed to SaveObject.
        auto const name = (&in == painter.get() ? "w_a" : "w_b") + std::to_string(random() % 3);
        auto const there = ContentOfObject(
            *vmOpenLibrary(library.path, LibraryAccess::Read), in.record.kind.Entry(), name);
        // A save may fail here without failing the test; only one that reports success must leave
        // the state as it was.
        if (random() % 2 ? SaveObject(in.record, { name, library.path, "", there })
                         : KVWS_GroupSave(in.record, SaveUnder::sameName, SaveFor::preview)) {
            EXPECT_EQ(State(in), before);
        }
        bench.Run();
    }

    // False: it is off, and keys would go into a script.
    bool FocusFields(TestPainter& in, int command)
    {
        Command(in, command);
        // Climbs from the focused window to its parents until the prototype view is found; running
        // out of parents gives null and so false.
        Window pane = GetFocus();
        while (pane && GetClassName(pane) != "CKVWS_PrototypeView")
            pane = GetParent(pane);
        return static_cast<bool>(pane);
    }
    void Declare(TestPainter& in)
    {
        static constexpr char const *names[] = { "a", "b", "c", "if", "open", "d e" },
                                    *types[] = { "long", "string", "(None)", "lng", "decimal{2}" },
                                    *arguments[] = { "", "long{tab}x{return}", "string{tab}y[2]{return}",
                                        "lng{tab}z{return}", "long{tab}x{tab}{tab}{tab}x{return}" };
        bool const isEvent = random() % 2;
        if (!FocusFields(in, isEvent ? CommandId::NewEvent : CommandId::NewFunction))
            return;
        // For a function one more tab comes first, so that the type is not typed into the field
        // that has the focus. An event with long, a and the second arguments gets
        // "long{tab}a{tab}{tab}long{tab}x{return}".
        Work(bench, isEvent ? "" : "{tab}");
        Work(bench, Pick(types) + std::string("{tab}") + Pick(names) + "{tab}{tab}" + Pick(arguments));
        bench.Run();
    }
    void ChangeField(TestPainter& in)
    {
        static constexpr char const* texts[]
            = { "long{tab}", "x{return}", "y{tab}", "{down}{tab}", "{control Z}", "{escape}", "z{tab}{tab}" };
        if (!FocusFields(in, CommandId::FocusPrototype))
            return;
        // Zero to six tabs choose the field. Some texts leave it again, others stay in it, so a
        // later action can meet an unfinished entry.
        for (auto tabs = random() % 7; tabs > 0; --tabs)
            Work(bench, "{tab}");
        Work(bench, Pick(texts));
        bench.Run();
    }
    void WriteText(TestPainter& in)
    {
        static constexpr char const* texts[] = { "Beep(1)", "{delete}", "// a{return}", ";" };
        Command(in, CommandId::FocusScript);
        in.hub.Notify(NotifyCode::EndTyping);
        // Selecting all first means the keys replace the whole script, and "{delete}" empties it.
        Work(bench, "{control A}" + std::string(Pick(texts)));
        bench.Run();
    }
    void UseList(TestPainter& in)
    {
        static constexpr int commands[]
            = { CommandId::EditCopy, CommandId::EditCut, CommandId::EditPaste, CommandId::EditPaste,
                  CommandId::ScriptDelete, CommandId::OpenSelected, CommandId::EditDuplicate };
        auto& panes = *in.services.GetService<LayoutManager>();
        ListView const list(GetWindow(
            panes.ShowView(random() % 2 ? ViewCode::eventList : ViewCode::functionList)->GetViewWindow(),
            GW_CHILD));
        bench.Run();
        // An empty list would mean a remainder by zero, so nothing is selected then, but the
        // command is still sent. Paste stands twice among the commands and is drawn twice as
        // often.
        if (auto const count = static_cast<unsigned>(list.Count()))
            list.SetState(static_cast<int>(random() % count), LVIS_SELECTED, LVIS_SELECTED);
        Command(in, commands[random() % std::size(commands)]);
    }
    void GoBackAndForth(TestPainter& in)
    {
        std::vector<std::string> later;
        for (auto steps = random() % 15; steps > 0 && in.undo.CanUndo(); --steps) {
            State(in); // leads to a wrong field
            // Each call works on the fields itself, so the empty loop repeats it until the answer
            // is no longer refused.
            while (in.hub.Notify(NotifyCode::BeforeUndo) == Answer::refused) // what is in the fields
                ;
            // Keeps the state before each undo, the latest at the back. Going from C over B to A
            // stores C, B; redo must then give B, which is popped, and then C.
            later.push_back(State(in));
            Command(in, CommandId::EditUndo);
            State(in);
            // A name that was taken is free again, and so a text could be declared.
            if (!in.undo.CanRedo() || in.undo.TypesNext())
                later.clear();
        }
        // One draw in twenty stops early, so that later actions also start from the middle of the
        // history.
        for (; !later.empty() && random() % 20; later.pop_back()) {
            ASSERT_TRUE(in.undo.CanRedo());
            if (in.undo.TypesNext())
                return;
            Command(in, CommandId::EditRedo);
            ASSERT_EQ(State(in), later.back());
        }
    }

    // Without a look at what lies between. What stands wrong in a field is taken back before any step is.
    void GoBackAndReturn(TestPainter& in)
    {
        auto const isInField = [&] { return in.hub.Notify(NotifyCode::BeforeUndo) == Answer::refused; };
        auto const before = State(in);
        auto const wanted = 1 + random() % 6;
        std::size_t steps = 0;
        // Steps counts what was really undone. Three undos and three redos bring it to 0 and the
        // states must match; if redo ends earlier, it stays above 0 and nothing is compared.
        for (; steps < wanted && in.undo.CanUndo(); ++steps) {
            if (isInField())
                return;
            Command(in, CommandId::EditUndo);
        }
        for (; steps > 0 && in.undo.CanRedo() && !in.undo.TypesNext(); --steps)
            Command(in, CommandId::EditRedo);
        if (steps == 0) {
            EXPECT_EQ(State(in), before);
        }
    }

    Ref<TestPainter> const other = std::make_shared<TestPainter>(bench.environment);
    int placed = 0;
    // Seeded from the test parameter, so a failing seed can be run again with the same numbers.
    std::mt19937 random { GetParam() };
};

// Declares, changes, writes, copies and deletes at random, right and wrong, and takes it back from any point.
TEST_P(RandomPrototypes, EveryStepCanBeUndone)
{
    for (int i = 0; i < 100; ++i) {
        SCOPED_TRACE(i);
        // The painter is drawn anew for each step, so what was copied in one can be pasted in the
        // other.
        auto& in = random() % 3 ? *painter : *other;
        switch (random() % 10) {
        case 0:
        case 1:
            Declare(in);
            break;
        case 2:
        case 3:
            ChangeField(in);
            break;
        case 4:
            WriteText(in);
            break;
        case 5:
        case 6:
            UseList(in);
            break;
        case 7:
            Save(in);
            break;
        case 8:
            PlaceOrDelete(in);
            break;
        default:
            random() % 2 ? GoBackAndForth(in) : GoBackAndReturn(in);
        }
        // ASSERT macros leave only the method they stand in, so the test has to stop here itself.
        if (HasFatalFailure())
            return;
    }
    for (auto const& each : { painter, other }) {
        while (each->undo.CanUndo())
            Command(*each, CommandId::EditUndo);
        EXPECT_EQ(Declared(*each), "");
    }
}

// Each value that Seeds returns becomes a test of its own, with a new fixture and generator.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomPrototypes, testing::ValuesIn(Seeds({ 5, 152, 3024, 9054 })));

}

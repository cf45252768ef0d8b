/*
 * Changes, creates, deletes and copies the events and functions of a small window through
 * DeclareScript, DeleteScript and AddScript, and compares the source text, the declared events and
 * the undo steps that result. The fixture writes the window into a test library, registers the
 * environment and the undo manager as services and keeps the class reference for the tests.
 * Scripts are looked up by name, changed through the services and then read back from the runtime,
 * so each check sees the stored state and not the prototype that was passed in.
 */
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/ClassStore.h"
#include "symbols/ScriptChanges.h"
#include "symbols/SymbolAttributeServer.h"
#include "tests/StartedPainters.h"
#include "tests/runtime/TestLibrary.h"

namespace {

class ScriptChange : public testing::Test {
protected:
    ScriptChange()
    {
        // ue_go is declared between two other events, so an Undo of its deletion has to bring it
        // back to the middle and not merely to the end. ue_first has a declaration but no script,
        // while open has a script but no declaration in the type.
        library.Write("w_a.srw",
            "global type w_a from window\n"
            "event ue_first ( )\n"
            "event type long ue_go ( long al_a )\n"
            "event ue_last ( )\n"
            "end type\n"
            "event open;Beep(1)\nend event\n"
            "event type long ue_go(long al_a);return al_a\nend event\n"
            "event ue_last ( );Beep(2)\nend event\n"
            "public function integer of_a (long al_a);return 1\nend function\n"
            "public subroutine of_b ();\nend subroutine\n");
        services.RegisterService<::Environment>(environment);
        services.RegisterService<UndoManager>(undo);
        ref = library.Find("w_a", "w_a");
    }

    // Gives noScript when the window has no script of that name. DeclareScript takes noScript as
    // the wish for a new script, so a misspelled name in a test would ask for a creation instead
    // of a change.
    ScriptId Find(std::string_view name)
    {
        for (auto const id : vmGetOwnScripts(runtime(), ref))
            if (SameName(vmGetScriptName(runtime(), ref, id), name))
                return id;
        return noScript;
    }
    ScriptPrototype Prototype(std::string_view name)
    {
        return vmGetScriptPrototype(runtime(), ref, Find(name));
    }
    std::string Text() { return runtime().classes().Open(ref.entry)->Text(); }
    // Each name is followed by a blank, in the order in which the runtime lists the events, so a
    // renamed or moved event shows in the comparison as well as a lost one.
    std::string Events()
    {
        std::string names;
        for (auto const& event : vmGetDeclaredEvents(runtime(), ref))
            names += event.name + " ";
        return names;
    }
    Runtime& runtime() { return *library.runtime; }

    StartedPainters const started;
    // The order of these members matters: environment takes its runtime from library, and services
    // takes environment, so each must be built before the next.
    TestLibrary library;
    ::Environment environment { runtime() };
    ServiceRegistry services { environment };
    UndoManager undo;
    ClassRef ref;
};

}

// Each change is one step that tells what it did, and the object's text is the same after Undo and after
// Redo.
TEST_F(ScriptChange, IsTakenBackAndMadeAgain)
{
    // The description is compared letter for letter with that of the undo step, including the two
    // blanks in those of prototype changes.
    struct Case {
        char const* description;
        std::function<bool()> change;
    };
    // The prototype is read and edited only when the case runs, after the earlier cases have been
    // undone. The inner lambda copies name, form and edit because it outlives the call that makes
    // it.
    auto const change = [&](char const* name, ScriptForm form, auto edit) {
        return [this, name, form, edit] {
            auto prototype = Prototype(name);
            edit(prototype);
            return DeclareScript(services, ref, Find(name), form, prototype) != noScript;
        };
    };
    auto const event = [&](auto edit) { return change("ue_go", ScriptForm::event, edit); };
    auto const function = [&](auto edit) { return change("of_a", ScriptForm::function, edit); };
    using P = ScriptPrototype;
    Case const cases[] = {
        { "Function  Access Change", function([](P& p) { p.access = Access::Private; }) },
        { "Function  Return Change", function([](P& p) { p.returnType.clear(); }) },
        { "Event  Name Change", event([](P& p) { p.name = "ue_went"; }) },
        { "Function  Argument Style Change",
            function([](P& p) { p.arguments[0].passing = Passing::reference; }) },
        { "Event  Argument Type Change", event([](P& p) { p.arguments[0].type = "string"; }) },
        { "Event  Argument Name Change", event([](P& p) { p.arguments[0].name = "al_b"; }) },
        { "Event  External Change", event([](P& p) { p.external = true; }) },
        { "Event  Event ID Change", event([](P& p) { p.eventId = "kv_custom03"; }) },
        { "Function  Add Argument Change", function([](P& p) {
             p.arguments.push_back({ "as_b", "string" });
         }) },
        { "Function  Insert Argument Change", function([](P& p) {
             // of_a has one argument, so a new one in front of it is told as inserted, while the
             // one put behind it in the case above is told as added.
             p.arguments.insert(p.arguments.begin(), { "as_b", "string" });
         }) },
        { "Function  Delete Argument Change", function([](P& p) { p.arguments.clear(); }) },
        { "Function  Exception Change", function([](P& p) { p.throws = { "corba_x" }; }) },
        { "Event Create",
            [&] {
                // With noScript as the former script nothing is replaced, and the step is told as
                // a creation.
                return DeclareScript(services, ref, noScript, ScriptForm::event, { .name = "ue_new" })
                    != noScript;
            } },
        { "Function Create",
            [&] {
                return DeclareScript(services, ref, noScript, ScriptForm::function, { .name = "of_c" })
                    != noScript;
            } },
        { "Event Delete", [&] { return DeleteScript(services, ref, Find("ue_go")); } },
        { "Event Delete", [&] { return DeleteScript(services, ref, Find("open")); } },
        { "Function Delete", [&] { return DeleteScript(services, ref, Find("of_a")); } },
    };
    auto const text = Text(), events = Events();
    for (auto const& each : cases) {
        ASSERT_TRUE(each.change()) << each.description;
        EXPECT_EQ(undo.UndoDescription(), each.description);
        auto const changedText = Text(), changedEvents = Events();
        // The external flag need not show in the text or the event names, so that case may pass
        // without a visible difference. The std::string makes this a comparison of letters, not of
        // two addresses.
        EXPECT_TRUE(changedText != text || changedEvents != events
            || each.description == std::string("Event  External Change"));
        // The second round undoes what a Redo has made, which fails if Redo leaves the object in
        // another state than the first change did.
        for (int round = 0; round < 2; ++round) {
            ASSERT_TRUE(undo.Undo());
            EXPECT_EQ(Text(), text) << each.description;
            EXPECT_EQ(Events(), events) << each.description;
            ASSERT_TRUE(undo.Redo());
            EXPECT_EQ(Text(), changedText) << each.description;
            EXPECT_EQ(Events(), changedEvents) << each.description;
        }
        // Leaves the window as it was at first, since each case is compared with the same text and
        // events.
        ASSERT_TRUE(undo.Undo());
    }
}

TEST_F(ScriptChange, WritesTheHeaderAnewAndKeepsTheBody)
{
    // An argument is given as name, type, array bounds and passing, but written as passing, type,
    // name and bounds: as_b comes out as "readonly string as_b[]".
    ScriptPrototype function { .name = "of_a",
        .returnType = "decimal {2}",
        .access = Access::Protected,
        .arguments
        = { { "al_a", "long", "", Passing::reference }, { "as_b", "string", "[]", Passing::readonly } },
        .throws = { "corba_a", "corba_b" } };
    auto const id = DeclareScript(services, ref, Find("of_a"), ScriptForm::function, function);
    EXPECT_EQ(vmGetScriptText(runtime(), ref, id),
        "protected function decimal {2} of_a (ref long al_a, readonly string as_b[]) throws "
        "corba_a,corba_b;return 1"
        "\r\nend function\r\n");
    // The assignment replaces the whole prototype, so return type, arguments, exceptions and
    // protected access are gone. Without a return type the header and the closing line both change
    // to subroutine, while "return 1" stays.
    function = { .name = "of_a" };
    EXPECT_EQ(
        vmGetScriptText(runtime(), ref, DeclareScript(services, ref, id, ScriptForm::function, function)),
        "public subroutine of_a ();return 1\r\nend subroutine\r\n");

    // The body still returns al_a although the new header has no such argument: only the header is
    // written anew.
    auto const event = DeclareScript(services, ref, Find("ue_go"), ScriptForm::event, { .name = "ue_went" });
    EXPECT_EQ(vmGetScriptText(runtime(), ref, event), "event ue_went();return al_a\r\nend event\r\n");
}

// It waited in an editor while the prototype was changed.
TEST_F(ScriptChange, ATextThatCameLaterStaysWhenAPrototypeIsTakenBack)
{
    auto const id = DeclareScript(services, ref, Find("of_b"), ScriptForm::function, { .name = "of_c" });
    auto const text = std::string("public subroutine of_c ();Beep(1)\r\nend subroutine\r\n");
    // This sets the text directly in the runtime and not as an undo step, so the only step to take
    // back is the change of the prototype.
    ASSERT_EQ(vmSetFunction(runtime(), ref, id, text), id);
    ASSERT_TRUE(undo.Undo());
    // Undo brings back the name of_b but keeps Beep(1), which was not there when the step was
    // made. Putting back the whole former text would lose it.
    EXPECT_EQ(vmGetScriptText(runtime(), ref, Find("of_b")),
        "public subroutine of_b ();Beep(1)\r\nend subroutine\r\n");
    ASSERT_TRUE(undo.Redo());
    EXPECT_EQ(vmGetScriptText(runtime(), ref, Find("of_c")), text);
}

TEST_F(ScriptChange, AWrongDeclarationChangesNothing)
{
    auto const text = Text(), events = Events();
    auto const declare = [&](ScriptId former, ScriptForm form, ScriptPrototype const& prototype) {
        return DeclareScript(services, ref, former, form, prototype);
    };
    EXPECT_EQ(
        declare(Find("of_a"), ScriptForm::function, { .name = "of_a", .returnType = "strng" }), noScript);
    // The new prototype has no arguments, just like the of_b that is already declared, so the two
    // would clash.
    EXPECT_EQ(declare(Find("of_a"), ScriptForm::function, { .name = "of_b" }), noScript);
    EXPECT_EQ(declare(noScript, ScriptForm::function, { .name = "if" }), noScript);
    // open is an event of the system class: no other event may take its name, and, as the next
    // line shows, it cannot be renamed itself.
    EXPECT_EQ(declare(Find("ue_go"), ScriptForm::event, { .name = "open" }), noScript);
    EXPECT_EQ(declare(Find("open"), ScriptForm::event, { .name = "opened" }), noScript);
    EXPECT_EQ(declare(noScript, ScriptForm::event, { .name = "ue_last" }), noScript);
    EXPECT_FALSE(
        DeleteScript(services, ref, vmGetEventList(runtime(), ref).at(3).id)); // close, without a script
    EXPECT_EQ(Text(), text);
    EXPECT_EQ(Events(), events);
    // A refused change must not leave a step behind, or the next Undo would seem to do nothing.
    EXPECT_FALSE(undo.CanUndo());
}

TEST_F(ScriptChange, ACopyGoesIntoAnotherClass)
{
    library.Write("w_b.srw", "global type w_b from window\nend type\n");
    auto const other = library.Find("w_b", "w_b");
    // These are a function, an event that w_b does not declare and an event that w_b has from
    // window.
    for (auto const name : { "of_a", "ue_go", "open" }) {
        auto const copied = *ReadDefinition(runtime(), ref, Find(name));
        auto const id = AddScript(services, other, copied);
        ASSERT_NE(id, noScript) << name;
        EXPECT_EQ(vmGetScriptText(runtime(), other, id), copied.text);
    }
    // The first copy of of_a is still in w_b, so a second one with the same arguments is refused.
    EXPECT_EQ(AddScript(services, other, *ReadDefinition(runtime(), ref, Find("of_a"))), noScript);
    while (undo.CanUndo())
        ASSERT_TRUE(undo.Undo());
    EXPECT_TRUE(vmGetOwnScripts(runtime(), other).empty());
}

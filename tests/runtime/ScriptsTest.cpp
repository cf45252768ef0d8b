/*
 * Checks how events and functions are listed, identified, overridden and edited in a class and its
 * descendant. The fixture stores w_a and its heir w_b as source text; the tests load them, change
 * scripts through the runtime and ask both classes what they see. A script's id is shared along
 * the line of descent, so an id found in one class can be put to the other. Changes stay in the
 * runtime until vmSaveObject writes them, and a Restart then shows what was really stored.
 */
#include "platform/runtime/Scripts.h"

#include "tests/runtime/TestLibrary.h"

namespace {

class Scripts : public testing::Test {
protected:
    // The odd spacing, the bounds behind al_rows and the throws clauses are there for the parser.
    // w_b overrides only one of the two of_add functions, and has a script for ue_undeclared
    // without any declaration of it.
    Scripts()
    {
        library.Write("w_a.srw", R"(global type w_a from window
event type long ue_find ( ref string as_key,  readonly long al_rows[10] ) throws e_a,e_b
event ue_menu kv_custom01
end type
event open;OpenA()
end event
event ue_find;return 1
end event
public function integer of_add (integer ai_a, ref string as_b[]);return 1
end function
protected subroutine of_add (long al_a) throws e_a;
end subroutine
type cb_1 from commandbutton within w_a
event ue_own ( )
end type
event clicked;Beep(1)
end event
)");
        library.Write("w_b.srw", R"(global type w_b from w_a
end type
event w_old::open;call super::open;OpenB()
end event
event ue_undeclared;
end event
public function integer of_add (integer ai_x, ref string as_y[]);return 2
end function
)");
    }
    Runtime& runtime() { return *library.runtime; }
    // The list includes inherited events, so an event of w_a is found through w_b too. The
    // comparison is exact in case, unlike the runtime's own.
    ScriptId FindEvent(ClassRef ref, std::string_view name)
    {
        for (auto const& event : vmGetEventList(runtime(), ref))
            if (event.name == name)
                return event.id;
        return noScript;
    }

    TestLibrary library;
};

}

TEST_F(Scripts, AreListedWithTheirDeclaration)
{
    auto const ref = library.Find("w_b", "w_b"), ancestor = library.Find("w_a", "w_a");
    std::string names;
    // "!" marks what w_b declares, "*" what w_a declares, and no mark what comes from further up.
    // ue_undeclared counts as declared by w_b on the strength of its script alone.
    for (auto const& event : vmGetEventList(runtime(), ref))
        names += event.name + (event.declaredBy == ref ? "! " : event.declaredBy == ancestor ? "* " : " ");
    EXPECT_EQ(names, "create destroy open close closequery clicked resize ue_find* ue_menu* ue_undeclared! ");

    auto const prototype = vmGetScriptPrototype(runtime(), ref, FindEvent(ref, "ue_find"));
    EXPECT_TRUE(prototype.inherited);
    EXPECT_EQ(prototype.returnType, "long");
    ASSERT_EQ(prototype.arguments.size(), 2u);
    EXPECT_EQ(prototype.arguments[0], (Argument { "as_key", "string", "", Passing::reference }));
    // The bounds are written behind the name in the source, but are kept apart from both name and
    // type.
    EXPECT_EQ(prototype.arguments[1], (Argument { "al_rows", "long", "[10]", Passing::readonly }));
    EXPECT_EQ(prototype.throws, (std::vector<std::string> { "e_a", "e_b" }));
    EXPECT_EQ(vmGetScriptPrototype(runtime(), ref, FindEvent(ref, "ue_menu")).eventId, "kv_custom01");
    // Nothing in the two sources declares resize; its arguments come from the system class.
    EXPECT_EQ(vmGetScriptPrototype(runtime(), ref, FindEvent(ref, "resize")).arguments.size(), 2u);
}

TEST_F(Scripts, BelongToOneClass)
{
    auto const ref = library.Find("w_b", "w_b"), ancestor = library.Find("w_a", "w_a");
    auto const open = FindEvent(ref, "open"), find = FindEvent(ref, "ue_find");
    EXPECT_EQ(
        vmGetScriptText(runtime(), ref, open), "event w_old::open;call super::open;OpenB()\r\nend event\r\n");
    // For an inherited event the three questions differ: w_b has no text of its own and no script
    // exists in it, yet the class has the script, because w_a supplies one.
    EXPECT_FALSE(vmGetScriptText(runtime(), ref, find));
    EXPECT_TRUE(vmClassHasScript(runtime(), ref, find));
    EXPECT_FALSE(vmScriptExists(runtime(), ref, find));
    EXPECT_TRUE(vmClassHasScripts(runtime(), library.Find("w_a", "cb_1")));

    auto const stamp = vmGetScriptStamp(runtime(), ref, open);
    vmSetScriptSource(runtime(), ref, open, "event open;\r\nend event\r\n");
    EXPECT_NE(vmGetScriptStamp(runtime(), ref, open), stamp);
    vmDeleteScript(runtime(), ref, open);
    EXPECT_FALSE(vmScriptExists(runtime(), ref, open));
    // Deleting works on one class only: the ancestor's script for the same id is untouched.
    EXPECT_EQ(vmGetScriptText(runtime(), ancestor, open), "event open;OpenA()\r\nend event\r\n");

    vmSetScriptSource(runtime(), ref, find, "event ue_find;return 2\r\nend event\r\n");
    // An event can be deleted only where it is declared. ue_find belongs to w_a, so w_b may
    // override it but not remove it; ue_undeclared is its own.
    EXPECT_FALSE(vmDeleteEvent(runtime(), ref, "ue_find"));
    EXPECT_TRUE(vmDeleteEvent(runtime(), ref, "ue_undeclared"));
    ASSERT_TRUE(vmSaveObject(runtime(), ref.entry, {}, ""));
    // The new runtime knows nothing of the changes above, so what it finds was read from the
    // library. The old ref belongs to the former runtime and has to be looked up again.
    library.Restart();
    auto const again = library.Find("w_b", "w_b");
    EXPECT_EQ(vmGetScriptText(runtime(), again, FindEvent(again, "ue_find")),
        "event ue_find;return 2\r\nend event\r\n");
    // Ten events were listed at first, and ue_undeclared is gone. The script added for ue_find
    // makes no new event.
    EXPECT_EQ(vmGetEventList(runtime(), again).size(), 9u);
}

TEST_F(Scripts, OverloadAndOverride)
{
    auto const ref = library.Find("w_b", "w_b"), ancestor = library.Find("w_a", "w_a");
    auto const functions = vmGetFunctionTable(runtime(), ref);
    // Three functions are written in the two classes, but the override and the one it overrides
    // take a single place. It comes first here, and the inherited of_add (long) second.
    ASSERT_EQ(functions.size(), 2u);
    EXPECT_FALSE(vmGetScriptPrototype(runtime(), ref, functions[0]).inherited);
    EXPECT_TRUE(vmGetScriptPrototype(runtime(), ref, functions[1]).inherited);
    EXPECT_EQ(vmGetScriptPrototype(runtime(), ref, functions[1]).access, Access::Protected);

    // The name differs in case and the arguments have other names than in w_a. Neither counts:
    // only the types, the brackets and the number of arguments decide which function is meant.
    ScriptPrototype wanted { .name = "OF_ADD",
        .returnType = "integer",
        .arguments = { { "x", "integer" }, { "y", "string", "[]", Passing::reference } } };
    EXPECT_EQ(vmFindFunction(runtime(), ancestor, wanted)->kind, FunctionMatch::Kind::same);
    // The id was taken from w_b and is found in w_a, which shows that an override keeps the id of
    // what it overrides.
    EXPECT_EQ(vmFindFunction(runtime(), ancestor, wanted)->id, functions[0]);
    wanted.returnType = "long";
    EXPECT_EQ(vmFindFunction(runtime(), ancestor, wanted)->kind, FunctionMatch::Kind::returnType);
    // The return type still differs as well; the difference in passing is the one that is told.
    wanted.arguments[1].passing = Passing::value;
    EXPECT_EQ(vmFindFunction(runtime(), ancestor, wanted)->kind, FunctionMatch::Kind::passing);
    // A single integer is left. of_add (long) also takes one argument, but of another type, so
    // nothing matches.
    wanted.arguments.pop_back();
    EXPECT_FALSE(vmFindFunction(runtime(), ancestor, wanted));

    vmRemoveFunctionScript(runtime(), ref, functions[0]);
    // The id stays valid after its script is removed, and now leads to the function of w_a.
    EXPECT_TRUE(vmGetScriptPrototype(runtime(), ref, functions[0]).inherited);
}

TEST_F(Scripts, EventsAreDeclaredRenamedAndCompared)
{
    auto const ref = library.Find("w_a", "w_a"), descendant = library.Find("w_b", "w_b");
    // The window has an open already, and a name in capitals is the same name.
    EXPECT_EQ(vmCreateEvent(runtime(), ref, { .name = "OPEN" }), noScript);
    auto const id = vmCreateEvent(runtime(), ref, { .name = "ue_new", .arguments = { { "a", "long" } } },
        "event ue_new (long a);\r\nend event\r\n");
    ASSERT_NE(id, noScript);
    // Counted before the descendant gets its script, so that the later comparisons would show it
    // if the override were ever taken for a declaration.
    auto const ownEvents = vmGetDeclaredEvents(runtime(), descendant).size();
    vmSetScriptSource(runtime(), descendant, id, "event ue_new (long a);\r\nend event\r\n");
    EXPECT_FALSE(vmEventPrototypeChanged(runtime(), descendant, id));

    // Only the arguments change, so the id stays. The descendant's text still says long, and that
    // is what the next check detects.
    EXPECT_EQ(
        vmSetEventPrototype(runtime(), ref, id, { .name = "ue_new", .arguments = { { "a", "string" } } }),
        id);
    EXPECT_TRUE(vmEventPrototypeChanged(runtime(), descendant, id));
    EXPECT_EQ(vmSetEventPrototype(runtime(), ref, id, { .name = "open" }), noScript);

    // The name makes the id. What overrode the event waits while there is none above it.
    auto const newer = vmSetEventPrototype(runtime(), ref, id, { .name = "ue_newer" });
    EXPECT_NE(newer, id);
    EXPECT_EQ(FindEvent(ref, "ue_newer"), newer);
    EXPECT_TRUE(vmScriptExists(runtime(), ref, newer));
    EXPECT_TRUE(vmScriptExists(runtime(), descendant, id));
    EXPECT_EQ(vmGetDeclaredEvents(runtime(), descendant).size(), ownEvents);
    // Going back to the former name gives the former id, which joins the descendant's waiting
    // script to the event again. The deletion and new creation below do the same.
    EXPECT_EQ(vmSetEventPrototype(runtime(), ref, newer, { .name = "ue_new" }), id);
    EXPECT_TRUE(vmDeleteEvent(runtime(), ref, "ue_new"));
    EXPECT_EQ(vmGetDeclaredEvents(runtime(), descendant).size(), ownEvents);
    EXPECT_EQ(vmCreateEvent(runtime(), ref, { .name = "ue_new" }), id);
    EXPECT_EQ(vmGetDeclaredEvents(runtime(), descendant).size(), ownEvents);
}

TEST_F(Scripts, FunctionsAreDeclaredByTheirText)
{
    auto const ref = library.Find("w_a", "w_a"), descendant = library.Find("w_b", "w_b");
    // With noScript as former a new function is added; with an id that function is replaced. The
    // result is the id under the new header, or noScript where it is refused.
    auto const set = [&](ScriptId former, std::string_view header) {
        return vmSetFunction(runtime(), ref, former, std::string(header) + ";return 1\r\nend function\r\n");
    };
    auto const id = set(noScript, "public function decimal {2} of_new (int a, decimal {3} b[])");
    ASSERT_NE(id, noScript);
    auto const prototype = vmGetScriptPrototype(runtime(), descendant, id);
    EXPECT_EQ(prototype.returnType, "decimal {2}");
    // The digits in braces stay part of the type, while the brackets are split off as bounds.
    EXPECT_EQ(prototype.arguments, (std::vector<Argument> { { "a", "int" }, { "b", "decimal {3}", "[]" } }));
    EXPECT_TRUE(prototype.inherited);

    // One with other types of arguments is another function; "int" and "integer" are one type.
    EXPECT_EQ(set(noScript, "private function long of_new (integer x, decimal y[])"), noScript);
    auto const other = set(noScript, "public function long of_new (string a)");
    EXPECT_NE(other, noScript);
    // Changing a function into the likeness of another is refused in the same way as adding a
    // double.
    EXPECT_EQ(set(other, "public function long of_new (integer a, decimal b[])"), noScript);
    // Here the collision is only with itself, so access and return type may change and the id is
    // kept.
    EXPECT_EQ(set(id, "protected function long of_new (integer a, decimal b[])"), id);
    EXPECT_EQ(vmGetScriptPrototype(runtime(), ref, id).access, Access::Protected);
    // Name and arguments make the id, so this one is new and the old one no longer leads to
    // anything.
    auto const renamed = set(id, "public function long of_newer (integer a)");
    EXPECT_NE(renamed, id);
    EXPECT_FALSE(vmClassHasScript(runtime(), ref, id));
    EXPECT_EQ(vmSetFunction(runtime(), ref, noScript, "event open;\r\nend event\r\n"), noScript);

    // What is taken out can come back to its place.
    auto const text = *vmGetScriptText(runtime(), ref, renamed);
    // The order and the table have to be taken before the removal. Adding the function again
    // restores its id, and setting the order then restores its place in the table.
    auto const order = vmGetScriptOrder(runtime(), ref, renamed);
    auto const before = vmGetFunctionTable(runtime(), ref);
    vmRemoveFunctionScript(runtime(), ref, renamed);
    EXPECT_EQ(vmSetFunction(runtime(), ref, noScript, text), renamed);
    vmSetScriptOrder(runtime(), ref, renamed, order);
    EXPECT_EQ(vmGetFunctionTable(runtime(), ref), before);
}

// The declaration of ue_menu names only an id, with neither arguments nor return type. Both follow
// from that id, also when asked through the heir.
TEST_F(Scripts, EventsWithAnIdHaveItsArguments)
{
    auto const ref = library.Find("w_b", "w_b");
    auto const prototype = vmGetScriptPrototype(runtime(), ref, FindEvent(ref, "ue_menu"));
    EXPECT_EQ(prototype.returnType, "long");
    EXPECT_EQ(prototype.arguments.size(), 2u);
}

/*
 * Creates, changes and deletes structures of a window through TypeStructure and DeleteStructure,
 * and checks the source text, the mistakes reported and the undo steps. Type() builds a definition
 * from two lists and passes it on with a former state: an empty StructureState asks for a new
 * structure, one from Find() for a change of that structure. The painted class set in the bench's
 * host tells in which entry Find() and Text() look.
 */
#include "platform/development/UndoManager.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Source.h"
#include "symbols/StructureChanges.h"
#include "tests/StartedPainters.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

namespace {

// A window with a button and two structures, one of which holds the other.
class StructureChange : public testing::Test {
protected:
    // Fill writes the window before the bench gets the runtime. This works because library is
    // declared ahead of bench and so already exists here.
    StructureChange()
        : bench(Fill(library))
    {
        bench.host.painted = library.Find("w_a", "w_a");
    }
    static Runtime& Fill(TestLibrary& library)
    {
        // cb_1 occupies a name, so that a case below can try to give it to a structure.
        library.Write("w_a.srw",
            "global type w_a from window\nend type\n"
            "type s_inner from structure\n\tlong\t\tnumber\nend type\n"
            "type s_outer from structure\n\ts_inner\t\tinner\n\tdecimal {2}\t\ttotal\nend type\n"
            "type cb_1 from commandbutton within w_a\nend type\n");
        return *library.runtime;
    }

    KnownStructure Find(std::string_view name)
    {
        return FindStructure(bench.registry, vmFindObject(*library.runtime, bench.host.painted.entry, name));
    }
    // Texts are parted by "|".
    KnownStructure Type(KnownStructure const& former, char const* name, char const* types, char const* names)
    {
        StructureDefinition typed { name };
        std::istringstream typeTexts(types), nameTexts(names);
        // Pairs the texts by position: "string|long" with "street|zip" gives string street and
        // long zip. Two empty strings give no pair at all, which is how the case without variables
        // comes about.
        for (StructureVariable next;
             std::getline(typeTexts, next.type, '|') && std::getline(nameTexts, next.name, '|');) {
            CompleteVariable(next);
            typed.variables.push_back(next);
        }
        return TypeStructure(bench.registry, former, std::move(typed));
    }
    // Cuts off the header line and "end type", so the cases compare only the lines of the
    // variables. If the text had no line break, npos + 1 would be 0 and the cut would begin at the
    // start.
    static std::string Members(std::string const& text)
    {
        auto const begin = text.find('\n') + 1;
        return text.substr(begin, text.find("end type") - begin);
    }
    std::string Text() { return library.runtime->classes().Open(bench.host.painted.entry)->Text(); }

    StartedPainters const started;
    TestLibrary library;
    SymbolBench bench;
};

}

TEST_F(StructureChange, TellsWhatIsWrongOrWritesTheText)
{
    // The outcome is either the lines of the variables or the text of the mistake, with the number
    // of the variable in front where one is to blame.
    struct Case {
        char const *name, *types, *names;
        std::string_view outcome;
    };
    // Variable names that differ only in case are two variables, as Amount and amount show, but
    // type and structure names are matched without regard to case: S_A is the structure s_a
    // itself, and CB_1 is taken by cb_1. decimal{05} is refused although 5 lies within the range,
    // so the spelling of the number counts too.
    constexpr Case cases[] = {
        { "s_a", "string|long", "street|zip", "\tstring\t\tstreet\r\n\tlong\t\tzip\r\n" },
        { "s_a", "INT|dec|Char|decimal", "a|b|c|d",
            "\tinteger\t\ta\r\n\tdecimal{0}\t\tb\r\n\tcharacter\t\tc\r\n\tdecimal{0}\t\td\r\n" },
        { "s_a", "decimal{2}|decimal { 18 }|blob{20}", "a|b|c",
            "\tdecimal{2}\t\ta\r\n\tdecimal { 18 }\t\tb\r\n\tblob{20}\t\tc\r\n" },
        { "s_a", "string|string|long", "tab[3]|grid[1,2]|list[]",
            "\tstring\t\ttab[3]\r\n\tstring\t\tgrid[1,2]\r\n\tlong\t\tlist[]\r\n" },
        { "s_a", "s_outer|w_a|string|string", "a|b|if|k  ",
            "\ts_outer\t\ta\r\n\tw_a\t\tb\r\n\tstring\t\tif\r\n\tstring\t\tk\r\n" },
        { "s_a", "string|string", "Amount|amount", "\tstring\t\tAmount\r\n\tstring\t\tamount\r\n" },
        { "s_a", "", "", "All structures require at least one variable." },
        { "s_a", "string|string", "amount|amount", "2: Duplicate variable name." },
        { "s_a", "decimal{19}", "a", "1: Decimal positions must be between 0 and 18." },
        { "s_a", "string|decimal{05}", "a|b", "2: Decimal positions must be between 0 and 18." },
        { "s_a", "string", "tab[3", "1: Invalid variable name." },
        { "s_a", "string", "a b", "1: Invalid variable name." },
        { "s_a", "string", "a, b", "1: Invalid variable name." },
        { "s_a", "string", "a\r\nlong b", "1: Invalid variable name." },
        { "s_a", "string", "1st", "1: Invalid variable name." },
        { "s_a", "strng", "a", "1: strng is not defined." },
        { "s_a", "long b //", "a", "1: long b // is not defined." },
        { "s_a", "string|S_A", "a|b", "2: The variable type cannot be that of the structure." },
        { "s_a", "string", "s_a", "1: The variable name cannot be the same as the structure name." },
        { "s_a", "string", "a23456789012345678901234567890123456789012",
            "1: Variable names cannot be greater than 40 characters." },
        { "", "string", "a", "The structure requires a name." },
        { "s a", "string", "a", "Structure name is not a valid name." },
        { "CB_1", "string", "a", "Structure name is not a valid name." },
        { "W_A", "string", "a", "Structure name cannot be the same as its parent object." },
    };
    auto const text = Text();
    for (auto const& [name, types, names, outcome] : cases) {
        // An empty former state makes each case a creation.
        auto const state = Type(std::make_shared<StructureState>(), name, types, names);
        auto const& mistake = state->mistake;
        // The mistake holds the variable's index from 0, while the outcome counts from 1: index 1
        // gives "2: ". A mistake in the name, or a lack of variables, has no index and so no
        // number.
        auto const line = mistake && mistake->variable ? std::to_string(*mistake->variable + 1) + ": " : "";
        EXPECT_EQ(mistake ? line + mistake->text : Members(*state->text), outcome) << types << " " << names;
        // The text must stay the same exactly when there is a mistake.
        EXPECT_EQ(Text() == text, mistake.has_value());
        // Either way the next case starts with the first text and with no step of this one left to
        // undo.
        if (mistake)
            bench.Undo().Clear();
        else
            ASSERT_TRUE(bench.Undo().Undo());
        EXPECT_EQ(Text(), text) << types << " " << names;
    }
}

// Each change is one step that tells what it did, and the object's text is the same after Undo and after
// Redo.
TEST_F(StructureChange, IsTakenBackAndMadeAgain)
{
    struct Case {
        char const *description, *name, *types, *names;
    };
    // Each row is told apart from the former s_outer, which holds inner and total: one variable
    // more is an insert, one less a delete, another type an item change and the same two in
    // another order a drag. The row for the deletion leaves name, types and names null.
    constexpr Case cases[] = {
        { "Structure Name Change", "s_other", "s_inner|decimal { 2 }", "inner|total" },
        { "Data Insert Row", "s_outer", "s_inner|long|decimal { 2 }", "inner|more|total" },
        { "Data Delete Row", "s_outer", "decimal { 2 }", "total" },
        { "Data Item Change", "s_outer", "s_inner|long", "inner|total" },
        { "Data Drag", "s_outer", "decimal { 2 }|s_inner", "total|inner" },
        { "Structure Delete" },
        { "Structure Create", "s_new", "s_outer", "outer" },
    };
    auto const text = Text();
    for (auto const& [description, name, types, names] : cases) {
        auto const nothing = std::make_shared<StructureState>();
        // A null name stands for deletion. The single type "s_outer" occurs only in the row for
        // the creation, so it selects the empty former state; the other rows change the existing
        // s_outer.
        if (name)
            Type(types == std::string("s_outer") ? nothing : Find("s_outer"), name, types, names);
        else
            DeleteStructure(bench.registry, Find("s_outer"));
        EXPECT_EQ(bench.Undo().UndoDescription(), description);
        auto const changed = Text();
        EXPECT_NE(changed, text);
        // The second round begins from a redone state, so a Redo that restores too little is
        // noticed.
        for (int round = 0; round < 2; ++round) {
            ASSERT_TRUE(bench.Undo().Undo());
            EXPECT_EQ(Text(), text) << description;
            ASSERT_TRUE(bench.Undo().Redo());
            EXPECT_EQ(Text(), changed) << description;
        }
        // Needed for the next case, which looks up s_outer again; after the first case it would
        // still be called s_other.
        ASSERT_TRUE(bench.Undo().Undo());
    }
}

// s_outer already has a variable of type s_inner. With an s_outer inside s_inner, each value would
// contain another of its own kind without end, so the check has to follow the types of the
// variables and not only compare names.
TEST_F(StructureChange, NoneContainsItselfThroughAnother)
{
    EXPECT_EQ(Type(Find("s_inner"), "s_inner", "s_outer", "outer")->mistake->text,
        "The variable type cannot be that of the structure.");
}

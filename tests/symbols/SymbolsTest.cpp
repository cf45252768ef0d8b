/*
 * Loads a window with a button and a label and works on it through its class symbols: values,
 * names, members, undo steps, release and written lines. The fixture writes the source into a test
 * library, loads it and finds symbols by name through a SymbolBench. Listener strings what it is
 * told into one text and can answer a change with another one. Tests that advise a listener take
 * it off again before it goes out of scope.
 */
#include "platform/catalogue/PropertyWords.h"
#include "symbols/AttributeValues.h"
#include "symbols/RoutineDescription.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

namespace {

// refresh is the name of an event and of two functions, so a lookup has to keep the kinds and the
// argument lists apart.
constexpr auto window = R"(forward
global type w_a from window
end type
type cb_ok from commandbutton within w_a
end type
type st_1 from statictext within w_a
end type
end forward
global type w_a from window
integer Width = 1200
string Title = "One"
cb_ok cb_ok
st_1 st_1
end type
global w_a w_a
type variables
private constant long __il_secret = 3
string is_names[]
end variables
on w_a.create
this.cb_ok=create cb_ok
this.st_1=create st_1
this.Control[]={this.cb_ok,&
this.st_1}
end on
on w_a.destroy
destroy(this.cb_ok)
destroy(this.st_1)
end on
event refresh;beep(1)
end event
public function long refresh (long al_a);return 1
end function
private subroutine refresh (ref string as_a, readonly date ad_b);return
end subroutine
type cb_ok from commandbutton within w_a
integer X = 40
string Text = "OK"
end type
type st_1 from statictext within w_a
Alignment Alignment = Right!
string Text = "Name"
boolean Enabled = false
end type
)";

struct Listener : IValueListener {
    void OnValueChanged(IVariableSymbol const& variable) override
    {
        // The change is noted before then runs, so a cause stands in heard ahead of the changes
        // made in answer to it.
        heard += variable.GetName() + "=" + variable.GetValueText() + ";";
        if (then)
            then(variable);
    }
    void OnTypeNameChanged(ITypeSymbol const& type) override { heard += type.GetName() + ";"; }

    std::string heard;
    std::function<void(IVariableSymbol const&)> then;
};

class Symbols : public testing::Test {
protected:
    ClassRef Load()
    {
        library.Write("w_a.srw", window);
        return library.Find("w_a", "w_a");
    }
    Ref<ClassTypeSymbol> Symbol(std::string_view name) const { return painter.Symbol(main.entry, name); }
    // Of the window
    Ref<IVariableSymbol> Variable(std::string_view name) const
    {
        // Compares names exactly, case included, and gives nullptr if the window has no such
        // variable, which the tests use to show that one is gone.
        for (auto const& variable : painter.Server().GetClassType(main)->EnumVariables())
            if (variable->GetName() == name)
                return variable;
        return nullptr;
    }
    std::string Text(std::string_view name, PropertyWord property)
    {
        return Symbol(name)->FindVariable(property)->GetValueText();
    }

    // Load() runs as the initialiser of main and needs library, and painter needs runtime, so the
    // order of these members must stay.
    TestLibrary library;
    Runtime& runtime = *library.runtime;
    SymbolBench painter { runtime };
    ClassRef const main = Load();
};
}

TEST_F(Symbols, ANumberBecomesTheTextOfItsType)
{
    auto const label = Symbol("st_1");
    Listener listener;
    label->Advise(listener);
    EXPECT_TRUE(label->FindVariable(Property::Alignment)->SetInt(1));
    // 5 is not kept as such: it becomes true, which reads back as 1 below.
    EXPECT_TRUE(label->FindVariable(Property::Enabled)->SetLong(5));
    EXPECT_TRUE(label->FindVariable(Property::X)->SetInt(-8));
    // No Alignment has the number 99, so the call fails and leaves value, listener and undo steps
    // alone.
    EXPECT_FALSE(label->FindVariable(Property::Alignment)->SetInt(99));
    EXPECT_EQ(listener.heard, "Alignment=Center!;Enabled=true;X=-8;");
    EXPECT_EQ(label->FindVariable(Property::Alignment)->GetInt(), 1);
    EXPECT_EQ(label->FindVariable(Property::Enabled)->GetLong(), 1);
    {
        // While this object lives, changes are not recorded, so setting X to 0 adds no step.
        UndoSuspension const unrecorded(&painter.Undo());
        label->FindVariable(Property::X)->SetInt(0);
    }
    int steps = 0;
    for (; painter.Undo().CanUndo(); ++steps)
        painter.Undo().Undo();
    // The steps are those of Alignment, Enabled and the first change of X. Neither the refused 99
    // nor the unrecorded 0 counts.
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(Text("st_1", Property::Alignment), "Right!");
    EXPECT_EQ(Text("st_1", Property::Enabled), "false");
    label->Unadvise(listener);
}

TEST_F(Symbols, WhatListenersChangeIsOneStepWithItsCause)
{
    auto const button = Symbol("cb_ok");
    Listener listener;
    int widened = 0;
    // Setting Text makes the listener set Width from within the notification. The first time,
    // widened goes from 0 to 1 and Width becomes 101.
    listener.then = [&](IVariableSymbol const& variable) {
        if (variable.GetProperty() == Property::Text)
            button->FindVariable(Property::Width)->SetInt(100 + ++widened);
    };
    button->Advise(listener);
    auto const width = Text("cb_ok", Property::Width);
    button->FindVariable(Property::Text)->SetValueText("Longer");
    EXPECT_EQ(Text("cb_ok", Property::Width), "101");

    listener.heard.clear();
    EXPECT_TRUE(painter.Undo().Undo());
    // One Undo has taken back both Text and Width, so nothing is left.
    EXPECT_FALSE(painter.Undo().CanUndo());
    EXPECT_EQ(Text("cb_ok", Property::Text) + Text("cb_ok", Property::Width), "OK" + width);
    // Undo goes backwards: the answer, Width, is taken back before its cause, Text.
    EXPECT_EQ(listener.heard, "Width=" + width + ";Text=OK;");
    EXPECT_TRUE(painter.Undo().Redo());
    // 101 is the recorded width; a new count by the listener would have given a higher one.
    EXPECT_EQ(Text("cb_ok", Property::Text) + Text("cb_ok", Property::Width), "Longer101");

    // Without the answer to Text, the three settings follow each other directly and merge into one
    // step. The earlier "Longer" is a step of its own, so one Undo ends there.
    listener.then = nullptr;
    for (auto const* text : { "a", "ab", "abc" })
        button->FindVariable(Property::Text)->SetValueText(text);
    EXPECT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(Text("cb_ok", Property::Text), "Longer") << "typing is one step";
    button->Unadvise(listener);
}

TEST_F(Symbols, AClassKnowsItsMembers)
{
    auto const symbol = painter.Server().GetClassType(main);
    // Type names are found without regard to case, and the same symbol object is given out for the
    // same class.
    EXPECT_EQ(symbol, painter.Server().GetTypeByName("W_A"));
    EXPECT_EQ(symbol->FindEvent("refresh")->GetPrototype(), "refresh ( )");
    std::string prototypes;
    for (auto const& function : symbol->EnumFunctionsByName("REFRESH"))
        prototypes += function->GetPrototype() + '\n';
    EXPECT_EQ(
        prototypes, "refresh (long al_a) returns long\nrefresh (ref string as_a, readonly date ad_b)\n");
    // The functions come in the order of their declaration, so index 1 is the private subroutine.
    auto const subroutine = symbol->EnumFunctionsByName("refresh")[1];
    EXPECT_EQ(subroutine->GetAttribute("QS_AccessQualifier"), "private");
    EXPECT_EQ(subroutine->GetArguments()[1]->GetType()->GetName(), "date");
    EXPECT_EQ(subroutine->GetArguments()[1]->GetAttribute("QS_ArgumentType"), "readonly");
    // The source has a create script for w_a, yet create is not offered as an event.
    EXPECT_EQ(symbol->FindEvent("create"), nullptr);
    EXPECT_NE(symbol->FindEvent("open"), nullptr) << "inherited from the system class";
    EXPECT_EQ(symbol->FindEvent("open")->GetOwner()->GetName(), "window");

    auto const secret = Variable("__il_secret");
    ASSERT_NE(secret, nullptr);
    EXPECT_EQ(secret->GetAttribute("hidden"), "true");
    EXPECT_EQ(secret->GetAttribute("QS_IsConstant"), "true");
    EXPECT_EQ(secret->GetAttribute("QS_AccessQualifier"), "private");
    EXPECT_EQ(secret->GetValueText(), "3");
    EXPECT_EQ(Variable("is_names")->GetType()->GetElementType()->GetName(), "string");
    // The type of the variable is the very symbol that is found by name, not a second one for the
    // same class.
    EXPECT_EQ(Variable("cb_ok")->GetType(), Symbol("cb_ok"));
}

TEST_F(Symbols, ARenamedControlIsFoundUnderItsNewNameOnly)
{
    // Lists the members once before the renaming, so a list kept from then would betray itself by
    // a stale cb_ok below.
    ASSERT_NE(Variable("cb_ok"), nullptr);
    auto const button = Symbol("cb_ok");
    Listener listener;
    button->Advise(listener);
    EXPECT_FALSE(button->SetName("st_1")) << "taken";
    // A refused name must not reach the listeners.
    EXPECT_EQ(listener.heard, "");
    EXPECT_TRUE(button->SetName("cb_fine"));
    EXPECT_EQ(listener.heard, "cb_fine;");
    EXPECT_EQ(Variable("cb_ok"), nullptr);
    EXPECT_NE(Variable("cb_fine"), nullptr);
    EXPECT_EQ(Symbol("cb_fine"), button);
    button->Unadvise(listener);
}

TEST_F(Symbols, TheLastControlTakesItsClassAlong)
{
    ASSERT_NE(Variable("cb_ok"), nullptr);
    auto const ref = Symbol("cb_ok")->GetTypeRef();
    // The host claims that this class is still in use, so the release below succeeds but leaves
    // the class in place.
    painter.host.inUse = [&](ClassRef asked) { return asked == ref; };
    EXPECT_TRUE(painter.Server().ReleaseClassType(ref));
    EXPECT_EQ(Symbol("cb_ok")->GetTypeRef(), ref) << "still in use";
    painter.host.inUse = nullptr;
    EXPECT_TRUE(painter.Server().ReleaseClassType(ref));
    // The call before has removed the class, so there is nothing left to release and the answer is
    // false.
    EXPECT_FALSE(painter.Server().ReleaseClassType(ref));
    EXPECT_EQ(Variable("cb_ok"), nullptr);
    EXPECT_FALSE(vmFindObject(runtime, main.entry, "cb_ok"));
}

TEST_F(Symbols, OfAUserObjectGoWithTheLastControlMadeOfIt)
{
    library.Write("u_a.sru", "global type u_a from userobject\ninteger Width = 100\nend type\n");
    auto const userObject = vmLoadEntryClass(runtime, {}, "u_a", SystemType::UserObject);
    // Makes a control from the user object, reads the width it inherits and releases it again, so
    // no control of u_a is left when the source changes.
    auto const widthOfNew = [&] {
        auto const control = vmCreateNestedClass(runtime, main.entry, "u_1", userObject);
        auto const width = painter.Server().GetClassType(control)->FindVariable(Property::Width)->GetLong();
        EXPECT_TRUE(painter.Server().ReleaseClassType(control));
        return width;
    };
    EXPECT_EQ(widthOfNew(), 100);
    library.Write("u_a.sru", "global type u_a from userobject\ninteger Width = 200\nend type\n");
    std::ignore = vmLoadClass(runtime, {}, "u_a", SystemType::UserObject);
    // Symbols of u_a kept from the first control would still say 100 here.
    EXPECT_EQ(widthOfNew(), 200);
}

TEST_F(Symbols, GoOverToTheCopyOfASaveAs)
{
    auto const symbol = painter.Server().GetClassType(main);
    auto const button = Symbol("cb_ok");
    // This value is only in the symbol and not in the source, so it shows below whether the
    // symbols themselves move to the copy or are read anew.
    button->FindVariable(Property::Text)->SetValueText("not compiled yet");
    auto const copy = vmCopyEntry(runtime, main.entry, library.path, "w_b");
    auto const newMain = vmFindObject(runtime, copy, "w_a");
    // The copied entry is w_b but its main class is still w_a, so the class is renamed before the
    // symbols go over to it.
    ASSERT_TRUE(vmRenameClass(runtime, newMain, "w_b"));
    painter.Server().RebindTypes(main, newMain);
    EXPECT_EQ(symbol->GetName(), "w_b");
    EXPECT_EQ(painter.Server().GetClassType(newMain), symbol);
    EXPECT_EQ(painter.Symbol(copy, "cb_ok"), button);
    EXPECT_EQ(button->FindVariable(Property::Text)->GetValueText(), "not compiled yet");
    // Text() asks for the class in the first entry, which gets a new symbol with the value from
    // its source.
    EXPECT_EQ(Text("cb_ok", Property::Text), "OK") << "the original has symbols of its own";
}

TEST_F(Symbols, OnlyWhatDiffersIsWritten)
{
    auto const written = [&](std::string_view name, AttributeLineForm form = AttributeLineForm::declaration) {
        std::string text;
        WriteAttributeValues(form, *Symbol(name), text);
        return text;
    };
    auto const label = Symbol("st_1");
    // The lines do not follow the source, where Alignment comes first and Enabled last.
    EXPECT_EQ(written("st_1"),
        "boolean Enabled = false\r\nstring Text = \"Name\"\r\nAlignment Alignment = Right!\r\n");
    // These two values now equal those that the label inherits, so their lines disappear and only
    // Text is left.
    label->FindVariable(Property::Enabled)->SetLong(1);
    label->FindVariable(Property::Alignment)->SetInt(0);
    // The text is a quotation mark, a tilde, a carriage return, a line feed and an apostrophe.
    // Each is written with a tilde in front: ~", ~~, ~r, ~n and ~'.
    label->FindVariable(Property::Text)->SetValueText("\"~\r\n'");
    EXPECT_EQ(written("st_1"), "string Text = \"~\"~~~r~n~'\"\r\n");
    EXPECT_EQ(written("st_1", AttributeLineForm::member), "this.Text = \"~\"~~~r~n~'\"\r\n");
    EXPECT_EQ(written("cb_ok"), "integer X = 40\r\nstring Text = \"OK\"\r\n");
    label->FindVariable(Property::Text)->SetValueText("{}");
    EXPECT_EQ(written("st_1"), "string Text = \"{}\"\r\n") << "no empty list";
}

/*
 * Drives the fields of a prototype by keyboard, menu and mouse, and compares what they show with
 * what is declared. Shown reads the windows and Source the class store; the two differ while a
 * field is wrong, lacks a name or waits for an answer about callers. Many tests choose
 * FocusPrototype before they type, because their tabs are counted from the access field. Answers
 * to messages and menus are laid out before the step that asks, and undo is followed field by
 * field as well as for whole declarations.
 */
#include "painted/PaintedKind.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/ClassStore.h"
#include "surface/opening/PaintedObject.h"
#include "tests/script/ScriptBench.h"
#include "tests/system/ShownLibraries.h"

namespace {

// Prototypes are entered by keyboard.
class PrototypeViewTest : public ScriptBench {
protected:
    // What the fields show, from left to right and from top to bottom; what is off stands in brackets.
    std::string Shown()
    {
        bench.Run();
        std::vector<std::pair<Rect, std::string>> texts;
        // Siblings come in z-order, which need not be their order on the screen, hence the sort
        // below. The style is asked rather than IsWindowVisible, so a field counts even when the
        // pane around it is hidden.
        for (Window field = GetWindow(Pane(), GW_CHILD); field; field = GetWindow(field, GW_HWNDNEXT))
            if (StyleOf(field) & WS_VISIBLE)
                texts.emplace_back(GetWindowRect(field), TextOf(field));
        std::ranges::sort(texts, [](auto const& a, auto const& b) {
            return std::pair(a.first.top, a.first.left) < std::pair(b.first.top, b.first.left);
        });
        std::string all;
        // An empty field leaves two bars side by side. A new function gives
        // "public|integer||value|integer||": access, return type, no name, style, argument type,
        // no argument name, no exception.
        for (auto const& text : texts)
            all += (all.empty() ? "" : "|") + text.second;
        return all;
    }
    Window Pane() { return FindWindowOfClass(View().GetViewWindow(), "CKVWS_PrototypeView"); }
    static std::string TextOf(Window field)
    {
        auto text = GetWindowText(field);
        if (GetClassName(field) == "Button")
            text = SendMessage(field, BM_GETCHECK) ? "x" : "-";
        return IsWindowEnabled(field) ? text : "[" + text + "]";
    }
    // Reads the class store and not the view, so a text that merely stands in a field is missing
    // here.
    std::string Source() { return bench.runtime.classes().Open(record.entry)->Text(); }
    std::string Status() { return bench.mainWindow.GetStatusLine().GetText(); }

    using ScriptBench::Open;
    // The location names no script, just the object and the kind; the tests come back with it to
    // the one function they declared. Without the using line above, this overload would hide those
    // of the base.
    void Open(ControlObject& object, CodeKind kind)
    {
        ScriptLocation location {
            .object = object.GetClassRef(), .kind = kind, .viewCode = ViewCode::script
        };
        painter->hub.Notify(NotifyCode::OpenScript, &location);
    }

    // A function with one argument, whose access has the keyboard.
    void Declare()
    {
        Choose(CommandId::NewFunction);
        // The keyboard starts in the access. One tab leads to the return type, two to the name,
        // three to the style of the argument, four to its type and five to its name. Shift tab
        // from the access goes round to the exception.
        Type("{tab}long{tab}of_a{tab}{tab}long{tab}al_a{return}");
        Choose(CommandId::FocusPrototype);
    }
};

TEST_F(PrototypeViewTest, IsDeclaredByKeyboardAlone)
{
    Choose(CommandId::NewFunction);
    EXPECT_EQ(Shown(), "public|integer||value|integer||");
    // A tab out of the last argument name opens another row, which is how "as_b[]" gets its place.
    // The row that stays empty at the end is not declared.
    Type("{tab}long{tab}of_sum#{tab}{down}{tab}long{tab}al_a{tab}{tab}string{tab}as_b[]{tab}{tab}{tab}{tab}");
    EXPECT_EQ(Source(), "public function long of_sum# (ref long al_a, string as_b[]);\r\nend function\r\n");
    // The step that added the button lies below all that was typed here, so it tells where to stop
    // without a count of steps.
    while (painter->undo.UndoDescription() != "Control Add")
        Choose(CommandId::EditUndo);
    EXPECT_EQ(Source(), "");
    EXPECT_EQ(Shown(), "public|long||value|integer||") << "it waits for its name again";

    Choose(CommandId::NewEvent);
    // For an event the access is off and the keyboard begins in the return type, so one tab
    // reaches the name. The last key chooses from the list of event ids.
    Type("{tab}ue_go{tab}{tab}{tab}al_a{return}{tab}{tab}{tab}{tab}{tab}{tab}{down}");
    EXPECT_EQ(
        vmGetDeclaredEvents(bench.runtime, record.mainObject->GetClassRef()).front().eventId, "kv_clicked");
}

TEST_F(PrototypeViewTest, ANewEventIsThatOfTheSelectedObject)
{
    // Without a script view the selection in the layout decides, and that is the button.
    View().CloseView();
    ShowLayout();
    Choose(CommandId::NewEvent);
    Type("{tab}ue_go{return}");
    EXPECT_EQ(vmGetDeclaredEvents(bench.runtime, button.GetClassRef()).size(), 1u);
}

TEST_F(PrototypeViewTest, EveryFieldIsDeclaredAndUndone)
{
    struct Case {
        char const *keys, *header, *step;
    };
    // The keys begin in the access each time. An arrow key in a list declares at once, a typed
    // field waits for Return. (None) as return type makes a subroutine of the function.
    constexpr Case cases[] = {
        { "{down}", "private function long of_a (long al_a)", "Function  Access Change" },
        { "{tab}(None){return}", "public subroutine of_a (long al_a)", "Function  Return Change" },
        { "{tab}{tab}of_b{return}", "public function long of_b (long al_a)", "Function  Name Change" },
        { "{tab}{tab}{tab}{down}", "public function long of_a (ref long al_a)",
            "Function  Argument Style Change" },
        { "{tab}{tab}{tab}{tab}string{return}", "public function long of_a (string al_a)",
            "Function  Argument Type Change" },
        { "{tab}{tab}{tab}{tab}{tab}al_b[3]{return}", "public function long of_a (long al_b[3])",
            "Function  Argument Name Change" },
        { "{shift tab}exception{return}", "public function long of_a (long al_a) throws exception",
            "Function  Exception Change" },
    };
    Declare();
    auto const before = Source(), shown = Shown();
    for (auto const& each : cases) {
        Type(each.keys);
        EXPECT_EQ(Source().substr(0, Source().find(';')), each.header);
        EXPECT_EQ(painter->undo.UndoDescription(), each.step);
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Source(), before) << each.keys;
        EXPECT_EQ(Shown(), shown) << each.keys;
        Choose(CommandId::FocusPrototype);
    }
}

// It stays in its field until it is right, or Escape gives the former value back.
TEST_F(PrototypeViewTest, WhatIsWrongIsNotDeclared)
{
    struct Case {
        char const *keys, *message;
    };
    constexpr Case cases[] = {
        { "{tab}strng{return}", "Return type is not defined." },
        { "{tab}{tab}if{return}", "Function name is a reserved word." },
        { "{tab}{tab}of b{return}", "Function name is not a valid name." },
        { "{tab}{tab}{tab}{tab}lng{return}", "Argument type lng is not defined." },
        { "{tab}{tab}{tab}{tab}{tab}a-*{return}", "Argument name a-* is not a valid name." },
        { "{shift tab}nothing{return}", "Exception nothing is not valid." },
    };
    Declare();
    auto const before = Source(), shown = Shown();
    for (auto const& each : cases) {
        int const beeps = bench.beeps;
        Type(each.keys);
        EXPECT_EQ(Status(), each.message);
        EXPECT_GT(bench.beeps, beeps);
        EXPECT_EQ(Source(), before) << each.keys;
        // The wrong text still stands in the field, while the declaration has stayed as it was.
        EXPECT_NE(Shown(), shown) << each.keys;
        Type("{escape}");
        EXPECT_EQ(Shown(), shown) << each.keys;
        Choose(CommandId::FocusPrototype);
    }
}

TEST_F(PrototypeViewTest, AMistakeIsToldBeforeThereIsAName)
{
    Choose(CommandId::NewFunction);
    Type("{tab}strng{tab}");
    EXPECT_EQ(Status(), "Return type is not defined.");
    Type("{shift tab}string{tab}");
    EXPECT_NE(Status(), "Return type is not defined.");
    // With the name the function is declared at once. The argument row shows its preset integer
    // but has no name, so it stays out of the declaration.
    Type("of_a{return}");
    EXPECT_EQ(Source(), "public function string of_a ();\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, UndoTakesBackWhatIsBeingTyped)
{
    Declare();
    auto const before = Source();
    // The new name was not declared yet when undo takes it back. The keyboard stays in the field,
    // and the next letters replace the old name: the result is of_third and not "of_aof_third",
    // and none of it lands in the script.
    Type("{tab}{tab}of_other{control Z}");
    EXPECT_EQ(Source(), before);
    EXPECT_EQ(Shown(), "public|long|of_a|value|long|al_a|");
    Type("of_third");
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_EQ(Shown(), "public|long|of_third|value|long|al_a|");
}

TEST_F(PrototypeViewTest, WhatIsTypedAfterUndoOfATextGoesThere)
{
    Declare();
    SetFocus(Text().GetWindow());
    Type("Beep(1)");
    Choose(CommandId::FocusPrototype);
    // The first undo takes back the name, the second the text. With the second the keyboard has to
    // move to the script, or Beep(2) would be typed into the name.
    Type("{tab}{tab}of_b{return}{control Z}{control Z}Beep(2)");
    EXPECT_EQ(Text().GetText(), "Beep(2)");
}

TEST_F(PrototypeViewTest, UndoTakesBackTheNameOfAnArgumentAndNotItsType)
{
    Choose(CommandId::NewFunction);
    Type("{tab}long{tab}of_a{tab}{tab}date{tab}ad_x{control Z}ad_a{tab}{tab}string{tab}as_x{control "
         "Z}as_a{return}");
    EXPECT_EQ(Source(), "public function long of_a (date ad_a, string as_a);\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, UndoTakesTheKeyboardOutOfARowThatGoes)
{
    Choose(CommandId::NewFunction);
    // The tab after ad_a opens a second row and takes the keyboard there. Undo removes ad_a and
    // that row with it, so the keyboard must return to the first argument, whose type date is
    // still there for ad_b.
    Type("{tab}long{tab}of_a{tab}{tab}date{tab}ad_a{tab}{control Z}ad_b{return}");
    EXPECT_EQ(Source(), "public function long of_a (date ad_b);\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, WhatIsTypedAfterUndoOfAnAddedLetterLeavesTheName)
{
    Declare();
    // Just a letter was added, so undo leaves the caret behind of_a, and s makes of_as. If the
    // next letter replaced the whole name, as it does after a new name was typed, s alone would be
    // left.
    Type("{tab}{tab}{end}x{control Z}s{return}");
    EXPECT_EQ(Source(), "public function long of_as (long al_a);\r\nend function\r\n");
    Choose(CommandId::FocusPrototype);
    Type("{tab}{tab}{tab}{tab}{tab}{end}-{control Z}s{return}"); // no name, and so never declared
    EXPECT_EQ(Source(), "public function long of_as (long al_as);\r\nend function\r\n");
    Choose(CommandId::FocusPrototype);
    // Redo keeps the caret at the end too: al_as gets e, loses it, gets it back and then takes t,
    // which makes al_aset.
    Type("{tab}{tab}{tab}{tab}{tab}{end}e{control Z}{control Y}t{return}");
    EXPECT_EQ(Source(), "public function long of_as (long al_aset);\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, WhatIsTypedAfterUndoOfAnArgumentRenamesNothingElse)
{
    Declare();
    // The argument was the last step, so undo takes its name away. al_b has to go into the same
    // field and keep long beside it.
    Type("{tab}{tab}{tab}{tab}{tab}{control Z}al_b{return}");
    EXPECT_EQ(Source(), "public function long of_a (long al_b);\r\nend function\r\n");
    // The new row comes before the one in use. After undo the keyboard must still be in it, or
    // ad_y would rename al_b.
    Choose(CommandId::InsertParameter);
    Type("{tab}date{tab}ad_x{return}{control Z}ad_y{return}");
    EXPECT_EQ(Source(), "public function long of_a (date ad_y, long al_b);\r\nend function\r\n");
}

// A function that others may call asks before its arguments change, once.
TEST_F(PrototypeViewTest, AsksBeforeCallersGetWrong)
{
    Declare();
    // Leaving the function and coming back makes it one that others may call. As long as it stays
    // open after its declaration, the same changes ask nothing.
    Open(*record.mainObject, "open");
    Open(*record.mainObject, CodeKind::function);
    auto const before = Source();
    Choose(CommandId::FocusPrototype);
    bench.AnswerMessage(TextId::FunctionArgumentsChange, IDNO);
    Type("{tab}{tab}{tab}{tab}string{return}");
    EXPECT_EQ(Source(), before);
    EXPECT_EQ(Shown(), "public|long|of_a|value|long|al_a|");
    bench.AnswerMessage(TextId::FunctionArgumentsChange, IDYES);
    Choose(CommandId::FocusPrototype);
    Type("{tab}{tab}{tab}{tab}string{tab}as_a{return}");
    EXPECT_NE(Source().find("(string as_a)"), std::string::npos);
    // One message was for No and one for Yes: type and name of the argument were changed under a
    // single question.
    EXPECT_EQ(bench.shown.size(), 2u);
}

// Whoever types on answers no question between two fields.
TEST_F(PrototypeViewTest, AsksAboutCallersWhenTheFieldsAreLeft)
{
    Declare();
    Open(*record.mainObject, "open");
    Open(*record.mainObject, CodeKind::function);
    auto const before = Source(), shown = Shown();
    Choose(CommandId::FocusPrototype);
    // No answer is laid out yet, since a tab between two fields may not ask. Both changes wait in
    // their fields, and the source stays as it was.
    Type("{tab}{tab}{tab}{tab}string{tab}na");
    EXPECT_EQ(Source(), before);
    EXPECT_EQ(Shown(), "public|long|of_a|value|string|na|");
    for (auto const& each : { std::string("public|long|of_a|value|string|al_a|"), shown }) {
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Shown(), each) << "one field after the other";
    }
    Choose(CommandId::EditRedo);
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Shown(), "public|long|of_a|value|string|na|");
    EXPECT_EQ(Source(), before);
    bench.AnswerMessage(TextId::FunctionArgumentsChange, IDYES);
    Choose(CommandId::FocusScript);
    EXPECT_NE(Source().find("(string na)"), std::string::npos);
}

TEST_F(PrototypeViewTest, UndoTakesBackARefusedFieldAndNotAnotherThatWaits)
{
    Declare();
    Open(*record.mainObject, "open");
    Open(*record.mainObject, CodeKind::function);
    Choose(CommandId::FocusPrototype);
    // The argument type already waits for the question when dtae is refused as return type. Undo
    // may take away dtae alone; date takes its place, and string still waits until the fields are
    // left.
    Type("{tab}{tab}{tab}{tab}string{tab}");
    Choose(CommandId::FocusPrototype);
    Type("{tab}dtae{tab}{control Z}date{tab}");
    bench.AnswerMessage(TextId::FunctionArgumentsChange, IDYES);
    Choose(CommandId::FocusScript);
    EXPECT_EQ(Source(), "public function date of_a (string al_a);\r\nend function\r\n");
}

// No gives the former arguments back and stops the command, Yes goes on with it.
TEST_F(PrototypeViewTest, TheAnswerAboutCallersCountsForTheCommand)
{
    Declare();
    Open(*record.mainObject, "open");
    Open(*record.mainObject, CodeKind::function);
    for (int const answer : { IDNO, IDYES }) {
        Choose(CommandId::FocusPrototype);
        Type("{tab}{tab}of_b{tab}{tab}string");
        bench.AnswerMessage(TextId::FunctionArgumentsChange, answer);
        // Closing gets as far as the question about saving just after Yes. It is cancelled there,
        // so that the window remains to be looked at. The new name changes no arguments and is
        // kept under either answer.
        if (answer == IDYES)
            bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
        SendMessage(record.frameWindow, WM_CLOSE);
        bench.Run();
        ASSERT_TRUE(IsWindow(record.frameWindow));
        EXPECT_EQ(Shown(),
            answer == IDYES ? "public|long|of_b|value|string|al_a|" : "public|long|of_b|value|long|al_a|");
    }
    EXPECT_NE(Source().find("of_b (string al_a)"), std::string::npos);
}

// Whoever types a text takes that back, and not the declaration above it.
TEST_F(PrototypeViewTest, UndoOfTheTextLeavesTheFieldsAlone)
{
    Choose(CommandId::NewFunction);
    Type("{tab}lng{tab}of_a{tab}{tab}string{tab}as_a");
    Choose(CommandId::FocusScript);
    Type("return 1");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_EQ(Shown(), "public|lng|of_a|value|string|as_a|");
    Choose(CommandId::FocusPrototype);
    // Nothing was declared, since lng is no type. Each undo takes back one field, from the last
    // typed to the first, and a type goes back to the preset integer.
    for (char const* const each : { "public|lng|of_a|value|string||", "public|lng|of_a|value|integer||",
             "public|lng||value|integer||", "public|integer||value|integer||" }) {
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Shown(), each);
    }
    for (int i = 0; i < 4; ++i)
        Choose(CommandId::EditRedo);
    EXPECT_EQ(Shown(), "public|lng|of_a|value|string|as_a|");
}

TEST_F(PrototypeViewTest, UndoTakesBackARefusedFieldFirst)
{
    Declare();
    auto const before = Source(), shown = Shown();
    Type("{tab}strng{tab}");
    EXPECT_EQ(Status(), "Return type is not defined.");
    Type("{control Z}");
    EXPECT_EQ(Source(), before);
    EXPECT_EQ(Shown(), shown);
    EXPECT_EQ(Status(), "Ready");
}

// A text without a name is not saved, and not lost.
TEST_F(PrototypeViewTest, ATextWithoutANameHoldsASave)
{
    Choose(CommandId::NewFunction);
    EXPECT_EQ(View().GetTitle(), "(Untitled)");
    Choose(CommandId::FocusScript);
    Type("return 1");
    bench.AnswerMessage(TextId::DiscardIncompleteScript, IDNO);
    // No keeps the text and stops the save. The keyboard then stands in the missing name, so
    // of_one is typed without a tab before it.
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Status(), "A prototype is needed for this script.");
    Type("of_one{return}");
    EXPECT_EQ(Shown(), "public|integer|of_one|value|integer||");
    EXPECT_EQ(Text().GetText(), "return 1");

    Choose(CommandId::NewFunction);
    Choose(CommandId::FocusScript);
    Type("return 2");
    bench.AnswerMessage(TextId::DiscardIncompleteScript, IDYES);
    Open(*record.mainObject, "open");
    EXPECT_EQ(Text().GetText(), "");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "return 2");
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Text().GetText(), "return 1");
    // Taken back in turn are the giving up of the second script, its text, the name of_one and the
    // first text. Without its name the first script still shows "return 1".
    char const* const before[] = { "return 2", "", "return 1", "" };
    for (auto const* const text : before) {
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Text().GetText(), text);
    }
    EXPECT_EQ(Source(), "");
    Choose(CommandId::EditUndo); // what has nothing to do with it
    EXPECT_EQ(painter->undo.UndoDescription(), "");
    Choose(CommandId::EditRedo);
    // The redo before these brings back the step from before the scripts. Then come the first
    // text, its name and the second text, so "return 1" is seen twice.
    for (auto const* const text : { "return 1", "return 1", "return 2" }) {
        Choose(CommandId::EditRedo);
        EXPECT_EQ(Text().GetText(), text);
    }
    EXPECT_NE(Source().find("of_one"), std::string::npos);

    bench.AnswerMessage(TextId::DiscardIncompleteScript, IDYES);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Text().GetText(), "return 1");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "return 2");
}

// What is typed without a declaration is not lost without a question.
TEST_F(PrototypeViewTest, AnIncompleteScriptIsKeptOrGivenUp)
{
    Choose(CommandId::NewFunction);
    Open(*record.mainObject, "open"); // nothing was entered
    EXPECT_TRUE(bench.shown.empty());
    Choose(CommandId::NewFunction);
    Choose(CommandId::FocusScript);
    Text().Replace({}, "return 1");
    bench.AnswerMessage(TextId::DiscardIncompleteScript, IDNO);
    Open(*record.mainObject, "open");
    bench.AnswerMessage(TextId::DiscardScript, IDNO);
    EXPECT_FALSE(View().QueryCloseView());
    EXPECT_EQ(Text().GetText(), "return 1");

    Choose(CommandId::FocusPrototype);
    Type("{tab}{tab}of_one{return}");
    EXPECT_EQ(Source(), "public function integer of_one ();return 1\r\nend function\r\n");
    // Return has left the keyboard in the name, so shift tab leads to the return type. Text, name
    // and type make the three steps that follow.
    Type("{shift tab}long{return}");
    for (int i = 0; i < 3; ++i)
        Choose(CommandId::EditUndo);
    EXPECT_EQ(Source(), "");
    for (int i = 0; i < 3; ++i)
        Choose(CommandId::EditRedo);
    EXPECT_EQ(Source(), "public function long of_one ();return 1\r\nend function\r\n");

    Choose(CommandId::NewEvent);
    Choose(CommandId::FocusScript);
    Text().Replace({}, "Beep(1)");
    bench.AnswerMessage(TextId::DiscardIncompleteScript, IDYES);
    Open(*record.mainObject, "open");
    EXPECT_EQ(Text().GetText(), "");
}

// A copy has another name, and the text of the first.
TEST_F(PrototypeViewTest, DuplicatesAndDeletes)
{
    Declare();
    Choose(CommandId::FocusScript);
    Text().Replace({}, "return al_a");
    Choose(CommandId::EditDuplicate);
    EXPECT_EQ(Shown(), "public|long||value|long|al_a|");
    Type("of_b{return}");
    Choose(CommandId::ScriptCompile);
    EXPECT_EQ(Source(),
        "public function long of_a (long al_a);return al_a\r\nend function\r\n"
        "public function long of_b (long al_a);return al_a\r\nend function\r\n");
    auto const both = Source();
    Choose(CommandId::ScriptDelete);
    EXPECT_EQ(Source(), "public function long of_a (long al_a);return al_a\r\nend function\r\n");
    // With the copy gone an empty new function is shown, and not of_a.
    EXPECT_EQ(Shown(), "public|integer||value|integer||");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Source(), both);
    EXPECT_EQ(GetFocus(), Text().GetWindow()) << "what is typed next changes no declaration";
}

// What an ancestor declares is changed there; only a new function of its own throws something else.
TEST_F(PrototypeViewTest, OnlyWhatTheObjectDeclaresCanBeChanged)
{
    library.Write("w_a.srw",
        "global type w_a from window\nevent ue_base ( )\nend type\n"
        "public subroutine of_base ();\nend subroutine\n"
        "public subroutine of_both ();\nend subroutine\n");
    library.Write("w_b.srw",
        "global type w_b from w_a\nevent ue_own ( long al_a )\nevent ue_id pbm_custom01\nend type\n"
        "public subroutine of_both ();Beep(1)\nend subroutine\n"
        "protected function long of_own (ref long al_a, ...) throws exception;return 1\nend function\n");
    ASSERT_TRUE(OpenPaintedObject(record, { .entry = "w_b" }));
    struct Case {
        CodeKind kind;
        char const *name, *shown;
    };
    // An event of the object's own has everything open but its access. With a pbm id its return
    // type is off as well, and no argument is shown. What is merely inherited is off throughout.
    // of_both is declared above and written again here, so its exception alone is open.
    constexpr Case cases[] = {
        { CodeKind::event, "ue_own", "[public]|(None)|ue_own|value|long|al_a||-|(None)" },
        { CodeKind::event, "ue_id", "[public]|[long]|ue_id|[]|-|pbm_custom01" },
        { CodeKind::event, "ue_base", "[public]|[(None)]|[ue_base]|[]|[-]|[(None)]" },
        { CodeKind::event, "open", "[public]|[long]|[open]|[]|[-]|[kv_open]" },
        { CodeKind::function, "of_own", "protected|long|of_own|reference|long|al_a|value||...|exception" },
        { CodeKind::function, "of_both", "[public]|[(None)]|[of_both]|" },
        { CodeKind::function, "of_base", "[public]|[(None)]|[of_base]|[]" },
    };
    auto const object = record.mainObject->GetClassRef();
    auto const source = Source();
    for (auto const& each : cases) {
        auto ids = vmGetFunctionTable(bench.runtime, object);
        if (each.kind == CodeKind::event)
            ids = vmGetScriptIds(bench.runtime, object);
        // Each name in the table has to be one that the object knows, since what is found is used
        // right away.
        auto const id = std::ranges::find_if(
            ids, [&](ScriptId known) { return vmGetScriptName(bench.runtime, object, known) == each.name; });
        ScriptLocation location {
            .object = object, .script = *id, .kind = each.kind, .viewCode = ViewCode::script
        };
        painter->hub.Notify(NotifyCode::OpenScript, &location);
        Choose(CommandId::FocusPrototype);
        EXPECT_EQ(Shown(), each.shown);
        Type("{tab}{tab}{tab}{tab}{tab}{tab}{tab}{tab}");
    }
    EXPECT_EQ(Source(), source);
}

// The name alone would be right, and yet Redo brings back the type that was wrong.
TEST_F(PrototypeViewTest, RedoTypesAgainWhatUndoHasTakenBack)
{
    Choose(CommandId::NewFunction);
    // Shift tab goes back to the wrong return type. The first undo takes that away, although of_a
    // was typed after it, and the second takes the name.
    Type("{tab}lng{tab}of_a{shift tab}");
    for (char const* const each :
        { "public|integer|of_a|value|integer||", "public|integer||value|integer||" }) {
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Shown(), each);
    }
    Choose(CommandId::EditRedo);
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Shown(), "public|lng|of_a|value|integer||");
    EXPECT_EQ(Source(), "");
}

TEST_F(PrototypeViewTest, AnArgumentThatLacksItsNameIsNotLost)
{
    Declare();
    // Seven tabs from the access lead past al_a into the type of a new row. A type without a name
    // is no mistake while the name can still follow, but it holds up a save.
    Type("{tab}{tab}{tab}{tab}{tab}{tab}{tab}string{tab}");
    EXPECT_NE(Status(), "The argument requires a name.") << "it comes next";
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Status(), "The argument requires a name.");
    for (int const command : { CommandId::EditUndo, CommandId::EditRedo })
        Choose(command);
    Type("{tab}as_b{return}");
    EXPECT_EQ(Source(), "public function long of_a (long al_a, string as_b);\r\nend function\r\n");
}

// The row of an argument goes with the function, and comes back with what was typed there.
TEST_F(PrototypeViewTest, RedoTypesAgainAnArgumentOfANewFunction)
{
    Choose(CommandId::NewFunction);
    Type("{tab}long{tab}of_a{tab}{tab}lng{tab}al_a");
    auto const typed = Shown();
    // lng keeps the argument from being declared, so the fields alone know it. As many redos as
    // undos must show the same again.
    for (int const command : { CommandId::EditUndo, CommandId::EditRedo })
        for (int step = 0; step < 3; ++step)
            Choose(command);
    EXPECT_EQ(Shown(), typed);
}

// What was typed for a deleted event does not get into another one of its name.
TEST_F(PrototypeViewTest, ANewEventHasNothingOfADeletedOne)
{
    Choose(CommandId::NewEvent);
    Type("long{tab}ue_a{tab}{tab}lng{tab}al_a");
    Choose(CommandId::FocusScript);
    Type("Beep(1)");
    Choose(CommandId::ScriptDelete);
    Choose(CommandId::NewEvent);
    // Both events are called ue_a, so the name alone cannot tell whose fields are meant: redo has
    // to show long al_b and not lng al_a.
    Type("long{tab}ue_a{tab}{tab}long{tab}al_b");
    Choose(CommandId::FocusScript);
    auto const declared = Shown();
    Open(*record.mainObject, "open");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Shown(), declared);
}

// It cannot be declared yet, since it has no name.
TEST_F(PrototypeViewTest, AnEventIdShowsItsArgumentsAtOnce)
{
    Choose(CommandId::NewEvent);
    auto const before = Shown();
    Type("{shift tab}");
    // CB_SELECTSTRING does not notify the parent of the choice. The up and down keys do, and they
    // end on the same entry.
    SendMessage(GetFocus(), CB_SELECTSTRING, -1, "kv_rowfocuschanged");
    Type("{up}{down}");
    EXPECT_EQ(Shown(), "[public]|[long]||[value]|[long]|[row]|[]|-|kv_rowfocuschanged");
    Type("{escape}");
    EXPECT_EQ(Shown(), before);
}

// What the ancestor has lost can be declared here, and the text goes on with it.
TEST_F(PrototypeViewTest, AnEventThatWaitsForItsAncestorBecomesTheHeirsOwn)
{
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    library.Write(
        "w_b.srw", "global type w_b from w_a\nend type\nevent ue_lost (long row);Beep(row)\nend event\n");
    bench.AnswerMessage(TextId::WaitsForAncestor, IDOK);
    ASSERT_TRUE(OpenPaintedObject(record, { .entry = "w_b" }));
    bench.Run();
    auto const before = Source();
    Choose(CommandId::NewEvent);
    // The text of ue_lost is there already, but nothing declares it. A declaration with the same
    // name and argument takes it over, so Beep(row) shows at once.
    Type("{tab}ue_lost{tab}{tab}long{tab}row{return}");
    EXPECT_EQ(Text().GetText(), "Beep(row)");
    auto const after = Source();
    while (painter->undo.CanUndo())
        Choose(CommandId::EditUndo);
    EXPECT_EQ(Source(), before);
    while (painter->undo.CanRedo())
        Choose(CommandId::EditRedo);
    EXPECT_EQ(Source(), after);
    Choose(CommandId::FileSave);
    auto const saved = library.Read("w_b.srw");
    EXPECT_NE(saved.find("event ue_lost ( long row )\r\nend type"), std::string::npos) << saved;
    EXPECT_NE(saved.find("event ue_lost (long row);Beep(row)"), std::string::npos) << saved;
}

TEST_F(PrototypeViewTest, ExceptionsAreDroppedFromTheLibrary)
{
    library.Write("n_wrong.sru", "global type n_wrong from exception\nend type\n");
    library.Write("n_rules.sru", "global type n_rules from nonvisualobject\nend type\n");
    bench.mainWindow.RestoreLibraries();
    bench.Run();
    ShownLibraries const libraries {};
    bench.DoubleClick(libraries.At("User Objects"));
    Declare();
    // n_rules does not descend from exception and is refused; n_wrong does, and it alone gets into
    // the declaration.
    for (char const* const name : { "n_rules", "n_wrong" })
        bench.Drag(libraries.At(name), GetWindowRect(Pane()).Centre());
    EXPECT_EQ(Source(), "public function long of_a (long al_a) throws n_wrong;\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, TheMenuIsAboutTheFieldBelowIt)
{
    Declare();
    auto const clickAt = [&](std::string_view text) {
        for (Window field = GetWindow(Pane(), GW_CHILD); field; field = GetWindow(field, GW_HWNDNEXT))
            if (GetWindowText(field) == text)
                return bench.RightClick(GetWindowRect(field).TopLeft() + Point { 8, 8 });
        ADD_FAILURE() << text;
    };
    bench.AnswerMenu(CommandId::DeleteParameter);
    clickAt("al_a");
    EXPECT_EQ(Shown(), "public|long|of_a|");
    Choose(CommandId::FocusPrototype);
    // No argument is left, yet the third tab opens a row, so the tabs are counted as before.
    Type("{tab}{tab}{tab}{tab}long{tab}al_b");
    bench.AnswerMenu(CommandId::DeleteParameter);
    bench.Key(VK_F10, Bench::shift);
    EXPECT_EQ(Shown(), "public|long|of_a|");
}

TEST_F(PrototypeViewTest, TheFirstFunctionBeginsWhereFunctionsAreChosen)
{
    Open(*record.mainObject, "open");
    // The object has no function that could be shown, so choosing functions begins a new one, with
    // the keyboard in its access.
    Choose(CommandId::DropControlList);
    Type("{down}{return}");
    EXPECT_EQ(Shown(), "public|integer||value|integer||");
    Type("{tab}{tab}of_a{return}");
    EXPECT_EQ(Source(), "public function integer of_a ();\r\nend function\r\n");
}

TEST_F(PrototypeViewTest, AClickBesideTheFieldsLeadsToTheScript)
{
    Open(button, "clicked");
    Choose(CommandId::ShowPrototype);
    // The point lies near the lower left corner of the pane, beside the fields. No window has the
    // keyboard before the click, so the click alone can have given it to the script.
    Rect const room = GetWindowRect(View().Desk().prototype->GetHandle());
    SetFocus({}); // it was somewhere else
    bench.Click({ room.left + 10, room.bottom - 5 });
    bench.Type("Beep(1)");
    EXPECT_EQ(Text().GetText(), "Beep(1)");
}

TEST_F(PrototypeViewTest, TheFieldThatIsUsedIsInSight)
{
    Declare();
    auto const top = GetWindowRect(GetFocus()).top;
    Type("{tab}{tab}{tab}{tab}{tab}");
    auto const isInSight = [&] {
        auto const field = GetWindowRect(GetFocus()), pane = GetWindowRect(Pane());
        // Right and bottom of a rectangle lie just outside it, so the last point within is one
        // less.
        return pane.Contains(field.TopLeft()) && pane.Contains({ field.right - 1, field.bottom - 1 });
    };
    for (char const* const name : { "b", "c", "d", "e", "f", "g", "h" }) {
        Type("{tab}{tab}{tab}" + std::string(name));
        EXPECT_TRUE(isInSight()) << name;
    }
    // Eight arguments with three fields each and four other fields make 28, so 30 steps go round
    // once and a little further.
    for (int i = 0; i < 30; ++i) {
        Type("{shift tab}");
        EXPECT_TRUE(isInSight()) << i;
    }
    Choose(CommandId::FocusPrototype);
    // Four steps back from the access lead through the exception into the last argument. Seven of
    // the eight are deleted, and the access must then stand where it stood before anything was
    // scrolled.
    Type("{shift tab}{shift tab}{shift tab}{shift tab}");
    for (int i = 0; i < 7; ++i)
        Choose(CommandId::DeleteParameter);
    Choose(CommandId::FocusPrototype);
    EXPECT_EQ(GetWindowRect(GetFocus()).top, top);
}

TEST_F(PrototypeViewTest, ArgumentsComeAndGoAnywhere)
{
    Declare();
    Type("{tab}{tab}{tab}");
    Choose(CommandId::InsertParameter);
    Type("{tab}string{tab}as_first{return}");
    // InsertRow adds at the end, InsertParameter before the row in use. Two steps back from the
    // new row reach the type of al_a, so that argument is the one deleted.
    Choose(CommandId::InsertRow);
    Type("{shift tab}{shift tab}");
    EXPECT_EQ(Shown(), "public|long|of_a|value|string|as_first|value|long|al_a|value|integer||");
    Choose(CommandId::DeleteParameter);
    EXPECT_EQ(Source(), "public function long of_a (string as_first);\r\nend function\r\n");
    Choose(CommandId::ShowPrototype);
    Choose(CommandId::InsertRow);
    EXPECT_TRUE(IsWindowVisible(GetFocus())) << "not in a field that nobody sees";
    Choose(CommandId::FocusPrototype);
    // Rows that stayed empty are no steps, so a single undo gives al_a back.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Source(), "public function long of_a (string as_first, long al_a);\r\nend function\r\n");
}

// One bar takes the room that makes the other one needed.
TEST_F(PrototypeViewTest, HasRoomInEverySize)
{
    Declare();
    // 80 heights and 9 widths make 720 sizes, and in each both bars are sent to their ends. No
    // place is measured: what counts is that the layout comes to rest and the window is still
    // there.
    for (int height = 90; height < 170; ++height)
        for (int const width : { 325, 326, 327, 328, 341, 342, 343, 344, 345 }) {
            MoveWindow(Pane(), 0, 0, width, height);
            SendMessage(Pane(), WM_VSCROLL, SB_BOTTOM);
            SendMessage(Pane(), WM_HSCROLL, SB_BOTTOM);
        }
    EXPECT_TRUE(IsWindow(Pane()));
}

}

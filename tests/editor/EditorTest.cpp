/*
 * Works an editor by keys, mouse, dialogs and direct calls, and compares its text, selection,
 * marks or pixels with what is expected. The editor reports its changes to a Recorder, which joins
 * those that belong together into steps; tests then undo the steps from the last to the first to
 * see whether an earlier text comes back. Shown puts text and selection into one string, so that a
 * single comparison covers both. The random tests have fixed seeds, so a failure can be repeated.
 */
#include "platform/CodePage.h"
#include "platform/editor/SearchDialog.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Painting.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

#include <array>
#include <random>

namespace {

// Keeps what the editor tells, as an undo history does: what is typed in one go is one step.
struct Recorder : EditorSink {
    // A change joins the last step only if it says that it goes on and that step accepts it;
    // otherwise it begins a new one. The test for an empty list must come before back().
    void OnTextChanged(TextChange const& change) override
    {
        if (!change.goesOn || steps.empty() || !steps.back().MergeWith(change))
            steps.push_back(change);
    }
    std::vector<TextChange> steps;
};

// The place counts in the text as it was just after the change, so changes must be taken back from
// the newest to the oldest. A failed assertion leaves only this function; the caller goes on with
// its text unchanged.
void TakeBack(std::string& text, TextChange const& change)
{
    ASSERT_EQ(text.substr(change.place, change.inserted.size()), change.inserted);
    text.replace(change.place, change.inserted.size(), change.removed);
}

class EditorTest : public testing::Test {
protected:
    EditorTest()
    {
        AddResources(editorResources);
        editor.SetEditorRect({ 10, 10, 500, 300 });
        editor.SetNotifySink(&told);
        // Keys go to the window with the focus, so the tests can type from the start.
        SetFocus(editor.GetWindow());
        bench.Run();
    }
    ~EditorTest() override { RemoveResources(editorResources); }

    // "[" and "]" mark the selection, "|" the caret.
    std::string Shown() const
    {
        auto text = editor.GetText();
        auto const [from, to] = editor.GetSelection();
        // The later mark is put in first, as it would otherwise be shifted by the earlier one:
        // "abc" with 0 to 2 selected becomes "ab]c" and then "[ab]c".
        text.insert(to, from == to ? "|" : "]");
        return from == to ? text : text.insert(from, "[");
    }

    Recorder told;
    ControlBench bench;
    // The editor is created in the bench's parent window, so the bench must be declared before it.
    // The fixture only refers to the editor and does not delete it.
    Editor& editor = *scrCreateEditor(bench.parent);
};

TEST_F(EditorTest, KeysWorkOnLines)
{
    struct Case {
        char const *what, *text, *keys, *expected;
    };
    // The keys begin at the start of the text, where SetText leaves the caret. In the last case
    // Control+Right goes to 4, Control+Delete takes "two " and Control+Back takes "three", which
    // leaves "one ". A selection that ends at the beginning of a line does not move that line, and
    // Shift+Tab takes four spaces as well as a tab.
    constexpr Case cases[] = {
        { "a new line begins under the last one", "\tab", "{end}{return}c", "\tab\r\n\tc|" },
        { "tab types one", "ab", "{right}{tab}", "a\t|b" },
        { "tab moves the selected lines", "a\r\nb\r\nc", "{shift down}{shift down}{tab}",
            "[\ta\r\n\tb\r\n]c" },
        { "one selected line moves on and on", "a\r\nb", "{shift down}{tab}{tab}", "[\t\ta\r\n]b" },
        { "and shift takes it back", "\ta\r\n    b\r\nc", "{shift down}{shift end}{shift tab}",
            "[a\r\nb]\r\nc" },
        { "home goes to the first word, then to the beginning", "\tab", "{end}{home}x{home}{home}y",
            "y|\txab" },
        { "control takes whole words", "one two three", "{control right}{control delete}{end}{control back}",
            "one |" },
    };
    for (auto const& each : cases) {
        editor.SetText(each.text);
        bench.Work(each.keys);
        EXPECT_EQ(Shown(), each.expected) << each.what;
    }
}

TEST_F(EditorTest, WhatIsTypedInOneGoIsOneStep)
{
    // Moving the caret ends the first step at "ab". After that "c", two times back and "d" make
    // one step from "ab" to "ad", though the second back reaches beyond where it began. The new
    // line and the "e" are a step each.
    bench.Work("abx{back}{left}{right}c{back}{back}d{return}e");
    std::string text = editor.GetText();
    std::vector<std::string> texts;
    for (; !told.steps.empty(); told.steps.pop_back()) {
        TakeBack(text, told.steps.back());
        texts.push_back(text);
    }
    EXPECT_EQ(texts, (std::vector<std::string> { "ad\r\n", "ad", "ab", "" }));
}

TEST_F(EditorTest, CommentsAndBack)
{
    editor.SetText("one\r\n\ttwo\r\nthree");
    // The selection ends inside the second line, yet the whole line becomes a comment, with the
    // signs in front of its tab.
    editor.SetSelection({ 0, 8 });
    editor.CommentLines(true);
    EXPECT_EQ(editor.GetText(), "//one\r\n//\ttwo\r\nthree");
    editor.CommentLines(false);
    EXPECT_EQ(editor.GetText(), "one\r\n\ttwo\r\nthree");
}

TEST_F(EditorTest, MouseSelectsAndMovesText)
{
    editor.SetText("one two\r\nthree");
    // The text begins 48 pixels from the window's left edge, and a character takes 8 x 16 pixels.
    auto const at = [&](int column, int line) {
        Rect const place = GetWindowRect(editor.GetWindow());
        return Point { place.left + 48 + column * 8, place.top + 10 + line * 16 };
    };
    bench.DoubleClick(at(1, 0));
    EXPECT_EQ(Shown(), "[one] two\r\nthree");
    // Coming right after the double click, this counts as a third click and selects the line
    // together with its break.
    bench.Click(at(1, 0));
    EXPECT_EQ(Shown(), "[one two\r\n]three");
    // The time that passes keeps the next clicks from being counted with the earlier ones.
    bench.Advance(1000);
    bench.Click(at(5, 1));
    bench.DoubleClick(at(1, 0));
    bench.Advance(1000);
    // Column 30 is far beyond the end of "three", so the word is dropped at the end of that line.
    bench.Drag(at(1, 0), at(30, 1));
    EXPECT_EQ(Shown(), " two\r\nthree[one]");
    Rect const place = GetWindowRect(editor.GetWindow());
    bench.Drag(at(6, 1), { place.left + 60, place.bottom + 5 });
    EXPECT_EQ(Shown(), " two\r\nthree[one]") << "nothing goes to a place outside";
    // Moving text is a single step, although it takes the word out at one place and puts it in at
    // another. SetText is not reported.
    EXPECT_EQ(told.steps.size(), 1u);
}

TEST_F(EditorTest, TheMarginSelectsWholeLines)
{
    editor.SetText("a\r\nb\r\nc\r\nd");
    // The x lies in the margin, and the offset only chooses the line.
    auto const at = [&](std::size_t offset) {
        return Point { GetWindowRect(editor.GetWindow()).left + 10, editor.GetCaretRect(offset).Centre().y };
    };
    bench.Drag(at(3), at(6));
    EXPECT_EQ(Shown(), "a\r\n[b\r\nc\r\n]d");
    // Dragged upwards, the line where the drag began stays selected too.
    bench.Drag(at(6), at(0));
    EXPECT_EQ(Shown(), "[a\r\nb\r\nc\r\n]d");
    bench.Click({ editor.GetCaretRect(3).left - 3, at(3).y });
    EXPECT_EQ(Shown(), "a\r\n|b\r\nc\r\nd") << "just before the first letter";
}

TEST_F(EditorTest, TheMouseSelectsOnInATextThatGotShorter)
{
    editor.SetText("one two three");
    Rect const place = GetWindowRect(editor.GetWindow());
    bench.Move({ place.left + 48 + 80, place.top + 10 });
    bench.Press({ place.left + 48 + 80, place.top + 10 });
    // The drag began at offset 10, which this text no longer has; that end must come back to 2.
    // The next move goes left of the text, to 0, so both letters are selected.
    editor.SetText("on");
    bench.Move({ place.left + 40, place.top + 10 });
    EXPECT_EQ(Shown(), "[on]");
    bench.Release({ place.left + 40, place.top + 10 });
}

TEST_F(EditorTest, FindsAndReplaces)
{
    editor.SetText("Beep(1) // beep\r\nbeeper = 1");
    bench.AnswerDialog(replaceDialog, [](Window dialog) {
        // Sends what a click on the button would send: its number and its window.
        auto const press
            = [&](int button) { SendMessage(dialog, WM_COMMAND, button, GetDlgItem(dialog, button)); };
        SetDlgItemText(dialog, SearchDialog::findWhat, "beep");
        SetDlgItemText(dialog, SearchDialog::replaceWith, "Open");
        CheckDlgButton(dialog, SearchDialog::wholeWord, true);
        // This selects "Beep", whose case does not matter. The next press exchanges it, and the
        // last one reaches the "beep" in the comment. "beeper" stays because whole words are asked
        // for.
        press(SearchDialog::findNext);
        press(SearchDialog::replaceOne);
        press(SearchDialog::replaceAll);
        press(IDCANCEL);
    });
    editor.FindAndReplace();
    EXPECT_EQ(editor.GetText(), "Open(1) // Open\r\nbeeper = 1");
    EXPECT_TRUE(editor.HasSearchText());
}

TEST_F(EditorTest, FindsLettersWithAccentsInEitherCase)
{
    SearchText const search { "\xF6l" }; // "öl"
    EXPECT_EQ(search.FindIn("\xD6L", 0), (TextRange { 0, 2 }));
    SetCodePage(932);
    SearchText const word { FromUtf8("ОН"), {}, false, true };
    // In this code page each of these letters takes two bytes. The end of the first word, at 4 to
    // 8, is no whole word; after it and the space, 8 + 1 = 9 is where the match begins.
    EXPECT_EQ(word.FindIn(FromUtf8("слон он"), 0), (TextRange { 9, 13 }));
    SetCodePage(1252);
    EXPECT_FALSE(search.FindIn("ol", 0));
}

TEST_F(EditorTest, WholeWordsMayBeginWithASign)
{
    SearchText const search { ".Title", {}, true, true };
    // A match that begins with a sign may follow a letter, as the "s" before it shows. Its end
    // must still be the end of a word, which rules out ".Titles" at 4.
    EXPECT_EQ(search.FindIn("this.Titles this.Title", 0), (TextRange { 16, 22 }));
}

// Only lines that differ are exchanged.
TEST_F(EditorTest, AnotherTextLeavesTheRestInPlace)
{
    editor.SetText("a\r\nb\r\nc\r\nd\r\ne");
    editor.SetMarks({ { 0, true }, { 4, false } });
    editor.SetSelection({ 13, 13 });
    editor.ChangeTo("a\r\nx\r\ny\r\nc\r\nd\r\ne");
    EXPECT_EQ(Shown(), "a\r\nx\r\ny\r\nc\r\nd\r\ne|");
    EXPECT_EQ(editor.GetMarks(), (std::vector<MarkedLine> { { 0, true }, { 5, false } }));
    editor.SetMarks({ { 3, true } });
    // Lines are added at both ends; the mark on "c" moves only by the one in front, from 3 to 4.
    editor.ChangeTo("new\r\na\r\nx\r\ny\r\nc\r\nd\r\ne\r\nnew\r\nnew");
    EXPECT_EQ(editor.GetMarks(), (std::vector<MarkedLine> { { 4, true } }));
    editor.ChangeTo("y\r\nc");
    EXPECT_EQ(editor.GetMarks(), (std::vector<MarkedLine> { { 1, true } }));
    editor.SetText("a\r\na\r\na");
    editor.SetSelection({ 4, 4 });
    // No line stays the same here, yet taking back the last step restores the text and puts the
    // caret at offset 4 again.
    editor.ChangeTo("b\r\nb\r\nb");
    editor.TakeBack(told.steps.back());
    EXPECT_EQ(Shown(), "a\r\na|\r\na");

    std::mt19937 random(3);
    for (int i = 0; i < 300; ++i) {
        std::string text;
        for (auto count = random() % 8; count > 0; --count)
            text += std::array { "a", "b", "\r\n", "\r\n", "ab" }[random() % 5];
        editor.ChangeTo(text);
        ASSERT_EQ(editor.GetText(), text);
        // The ends may be in reverse order or lie beyond a short text, so the next ChangeTo starts
        // from unlikely selections as well.
        editor.SetSelection({ random() % 9, random() % 9 });
    }
}

TEST_F(EditorTest, WhatIsFoundLiesBesideTheDialog)
{
    std::string text;
    // Sixty lines of 16 pixels are far more than the editor's height, so the search has to scroll,
    // and a word could end up beneath the dialog.
    for (int i = 0; i < 60; ++i)
        text += std::string(30, ' ') + "word\r\n";
    editor.SetText(text);
    bench.AnswerDialog(findDialog, [&](Window dialog) {
        SetDlgItemText(dialog, SearchDialog::findWhat, "word");
        for (int i = 0; i < 60; ++i) {
            SendMessage(
                dialog, WM_COMMAND, SearchDialog::findNext, GetDlgItem(dialog, SearchDialog::findNext));
            // The selection's end is the end of the word that was just found.
            auto const caret = editor.GetCaretRect(editor.GetSelection().to);
            EXPECT_TRUE(caret.Intersected(GetWindowRect(dialog)).IsEmpty()) << i;
        }
        EndDialog(dialog, IDCANCEL);
    });
    editor.Find();
}

TEST_F(EditorTest, CommentColoursWhatFollows)
{
    constexpr Colour comment = RGB(0, 128, 0);
    auto const hasComment = [&](int line) {
        bench.Run();
        Point const corner = GetWindowRect(editor.GetWindow()).TopLeft();
        for (int y = 2 + line * 16; y < 18 + line * 16; ++y)
            for (int x = 40; x < 90; ++x)
                if (bench.Pixel(corner + Point { x, y }) == comment)
                    return true;
        return false;
    };
    editor.SetText("a = 1\r\nb = 2\r\nc = 3\r\nHIHI = 4\r\n");
    EXPECT_FALSE(hasComment(3));
    // What is typed in the first line must change the colour of the fourth, so lines that were not
    // edited are drawn anew too. The end of the comment, typed one line further down, takes the
    // colour away again.
    bench.Work("/*");
    EXPECT_TRUE(hasComment(3));
    bench.Work("{down}*/");
    EXPECT_FALSE(hasComment(3));
}

// Zero bytes, long lines and characters of two bytes among it.
TEST_F(EditorTest, WhatAKeyLeavesUndrawnIsAsItWas)
{
    // Quotes, brackets and both comment signs are among the keys because they can change how text
    // looks at some distance from the caret.
    constexpr char const* keys[] = { "a", "(", ")", "/*", "*/", "\"", " ", "{back}", "{delete}", "{return}",
        "{up}", "{down}", "{left}", "{right}", "{home}", "{end}", "{shift down}", "{shift right}", "{tab}" };
    std::mt19937 random(7);
    editor.SetText("if (a) then\r\n\tb = c(1, d[2]) // e\r\nend if\r\n/* f */ g()\r\n\r\nh = \"i\"");
    for (int i = 0; i < 400; ++i) {
        auto const* const key = keys[random() % std::size(keys)];
        bench.Work(key);
        if (i % 50 == 49) { // as Undo does, whatever is selected
            bench.Work("{control A}");
            // The change is made at the beginning of the text while all of it is selected, so the
            // place of the change and the selection differ.
            editor.Replace({}, "x");
            bench.Run();
        }
        // This is the screen after drawing only what the key made necessary. The window is then
        // drawn completely, and a difference means that a spot had been left out of date.
        auto const drawn = bench.Screen();
        InvalidateRect(editor.GetWindow());
        bench.Run();
        ASSERT_EQ(bench.Screen(), drawn) << i << ": " << key << " in\n" << Shown();
    }
}

TEST_F(EditorTest, EveryChangeCanBeTakenBack)
{
    SetCodePage(932);
    std::mt19937 random(7);
    auto const pick = [&](std::size_t count) { return random() % count; };
    // The points cover the margin as well as the first few lines, so a drag may select lines,
    // select text or move it.
    auto const somewhere = [&] {
        Point const corner = GetWindowRect(editor.GetWindow()).TopLeft();
        return corner + Point { 10 + static_cast<int>(pick(200)), 5 + static_cast<int>(pick(80)) };
    };
    static constexpr char const* keys[]
        = { "a", "/*", "\"", " ", "\x8A\xBF", "{return}", "{tab}", "{shift tab}", "{back}", "{delete}",
              "{left}", "{shift right}", "{shift down}", "{shift control end}", "{up}", "{end}", "{home}",
              "{control back}", "{control X}", "{control V}", "{control C}", "{pagedown}", "{control A}" };
    using namespace std::literals;
    // The suffix keeps the zero byte, where a plain literal would end. The character of two bytes
    // has a backslash as its second byte, one line break lacks its "\r", and the last line is very
    // long.
    auto const first = "one\0two\r\n\tthree \x95\x5C\nfour\r\n"s + std::string(20000, 'x');
    for (int round = 0; round < 6; ++round) {
        editor.SetText(first);
        // Steps from the round before refer to another text and could not be taken back from this
        // one.
        told.steps.clear();
        for (int i = 0; i < 150; ++i) {
            // Three of twelve numbers choose a selection, a change of comments or a drag; the
            // other nine press a key.
            switch (pick(12)) {
            case 0:
                editor.SetSelection({ pick(60), pick(60) });
                break;
            case 1:
                editor.CommentLines(pick(2));
                break;
            case 2:
                bench.Drag(somewhere(), somewhere());
                break;
            default:
                bench.Work(keys[pick(std::size(keys))]);
            }
        }
        std::string text = editor.GetText();
        // The steps are taken back on a copy of the text, so this checks what the editor reported
        // and not its own way of undoing.
        for (; !told.steps.empty(); told.steps.pop_back())
            TakeBack(text, told.steps.back());
        ASSERT_EQ(text, first) << round;
    }
    SetCodePage(1252);
}

}

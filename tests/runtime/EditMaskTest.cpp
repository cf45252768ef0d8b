/*
 * Drives one masked edit field as a user would, through keys, clicks, clipboard and focus changes,
 * and compares the window text with what is expected. The fixture builds the field with spin
 * arrows on a test surface, and the rows of a table share that field, so each row begins with
 * SetMask to replace what the row before left behind. While the field has the focus, its text
 * shows the raw places. Moving the focus to the surface window is what makes it give complete
 * texts their final form or refuse them, so tests of that step take the focus back for the next
 * row.
 */
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/EditMaskWindow.h"
#include "platform/values/Value.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/runtime/ControlSurface.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// An edit mask that has the focus, as in a running window.
class EditMaskTest : public testing::Test {
protected:
    // The members are ready before this body runs, so the window handle is valid here.
    explicit EditMaskTest() { SetFocus(edit); }

    // The mask goes first, so that the text is laid into its places. Setting the text says nothing
    // about the caret, so the selection is put at 0 explicitly: typing then starts at the first
    // place, and the spin keys act on the first part of a date.
    void SetMask(InputMask const& mask, std::string_view text = {})
    {
        SetInputMask(edit, mask);
        SetWindowText(edit, text);
        SendMessage(edit, EM_SETSEL, 0, 0);
    }
    std::string Text() const { return GetWindowText(edit); }

    // Static because the initialiser of surface calls it while the fixture is still being built.
    // The block is filled from a default instance of the system class, and the runtime that made
    // it ends with this function.
    static AttributeBlock Block()
    {
        Runtime runtime;
        auto block
            = vmFillAttributes(runtime, vmCreateDefaultInstance(runtime, systemClass(SystemType::EditMask)));
        // Without this property there would be no arrows for the spin test to click. The other
        // click tests aim 30 from the right edge to stay clear of them.
        ApplyProperty(block, Property::Spin, std::int64_t { true });
        block.width = 150;
        block.height = 24;
        return block;
    }

    // Must stand before edit, because members are initialised in the order they are declared and
    // edit is read from the first block.
    ControlSurface surface { { Block() } };
    Window const edit = surface.blocks[0].window;
};

}

// Shows the text while it is still being typed, before the field is left. A typed separator ends
// its part and leaves the rest of it blank: over "19:30", "9" replaces the 1 and ":" clears the
// other 9, which gives "9 :45" once 45 follows. Without a separator only the typed places change,
// so "07" over 13/05/2019 touches the day alone. What has no place is kept as typed and not cut
// off, as in "12-345" for "##-##".
TEST_F(EditMaskTest, TakesWhatFits)
{
    struct {
        MaskType type;
        char const *mask, *text, *typed, *result;
    } const cases[] = {
        { MaskType::string, "", "free", "a ", "a free" },
        { MaskType::string, "##-##", "", "", "  -  " },
        { MaskType::string, "##-##", "12-3", "", "12-3 " },
        { MaskType::string, "##-##", "", "1x2-34", "12-34" },
        { MaskType::string, "##-##", "", "12-345", "12-345" },
        { MaskType::string, "##:##", "", "9:30", "9 :30" },
        { MaskType::string, "##:##", "19:30", "9:45", "9 :45" },
        { MaskType::date, "dd/mm/yyyy", "13/05/2019", "1/2/27", "1 /2 /27  " },
        { MaskType::date, "dd/mm/yyyy", "13/05/2019", "07", "07/05/2019" },
        { MaskType::string, "(###) ###-####", "", "555-123-4567", "(555) 123-4567" },
        { MaskType::string, "!^ax", "", "aBc-d", "Abc-d" },
        { MaskType::string, "!^a", "", "\xF6\xDC\xDF", "\xD6\xFC\xDF" },
        { MaskType::string, "XX", "", "a-", "a-" },
        { MaskType::date, "dd/mm/yyyy", "", "", "  /  /    " },
        { MaskType::date, "dd/mm/yyyy", "10/09/1938", "1/", "1 /09/1938" },
        { MaskType::date, "dd/mm/yyyy", "10/09/1  8", "", "10/09/1  8" },
        { MaskType::date, "[date]", "", "24122026", "24/12/2026" },
        { MaskType::dateTime, "dd/mmm/yy hh:mm", "", "24Dec261830", "24/Dec/26 18:30" },
        { MaskType::dateTime, "[date] [time]", "", "122420261830", "12/24/2026 18:30:  " },
        { MaskType::time, "hh:mm", "", "", "  :  " },
        { MaskType::numeric, "###,##0.00", "1234.5", "", "1,234.50" },
        { MaskType::numeric, "##0.0", "", "-12345.678", "-12345.678" },
        { MaskType::decimal, "", "", "12.75", "12.75" },
        { MaskType::decimal, "###,###.00", "0", "13.75", "13.75" },
    };
    for (auto const& [type, mask, text, typed, result] : cases) {
        SetMask({ .type = type, .mask = mask }, text);
        surface.Type(typed);
        EXPECT_EQ(Text(), result) << mask;
    }

    // End and Left put the caret between the point and the 5, so the 2 lands there and no fixed
    // number of decimals drops the last digit.
    SetMask({ .type = MaskType::numeric }, "1.5");
    surface.Key(VK_END);
    surface.Key(VK_LEFT);
    surface.Type("2");
    EXPECT_EQ(Text(), "1.25") << "without a mask all digits stay";

    // The mask shows this as "1234.50". Backspace at the end takes the 0, Left steps before the 5,
    // and the 7 goes in between: "1234.75". Four whole digits are kept although the mask has three
    // places for them.
    SetMask({ .type = MaskType::numeric, .mask = "##0.00" }, "1234.5");
    for (int const key : { VK_END, VK_BACK, VK_LEFT })
        surface.Key(key);
    surface.Type("7");
    EXPECT_EQ(Text(), "1234.75");
    // Typing 13 and then the point drops the old whole digits that are left over. The 2 then
    // replaces the 7 and the 5 stays, so 1234.75 becomes 13.25.
    surface.Key(VK_HOME);
    surface.Type("13.2");
    EXPECT_EQ(Text(), "13.25") << "as the day ends where the month is typed";
}

// Some second bytes look like "|", "~" and "s".
TEST_F(EditMaskTest, HasAPlaceForEachCharacter)
{
    // In this code page Cyrillic and Japanese letters take two bytes each. A place of the mask
    // must hold a whole character, and one Backspace must remove both bytes: "план" is too long
    // for "aa", and a Backspace leaves "пла".
    SetCodePage(932);
    struct {
        MaskType type;
        char const *mask, *text, *typed, *result;
    } const cases[] = {
        { MaskType::string, "!^^a-##", "", "лАН1-23", "Лан1-23" },
        { MaskType::string, "№ aa-##", "表ソ", "н", "№ нソ-  " },
        { MaskType::string, "aa", "", "план\b", "пла" },
        { MaskType::string, "aa-a", "", "нл\b\bя", "я - " },
        { MaskType::date, "d.m.yyyy г.", "", "1.2.2027", "1 .2 .2027 г." },
        { MaskType::numeric, "##0.0", "", "1л\b2", "12" },
    };
    // The literals are UTF-8, so mask, text and keys are converted to the code page first, and the
    // result is converted back before it is compared.
    for (auto const& [type, mask, text, typed, result] : cases) {
        SetMask({ .type = type, .mask = FromUtf8(mask) }, FromUtf8(text));
        // The converted text is kept in the initialiser of the loop so that it outlives the
        // characters taken from it. They are typed whole, since sending single bytes would split a
        // letter, and "\b" is sent as a key press.
        for (auto const keys = FromUtf8(typed); auto const character : CharactersOf(keys))
            character == "\b" ? surface.Key(VK_BACK) : surface.Type(character);
        EXPECT_EQ(ToUtf8(Text()), result) << mask;
    }
    // The code page is not tied to the window of this test, so it is put back for the tests that
    // run later. A failed EXPECT does not leave the function, so this line is still reached.
    SetCodePage(1252);
}

// A text that can be read as a whole value gets the form of the mask when the focus leaves:
// "1/2/20" becomes 01/02/2020, and "9" in "hh:mm:ss" becomes 09:00:00. What cannot be read is left
// standing for the user to correct, such as the three-digit year in "1/2/203" or a lone "-". Under
// "mm/dd/yyyy" the text "3.4.1999" stays too, while "31.12.1999" is turned round, as 31 can only
// be a day.
TEST_F(EditMaskTest, GivesItsFormToWhatIsComplete)
{
    struct {
        MaskType type;
        char const *mask, *typed, *result;
    } const cases[] = {
        { MaskType::numeric, "###,##0.00", "1234", "1,234.00" },
        { MaskType::date, "dd/mm/yyyy", "1/2/2027", "01/02/2027" },
        { MaskType::date, "dd/mm/yyyy", "1/2/20", "01/02/2020" },
        { MaskType::date, "dd/mm/yyyy", "1/2/203", "1 /2 /203 " },
        { MaskType::date, "yyyy/mm/dd", "1/2/2027", "1/2/2027" },
        { MaskType::date, "dd/mm/yy", "1/2/45", "01/02/45" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "1/2/27 9:5", "01/02/2027 09:05" },
        { MaskType::dateTime, "[date] [time]", "122420261830", "12/24/2026 18:30:00" },
        { MaskType::date, "d/m/yyyy", "31/12/2026", "31/12/2026" },
        { MaskType::date, "dd/mmm/yyyy", "1/2/2027", "01/Feb/2027" },
        { MaskType::date, "dd", "7", "7 " },
        { MaskType::numeric, "##0%", "15", "15%" },
        { MaskType::numeric, "###", "0", "0" },
        { MaskType::numeric, "", "12345678901234567890", "12345678901234567890" },
        { MaskType::numeric, "###.00", "5-", "-5.00" },
        { MaskType::numeric, "###.00", "-", "-" },
        { MaskType::numeric, "##0%", "7.5", "7.5%" },
        { MaskType::time, "hh:mm:ss", "9", "09:00:00" },
        { MaskType::time, "h:mm am/pm", "9:5 pm", "09:05 PM" },
        { MaskType::time, "h:mm am/pm", "9:5 p", "09:05 PM" },
        { MaskType::time, "hh:mm", "", "  :  " },
        { MaskType::time, "hh:mm", "9:30pm", "21:30" },
        { MaskType::time, "hh:mm:ss", "12 am", "00:00:00" },
        { MaskType::time, "hh:mm", "12:05 PM", "12:05" },
        { MaskType::dateTime, "mm/dd/yyyy hh:mm", "1/2/27 1pm", "01/02/2027 13:00" },
        { MaskType::date, "mm/dd/yyyy", "3.4.1999", "3.4.1999" },
        { MaskType::date, "mm/dd/yyyy", "31.12.1999", "12/31/1999" },
        { MaskType::date, "mm/dd/yyyy", "2027-02-01", "02/01/2027" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm:ss", "2010-12-05 9:30", "05/12/2010 09:30:00" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "2010-13-05", "2010-13-05" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "05122010 3:35pm", "05/12/2010 15:35" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "05/12/20101\b 11:48pm", "05/12/2010 23:48" },
        { MaskType::date, "dd/mm/yyyy", "Feb 1 2027", "01/02/2027" },
        { MaskType::date, "dd/mm/yyyy", "1/2/20277", "1/2/20277" },
        { MaskType::date, "dd/mm/yyyy", "x1/2/2027", "01/02/2027" },
        { MaskType::date, "dd/mm/yyyy", "3.4.1999", "03/04/1999" },
        { MaskType::date, "dd/mm/yyyy", "13\b2/1/\b\b2/2027", "12/02/2027" },
        { MaskType::date, "dd/mm/yyyy", "1301\b\b\b2022027", "12/02/2027" },
        { MaskType::string, "!!-!!", "ab-12", "AB-12" },
    };
    // "\b" in the typed text works as Backspace. In "1301\b\b\b2022027" three of them leave only
    // the 1, stepping back over the separator, and the remaining digits fill up 12/02/2027.
    for (auto const& [type, mask, typed, result] : cases) {
        SetMask({ .type = type, .mask = mask });
        // The row before ended with the focus on the surface window, so the field needs it back
        // before anything is typed.
        SetFocus(edit);
        surface.Type(typed);
        // Leaving the field is the step under test: until then "1/2/2027" would still read "1 /2
        // /2027".
        SetFocus(surface.window);
        EXPECT_EQ(Text(), result) << typed;
    }
}

TEST_F(EditMaskTest, ChoosesByAnyNumberOfLetters)
{
    // Each entry of the code table is a shown text, a tab, its data and a slash. "twofold" stands
    // before "two" on purpose: the whole word "two" must win over an earlier entry that merely
    // begins with it. In "pvtwo" the "p" has chosen "private", and the letters after the wrong "v"
    // must not lead to "two".
    for (auto const& [typed, chosen] : { std::pair("private", "private"), { "two", "two" },
             { "p", "private" }, { "pvtwo", "private" } }) { // misspelt, and not another one
        SetMask({ .codeTable = "private\tP/twofold\t12/two\t2/", .useCodeTable = true });
        surface.Type(typed);
        EXPECT_EQ(Text(), chosen);
    }
}

// A beep would not tell anybody that the rest is another number.
TEST_F(EditMaskTest, ARunningOneRefusesWhatDoesNotFit)
{
    // The expected message quotes the text after it got its form, so "1234.5" is refused as
    // "1234.50" because three whole places cannot hold four digits. An empty field may be left,
    // and so may "29/2", which has no year that could rule it out.
    struct {
        MaskType type;
        char const *mask, *typed, *told; // null: it fits
    } const cases[] = {
        { MaskType::string, "##-##", "12-345", "\"12-345\" does not fit here." },
        { MaskType::string, "##-##", "12-345\b", nullptr },
        { MaskType::numeric, "##0.00", "1234.5", "\"1234.50\" does not fit here." },
        { MaskType::numeric, "##0.00", "12,5", "\"12,5\" is not a number. Write it like 12.5." },
        { MaskType::numeric, "##0.00", "12.5", nullptr },
        { MaskType::date, "dd/mm/yyyy", "1/2/20277",
            "\"1/2/20277\" is not a date. Write it like 31/12/2002." },
        { MaskType::date, "dd/mm", "29/2", nullptr },
        { MaskType::time, "hh:mm", "25:00", "\"25:00\" is not a time. Write it like 18:30." },
        { MaskType::time, "hh:mm", "", nullptr },
    };
    // Holds for the window and not for one mask, so a single call before the loop covers the rows.
    TellRefusals(edit);
    for (auto const& [type, mask, typed, told] : cases) {
        SetMask({ .type = type, .mask = mask });
        SetFocus(edit);
        surface.Type(typed);
        // The answer has to be arranged before the focus moves, because leaving the field is what
        // brings up the message.
        if (told)
            surface.AnswerMessage({}, IDOK);
        SetFocus(surface.window);
        // Messages still waiting must be handled before the focus is looked at. A refused text
        // brings the focus back to the field, an accepted one lets it go.
        surface.Run();
        EXPECT_EQ(GetFocus() == edit, told != nullptr) << typed;
        if (told)
            EXPECT_EQ(surface.shown.back().text, told);
    }
}

TEST_F(EditMaskTest, AClickIntoAnEmptyOneLeadsToItsBeginning)
{
    // The point lies behind the text but left of the arrows. In an empty field the click must lead
    // to the first place, so the date typed there is complete. Behind a full date the typing is
    // added to it, and the joined text is no date and stays as it is. The click also brings back
    // the focus that the row before gave away.
    Rect const place = GetWindowRect(edit);
    for (auto const& [text, result] :
        { std::pair { "", "01/02/2027" }, { "10/09/1938", "10/09/19381/2/2027" } }) {
        SetMask({ .type = MaskType::date, .mask = "dd/mm/yyyy" }, text);
        surface.Click(Point { place.right - 30, place.top + 8 });
        surface.Type("1/2/2027");
        SetFocus(surface.window);
        EXPECT_EQ(Text(), result);
    }
}

TEST_F(EditMaskTest, GoesOnBehindWhatStands)
{
    // "12345" fills the mask as "123-45" and four blank places. End and a click far to the right
    // must both put the caret behind the 5 and not behind the blanks, so Backspace takes the 5 and
    // "67" follows the 4.
    Rect const place = GetWindowRect(edit);
    for (bool const byMouse : { false, true }) {
        SetMask({ .mask = "###-######" }, "12345");
        if (byMouse)
            surface.Click(Point { place.right - 30, place.top + 8 });
        else
            surface.Key(VK_END);
        surface.Key(VK_BACK);
        surface.Type("67");
        EXPECT_EQ(Text(), "123-467   ") << byMouse;
    }
}

TEST_F(EditMaskTest, DeletingLeavesThePlaces)
{
    // Delete blanks a place and pulls nothing to the left, so the 3 and 4 stay behind the dash.
    // The second press takes the 2, and typing "12" fills both places again.
    SetMask({ .mask = "##-##" }, "12-34");
    surface.Key(VK_DELETE);
    EXPECT_EQ(Text(), " 2-34");
    surface.Key(VK_DELETE);
    EXPECT_EQ(Text(), "  -34");
    surface.Type("12");
    EXPECT_EQ(Text(), "12-34");
    surface.Key(VK_HOME);
    surface.Key(VK_DELETE);
    surface.Key(VK_END);
    surface.Key(VK_BACK);
    EXPECT_EQ(Text(), " 2-3 ");
    // Cutting everything leaves the dash standing. The paste puts the 2 and the 3 back into the
    // second and third places, where they stood, and one undo takes the whole paste back.
    surface.Key('A', Bench::control);
    surface.Key('X', Bench::control);
    EXPECT_EQ(Text(), "  -  ");
    surface.Key('V', Bench::control);
    EXPECT_EQ(Text(), " 2-3 ");
    surface.Key('Z', Bench::control);
    EXPECT_EQ(Text(), "  -  ");
    // Sent last because the field takes no more typing after it.
    SendMessage(edit, EM_SETREADONLY, true);
    surface.Type("7");
    EXPECT_EQ(Text(), "  -  ");
}

// A whole date may be written in another way. Nothing else loses letters or digits.
TEST_F(EditMaskTest, TakesWholeTextsFromTheClipboard)
{
    // A pasted text gets the form of the mask only if nothing of it is lost. "9:30:15" has seconds
    // that "hh:mm" cannot show, and "+1 555 987 6543" has eleven digits for ten places, so both
    // stay as they came. Blanks and line breaks at the ends are dropped, but a line break inside a
    // number makes the paste fail and the field stays empty.
    struct {
        MaskType type;
        char const *mask, *pasted, *result;
    } const cases[] = {
        { MaskType::date, "mm/dd/yyyy", "3 Dec 1999", "12/03/1999" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "2004-06-23\r\n", "23/06/2004 00:00" },
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "2004-13-06", "2004-13-06" },
        { MaskType::date, "dd", "3 Dec 1999", "3 Dec 1999" },
        { MaskType::date, "mm/dd/yyyy", "3.4.1999", "3.4.1999" },
        { MaskType::time, "hh:mm", "9:30 pm", "21:30" },
        { MaskType::time, "hh:mm", "9:30:15", "9:30:15" },
        { MaskType::string, "(###) ###-####", "555 987-6543", "(555) 987-6543" },
        { MaskType::string, "(###) ###-####", "+1 555 987 6543", "+1 555 987 6543" },
        { MaskType::string, "!!", "ca ", "CA" },
        { MaskType::numeric, "###,##0.00", "1,250.50", "1,250.50" },
        { MaskType::numeric, "###,##0.00", "1.250,00", "1.250,00" },
        { MaskType::numeric, "###,##0.00", " 1 250.50\r\n", "1 250.50" },
        { MaskType::numeric, "###,##0.00", "12\r\n50", "" },
    };
    for (auto const& [type, mask, pasted, result] : cases) {
        SetMask({ .type = type, .mask = mask });
        // The clipboard is closed again before the key is pressed, since the paste has to open it
        // itself. The field keeps the focus, so the new form comes from the paste and not from
        // leaving.
        OpenClipboard(edit);
        SetClipboardData(CF_TEXT, pasted);
        CloseClipboard();
        surface.Key('V', Bench::control);
        EXPECT_EQ(Text(), result) << pasted;
    }
}

TEST_F(EditMaskTest, SpinsThroughItsValues)
{
    // Up is pressed once and Down twice, so the last column lies one step below the start unless a
    // limit stops it. With the range "08:00~" and steps of 4 hours, 09:30 goes to 13:30, back to
    // 09:30 and then to 08:00 instead of 05:30. A day stays in its month and a month in its year,
    // and a day the new month lacks is cut: 01/31 becomes 02/28. The 9007199254740993 is 2^53 + 1,
    // which a double cannot hold, so whole numbers must be counted exactly.
    struct {
        InputMask mask;
        char const *text, *up, *twiceDown;
    } const cases[] = {
        { { .type = MaskType::numeric, .mask = "##0", .range = "1~10", .increment = 4 }, "5", "9", "1" },
        { { .type = MaskType::numeric, .mask = "0.0", .increment = 0.5 }, "1", "1.5", "0.5" },
        { { .type = MaskType::numeric, .increment = 0.1 }, "0.2", "0.3", "0.1" },
        { { .type = MaskType::numeric }, "9007199254740993", "9007199254740994", "9007199254740992" },
        { { .type = MaskType::numeric, .mask = "##0.00" }, "1,5", "1,5", "1,5" },
        { { .type = MaskType::numeric, .mask = "###" }, "999", "999", "997" },
        { { .type = MaskType::date, .mask = "dd/mm/yy" }, "31/01/20", "31/01/20", "29/01/20" },
        { { .type = MaskType::date, .mask = "yyyy/mm/dd" }, "27/1/1", "2028/01/01", "2026/01/01" },
        { { .type = MaskType::date, .mask = "mm/dd/yyyy" }, "01/31/2023", "02/28/2023", "01/28/2023" },
        { { .type = MaskType::date, .mask = "yyyy/jjj" }, "2024/366", "2025/365", "2023/365" },
        { { .type = MaskType::date, .mask = "dd/mm/yyyy", .range = "30/01/2020~31/01/2020" }, "31/01/2020",
            "31/01/2020", "30/01/2020" },
        { { .type = MaskType::time, .mask = "hh:mm", .range = "08:00~", .increment = 4 }, "09:30", "13:30",
            "08:00" },
        { { .type = MaskType::dateTime, .mask = "dd/mm/yyyy hh:mm", .range = "~30/12/2020" },
            "30/12/2020 18:30", "30/12/2020 18:30", "28/12/2020 18:30" },
        { { .codeTable = "Red\t1/Blue\t2/", .useCodeTable = true }, "1", "Blue", "Red" },
    };
    for (auto const& each : cases) {
        // SetMask leaves the caret in the first part, and that is the part the keys change: the
        // day in "dd/mm/yy", the month in "mm/dd/yyyy", the year in "yyyy/jjj".
        SetMask(each.mask, each.text);
        surface.Key(VK_UP);
        EXPECT_EQ(Text(), each.up);
        surface.Key(VK_DOWN);
        surface.Key(VK_DOWN);
        EXPECT_EQ(Text(), each.twiceDown);
    }
    // The same steps by mouse: the upper arrow is hit near the top edge and the lower one near the
    // bottom, with no mask and the default step of 1.
    SetMask({ .type = MaskType::numeric }, "5");
    Rect const place = GetWindowRect(edit);
    surface.Click(Point { place.right - 8, place.top + 6 });
    EXPECT_EQ(Text(), "6");
    surface.Click(Point { place.right - 8, place.bottom - 6 });
    EXPECT_EQ(Text(), "5");
}

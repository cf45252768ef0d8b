/*
 * Typing into running forms is tested against what the database holds afterwards. A fixture writes
 * a form over the table pupil, a test may change single fields in its source, and Run then opens
 * it, sends keys and clicks and closes it. Press sends a letter with Alt: S stores, A adds a row,
 * D deletes one, N and P go to the next and the prior one. Expected messages must be answered
 * before the keys that bring them. Values are mostly read back by SQL, so a test sees what was
 * stored and not what is shown.
 */
#include "platform/gridsheet/CriteriaDialog.h"
#include "platform/system/Settings.h"
#include "platform/system/ShellResources.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "tests/running/FormBench.h"

#include <random>

namespace {

// The key stands last here, so it is column 9 in the tests below. The name of the second row
// begins with the character 321, an L with a stroke, which decides when a value counts as not
// fully seen.
constexpr auto tables = R"(
    CREATE TABLE pupil (name CHAR(20) NOT NULL, born DATE, pays CHAR(1), fee DECIMAL(8,2), lessons INTEGER,
        active INTEGER DEFAULT 1, photo BLOB, seen TIMESTAMP, id INTEGER PRIMARY KEY);
    INSERT INTO pupil VALUES ('Ann', '2012-06-05', 'C', 1065.5, 3, 1, x'0102', '2026-05-06 10:30:00', 1),
        (char(321) || 'ukasz', NULL, 'B', 5, 1, 0, NULL, '2026-05-07 23:00:00', 2), ('Cid', '2013-01-31', NULL, NULL, NULL, 1, NULL, NULL, 3);)";

// One record fills the window, and the buttons lie over it.
class OneRecord : public FormBench {
protected:
    OneRecord()
        : FormBench(tables)
    {
        Make("w_kvstyle_freeform", { { "gs_freeform", "SELECT * FROM pupil ORDER BY id", "pupil", false } });
        Change("Height = 960", "Height = 2100"); // as high as the window
        ChangeField("born", "MaskDataType MaskDataType = DateMask!\nstring Format = \"dd.mm.yyyy\"\n");
        ChangeField("pays",
            "EditStyle EditStyle = DropDownListBox!\nboolean AllowEdit = true\ninteger Limit = 1\n"
            "string DisplayData = \"cash~tC/bank~tB\"\n");
        ChangeField("fee", "MaskDataType MaskDataType = DecimalMask!\nstring Format = \"#,##0.00\"\n");
        ChangeField("active",
            "EditStyle EditStyle = CheckBox!\nMaskDataType MaskDataType = NumericMask!\n"
            "string DisplayData = \"~t1/~t0\"\n");
        ChangeField("seen", "MaskDataType MaskDataType = DateTimeMask!\n");
    }
    // Replaces the first place where the text stands. It works on the source in the library, so it
    // must be called before Run; a text that is not found is a failure.
    void Change(std::string const& text, std::string const& wanted)
    {
        auto gridsheet = library.Read("d_gs_freeform.srd");
        auto const at = gridsheet.find(text);
        ASSERT_NE(at, std::string::npos) << text;
        library.Write("d_gs_freeform.srd", gridsheet.replace(at, text.size(), wanted));
    }
    void ChangeField(std::string const& column, std::string const& properties)
    {
        // The new properties go right before the column's name and so behind those that it has
        // already, including those of an earlier call.
        auto const line = "string Column = \"" + column + "\"";
        Change(line, properties + line);
    }
    struct Typed {
        char const *column, *keys, *expected; // what is stored, or the reason
    };
    // Goes through the cases in one run and in row 1, so each case starts from what the one before
    // has stored. An expected text that begins with a quotation mark is a message, not a value.
    void StoreAll(std::vector<Typed> const& cases)
    {
        Run([&] {
            for (auto const& [column, keys, expected] : cases) {
                bool const isRefused = expected[0] == '"';
                if (isRefused)
                    bench.AnswerMessage({}, IDOK);
                Type(0, column, keys);
                // Tab ends the typing and brings the message, if there is one. Escape then takes
                // the refused text back, so that the next case starts from a valid field.
                Work(bench, isRefused ? "{tab}{escape}" : "{tab}");
                Press('S');
                EXPECT_EQ(isRefused ? bench.shown.back().text : Stored(column, 1), expected);
            }
        });
    }
    // Asks the database, not the form, and hides the function of the same name in the base, which
    // needs the key in the first column.
    std::string Stored(std::string const& columns, int id) const
    {
        return database.Ask("SELECT " + columns + " FROM pupil WHERE id = " + std::to_string(id));
    }
};

}

// Only buttons, the scroll bar and the Page keys turn the record.
TEST_F(OneRecord, KeepsTheKeyboardInItsFields)
{
    Run([&] {
        Press('A');
        // Return, Tab and Down each go on to the next field and Up goes back. The blank behind the
        // number of lessons turns off the box that is on by default. The last Up and Tab lead from
        // column 7 to 6 and back to 7.
        Work(bench, "Didsbury Cycles{return}05062012{tab}cash{down}1,065.50{tab}7{return} {tab}{up}{tab}");
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 4, 7 }));
        Work(bench, "{tab}{tab}");
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 4, 9 }));
        Work(bench, "{tab}");
        EXPECT_EQ(GetWindowText(GetFocus()), "Sea&rch") << "behind the last field";
        bench.Type("dads"); // buttons want Alt
        Press('S');
        EXPECT_EQ(
            Stored("name, born, pays, fee, lessons, active", 4), "Didsbury Cycles|2012-06-05|C|1065.5|7|0");
        EXPECT_EQ(database.Ask("SELECT count(*) FROM pupil"), "4");

        Press('P');
        // The edit field shows the key, so the text "3" tells that the cursor is in the third row,
        // before the new one.
        EXPECT_EQ(GetWindowText(gsGetEdit(grids[0])), "3") << "back in the row";
        bench.Wheel(-1);
        bench.Click(ClientToScreen(grids[0], { 400, 300 })); // bare ground
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 3, 9 }));
        // From row 3 the Page keys lead to 4, 3 and 2, and five times Shift and Tab go from column
        // 9 back to 4.
        Work(bench, "{pagedown}{pageup}{pageup}{shift tab}{shift tab}{shift tab}{shift tab}{shift tab}");
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 2, 4 }));
        // Five tabs lead from column 4 to 9, the sixth to "Search" and the seventh to "Prior",
        // where the blank goes from row 2 to row 1.
        Work(bench, "{tab}{tab}{tab}{tab}{tab}{tab}{tab} "); // to "Prior", which Space presses
        EXPECT_EQ(gsGetCurrentCell(grids[0]).row, 1);
        EXPECT_EQ(GetWindowText(GetFocus()), "&Prior") << "the next press would replace a value";
    });
}

TEST_F(OneRecord, TypesNothingWhereNobodyCan)
{
    // TabOrder 0 means that the field takes no typing.
    ChangeField("lessons", "integer TabOrder = 0\n");
    Run([&] {
        Type(0, "name", "");
        bench.Click(ClientToScreen(grids[0], { 20, 108 })); // the lessons
        Work(bench, "9");
        Press('S');
        // The 9 must change neither the lessons that were clicked nor the name that the cursor
        // came from.
        EXPECT_EQ(Stored("name, lessons", 1), "Ann|3");
        Work(bench, "{tab}");
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 1, 1 }));
        bench.Click(ClientToScreen(grids[0], { 20, 108 }));
        Press('N');
        EXPECT_EQ(gsGetCurrentCell(grids[0]), (Cell { 2, 1 }));
    });
}

TEST_F(OneRecord, ArrowsGoFromOneRadioButtonToTheNextBelow)
{
    ChangeField("lessons",
        "EditStyle EditStyle = RadioButtons!\ninteger Height = 300\nstring DisplayData = "
        "\"one~t1/two~t2/three~t3\"\n");
    Run([&] {
        // The value is 3 at first, so two Ups lead to 1 and Down leads to 2. Tab must leave the
        // buttons as one field, and the 1 then keeps the next box on.
        Type(0, "lessons", "{up}{up}{down}{tab}1{tab}");
        Press('S');
        EXPECT_EQ(Stored("lessons, active", 1), "2|1");
    });
}

// It looks so from the beginning, and nobody would think of pressing it twice.
TEST_F(OneRecord, ABoxIsOffInANewRowThatNeedsAValue)
{
    // The column must not be null and has no default. The untouched box must therefore be stored
    // as its off value, N, which is what it shows.
    ChangeField("name", "EditStyle EditStyle = CheckBox!\nstring DisplayData = \"~tY/~tN\"\n");
    Run([&] {
        Press('A');
        Type(0, "lessons", "7{tab}");
        Press('S');
        EXPECT_EQ(Stored("name, lessons", 4), "N|7");
    });
}

// What is only begun is no date yet.
TEST_F(OneRecord, AClickLeadsOnInWhatIsTyped)
{
    Run([&] {
        Type(0, "born", "6.5.");
        auto const place = GetWindowRect(gsGetEdit(grids[0]));
        // Clicks near the right end of the same field, behind the typed text. The date may not be
        // checked yet, and the 12 must continue "6.5." to the 6th of May 2012.
        bench.Click({ place.right - 5, place.Centre().y });
        Work(bench, "12{tab}");
        Press('S');
        EXPECT_EQ(Stored("born", 1), "2012-05-06");
    });
}

// Whoever copies names from a list would not see that "Lukasz" with a stroke was stored as "?ukasz".
TEST_F(OneRecord, TellsOfLostLettersBeforeTheyAreKept)
{
    Run([&] {
        Type(0, "name", "?ukasz");
        // Tells the program that the input had letters which could not be passed on, so the
        // question mark just typed stands for one of them.
        InputLostLetters();
        bench.AnswerMessage({}, IDOK);
        Work(bench, "{tab}");
        // After the message the old value is back. A question mark that the user types on purpose,
        // as in the next line, is stored without one.
        EXPECT_EQ(Shown(0).substr(0, 3), "Ann");
        Work(bench, "Lukasz?{tab}");
        Press('S');
        EXPECT_EQ(Stored("name", 1), "Lukasz?");
        Type(0, "name", "?ukasz");
        InputLostLetters();
        bench.AnswerMessage({}, IDOK);
        Press('S');
        // The first press brings the message, the second stores the text all the same.
        Press('S');
        EXPECT_EQ(Stored("name", 1), "?ukasz") << "he knows it";
    });
}

// The number of lessons would take the place of the name.
TEST_F(OneRecord, AClickBesideAFieldMeansIt)
{
    Run([&] {
        Type(0, "lessons", "");
        auto const lessons = GetWindowRect(gsGetEdit(grids[0]));
        // One point is three pixels to the right of the field, the other on its bottom edge, which
        // is already outside it.
        for (Point const beside :
            { Point { lessons.right + 3, lessons.top }, { lessons.left, lessons.bottom } }) {
            Type(0, "name", "");
            bench.Click(beside);
            Work(bench, "9{tab}");
            Press('S');
            EXPECT_EQ(Stored("name, lessons", 1), "Ann|9");
            // Sets another number, so that the second round has to store the 9 anew.
            Type(0, "lessons", "1");
        }
    });
}

// Nothing of it could be stored.
TEST_F(OneRecord, TakesNoChangesWithoutItsKey)
{
    // Make adds to the list of columns. Without clearing it, index 0 would still hold the names of
    // the former SELECT.
    columns.clear();
    Make("w_kvstyle_freeform",
        { { "gs_freeform", "SELECT name, lessons, active FROM pupil", "pupil", false } });
    ChangeField("active", "EditStyle EditStyle = CheckBox!\nstring DisplayData = \"~t1/~t0\"\n");
    Run([&] {
        // Typing, deleting, the blank on the box, and the buttons for adding and deleting must all
        // leave this text as it is.
        auto const before = Shown(0);
        Type(0, "name", "Zoe{tab}");
        Type(0, "lessons", "{delete}{tab}");
        Type(0, "active", " {delete}");
        for (char const button : { 'A', 'D' }) {
            bench.AnswerMessage({}, IDOK);
            Press(button);
        }
        EXPECT_EQ(Shown(0), before);
    });
}

// "Bonn", meant for the city, would take the place of the name.
TEST_F(OneRecord, ALabelLeadsToItsField)
{
    auto text = library.Read("d_gs_freeform.srd");
    // The name ties the label to its field: c_3_t belongs to c_3, the third column, "pays".
    // Nothing belongs to "remark", so what is typed after a click on it may not reach the name.
    for (auto const* const name : { "c_3_t", "remark" }) // that of "pays", and one of no field
        text += std::string("type ") + name
            + " from gridsheettext within detail\ninteger X = 400\ninteger Y = "
            + (name[0] == 'c' ? "240" : "400") + "\ninteger Width = 290\ninteger Height = 70\nend type\n";
    library.Write("d_gs_freeform.srd", text);
    Run([&] {
        for (int const y : { 68, 108 }) {
            Type(0, "name", "");
            bench.Click(ClientToScreen(grids[0], { 100, y }));
            Work(bench, "bank{tab}");
        }
        Press('S');
        EXPECT_EQ(Stored("name, pays", 1), "Ann|B");
    });
}

// Each blank would press the button again.
TEST_F(OneRecord, TypingGoesOnBehindAButton)
{
    Run([&] {
        Type(0, "name", "");
        // A real click, since Alt and the letter would not move the keyboard to the button.
        for (Window button = GetWindow(form, GW_CHILD); button; button = GetWindow(button, GW_HWNDNEXT))
            if (GetWindowText(button) == "&Delete")
                bench.Click(button);
        // The first row is gone and the cursor is in the second, whose name has a letter that
        // cannot be shown. Replacing it has to be confirmed.
        bench.AnswerMessage(replacedValue, IDYES);
        Work(bench, "{control A}Frau Dr. Berg");
        Press('S');
        // Storing must not move the caret or mark the text, or the blank and the letter would
        // replace the name.
        Work(bench, " B"); // where the caret was
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        // The change is not stored yet, so closing asks. After the answer to stay, typing must go
        // on in the same place, which the "!" shows.
        SendMessage(form, WM_CLOSE);
        Work(bench, "!");
        Press('N'); // to the last record
        Press('N');
        Work(bench, "{control A}C D{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT id, name FROM pupil"), "2|Frau Dr. Berg B!\n3|C D");
    });
}

TEST_F(OneRecord, StoresWhatWasMeant)
{
    // The format of "born" puts the day first, so "06/05/2012" is the 6th of May and "5.13.2012"
    // has no valid month. The fee has 8 digits with 2 decimals, which leaves 6 before the point.
    // The limits of the lessons are those of 64 bits. In "seen" the month comes first: 15 can only
    // be a day, but "06.05.2026" could be read both ways and is refused.
    StoreAll({
        { "born", "6.5.12", "2012-05-06" },
        { "born", "06/05/2012", "2012-05-06" },
        { "born", "2012-05-07", "2012-05-07" },
        { "born", "5.13.2012", "\"5.13.2012\" is not a date. Write it like 31.12.2002." },
        { "pays", "Bank", "B" },
        { "pays", "cheque", "\"cheque\" is not among the choices, and too long for another value." },
        { "fee", "2,065.50", "2065.5" },
        { "fee", "12,5", "\"12,5\" is not a number. Write it like 12.5." },
        { "fee", "12.345", "\"12.345\" has more than 2 decimals." },
        { "fee", "1234567", "\"1234567\" has more than 6 digits before the point." },
        { "lessons", "3.7", "\"3.7\" is not a whole number." },
        { "lessons", "9223372036854775807", "9223372036854775807" },
        { "lessons", "-9223372036854775809", "\"-9223372036854775809\" is too large for this column." },
        { "fee", "13.75.5", "\"13.75.5\" is not a number. Write it like 12.50." },
        { "fee", "1.250,505", "\"1.250,505\" is not a number. Write it like 12.50." },
        { "lessons", "5-3", "\"5-3\" is not a number. Write it like 12." },
        { "seen", "06.15.2026 8:15 pm", "2026-06-15 20:15:00" },
        { "seen", "06.05.2026", "\"06.05.2026\" may be two days. Write it like 12/31/2002 18:30:00." },
    });
}

// What a mask has no place for stays, and the column says which numbers it takes.
TEST_F(OneRecord, StoresWhatWasMeantUnderMasks)
{
    auto const mask = [&](std::string const& column, std::string const& text) {
        ChangeField(column, "EditStyle EditStyle = EditMask!\nstring Mask = \"" + text + "\"\n");
    };
    mask("born", "mm/dd/yy");
    mask("fee", "###.00");
    mask("seen", "d/m/yyyy");
    mask("pays", "!");
    ChangeField("lessons", "string Format = \"0%\"\n");
    // "{home}04" overwrites only the month of the date stored just before. In "seen" only the day
    // is typed, and the stored time 10:30 stays. Under the percent format 200 is stored as 2,
    // while 50 would be one half, which the whole number cannot hold.
    StoreAll({
        { "born", "1/2/1945", "1945-01-02" },
        { "born", "{home}04", "1945-04-02" },
        { "born", "13/2/1945", "\"13/2 /1945\" is not a date. Write it like 12/31/2002." },
        { "fee", "123456.78", "123456.78" },
        { "fee", "1234567.8", "\"1234567.8\" has more than 6 digits before the point." },
        { "fee", "12,50", "\"12,50\" is not a number. Write it like 12.50." },
        { "fee", "13.75.5", "\"13.75.5\" is not a number. Write it like 12.50." },
        { "fee", "5-", "-5" },
        { "fee", "5%", "\"5%\" is not a number. Write it like 12.50." },
        { "born", "3.4.1999", "\"3.4.1999\" may be two days. Write it like 12/31/2002." },
        { "born", "3.4.1999{control A}3.4.1999", "\"3.4.1999\" may be two days. Write it like 12/31/2002." },
        { "born", "2012-06-07", "2012-06-07" },
        { "seen", "7/5/2026", "2026-05-07 10:30:00" },
        { "pays", "B2", "\"B2\" does not fit here." },
        { "pays", "B2{back}", "B" },
        { "lessons", "200", "2" },
        { "lessons", "50", "\"50\" is not a whole number." },
    });
}

TEST_F(OneRecord, TellsWhatWouldNotBeKept)
{
    // SQLite gives such a column numeric affinity, so the text 01067 would become the number 1067
    // and lose its zero.
    EXPECT_TRUE(database.Open()->Run("ALTER TABLE pupil ADD zip STRING")); // a type that SQLite does not know
    Change("\"name\"", "\"zip\"");
    ChangeField("zip", "integer Limit = 5\n");
    // "SELECT *" gives the added column last, and Type takes the number of a column from this
    // list, so the name must be appended.
    columns[0].push_back("zip");
    struct {
        char const *copied, *typed, *told;
    } constexpr cases[] = {
        { "", "01067{tab}{escape}", "\"01067\" would be kept here as 1067." },
        { "A\r\nB\r\nCD", "{control V}", "Only 5 characters fit here. The end of the text is missing." },
        { "", "D-01067{tab}{escape}", "Only 5 characters fit here. The end of the text is missing." },
        { "D-01067 Dresden", "{control V}", "Only 5 characters fit here. The end of the text is missing." },
    };
    Run([&] {
        for (auto const& [copied, typed, told] : cases) {
            // Filled for each case, also with an empty text, so nothing is left over from the case
            // before.
            OpenClipboard(GetDesktopWindow());
            SetClipboardData(CF_TEXT, copied);
            CloseClipboard();
            bench.AnswerMessage({}, IDOK);
            Type(0, "zip", typed);
            EXPECT_EQ(bench.shown.back().text, told);
        }
        // The field holds "D-010" and is full, so the 7 finds no room. Back takes the last 0 away
        // and the next key puts it there again.
        Work(bench, "7{back}0{tab}"); // behind the text, and he has seen that a letter was too many
        Press('S');
        EXPECT_EQ(Stored("zip", 1), "D-010");
    });
}

TEST_F(OneRecord, EmptiesATextThatMayNotBeMissing)
{
    // The column may not be null, so deleting the text must store an empty text. The expected
    // typeof tells this from a null.
    EXPECT_TRUE(database.Open()->Run("ALTER TABLE pupil ADD note TEXT NOT NULL DEFAULT ''"));
    Change("\"name\"", "\"note\"");
    columns[0].push_back("note");
    Run([&] {
        for (auto const& [keys, stored] :
            { std::pair("late{tab}", "text|late"), { "{delete}{tab}", "text|" } }) {
            Type(0, "note", keys);
            Press('S');
            EXPECT_EQ(Stored("typeof(note), note", 1), stored);
        }
    });
}

TEST_F(OneRecord, ChoosesFromAListByKey)
{
    // The list shows words, but the column holds the number behind the tab: "many" is stored as 9.
    ChangeField("lessons",
        "EditStyle EditStyle = DropDownListBox!\nstring DisplayData = \"few~t3/some~t5/many~t9/\"\n");
    Run([&] {
        // F4 opens the list and a letter marks the entry that begins with it. Storing must take
        // that entry without Return or Tab before it.
        Type(0, "lessons", "{f4}m");
        Press('S'); // takes what is marked, as Tab does
        EXPECT_EQ(Stored("lessons", 1), "9");
        // On a closed list and on a box these keys must do nothing, as a value could otherwise
        // change unnoticed.
        Type(
            0, "lessons", "{left}{home}{right}{end}{tab}{left}{right}"); // change no closed list or check box
        Press('S');
        EXPECT_EQ(Stored("lessons, active", 1), "9|1");
        Type(0, "lessons", "{down}s{return}{tab}");
        Press('S');
        EXPECT_EQ(Stored("lessons", 1), "5");
        bench.AnswerMessage({}, IDOK);
        Type(0, "lessons", "mostly{tab}"); // which is not "many"
        EXPECT_EQ(bench.shown.back().text, "\"mostly\" is not among the choices.");
        Work(bench, "{escape}{tab}");
        Press('S');
        EXPECT_EQ(Stored("lessons", 1), "5");
        Type(0, "lessons", "ma");
        // The pause must not start a new search: "ma" and "ny" together still choose "many".
        bench.Advance(1500); // who looks for each letter
        Work(bench, "ny {tab}");
        Press('S');
        EXPECT_EQ(Stored("lessons", 1), "9");
        Type(0, "pays", "{f4}b"); // where one may type, too
        Press('S');
        EXPECT_EQ(Stored("pays", 1), "B");
    });
}

// The fields were made for texts.
TEST_F(OneRecord, FollowsTheColumnsOfATableThatHasChanged)
{
    EXPECT_TRUE(database.Open()->Run("ALTER TABLE pupil ADD until DATE; ALTER TABLE pupil ADD age INTEGER"));
    // The two fields now belong to columns of other types, but their own properties stay those of
    // the columns they were made for.
    Change("\"lessons\"", "\"until\"");
    Change("\"name\"", "\"age\"");
    columns[0].insert(columns[0].end(), { "until", "age" });
    Run([&] {
        for (auto const* const column : { "until", "age" }) {
            bench.AnswerMessage({}, IDOK);
            // Neither a date nor a number, so each column must refuse it by its type in the
            // database.
            Type(0, column, "zq7{tab}{escape}");
        }
        Type(0, "until", "12/31/2002{tab}");
        Press('S');
        EXPECT_EQ(Stored("until, age", 1), "2002-12-31|");
    });
}

// Other programs compare them as texts.
class ManyRecords : public FormBench {
protected:
    explicit ManyRecords(std::string const& columns = "*")
        : FormBench(tables)
    {
        Make("w_kvstyle_grid", { { "gs_grid", "SELECT " + columns + " FROM pupil ORDER BY id", "pupil" } });
        // LIMIT counts the rows of the recursion and also ends it: the ids 4 to 93 are added,
        // which makes 93 rows in all, more than the window shows.
        EXPECT_TRUE(database.connection->Run("WITH n(i) AS (SELECT 4 UNION ALL SELECT i + 1 FROM n LIMIT 90)"
                                             "INSERT INTO pupil(name, id) SELECT 'P' || i, i FROM n"));
    }
};

// Their fields take all digits.
class RecordsWithoutDays : public ManyRecords {
protected:
    RecordsWithoutDays()
        : ManyRecords("id, name, pays")
    {
    }
};

TEST_F(ManyRecords, ChangesWhatIsSeen)
{
    Run([&] {
        Type(0, "id", "");
        Press('A');
        auto const field = GetWindowRect(gsGetEdit(grids[0])), grid = GetWindowRect(grids[0]);
        // The new row must have been scrolled into sight, with the cursor in a field that lies
        // inside the grid.
        EXPECT_TRUE(field.Width() > 0 && field.left >= grid.left) << "the first one of the new row";
        int const count = gsRowCount(grids[0]);
        // Scrolling leaves the cursor in its row, which is now out of sight. The first D may only
        // bring a message and show the row; the second one deletes it.
        SendMessage(grids[0], WM_VSCROLL, SB_TOP);
        bench.AnswerMessage({}, IDOK);
        Press('D');
        EXPECT_EQ(gsRowCount(grids[0]), count) << "it was out of sight";
        Press('D');
        EXPECT_EQ(gsRowCount(grids[0]), count - 1);
        SendMessage(grids[0], WM_VSCROLL, SB_TOP);
        // The cursor is in the last row, so it cannot go on, but the press must still bring it
        // back into sight.
        Press('N'); // there is none behind it
        EXPECT_GT(GetWindowRect(gsGetEdit(grids[0])).Width(), 0) << "the cursor is out of sight";
    });
}

// Whoever does not wait for the program gets the same rows as one who does.
TEST_F(RecordsWithoutDays, TakeKeysAsFastAsTheyCome)
{
    struct {
        int key, modifier = 0;
    } constexpr strokes[] = { { VK_TAB }, { VK_TAB }, { VK_TAB, VK_SHIFT }, { VK_UP }, { VK_DOWN },
        { VK_HOME }, { VK_END }, { VK_DELETE }, { VK_BACK }, { '1' }, { '2' }, { '7' }, { 'A', VK_CONTROL },
        { 'A', VK_MENU }, { 'N', VK_MENU }, { 'P', VK_MENU }, { 'D', VK_MENU } };
    for (unsigned seed = 1; seed <= 4; ++seed) {
        std::string rows[2];
        // The same seed gives the same strokes in both runs. They differ only in whether the
        // program may finish its work after each single input.
        auto const type = [&](bool waits) {
            std::mt19937 random(seed);
            auto const input = [&](int key, bool down) {
                // A stroke without a modifier has 0 here, for which no key is sent.
                if (key)
                    InputKey(key, down);
                // The key alone brings no letter, so the text of a digit is sent after it.
                if (down && key >= '0' && key <= '9')
                    InputText(std::string(1, static_cast<char>(key)));
                if (waits)
                    bench.Run();
            };
            for (int step = 0; step < 150; ++step) {
                auto const& [key, modifier] = strokes[random() % std::size(strokes)];
                input(modifier, true);
                input(key, true);
                input(key, false);
                input(modifier, false);
            }
            bench.Run();
            // Indexed by the flag: 0 for the fast run, 1 for the waiting one. The current row is
            // compared too, since the same values could hide a cursor in another place.
            rows[waits] = Shown(0) + '\n' + std::to_string(gsGetCurrentCell(grids[0]).row);
        };
        // What was not stored is dropped at the end. The strokes include no Alt and S.
        for (bool const waits : { true, false })
            Run([&] { type(waits); }, false);
        EXPECT_EQ(rows[0], rows[1]) << seed;
    }
}

TEST_F(OneRecord, ShowsWhatIsTypedInASmallWindow)
{
    Run([&] {
        auto const former = GetWindowRect(form);
        MoveWindow(form, former.left, former.top, 400, 200);
        // Tab goes on to the last field, which lies below the edge of the small window unless the
        // form scrolls.
        Type(0, "seen", "{tab}");
        auto const isSeen
            = [&] { return GetWindowRect(form).Contains(GetWindowRect(gsGetEdit(grids[0])).Centre()); };
        EXPECT_TRUE(isSeen());
        // Scrolling by hand may take the field out of sight. The next key must bring it back.
        SendMessage(form, WM_VSCROLL, SB_TOP);
        EXPECT_FALSE(isSeen());
        Work(bench, "7{escape}");
        EXPECT_TRUE(isSeen()) << "whoever types sees where";
        MoveWindow(form, former.left, former.top, former.Width(), former.Height());
        // At its former size the form has room for everything, so the scroll bars must go.
        EXPECT_FALSE(StyleOf(form) & (WS_HSCROLL | WS_VSCROLL));
    });
}

TEST_F(OneRecord, KeepsTheFormOfDates)
{
    // Two ways of writing that differ from the usual ones: a T and a Z around the time, and a day
    // with an empty time behind it. A changed value must be stored in the same way as the one it
    // replaces.
    EXPECT_TRUE(database.connection->Run("UPDATE pupil SET seen = '2026-05-06T10:30:00Z', born = '2012-06-05 "
                                         "00:00:00' WHERE id = 1"));
    Run([&] {
        Type(0, "seen", "");
        EXPECT_EQ(GetWindowText(gsGetEdit(grids[0])), "05/06/2026 10:30:00");
        Work(bench, "05/07/2026 9:00{tab}");
        Type(0, "born", "");
        EXPECT_EQ(GetWindowText(gsGetEdit(grids[0])), "05.06.2012");
        Work(bench, "06.06.2012{tab}");
        Press('S');
        EXPECT_EQ(Stored("seen, born", 1), "2026-05-07T09:00:00Z|2012-06-06 00:00:00");
        // A new row has no former value to follow, so it takes the form with a blank between day
        // and time.
        Press('A');
        Type(0, "name", "Dan");
        Type(0, "seen", "05/08/2026{tab}");
        Press('S');
        EXPECT_EQ(Stored("seen", 4), "2026-05-08 00:00:00") << "as the others are written";
    });
}

TEST_F(OneRecord, KnowsMidnightFromNoTime)
{
    ChangeField("name",
        "EditStyle EditStyle = EditMask!\nMaskDataType MaskDataType = TimeMask!\nstring Mask = \"hh:mm\"\n");
    struct {
        char const *typed, *stored;
    } constexpr cases[]
        = { { "1730", "17:30:00" }, { "0", "00:00:00" }, { "0630", "06:30:00" }, { "{delete}", "" } };
    Run(
        [&] {
            bench.AnswerMessage(replacedValue, IDYES); // "Ann" is no time
            for (auto const& [typed, stored] : cases) {
                if (!*stored)
                    bench.AnswerMessage({}, IDOK);
                Type(0, "name", typed);
                Press('S');
                EXPECT_EQ(Stored("name", 1), *stored ? stored : "06:30:00") << "the column is needed";
            }
        },
        false);
}

TEST_F(OneRecord, ReplacesNoValueThatIsNotSeen)
{
    Run([&] {
        Type(0, "photo", "x{tab}");
        Press('N');
        // Called while the question waits. The keys were meant for the field, so none of them may
        // answer it, which the check of the window shows.
        bench.answerOthers = [&](ModalWait const& question) { // it interrupts somebody who types on
            Work(bench, "yes{back} ");
            EXPECT_TRUE(IsWindow(question.window));
            for (int times = 0; times < 2; ++times) { // the first one ends the text
                // Time must pass after the last letter before Return counts as an answer and not
                // as a part of the typing.
                bench.Advance(1000);
                bench.Key(VK_RETURN);
            }
            return true;
        };
        Type(0, "name", "L");
        Work(bench, "{tab}");
        Press('S');
        // Both values are as before: the photo with its two bytes 0102, and the name that still
        // begins with the character 321.
        EXPECT_EQ(Stored("hex(photo)", 1) + Stored("unicode(name)", 2), "0102321");

        bench.AnswerMessage(replacedValue, IDYES);
        Type(0, "name", "Lucas{tab}");
        Press('P');
        Type(0, "photo", "{delete}");
        // Delete on the box empties the value without a sound. The result below shows that it has
        // become null.
        int const beeps = bench.beeps;
        Type(0, "active", "{delete}");
        EXPECT_EQ(bench.beeps, beeps);
        Press('S');
        EXPECT_EQ(Stored("photo IS NULL, active IS NULL", 1) + Stored("name", 2), "1|1Lucas");
    });
}

TEST_F(OneRecord, AHeldKeyPressesItsButtonOnce)
{
    Run(
        [&] {
            InputKey(VK_MENU, true);
            // Repeated key downs without a key up in between are what a held key sends. Only the
            // first may delete, which leaves two of three rows.
            for (bool const down : { true, true, true, false })
                InputKey('D', down);
            InputKey(VK_MENU, false);
            bench.Run();
            EXPECT_EQ(gsRowCount(grids[0]), 2);
        },
        false);
}

TEST_F(OneRecord, ADoubleClickDeletesOneRow)
{
    Run(
        [&] {
            // The point lies on the button for deleting. Its second click must not count, while
            // the separate press after it must.
            bench.DoubleClick(ClientToScreen(form, { 400, 15 }));
            EXPECT_EQ(gsRowCount(grids[0]), 2);
            Press('D');
            EXPECT_EQ(gsRowCount(grids[0]), 1);
        },
        false);
}

TEST_F(OneRecord, FindsDaysAsTheyAreShown)
{
    for (auto const* const column : { "born", "pays", "seen" })
        ChangeField(column, "boolean Criteria = true\n");
    // The digits are the ids of the rows found, in their order. The day 05/07/2026 must find row
    // 2, whose time is 23:00, and "<=" with that day must include it. Two tabs lead from one value
    // to the next, as the comparison stands between them.
    struct {
        char const *keys, *found; // beginning in the first value
    } constexpr cases[] = {
        { "", "123" },
        { "05.06.2012", "1" },
        { "{tab}{tab}b", "2" },
        { "{tab}{tab}{tab}{tab}05/07/2026", "2" },
        { "{tab}{tab}{tab}<{down}{tab}05/07/2026", "12" }, // "<="
        { "1.1.1900", "" },
        { "{shift tab}l{tab}06-05", "1" }, // "like" a part of what is stored
        { "{shift tab}l{tab}06-05%", "" },
    };
    auto const answer = [&](char const* keys) {
        bench.AnswerDialog(criteriaDialog, [&, keys](Window) {
            Work(bench, keys);
            Work(bench, "{return}");
        });
    };
    // The form asks for its criteria as soon as it opens, so one answer must be there before Run.
    answer("");
    Run([&] {
        for (auto const& [keys, found] : cases) {
            answer(keys);
            bench.Click(ClientToScreen(form, { 50, 15 })); // Alt would still be down in the dialog
            std::string ids;
            for (int row = 1; row <= gsRowCount(grids[0]); ++row)
                ids += gsGetItemText(grids[0], row, 9).value_or("");
            EXPECT_EQ(ids, found) << keys;
        }
    });
}

TEST_F(OneRecord, FindsWhatLooksAsIfItWereChosen)
{
    EXPECT_TRUE(database.connection->Run("UPDATE pupil SET active = NULL WHERE id = 3"));
    // The new choice has nothing behind its tab, so choosing it has to find rows where the column
    // is null, as in row 3.
    Change("cash~tC/bank~tB", "cash~tC/bank~tB/none~t");
    ChangeField("pays", "boolean Criteria = true\n");
    ChangeField("active", "boolean Criteria = true\n");
    auto const find = [&](char const* keys) {
        bench.AnswerDialog(criteriaDialog, [&, keys](Window) { Work(bench, keys); });
    };
    find("{return}");
    Run([&] {
        auto const search = ClientToScreen(form, { 50, 15 });
        find("none{return}");
        bench.Click(search);
        EXPECT_EQ(gsGetItemText(grids[0], 1, 9), "3");
        EXPECT_EQ(gsRowCount(grids[0]), 1);
        // Return brings the message and leaves the dialog open, so Escape has to close it. The row
        // found before must stay.
        for (auto const* const keys : { "giro{return}{escape}", "{tab}Ann{return}{escape}" }) {
            bench.AnswerMessage({}, IDOK);
            find(keys);
            bench.Click(search);
            EXPECT_TRUE(bench.shown.back().text.ends_with("\" is not among the choices.")) << keys;
            EXPECT_EQ(gsRowCount(grids[0]), 1) << "and not all rows, as without a choice";
        }
        find("{tab}{tab}0{return}");
        bench.Click(search);
        // Row 2 holds 0 and row 3 null. Both boxes look as if they were off, so the search must
        // find both.
        EXPECT_EQ(gsRowCount(grids[0]), 2) << "also where nobody ever touched the box";
    });
    Change("~t1/~t0", "~t1/~t0/~t2");
    find("{tab}{tab}0{return}");
    Run([&] { EXPECT_EQ(gsRowCount(grids[0]), 2) << "also when it has a third state"; });
}

TEST_F(OneRecord, FindsTextsThatDoNotFitTheirMask)
{
    // The mask has a single place, but a criterion is no value to be stored, so "Ann" may be typed
    // whole and must find its row.
    ChangeField("name", "EditStyle EditStyle = EditMask!\nstring Mask = \"!\"\nboolean Criteria = true\n");
    bench.AnswerDialog(criteriaDialog, [&](Window) { Work(bench, "Ann{return}"); });
    Run([&] {
        EXPECT_EQ(gsRowCount(grids[0]), 1);
        EXPECT_EQ(gsGetItemText(grids[0], 1, 9), "1");
    });
}

// SQLite knows no such days.
TEST_F(OneRecord, KnowsTheDaysOfItsColumn)
{
    // The days are now stored as texts with the day first. Compared as texts, "05.06.2012" comes
    // before "06.05.2012", so the search below finds the row only if it compares days.
    EXPECT_TRUE(database.connection->Run("UPDATE pupil SET born = strftime('%d.%m.%Y', born)"));
    Change("dd.mm.yyyy", "[General]");
    ChangeField("born", "boolean Criteria = true\n");
    auto const text = library.Read("f_test.srw");
    // A script that reads the day as a date must manage this form as well, as any message from a
    // script fails the run.
    library.Write("f_test.srw",
        text + "on rowfocuschanged;date ldt_born\nldt_born = gs_freeform.GetItemDate(1, \"born\")\nend on\n");
    bench.AnswerDialog(criteriaDialog, [&](Window) { Work(bench, "{shift tab}>{tab}06.05.2012{return}"); });
    Run([&] {
        EXPECT_EQ(Shown(0).substr(0, 14), "Ann|05.06.2012");
        Type(0, "born", "06.05.2012{tab}");
        Press('S');
        EXPECT_EQ(Stored("born", 1), "06.05.2012");
    });
}

TEST_F(OneRecord, FindsWhatItIsAskedFor)
{
    struct {
        char const *condition, *keys, *found;
    } constexpr cases[] = {
        { "born >= :since", "06.06.2012", "3" }, // as the field shows it
        { "name = :name", "Ann", "1" },
        { "pays = :how", "bank", "2" },
        { "'0' || lessons = :text", "03", "1" },
        { "strftime('%Y', born) = :year", "2013", "3" },
        { "born > date(:day, '-1 month')", "01/31/2013", "3" },
        { "id + 1 = :next", "3", "2" },
    };
    std::string former = "SELECT * FROM pupil ORDER BY id";
    for (auto const& [condition, keys, found] : cases) {
        auto const select = "SELECT * FROM pupil WHERE " + std::string(condition);
        // Each round replaces the SELECT of the round before, so the former text must be
        // remembered.
        Change(former, select);
        former = select;
        bench.AnswerDialog(criteriaDialog, [&, typed = keys](Window) {
            Work(bench, typed);
            Work(bench, "{return}");
        });
        // No row gives no text at all, which "none" stands for in the message.
        Run([&] { EXPECT_EQ(gsGetItemText(grids[0], 1, 9).value_or("none"), found) << condition; });
    }
}

// What the SELECT asks for is asked of the user, and a line tells where there is nothing.
TEST_F(OneRecord, AsksForArguments)
{
    Change("SELECT * FROM pupil ORDER BY id", "SELECT * FROM pupil WHERE fee > :least ORDER BY id");
    bench.AnswerDialog(criteriaDialog, [&](Window) { Work(bench, "4{return}"); });
    Run([&] {
        // The fees 1065.5 and 5 are above 4. The third fee is null and so never matches.
        EXPECT_EQ(gsRowCount(grids[0]), 2);
        bench.AnswerDialog(criteriaDialog, [&](Window) { Work(bench, "9999{return}"); });
        bench.Click(ClientToScreen(form, { 50, 15 }));
        EXPECT_EQ(gsRowCount(grids[0]), 0);
        Point const below = ClientToScreen(grids[0], { 0, 20 });
        bool isTold = false;
        // Looks for a single black pixel in the first 100 by 20 pixels below the top line, which
        // is enough to tell that something is written there.
        for (int x = 0; x < 100; ++x)
            for (int y = 0; y < 20; ++y)
                isTold |= bench.Pixel(below + Point { x, y }) == RGB(0, 0, 0);
        EXPECT_TRUE(isTold);
    });
}

TEST_F(OneRecord, AsksForMoreThanFitsBelowEachOther)
{
    std::string where = "fee > :least_0";
    // The names differ, so each of the 45 arguments gets a field of its own.
    for (int i = 1; i < 45; ++i)
        where += " OR fee > :least_" + std::to_string(i);
    Change("SELECT * FROM pupil ORDER BY id", "SELECT * FROM pupil WHERE " + where + " ORDER BY id");
    bench.AnswerDialog(criteriaDialog, [&](Window dialog) {
        Rect const screen = GetWindowRect(GetDesktopWindow()), place = GetWindowRect(dialog);
        // The intersection is the dialog itself only if no part of it lies outside the screen.
        EXPECT_EQ(place.Intersected(screen), place);
        Work(bench, "4{return}");
    });
    // Only the first field was filled. A comparison with an empty one is true for no row, so 4
    // alone decides and finds two rows.
    Run([&] { EXPECT_EQ(gsRowCount(grids[0]), 2); });
}

TEST_F(OneRecord, TakesNewRowsBeforeItHasAny)
{
    ChangeField("name", "boolean Criteria = true\n");
    // Leaving the criteria by Escape opens the form without rows. Adding must work from there, and
    // the new row gets the key 4.
    bench.AnswerDialog(criteriaDialog, [&](Window) { Work(bench, "{escape}"); });
    Run([&] {
        Press('A');
        Work(bench, "Dot{tab}");
        Press('S');
        EXPECT_EQ(Stored("name", 4), "Dot");
    });
}

TEST_F(OneRecord, GoesOnWhenAMaskIsFilled)
{
    ChangeField(
        "lessons", "EditStyle EditStyle = EditMask!\nstring Mask = \"##\"\nboolean AutoSkip = true\n");
    ChangeField("name", "EditStyle EditStyle = EditMask!\nstring Mask = \"!\"\nboolean AutoSkip = true\n");
    Run([&] {
        // The single letter fills the mask and would move the cursor on at once. As the old name
        // holds a letter that cannot be shown in one place, the question comes first, and No must
        // keep it.
        bench.AnswerMessage(replacedValue, IDNO);
        Type(0, "name", "L");
        Press('S');
        EXPECT_EQ(Stored("name", 1), "Ann") << "the answer comes before the next field";
        // The second digit fills the mask and leads on to the box, so the blank turns the box off
        // and does not land in the number.
        Type(0, "lessons", "12 ");
        Press('S');
        EXPECT_EQ(Stored("lessons, active", 1), "12|0");
    });
}

TEST_F(OneRecord, ClosesFromADropDownField)
{
    Run([&] {
        Type(0, "pays", "");
        // F4 alone opens the list of such a field. With Alt it must still close the form.
        Work(bench, "{alt f4}");
        EXPECT_TRUE(FindDialogState(form)->end->isOver);
    });
}

// Whatever is pressed: what is seen in the end is what the table holds.
// Whoever goes on typing is not asked about the rest of his work.
TEST_F(OneRecord, HoldsUpTheEndOfTheSession)
{
    std::string answers;
    Run(
        [&] {
            Type(0, "name", "Bob");
            bench.AnswerMessage(unsavedRows, IDCANCEL);
            InputEnd([&](bool mayEnd) { answers += mayEnd ? "ends " : "goes on "; });
            // Gives the program time to ask and to answer. Cancelling must keep the session and
            // the form.
            bench.Advance(1000);
            EXPECT_EQ(answers, "goes on ");
            EXPECT_TRUE(IsOpen());
        },
        false);
    bench.Advance(1000);
    // The form is closed now. The question of the session has had its answer and must not get a
    // second one.
    EXPECT_EQ(answers, "goes on ");
}

TEST_F(OneRecord, TheNextStartTellsOfRowsThatTheEndOfTheDesktopHasLost)
{
    Settings settings({});
    // Registered before the first run, so that what one run notes about lost rows can be read by
    // TellOfKeptWork afterwards.
    environment.services.RegisterService<Settings>(settings);
    RunToEndOfDesktop([&] { Type(0, "name", "Bea{tab}{alt S}"); });
    TellOfKeptWork(environment);
    EXPECT_TRUE(bench.shown.empty()) << "stored";
    bench.AnswerMessage(lostRowsText, IDOK);
    // One name is finished by Tab, the other is still being typed when the desktop ends. Both
    // count as lost.
    for (char const* const keys : { "Eve{tab}", "Ida" })
        RunToEndOfDesktop([&] { Type(0, "name", keys); });
    TellOfKeptWork(environment);
    // Two runs lost rows, but one message tells of them and names the form twice.
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_TRUE(bench.shown.back().text.ends_with("\n\nf_test\nf_test\n")) << bench.shown.back().text;
    EXPECT_EQ(database.Ask("SELECT name FROM pupil WHERE id = 1"), "Bea");
}

TEST_F(OneRecord, SurvivesRandomKeys)
{
    auto const onFailure = std::exchange(Bench::onFailure, [](auto const&) {}); // a refusal needs no answer
    constexpr std::string_view strokes[]
        = { "{tab}", "{shift tab}", "{return}", "{up}", "{down}", "{left}", "{right}", "{home}", "{end}",
              "{pageup}", "{pagedown}", "{delete}", "{back}", " ", "a", "7", "/", "{f4}", "{control return}",
              "{alt down}", "{control A}", "{alt A}", "{alt N}", "{alt P}", "{alt D}", "{alt S}" };
    // Writes the rows as the form shows them, so that both texts can be compared. The photo is
    // shown by its size, and a missing one stays empty.
    auto const stored = [&] {
        return database.Ask("SELECT name, born, pays, fee, lessons, active, iif(photo IS NULL, photo, "
                            "'(2 bytes)'), seen, id FROM pupil ORDER BY id");
    };
    Run([&] {
        for (unsigned seed = 1; seed <= 3; ++seed) {
            // A fixed seed makes a failing series of keys repeatable.
            std::mt19937 random(seed);
            for (int step = 0; step < 150; ++step) {
                Work(bench, strokes[random() % std::size(strokes)]);
                if (random() % 10 == 0)
                    bench.Click(ClientToScreen(
                        grids[0], { static_cast<int>(random() % 200), static_cast<int>(random() % 350) }));
                int const row = gsGetCurrentCell(grids[0]).row;
                ASSERT_TRUE(row <= gsRowCount(grids[0]));
            }
            SetFocus(grids[0]);
            constexpr int photo = 7; // where nothing can be typed, Escape closes the form
            // Ends whatever is still being typed: the letter makes sure that there is a text, and
            // Escape takes it back.
            if (gsGetEdit(grids[0]) && gsGetCurrentCell(grids[0]).column != photo)
                Work(bench, "x{escape}");
            ASSERT_FALSE(FindDialogState(form)->end->isOver) << seed;
            // Stores first and deletes the current row if the texts still differ, since that row
            // may be what the database refuses. The limit of 20 keeps the loop from running on
            // without end.
            for (int i = 0; i < 20 && Shown(0) != stored(); ++i) {
                Press('S');
                if (Shown(0) != stored())
                    Press('D'); // a row that cannot be stored
            }
            EXPECT_EQ(Shown(0), stored()) << seed;
        }
    });
    // Reached after a failed ASSERT as well, because that leaves only the function given to Run.
    // Without this line later tests would not hear of unanswered messages.
    Bench::onFailure = onFailure;
}

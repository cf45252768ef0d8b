/*
 * Works in the window of a small shop as somebody at its keyboard and mouse would: customers,
 * their orders, and the lines and remarks of an order, with a grid to search in and a note beside
 * them. Some tests change the source of the window before Run opens it, then queue answers to
 * messages and check the rows and the keyboard. The random test is Clerk, who takes up to 300
 * steps and at times changes the tables as another program. After each step in the window he
 * checks that rows stand below their owners, that the tables changed only if something could be
 * saved, and that the words he typed are where he meant them.
 */
#include "platform/gridsheet/CriteriaDialog.h"
#include "tests/Seeds.h"
#include "tests/running/ShopBench.h"

#include <map>
#include <random>
#include <sstream>

namespace {

using OwnWindow = ShopBench;

// Works at random, and knows what was meant by it.
class Clerk
    : public ShopBench
    , public testing::WithParamInterface<unsigned> {
protected:
    void Work();

private:
    static constexpr int note = search + 1; // as if it were one more Gridsheet
    // A place for a word, either where it was typed or where it was found.
    struct Cell {
        int grid, column;
        std::string row; // its key; empty: it has none yet

        // A word is typed into a new row before that row has a key, and is found later with the
        // key that the database gave. So an empty key fits any row of the same column, while 4 and
        // 7 do not fit each other.
        bool Fits(Cell const& other) const
        {
            return grid == other.grid && column == other.column
                && (row.empty() || other.row.empty() || row == other.row);
        }
    };
    std::vector<Cell> Find(std::string const& word) const; // in the rows and in the tables
    Cell Current() const;
    std::string Everything() const;
    std::string Seen() const;

    // The count must not be 0. One more draw anywhere shifts all the later ones, and the same seed
    // then takes other steps.
    std::size_t Pick(std::size_t count) { return random() % count; }
    void Step();
    void LeaveWindow();
    void Press(std::string_view button, bool byMouse);
    void Type();
    void WorkBeside(); // as another program
    bool Answer(ModalWait const&);
    void CheckOwners() const;
    void CheckChoice();
    void CheckWords();

    std::mt19937 random { GetParam() };
    std::map<std::string, Cell> meant; // the words that were typed, and where
    // With four digits no word is part of another one. Counting from 1, a search for w1 would also
    // find w10.
    int words = 1000;
    // A connection of its own, so that its locks and changes meet the window like those of another
    // program.
    Ref<Connection> const neighbour = database.Open();
    bool isLocked = false; // by the other one
    // Step clears both before it acts, the chosen action sets them, and Answer only adds to them,
    // as a question comes up in the midst of the action.
    bool maySave = false, mayLose = false; // during this step
    bool isKept = false; // by the last answer: what was there stays
    std::string choice = "%", town = choice; // by the radio buttons, and of the customers in sight
    // What the last step did, for the report of a failure. Answer appends its message in brackets,
    // and Press looks for the bracket to see whether one came.
    std::string done;
};

std::string Clerk::Everything() const
{
    std::string text;
    for (auto const* const select : selects)
        text += database.Ask(select) + "\n\n";
    return text;
}

// The search is left out, as the words that are followed up are never typed there.
std::string Clerk::Seen() const
{
    std::string text;
    for (Grid const grid : { customers, orders, lines, remarks })
        text += Rows(grid) + "\n\n";
    return text;
}

// Looks at the rows in sight and at those in the tables, so a word that is stored and shown is
// found twice. The column is the number of bars in front of it plus 1, and the key is the text
// before the first bar: in "7|2|w1004" it is column 3 of row 7. Within the loop, lines is the
// stream and not the grid.
std::vector<Clerk::Cell> Clerk::Find(std::string const& word) const
{
    std::vector<Cell> found;
    for (Grid const grid : { customers, orders, lines, remarks })
        for (auto const& rows : { Rows(grid), database.Ask(selects[grid]) }) {
            std::istringstream lines(rows);
            for (std::string line; std::getline(lines, line);)
                if (auto const at = line.find(word); at != line.npos)
                    found.push_back(
                        { grid, static_cast<int>(std::count(line.begin(), line.begin() + at, '|')) + 1,
                            line.substr(0, line.find('|')) });
        }
    if (GetWindowText(Note()).find(word) != std::string::npos)
        found.push_back({ note, 0, {} });
    return found;
}

// The grid is -1 if the keyboard is somewhere else, as on a button or in the search. Whoever uses
// it as an index has to ask for that first.
Clerk::Cell Clerk::Current() const
{
    for (Grid const grid : { customers, orders, lines, remarks })
        if (HasKeyboard(grid)) {
            auto const cell = gsGetCurrentCell(grids[grid]);
            return { grid, cell.column, gsGetItemText(grids[grid], cell.row, 1).value_or("") };
        }
    return { GetFocus() == Note() ? note : -1, 0, {} };
}

bool Clerk::Answer(ModalWait const& question)
{
    constexpr int answers[] = { IDYES, IDNO, IDCANCEL };
    // Any answer may be given about unsaved rows, and other messages get OK. If the drawn button
    // is missing, No is taken.
    int answer = question.id == static_cast<int>(unsavedRows) ? answers[Pick(3)] : int { IDOK };
    if (!GetDlgItem(question.window, answer))
        answer = IDNO;
    maySave |= answer == IDYES;
    mayLose |= answer == IDNO;
    // OK counts like Cancel here, as it confirms a message that something could not be done.
    isKept = answer == IDCANCEL || answer == IDOK;
    done += " [" + question.text.substr(0, 80) + "] " + std::to_string(answer);
    bench.Click(GetDlgItem(question.window, answer));
    return true;
}

// Orders stand below their customer, and lines below their order.
void Clerk::CheckOwners() const
{
    // Column 2 of the following grid holds the key from column 1 of the leading one. If the
    // current order has no key yet, the rows below it must have none there, either.
    for (auto const& [leading, following] :
        { std::pair(customers, orders), std::pair(orders, lines), std::pair(orders, remarks) }) {
        int const current = gsGetCurrentCell(grids[leading]).row;
        auto const owner = gsGetItemText(grids[leading], current, 1).value_or("");
        for (int row = 1; row <= gsRowCount(grids[following]); ++row)
            EXPECT_EQ(gsGetItemText(grids[following], row, 2).value_or(""), owner);
    }
}

// By the radio buttons, or by a search that came later.
void Clerk::CheckChoice()
{
    std::string const now = IsChosen("&Bonn") ? "Bonn" : IsChosen("&Ulm") ? "Ulm" : "%";
    std::string shown;
    for (int row = 1; row <= gsRowCount(grids[customers]); ++row)
        shown += (row > 1 ? "\n" : "") + gsGetItemText(grids[customers], row, 1).value_or("");
    std::vector<std::string> possible { now };
    // If a radio button was chosen in this step, only its town is right. Otherwise the rows may
    // still be those of the step before, or of the pattern in the search. With Ulm chosen and B%
    // searched for, the customers of Bonn are right, and town remembers B% even if the search then
    // gets another text.
    if (std::exchange(choice, now) == now)
        possible.insert(possible.end(), { town, gsGetItemText(grids[search], 1, 1).value_or("") });
    auto const fitting = std::ranges::find_if(possible, [&](auto const& wanted) {
        return shown == database.Ask("SELECT id FROM customer WHERE city LIKE '" + wanted + "' ORDER BY id");
    });
    // The ASSERT leaves the method here, so the end of the list is never read as a town.
    ASSERT_NE(fitting, possible.end()) << shown;
    town = *fitting;
}

// They are where they were typed, and nowhere else.
void Clerk::CheckWords()
{
    // A word that is still being typed may be in none of the rows yet, so the field with the
    // keyboard counts, too.
    auto const typed = GetWindowText(GetFocus());
    for (auto word = meant.begin(); word != meant.end();) {
        auto const found = Find(word->first);
        for (auto const& cell : found)
            EXPECT_TRUE(cell.Fits(word->second)) << word->first << " in " << cell.grid << ' ' << cell.column
                                                 << ' ' << cell.row << ", not " << word->second.row;
        bool const isThere = !found.empty() || typed.find(word->first) != typed.npos;
        EXPECT_TRUE(isThere || mayLose)
            << word->first << " is lost from " << word->second.grid << ' ' << word->second.row;
        // A lost word is forgotten, so that one loss is reported once and not after each later
        // step.
        word = isThere ? std::next(word) : meant.erase(word);
    }
}

void Clerk::Type()
{
    auto const cell = Current();
    // Half of the time the old text is replaced, otherwise the word is added to it. A pattern in
    // the search is always typed anew, as two of them in one field would make another one.
    if (Pick(2) || HasKeyboard(search))
        bench.Key('A', Bench::control);
    // The search gets patterns for LIKE. Elsewhere one word in eight is "bad", which a field
    // refuses, and one in eight of the rest is "nothing", which the table refuses. The others are
    // numbered, so that they can be told apart.
    constexpr char const* towns[] = { "Ulm", "B%", "%", "Rome" };
    auto const word = HasKeyboard(search) ? towns[Pick(std::size(towns))]
        : Pick(8) == 0                    ? "bad"
        : Pick(8) == 0                    ? "nothing"
                                          : "w" + std::to_string(++words);
    done = "type " + word;
    bench.Type(word);
    // If the current cell has no field to type in, the word has gone nowhere and must not be
    // expected later.
    bool const isTaken
        = cell.grid == note || (cell.grid >= 0 && gsGetEdit(grids[static_cast<std::size_t>(cell.grid)]));
    if (isTaken && word[0] == 'w') {
        EXPECT_NE(GetWindowText(GetFocus()).find(word), std::string::npos);
        meant[word] = cell;
    }
}

void Clerk::Press(std::string_view button, bool byMouse)
{
    done = (byMouse ? "click " : "press ") + std::string(button);
    bool const wasFresh = IsChosen("&Fresh");
    auto const former = Current();
    // Both have to be set before the button is pressed, as Answer adds to them while the press is
    // still at work.
    maySave = button == "&Save";
    mayLose = button.starts_with("Delete") || button.starts_with("&Delete");
    // The letter behind & is the one for Alt. Without the bit 0x20 it is a capital, which is its
    // key code: "a&ll" gives l, 0x6C, and so L, 0x4C.
    if (byMouse)
        bench.Click(Control(button));
    else
        bench.Key(button[button.find('&') + 1] & ~0x20, Bench::alt);
    // The box changes if it was pressed itself and no message kept things as they were. All other
    // buttons have to leave it alone.
    EXPECT_EQ(IsChosen("&Fresh") != wasFresh, button == "&Fresh" && !isKept);
    // This holds for a save without any message. A refusal may lead the keyboard to the row that
    // has to be mended.
    if (button == "&Save" && former.grid >= 0 && done.find('[') == done.npos)
        EXPECT_EQ(Current().grid, former.grid) << "the keyboard";
    if (button.ends_with("order")) // whose rows are always in sight
        EXPECT_NE(GetFocus(), Control(button)) << "the keyboard";
}

void Clerk::WorkBeside()
{
    auto const row = " WHERE id = " + std::to_string(Pick(9) + 1);
    std::string const changes[] = { "UPDATE customer SET phone = " + std::to_string(Pick(100)) + row,
        "UPDATE orders SET note = " + std::to_string(Pick(100)) + row, "DELETE FROM line" + row,
        "DELETE FROM orders" + row, "INSERT INTO line SELECT NULL, id, 'new' FROM orders" + row };
    // A lock is always given back by the next step here, and nothing is changed while it is held.
    // Until then BEGIN IMMEDIATE keeps the window from writing, so its saves are refused.
    done = isLocked ? "ROLLBACK" : Pick(3) == 0 ? "BEGIN IMMEDIATE" : changes[Pick(std::size(changes))];
    isLocked = done == "BEGIN IMMEDIATE";
    auto const before = Everything();
    neighbour->Run(done);
    // A word that was in the tables and went with this change was not lost by the window. Words
    // that are not saved yet are kept in mind.
    std::erase_if(meant, [&, now = Everything()](auto const& word) {
        return before.find(word.first) != before.npos && now.find(word.first) == now.npos;
    });
}

void Clerk::Step()
{
    constexpr std::string_view keys[] = { "{tab}", "{shift tab}", "{return}", "{up}", "{down}", "{pagedown}",
        "{delete}", " ", "{control N}", "{control O}", "{alt P}", "{alt K}", "{alt down}" };
    constexpr std::string_view buttons[] = { "a&ll", "&Bonn", "&Ulm", "&New order", "N&ew line",
        "New re&mark", "&Delete order", "Delete l&ine", "&Save", "Sea&rch", "&Fresh" };
    maySave = mayLose = isKept = false;
    // Ends the step before the tables are read for the comparison, so that these changes are not
    // held against the window.
    if (Pick(10) == 0)
        return WorkBeside();
    auto const before = Everything();
    auto const typed = GetWindowText(GetFocus()), shown = Seen();
    // The keyboard is in the field inside a combo box, and the box around it knows whether its
    // list is open.
    auto const isInList = [] { return SendMessage(GetParent(GetFocus()), CB_GETDROPPEDSTATE) != 0; };
    bool const wasInList = isInList();
    bool isEntryClicked = false;
    switch (Pick(5)) {
    case 0:
        Press(buttons[Pick(std::size(buttons))], Pick(2) != 0);
        break;
    case 1: {
        // The note counts as one more grid, so it can be drawn, too.
        auto const grid = Pick(note + 1);
        int const height = grid == note ? 15 : grid == search ? 30 : 80;
        Point const at { static_cast<int>(Pick(170)),
            static_cast<int>(Pick(static_cast<std::size_t>(height))) };
        done = "click into " + std::to_string(grid) + " at " + std::to_string(at.x) + ' '
            + std::to_string(at.y);
        Point const screen = ClientToScreen(grid == note ? Note() : grids[grid], at);
        // ComboLBox is the list that a combo box opens. Its entry replaces the text of the field,
        // and it has to be asked for before the click, which closes the list.
        isEntryClicked = GetClassName(WindowFromPoint(screen)) == "ComboLBox";
        bench.Click(screen);
        break;
    }
    case 2:
        Type();
        break;
    default:
        auto const key = keys[Pick(std::size(keys))];
        done = "key " + std::string(key);
        // Return or a space presses the button that has the keyboard. What the step may do
        // therefore depends on where the keyboard is before the key.
        maySave = GetFocus() == Control("&Save");
        mayLose = key == "{delete}" || GetWindowText(GetFocus()).find("Delete") != std::string::npos;
        ::Work(bench, key);
    }
    // These are the steps that can replace the text of a field. "key  " with two blanks is the
    // space, which is the name of its own key here. While a list stays open, the keys put its
    // entries into the field.
    bool const isTyped = done.starts_with("type") || done == "key {delete}" || done == "key  "
        || isEntryClicked || (wasInList && isInList()); // its keys choose
    // The words of a deleted row leave the sight at once but stay in the table until a save. If
    // they were still remembered then, CheckWords would report them as lost, as a save by itself
    // may lose nothing.
    std::erase_if(meant, [&, now = Seen()](auto const& word) { // what was dropped, or replaced by hand
        auto const isIn = [&](std::string const& text) { return text.find(word.first) != text.npos; };
        return (mayLose && isIn(shown) && !isIn(now))
            || (isTyped && isIn(typed) && !isIn(GetWindowText(GetFocus())));
    });
    // Without the save button and without a Yes the tables must be as they were, whatever was
    // typed or deleted.
    if (!maySave)
        EXPECT_EQ(Everything(), before);
    CheckOwners();
    CheckChoice();
    CheckWords();
}

// In the midst of his work, and perhaps he stays after all.
void Clerk::LeaveWindow()
{
    // Cancel, or a refused save after Yes, leaves the window open, and he tries again until it
    // closes.
    while (IsOpen() && !HasFailure()) {
        maySave = mayLose = isKept = false;
        auto const before = Everything();
        Press("&Cancel", Pick(2) != 0);
        if (!maySave)
            EXPECT_EQ(Everything(), before);
        CheckWords();
    }
    // The answers of the last try still count here: if it was a No, words may be missing.
    // Otherwise each one has to be in the tables, except for those in the note, which are not
    // looked for there.
    for (auto const& [word, cell] : meant)
        EXPECT_TRUE(cell.grid == note || mayLose || Everything().find(word) != std::string::npos)
            << word << " is not saved";
}

void Clerk::Work()
{
    bench.answerOthers = [&](ModalWait const& question) { return Answer(question); };
    std::vector<std::string> steps;
    for (int step = 0; step < 300 && IsOpen() && !HasFailure(); ++step) {
        Step();
        steps.push_back(done);
    }
    // The lock may still be held when the steps are over, and every Yes on the way out would be
    // refused.
    if (isLocked)
        neighbour->Run("ROLLBACK");
    if (!HasFailure()) {
        LeaveWindow();
        steps.push_back(done);
    }
    if (!HasFailure())
        return;
    std::string last;
    // Shows the last 45 steps. With 300 it begins at 255, with 10 at 0, as the difference of 10
    // and 45 would wrap round to a huge number without the min.
    for (auto i = steps.size() - std::min<std::size_t>(steps.size(), 45); i < steps.size(); ++i)
        last += steps[i] + '\n';
    ADD_FAILURE() << last << Seen();
}

TEST_F(OwnWindow, BeginsInTheFirstRowsThatAScriptConnects)
{
    auto text = library.Read("w_shop.srw");
    std::string const place = "integer TabOrder = 30";
    text.replace(text.find(place), place.size(), "integer TabOrder = 5");
    library.Write("w_shop.srw", text);
    Run([&] { EXPECT_TRUE(HasKeyboard(lines)) << "on the page of a tab"; });
}

TEST_F(OwnWindow, RowsHaveTheKeyboardAfterTheirButtons)
{
    Run([&] {
        // The keyboard is outside all grids, so the delete has to bring it into the orders by
        // itself. On the button, Return would delete b as well.
        SetFocus(Control("a&ll")); // nobody has typed yet
        bench.Click(Control("&Delete order"));
        EXPECT_EQ(Shown(orders), "b");
        EXPECT_TRUE(HasKeyboard(orders));
        bench.Key(VK_RETURN);
        EXPECT_EQ(Shown(orders), "b") << "Return has pressed the button again";
    });
}

TEST_F(OwnWindow, RowsTakeTheKeyboardFromNoNote)
{
    Run([&] {
        Window const note = Note();
        SetFocus(note);
        Work(bench, "ab{alt S}c");
        EXPECT_EQ(GetWindowText(note), "abc");
        Window const box = Control("&Fresh");
        SetFocus(box);
        Work(bench, "{alt S}");
        EXPECT_EQ(GetFocus(), box);
        SetFocus(grids[lines]);
        // The unsaved mug makes the click on the second order ask first; 30 lies in the second
        // row, as rows are 20 high. After Cancel the keyboard has to be back in the note, and
        // {end} goes behind its text, whatever is selected.
        Work(bench, "mug{down}");
        SetFocus(note);
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        bench.Click(ClientToScreen(grids[orders], { 90, 30 }));
        Work(bench, "{end}d");
        EXPECT_EQ(GetWindowText(note), "abcd");
        EXPECT_EQ(Shown(orders), "a b");
    });
}

TEST_F(OwnWindow, WhoCanAddNoLineYetGoesOnWithItsOrder)
{
    Run([&] {
        SetFocus(grids[orders]);
        bench.AnswerMessage({}, IDOK);
        // The order is only half typed when a line is asked for, so a message comes instead. The
        // keyboard has to return behind "ne" for the w to complete the word.
        Work(bench, "{alt N}ne{alt E}w{tab}");
        EXPECT_EQ(Shown(orders), "a b new");
    });
}

TEST_F(OwnWindow, ACancelledChoiceIsTakenBack)
{
    Run([&] {
        SetFocus(grids[customers]);
        Work(bench, "{down}Bert{up}");
        SetFocus(Control("a&ll"));
        // An arrow key moves the keyboard and the choice to the next radio button at once, like a
        // click. So Cancel has to take back both, and the rows have to stay as well.
        for (bool const isClicked : { true, false }) {
            bench.AnswerMessage(unsavedRows, IDCANCEL);
            if (isClicked)
                bench.Click(Control("&Ulm"));
            else
                bench.Key(VK_DOWN);
            EXPECT_TRUE(IsChosen("a&ll"));
            EXPECT_EQ(GetFocus(), Control("a&ll"));
            EXPECT_EQ(Shown(customers), "Ann Bert Cid Dot");
        }
        // The same key now gets through to Bonn. Bert is there under his new name, so he was
        // stored before the customers were fetched again.
        bench.AnswerMessage(unsavedRows, IDYES);
        bench.Key(VK_DOWN);
        EXPECT_TRUE(IsChosen("&Bonn"));
        EXPECT_EQ(Shown(customers), "Bert Dot");
    });
}

TEST_F(OwnWindow, AnOrderStaysWithItsLines)
{
    Run([&] {
        auto const isFirst = [&] { return gsGetCurrentCell(grids[orders]).row == 1; };
        SetFocus(grids[lines]);
        Work(bench, "nothing{down}"); // which the table refuses
        // Yes leads to a save and so to a second message, the refusal; Cancel needs no other.
        // Either way the order stays current and the refused line stays below it.
        for (int const answer : { IDYES, IDCANCEL }) {
            bench.AnswerMessage(unsavedRows, answer);
            if (answer == IDYES)
                bench.AnswerMessage({}, IDOK);
            bench.Key('N', Bench::control);
            EXPECT_TRUE(isFirst());
            EXPECT_EQ(Shown(lines), "nothing pen");
        }
        SetFocus(grids[lines]);
        bench.Key('A', Bench::control);
        Work(bench, "bad"); // which the field refuses
        // Here it is the field that refuses, before anybody is asked about saving, so one OK is
        // enough.
        bench.AnswerMessage({}, IDOK);
        bench.Key('N', Bench::control);
        EXPECT_TRUE(isFirst());
        EXPECT_TRUE(HasKeyboard(lines));
        Work(bench, "ink 2{down}");
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key('N', Bench::control);
        EXPECT_EQ(Shown(lines), "cup");
    });
}

// The first one that a button fetches, too, and not the rows that somebody searches for.
TEST_F(OwnWindow, LinesFollowAnOrderThatAButtonShows)
{
    auto text = library.Read("w_shop.srw");
    std::erase(text, '\r');
    // Moves the script that fetches the lines out of the orders' event and into the delete button,
    // which now goes on to the next order instead of deleting. After that no script fetches lines
    // when somebody moves between the orders.
    std::string const fetch = "long ll_order", former = "gs_orders.DeleteRow(0)\n";
    auto const begin = text.find(fetch), end = text.find("end event", begin);
    auto const script = text.substr(begin, end - begin);
    text.replace(
        text.find(former), former.size(), "gs_orders.ScrollToRow(gs_orders.GetRow() + 1)\n" + script);
    // The event that held the script is removed from its first line to behind its end. The
    // positions were found before the text of the button was replaced, so they hold only as long
    // as the button stands behind this event.
    auto const event = text.rfind("event rowfocuschanged", begin);
    text.erase(event, end + std::string("end event\n").size() - event);
    library.Write("w_shop.srw", text);
    Run([&] {
        auto const next = Control("&Delete order");
        bench.Click(next);
        EXPECT_EQ(Shown(lines), "cup");
        SetFocus(grids[lines]);
        // No script answers the move back to the first order, but it still has to ask, because mug
        // belongs to the second. After Cancel that order is current and keeps its line.
        Work(bench, "mug{return}");
        SetFocus(grids[orders]);
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        bench.Key(VK_UP);
        EXPECT_EQ(gsGetCurrentCell(grids[orders]).row, 2);
        EXPECT_EQ(Shown(lines), "mug");
    });
}

// Whoever leaves need not mend what he does not want.
TEST_F(OwnWindow, ARefusedValueKeepsNobodyInTheWindow)
{
    auto const cancel = [&] { bench.Click(Control("&Cancel")); };
    auto const letter = [&] { bench.Key('C', Bench::alt); };
    // The message is posted and not sent, so the window gets it when the bench runs, as it would
    // from its title bar.
    auto const close = [&] { PostMessage(window, WM_CLOSE), bench.Run(); };
    for (std::function<void()> const& leave : { std::function<void()>(cancel), { letter }, { close } })
        for (auto const& [grid, refused] : { std::pair(lines, "bad"), std::pair(search, "{tab}99") })
            Run([&] {
                SetFocus(grids[grid]);
                bench.Key('A', Bench::control);
                Work(bench, refused);
                bool const isStored = grid == lines; // what is searched for is nothing to save
                if (isStored) {
                    // Whoever says Yes wants to save, so the refusal keeps the window open and
                    // leads to the field. Only the No of the second try gives the value up. A
                    // search asks nothing and closes at once.
                    bench.AnswerMessage(unsavedRows, IDYES);
                    bench.AnswerMessage({}, IDOK);
                    leave();
                    EXPECT_TRUE(IsOpen());
                    EXPECT_TRUE(HasKeyboard(lines));
                    bench.AnswerMessage(unsavedRows, IDNO);
                }
                leave();
                EXPECT_FALSE(IsOpen());
            });
    EXPECT_EQ(database.Ask(selects[lines]).find("bad"), std::string::npos);
}

// Or nobody would know what to mend.
TEST_F(OwnWindow, ARefusedValueComesIntoSight)
{
    Run([&] {
        SetFocus(grids[lines]);
        // The field refuses "bad" when it is left. It takes "nothing", which is refused by the
        // save, after {alt K} has led away from the lines; they have to be brought back into
        // sight.
        for (auto const* const keys :
            { "bad{alt K}", "nothing{alt K}{alt S}" }) { // by the field, by the table
            bench.AnswerMessage({}, IDOK);
            bench.Key('A', Bench::control);
            Work(bench, keys);
            EXPECT_TRUE(IsWindowVisible(grids[lines]) && HasKeyboard(lines)) << keys;
        }
    });
}

// What he types next would replace the name of another customer, or what he has just typed.
TEST_F(OwnWindow, WhoeverCannotSaveGoesOnWhereHeWas)
{
    EXPECT_TRUE(database.connection->Run("CREATE UNIQUE INDEX names ON customer(name)"));
    auto const other = database.Open();
    for (bool const isLocked : { false, true })
        Run([&] {
            SetFocus(grids[customers]);
            Work(bench, "{down}Ann{up}"); // the second one of that name, who waits until the lines are stored
            SetFocus(grids[lines]);
            Work(bench, "in");
            // In the first round the index refuses the second Ann. In the second one the other
            // connection holds the lock, and nothing at all can be written.
            EXPECT_TRUE(!isLocked || other->Run("BEGIN IMMEDIATE"));
            bench.answerOthers = [&](ModalWait const& message) {
                bench.Click(GetDlgItem(message.window, IDOK));
                return true;
            };
            // The save comes in the midst of a word. If the keyboard went to the refused customer,
            // the k would land in his name, and if the text were selected, only the k would be
            // left of ink.
            Work(bench, "{alt S}k{tab}");
            EXPECT_TRUE(!isLocked || other->Run("ROLLBACK"));
            EXPECT_EQ(Shown(customers), "Ann Ann Cid Dot") << isLocked;
            EXPECT_EQ(Shown(lines), "ink pen") << isLocked;
        });
}

TEST_F(OwnWindow, WhoCancelsASearchStillSeesOtherRows)
{
    auto text = library.Read("w_shop.srw");
    std::string const all = "gs_customers.Retrieve(\"%\")";
    library.Write("w_shop.srw",
        text.replace(text.find(all), all.size(), "gs_customers.Retrieve()\r\ngs_orders.Retrieve(1)"));
    // Without its argument Retrieve asks for what to search, and Escape cancels that. The script
    // fetches the orders of customer 1 all the same, and they must not be cleared as if they
    // followed a customer.
    bench.AnswerDialog(criteriaDialog, [&](Window) { bench.Key(VK_ESCAPE); });
    Run([&] { EXPECT_EQ(Shown(orders), "a b"); });
}

// Or a new line would belong to the other order that was deleted.
TEST_F(OwnWindow, AnOrderThatHasToStayIsBackWithItsLines)
{
    // Without its lines the second order can be deleted, while ink and pen hold the first one. So
    // of the two that are deleted below, b stays away and a has to come back, together with its
    // lines.
    EXPECT_TRUE(database.connection->Run("DELETE FROM line WHERE orders = 2"));
    Run([&] {
        bench.Click(Control("&Delete order"));
        bench.Click(Control("&Delete order"));
        bench.AnswerMessage({}, IDOK);
        bench.Click(Control("&Save"));
        EXPECT_EQ(Shown(orders), "a");
        EXPECT_EQ(Shown(lines), "ink pen");
    });
}

TEST_F(OwnWindow, ANewRowComesIntoSight)
{
    Run([&] {
        SetFocus(grids[lines]);
        // Nobody clicks into the remarks before typing, so the button has to give their new row
        // the keyboard. The lines are compared because that is where it was before.
        bench.Click(Control("New re&mark"));
        Work(bench, "urgent{return}");
        EXPECT_EQ(Shown(remarks), "blue urgent");
        EXPECT_EQ(Shown(lines), "ink pen");
    });
}

TEST_F(OwnWindow, AHeldShortcutWorksOnce)
{
    std::string const withoutScript
        = "type m_paste from menu within m_shop\r\ninteger Shortcut = 342\r\nend type\r\n";
    library.Write("m_shop.srm", library.Read("m_shop.srm") + withoutScript);
    auto const hold = [&](int key) {
        InputKey(VK_CONTROL, true);
        // Three times down and once up is a key that is held: one press and two repeats. The menu
        // may take only the press, so one order is added to the two. The item for V has no script
        // and leaves the key to the field, where each of the three pastes puts in ab, the first
        // one in place of the selected text.
        for (bool const down : { true, true, true, false })
            InputKey(key, down);
        InputKey(VK_CONTROL, false);
        bench.Run();
    };
    Run([&] {
        hold('O');
        EXPECT_EQ(gsRowCount(grids[orders]), 3);
        Work(bench, "ab{control A}{control C}");
        hold('V');
        EXPECT_EQ(GetWindowText(GetFocus()), "ababab") << "the field has the key";
    });
}

TEST_F(OwnWindow, DelErasesAValueAndNoRow)
{
    library.Write("m_shop.srm",
        library.Read("m_shop.srm")
            + "type m_delete from menu within m_shop\r\ninteger Shortcut = 46\r\nend type\r\n"
              "event clicked;w_shop.gs_orders.DeleteRow(0)\r\nend event\r\n");
    Run([&] {
        SetFocus(grids[orders]);
        // The menu has the same key, but in a field it erases the a behind the caret and leaves
        // the row alone.
        Work(bench, "ab{home}{delete}");
        EXPECT_EQ(GetWindowText(GetFocus()), "b");
        EXPECT_EQ(Shown(orders), "a b");
        // A button has nothing to erase, so here the key goes to the menu, whose script deletes
        // the current order.
        SetFocus(Control("&Save"));
        bench.Key(VK_DELETE);
        EXPECT_EQ(Shown(orders), "b");
    });
    auto text = library.Read("d_orders.srd");
    // Turns the first field with a TabOrder into a check box. The order deleted in the first run
    // was never saved, so there are two again, and both have to stay.
    text.insert(text.find("integer TabOrder"), "EditStyle EditStyle = CheckBox!\r\n");
    library.Write("d_orders.srd", text);
    Run([&] {
        SetFocus(grids[orders]);
        bench.Key(VK_DELETE);
        EXPECT_EQ(gsRowCount(grids[orders]), 2) << "a box has no letters, but a value";
    });
}

TEST_F(OwnWindow, AClickBringsWhatFollowsTheRow)
{
    auto text = library.Read("w_shop.srw");
    std::erase(text, '\r');
    std::string const former = "event rowfocuschanged";
    // Each search begins at the start again, and it ends because the new words do not contain the
    // old ones. Now a script fetches what belongs to a row when it is clicked and no longer when
    // it becomes current.
    for (auto at = text.find(former); at != text.npos; at = text.find(former))
        text.replace(at, former.size(), "event clicked");
    library.Write("w_shop.srw", text);
    Run([&] {
        auto const click = [&](Grid grid, int row) { // on the column that is typed first
            bench.Click(ClientToScreen(grids[grid], { 70, 20 * row - 10 }));
        };
        click(customers, 1); // where the keyboard is already
        click(orders, 1);
        EXPECT_EQ(Shown(lines), "ink pen");
        SetFocus(grids[lines]);
        Work(bench, "inkwell{down}");
        // The click on the second order must not run its script after Cancel, or the lines of that
        // order would replace inkwell while the first one is still current.
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        click(orders, 2);
        EXPECT_EQ(gsGetCurrentCell(grids[orders]).row, 1);
        EXPECT_EQ(Shown(lines), "inkwell pen");
    });
}

TEST_P(Clerk, GetsWhatWasMeant)
{
    Run([&] { Work(); });
}
INSTANTIATE_TEST_SUITE_P(Seeds, Clerk, testing::ValuesIn(Seeds({ 1, 2, 3 })));

}

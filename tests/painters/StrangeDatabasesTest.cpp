/*
 * Plays a random but repeatable user on new forms over the tables below, and keeps a model of what
 * the form and the table should hold. Use makes and runs a form; within it Search sets the model
 * up, Step changes form and model together, and Save compares the model with what SQL reads
 * straight from the table, then searches again. The model is the rows, the two snapshots and the
 * count of deleted rows, which belong together and start anew with each Search. The journal tells
 * in a failure message what led there.
 */
#include "platform/CodePage.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/running/RunningWindow.h"
#include "platform/values/Formats.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/Seeds.h"
#include "tests/SourceFolder.h"
#include "tests/database/TestDatabase.h"
#include "tests/painters/NewForm.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/KeyScript.h"

#include <map>
#include <random>
#include <set>

// New forms over tables as strangers make them. Somebody types, adds, deletes, saves and searches at random,
// while another program writes into the same tables. Whatever was not refused is stored as it was typed, and
// all the rest stays as it was.

namespace {

// Between them they have names that need quoting, keys of several columns, columns without a type,
// a generated column, foreign keys that cascade, triggers and a view that is written through one.
// The table loose has no key and two equal rows, so its rows can be told apart by position alone.
constexpr auto tables = R"sql(
CREATE TABLE "Küche" ("Gericht Nr" INTEGER PRIMARY KEY AUTOINCREMENT, "Name, deutsch" VARCHAR(40) NOT NULL,
    "Preis €" DECIMAL(6,2) CHECK ("Preis €" > -100), scharf BOOLEAN NOT NULL DEFAULT 0, "seit" DATE,
    "Name gross" TEXT AS (upper("Name, deutsch")) STORED, notiz);
INSERT INTO "Küche" ("Name, deutsch", "Preis €", scharf, seit, notiz) VALUES ('Klöße', 7.5, 0, '2001-02-03', NULL),
    ('O''Briens "Topf"', NULL, 1, NULL, 12), ('Süppchen', 3, 0, '1999-12-31', 'x');
CREATE TABLE seat (hall CHAR(2), "row" INTEGER, number INTEGER, guest TEXT UNIQUE, price NUMERIC DEFAULT 10.0,
    PRIMARY KEY (hall, "row", number)) WITHOUT ROWID;
INSERT INTO seat VALUES ('A', 1, 1, 'Ann', 10), ('A', 1, 2, NULL, 12.5), ('B', 1, 1, 'Bob', 10), ('B', 2, 1, NULL, NULL);
CREATE TABLE team (code TEXT PRIMARY KEY NOT NULL, name, boss TEXT REFERENCES team ON UPDATE CASCADE ON DELETE
    SET NULL, founded TEXT, changed TEXT DEFAULT CURRENT_DATE);
INSERT INTO team VALUES ('a1', 'Alpha', NULL, '03.02.2001', 'new'), ('b2', 7, 'a1', '31.12.1999', 'new'),
    ('c3', 'Gamma', 'a1', NULL, 'new'), ('007', 'Bond', 'b2', '24.12.2002', 'new');
CREATE TRIGGER touched AFTER UPDATE OF name ON team BEGIN
    UPDATE team SET changed = 'now' WHERE code = new.code; END;
CREATE TABLE visit (id INTEGER PRIMARY KEY, team TEXT REFERENCES team ON UPDATE CASCADE ON DELETE CASCADE,
    at DATETIME, us_day DATE, hours REAL, place VARCHAR(10));
INSERT INTO visit VALUES (1, 'a1', '2001-02-03 04:05:00', '2/3/2001', 1.5, '12227-000'),
    (2, 'b2', NULL, '12/31/1999', 0.25, NULL), (9, '007', '1999-12-31 23:59:59', NULL, NULL, 'WX3 6FW');
CREATE TABLE loose (a, b TEXT, c INTEGER); INSERT INTO loose VALUES (1, 'x', NULL), (1, 'x', NULL), ('z', NULL, 5);
CREATE VIEW names AS SELECT code, name FROM team;
CREATE TRIGGER rename INSTEAD OF UPDATE ON names BEGIN
    UPDATE team SET name = new.name WHERE code = old.code; END;
)sql";
// Check passes over these. In team, boss can change in a row nobody touched, when the row it
// refers to gets another code or is deleted. The team of a visit needs no such exception, because
// a form over visit leaves the table team alone.
constexpr std::string_view ofTheDatabase[] = { "Name gross", "changed", "boss" }; // it writes them itself

class StrangeDatabases : public testing::TestWithParam<unsigned> {
protected:
    StrangeDatabases()
    {
        std::string const styles = (library.folder / "styles.kvl").string();
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples/styles", styles)) << LibraryFailure();
        bench.runtime.libraryList = { library.path, styles };
        bench.environment.connection = database.connection;
        // The question about rows to store gets Yes, so that saving goes on. Another question with
        // a No button gets No, and a plain message OK.
        bench.answerOthers = [](ModalWait const& wait) {
            int const button = wait.id == static_cast<int>(rowsToStore) ? IDYES
                : GetDlgItem(wait.window, IDNO)                         ? IDNO
                                                                        : IDOK;
            return SendMessage(wait.window, WM_COMMAND, button), true;
        };
    }
    // The helpers read the table through this pointer, so it is set before the form runs. The
    // steps happen inside the answer to the running form, while its window exists, and end at the
    // first failure, after which the model no longer fits.
    void Use(int style, int number, Table const& used)
    {
        table = &used;
        MakeNewForm(bench, style, { number });
        bench.AnswerDialog(runningWindow, [&](Window running) {
            for (grid = GetWindow(running, GW_CHILD); GetClassName(grid) != gridClass;)
                grid = GetWindow(grid, GW_HWNDNEXT);
            Search();
            for (int step = 0; step < 40 && !HasFailure(); ++step)
                Step();
            // One Escape may just undo an edit, so it is repeated until the form is over or its
            // window gone.
            while (IsWindow(running) && !FindDialogState(running)->end->isOver)
                bench.Key(VK_ESCAPE);
        });
        bench.Choose(CommandId::FormRun);
        SendMessage(Window(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE)), WM_CLOSE);
        bench.Run();
    }

private:
    struct Row {
        std::string key; // in the table; empty: it is new
        // By column number from 1: former has the text shown before the first change, typed the
        // raw text last accepted, if it changed anything.
        std::map<int, std::string> former {}, typed {}; // by column
    };
    using Stored = std::map<std::string, std::vector<std::string>>; // as SQL writes it, by key

    // Gives 0 to count - 1, so count must not be 0; callers check for that first.
    int Pick(std::size_t count) { return static_cast<int>(random() % count); }
    template<typename T, std::size_t size>
    T AnyOf(T const (&all)[size])
    {
        return all[Pick(size)];
    }
    std::string AnyText(std::string const& type)
    {
        constexpr char const *days[] = { "3/14/2015", "12/24/2002", "2/28/1999" },
                             *numbers[] = { "1", "2", "17", "-3", "007", "100000" },
                             *fractions[] = { "1", "2.5", "-3", "0.25", "1000" },
                             *texts[] = { "J\xF6rg", "O'Neil", "50%", "a;b", "007", "12.50", "1e5", "NULL",
                                 "x\"y", "-", "a1", "b2", "3/14/2015", "0" };
        // For "char(2)" the text from position 5 on gives 2, and "O'Neil" is cut to "O'". The
        // minimum keeps substr from throwing for "date" and "long", which are shorter than 5.
        auto const room
            = static_cast<std::size_t>(ParseInteger(type.substr(std::min(type.size(), 5UL))).value);
        // One time in twelve the cell is emptied instead. A type that begins with "date" but is
        // longer gets a time as well.
        return Pick(12) == 0             ? "{delete}"
            : type.starts_with("date")   ? AnyOf(days) + std::string(type == "date" ? "" : " 10:20:30")
            : type == "long"             ? AnyOf(numbers)
            : !type.starts_with("char(") ? AnyOf(fractions)
                                         : std::string(AnyOf(texts)).substr(0, room);
    }
    RowSource const& Rows() const { return GridWindow::Of(grid)->GetRows(); }
    // A column without a type that had only days when the form was made has a field for days.
    std::string TypeOf(int column) const
    {
        // Columns count from 1, the list of the row source from 0. A column without a field has
        // just the type of the source.
        auto const* const field = GridWindow::Of(grid)->GetBands().FindColumn(column);
        return field && field->content->DateKind() == DateTimeKind::Date
            ? "date"
            : Rows().Columns().at(static_cast<std::size_t>(column - 1)).type;
    }
    std::string Text(int row, int column) const
    {
        return gsGetItemText(grid, row, column).value_or("(none)");
    }
    // Must build the same string as Read, since Check looks the rows of the form up there: seat A,
    // 1, 2 gives "A|1|2|". It takes the present values, so after a key was typed over it differs
    // from the key kept in Row. Without a key the row number serves.
    std::string KeyOf(int row) const
    {
        std::string key = table->key.empty() ? std::to_string(row) : "";
        for (auto const& name : table->key)
            key += PlainText(Rows().Get(row, Rows().ColumnOf(name))) + '|';
        return key;
    }
    // Sorted, because a new search may bring the same rows in another order. It needs one entry in
    // rows for each row of the grid.
    std::vector<std::string> Shown() const // without new rows that nobody has touched
    {
        std::vector<std::string> all;
        for (int row = 1; row <= gsRowCount(grid); ++row) {
            std::string text;
            for (int column = 1; column <= std::ssize(table->columns); ++column)
                text += Text(row, column) + '|';
            if (auto const& each = rows.at(static_cast<std::size_t>(row - 1));
                !each.key.empty() || !each.typed.empty())
                all.push_back(text);
        }
        std::ranges::sort(all);
        return all;
    }
    Stored Read() const
    {
        // quote() writes values as SQL literals, which keeps the text '7' apart from the number 7,
        // and the text 'NULL' apart from NULL.
        auto const quote = [](TableColumn const& column) { return "quote(" + QuotedName(column.name) + ')'; };
        Statement all(*database.connection,
            FormatText("SELECT %s, %s FROM %s", JoinedSql(table->columns, quote),
                table->key.empty() ? "1" : JoinedSql(table->key, QuotedName), QuotedName(table->name)));
        Stored stored;
        while (all.Next()) {
            std::vector<std::string> values;
            std::string key = table->key.empty() ? std::to_string(stored.size() + 1) : "";
            // The table's columns come first and are the values; the key columns are selected once
            // more behind them and make the key.
            for (int i = 0; i < all.ColumnCount(); ++i)
                if (i < std::ssize(table->columns))
                    values.push_back(all.Text(i));
                else if (!table->key.empty())
                    key += PlainText(all.Get(i)) + '|';
            stored[key] = std::move(values);
        }
        return stored;
    }
    // Hands over the messages since the last call and clears them. The question about storing is
    // no refusal, so an empty result means that nobody objected.
    std::string Told()
    {
        std::string all;
        for (auto const& message : std::exchange(bench.shown, {}))
            all += message.textId == rowsToStore ? "" : message.text + '\n';
        return all;
    }

    void Step()
    {
        // Of 14 numbers, 0 to 7 type, 8 adds, 9 deletes, 10 lets the other program write and 11 to
        // 13 save. If the condition for a number fails, the step does nothing. The other program
        // needs a key to address its row.
        int const what = Pick(14);
        if (what < 8 && !rows.empty())
            Type();
        else if (what == 8)
            Add();
        else if (what == 9 && !rows.empty())
            Delete();
        else if (what == 10 && !table->key.empty() && !before.empty())
            Interfere();
        else if (what > 10)
            Save();
    }
    void Type()
    {
        constexpr char const* leaving[] = { "{tab}", "{return}", "{down}", "{up}", "", "{shift tab}" };
        auto const columns = GridWindow::Of(grid)->GetBands().TypedColumns();
        if (columns.empty())
            return;
        int const row = 1 + Pick(rows.size()),
                  column = columns[static_cast<std::size_t>(Pick(columns.size()))];
        SetFocus(grid);
        gsSetCurrentCell(grid, { row, column });
        auto const former = Text(row, column), text = AnyText(TypeOf(column));
        Work(bench, "{control A}" + text + AnyOf(leaving));
        // Takes over what is still being edited, for when no key has left the cell, so that a
        // refusal comes now and not in a later step.
        gsAcceptText(grid);
        bench.Run();
        auto const refusal = Told();
        journal += FormatText("\n%i, %i: %s over %s %s", row, column, text, former, refusal);
        // try_emplace keeps the first former text. If a cell shows 2 and gets 3, typed holds 3; if
        // it then gets 2 again, the entry in typed goes and the cell counts as untouched.
        auto& changed = rows[static_cast<std::size_t>(row - 1)];
        if (!refusal.empty()) {
            // Escape must bring back the former text after a refusal, and the model stays as it
            // was.
            bench.Key(VK_ESCAPE);
            EXPECT_EQ(Text(row, column), former) << journal;
        } else if (changed.former.try_emplace(column, former).first->second == Text(row, column)) {
            changed.typed.erase(column);
        } else {
            changed.typed[column] = text;
        }
    }
    void Add()
    {
        Work(bench, "{alt A}");
        auto const refusal = Told();
        journal += "\nadd " + refusal;
        // A new row is expected at the end, where the model puts it too. If none came, there must
        // have been a message.
        if (gsRowCount(grid) > std::ssize(rows))
            rows.emplace_back();
        else
            EXPECT_NE(refusal, "") << journal;
    }
    void Delete()
    {
        // Read before the key is pressed, as the deletion can move the current cell.
        int const row = gsGetCurrentCell(grid).row;
        Work(bench, "{alt D}");
        auto const refusal = Told();
        journal += FormatText("\ndelete %i %s", row, refusal);
        if (gsRowCount(grid) == std::ssize(rows)) {
            EXPECT_NE(refusal, "") << journal;
            return;
        }
        // A new row was not yet in the table and does not count. This must be asked before the row
        // leaves the model.
        deleted += !rows[static_cast<std::size_t>(row - 1)].key.empty();
        rows.erase(rows.begin() + row - 1);
    }
    void Interfere()
    {
        auto const row = std::next(before.begin(), Pick(before.size()));
        auto const column = static_cast<std::size_t>(Pick(table->columns.size()));
        auto const& name = table->columns[column].name;
        // Key columns are left alone, so that the row can still be found under its key afterwards.
        if (std::ranges::find(table->key, name) != table->key.end())
            return;
        auto const isKey = [](std::string const& key) { return QuotedName(key) + " = ?"; };
        auto const sql = FormatText("UPDATE %s SET %s = ? WHERE %s", QuotedName(table->name),
            QuotedName(name), JoinedSql(table->key, isKey, " AND "));
        auto const other = database.Open();
        Statement change(*other, sql);
        change.Bind(1, AnyText("char(5)"));
        int index = 1;
        // Takes the key apart again: "A|1|2|" fills the second, third and fourth parameter. No key
        // may contain a '|', and AnyText offers none. SQLite compares the texts with integer
        // columns as numbers.
        for (std::size_t begin = 0, end; (end = row->first.find('|', begin)) != std::string::npos;
             begin = end + 1)
            change.Bind(++index, row->first.substr(begin, end - begin));
        change.Run();
        // Copied, because the next line replaces the map that the iterator points into.
        auto const key = row->first;
        // Read again instead of patched, since column types and triggers decide what is really
        // stored. shownFirst stays, and the difference shows what the other program did.
        before = Read();
        journal += FormatText("\nanother program: %s of %s is %s", name, key, before.at(key)[column]);
    }
    void Search()
    {
        Work(bench, "{alt R}");
        // Drops what the search said, or the next step would take it for a refusal.
        Told();
        rows.clear();
        for (int row = 1; row <= gsRowCount(grid); ++row)
            rows.push_back({ KeyOf(row) });
        shownFirst = before = Read();
        deleted = 0;
        journal = "\n" + table->name;
    }
    void Save()
    {
        Work(bench, "{alt S}");
        auto const refusal = Told();
        journal += "\nsave " + refusal;
        auto const after = Read();
        if (!refusal.empty()) {
            // A refused save must leave nothing behind, not even the rows that could have been
            // stored.
            EXPECT_EQ(after, before) << journal;
            return Search();
        }
        std::ptrdiff_t added = 0;
        for (int row = 1; row <= std::ssize(rows); ++row)
            added += Check(row, after);
        // With 4 rows before, 1 deleted and 2 new ones stored, there must be 5.
        EXPECT_EQ(std::ssize(after), std::ssize(before) - deleted + added) << journal;
        auto const shown = Shown();
        // This and the copy of the journal must come before Search, which makes both snapshots
        // equal and starts the journal anew. If the other program changed something, the form may
        // rightly show other values after the search.
        bool const isAlone = before == shownFirst;
        auto const told = journal;
        Search();
        if (isAlone)
            EXPECT_EQ(Shown(), shown) << told;
    }
    bool Check(int row, Stored const& after) const // whether it has come into the table
    {
        auto const& [key, former, typed] = rows[static_cast<std::size_t>(row - 1)];
        if (key.empty() && typed.empty())
            return false;
        // The snapshot after saving has the row under its present key, the one before under the
        // key in Row.
        auto const found = after.find(KeyOf(row));
        if (found == after.end()) {
            ADD_FAILURE() << KeyOf(row) << " is missing" << journal;
            return false;
        }
        for (std::size_t i = 0; i < table->columns.size(); ++i) {
            int const column = static_cast<int>(i) + 1;
            auto const& value = found->second[i];
            auto const text = typed.find(column);
            if (std::ranges::find(ofTheDatabase, table->columns[i].name) != std::end(ofTheDatabase))
                continue;
            // An untouched column must be as before; in a new row it may have a default and is not
            // compared. A typed one must have arrived. If the other program changed that column
            // since the search, passing over it in silence is an error: with 10 read and 12.5
            // written meanwhile, a stored 2.5 fails, while 12.5 passes.
            if (text == typed.end())
                EXPECT_TRUE(key.empty() || value == before.at(key)[i]) << value << ' ' << column << journal;
            else
                EXPECT_TRUE(IsSame(TypeOf(column), text->second, value)
                    && (key.empty() || before.at(key)[i] == shownFirst.at(key)[i]
                        || value == before.at(key)[i]))
                    << value << ' ' << column << journal;
        }
        return key.empty();
    }
    static bool IsSame(std::string const& type, std::string const& typed, std::string const& value)
    {
        if (typed == "{delete}")
            return value == "NULL" || value == "10" || value == "10.0"; // the default of a new one
        // Just the numbers count, not their order: 3/14/2015 and '2015-03-14' both give 3, 14 and
        // 2015.
        if (type.starts_with("date"))
            return Numbers(typed) == Numbers(value);
        // A column without a type has what its field makes of it.
        return value.starts_with('\'') ? value == "'" + Doubled(typed) + "'"
                                       : ParseDouble(typed).value == ParseDouble(value).value;
    }
    static std::multiset<int> Numbers(std::string text)
    {
        std::multiset<int> numbers;
        for (std::size_t begin = 0; (begin = text.find_first_of("0123456789", begin)) != text.npos;) {
            // At the end of the text find_first_not_of gives npos, which the minimum turns into
            // the length.
            auto const end = std::min(text.find_first_not_of("0123456789", begin), text.size());
            numbers.insert(std::stoi(text.substr(begin, end - begin)));
            begin = end;
        }
        return numbers;
    }
    static std::string Doubled(std::string text)
    {
        // Goes on behind both quotes; a step of one would find the inserted pair again and never
        // end.
        for (auto quote = text.find('\''); quote != text.npos; quote = text.find('\'', quote + 2))
            text.insert(quote, 1, '\'');
        return text;
    }

    // Members are destroyed in reverse order, so the bench goes before the database and the
    // library that it uses.
    TestLibrary library;
    TestDatabase database { FromUtf8(tables) };
    PainterBench bench;
    std::mt19937 random { GetParam() };
    Table const* table = nullptr;
    Window grid;
    // Entry i belongs to row i + 1 of the grid, so adding and deleting must change both alike.
    std::vector<Row> rows; // as they stand in the form
    Stored before; // what the table had before they are saved
    Stored shownFirst; // what it had when they were read: the other program may have put a value back
    std::ptrdiff_t deleted = 0;
    std::string journal;

protected:
    // Stands behind the database, whose connection it needs when it is built.
    std::vector<Table> const allTables = vmLoadTableList(*database.connection).value();
};

}

TEST_P(StrangeDatabases, HoldWhatWasTyped)
{
    constexpr int freeForm = 4151, grid = 4152;
    // The forms of one seed share a database, so each starts with what the last one left. The
    // index also picks the table in the dialog for new forms, which therefore must list them in
    // this order.
    for (int i = 0; i < std::ssize(allTables); ++i)
        for (int const style : { freeForm, grid })
            if (!HasFailure())
                Use(style, i, allTables[static_cast<std::size_t>(i)]);
}

INSTANTIATE_TEST_SUITE_P(Seeds, StrangeDatabases, testing::ValuesIn(Seeds({ 1, 2 })));

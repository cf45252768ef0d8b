/*
 * Tests of forms get a database, a library and a running window from here. Make writes the window
 * and its gridsheets as source text into the library, with the columns that the database reports
 * for each SELECT, and Run then loads that window and drives it by keys. Make must therefore come
 * before Run, and between the two a test may still change the sources. The vectors columns and
 * grids share their index: the first is filled by Make, the second when the window has opened. The
 * handles in form and grids belong to the last run.
 */
#pragma once

#include "platform/CodePage.h"
#include "platform/database/ColumnPairs.h"
#include "platform/database/Tables.h"
#include "platform/gridsheet/Grid.h"
#include "platform/running/RunningWindow.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/SourceFolder.h"
#include "tests/database/TestDatabase.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/KeyScript.h"

#include <map>

// Forms of the styles, made from SELECTs and run.
class FormBench : public testing::Test {
protected:
    explicit FormBench(std::string_view sql)
        : database(sql)
    {
        std::string const styles = (library.folder / "styles.kvl").string();
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples/styles", styles)) << LibraryFailure();
        // The test's own library comes first and the styles second; the forms inherit from the
        // styles.
        library.runtime->libraryList = { library.path, styles };
        environment.connection = database.connection;
        environment.storingLibraries = { { library.path, database.file } };
        bench.Run();
    }

    struct Part {
        std::string control, select, table;
        bool isGrid = true;
    };
    // The first one is the master, if there are two.
    void Make(std::string const& style, std::vector<Part> const& parts, ColumnPairs const& pairs = {})
    {
        std::string controls;
        for (auto const& part : parts) {
            // Compares addresses, so the loop must go by reference. Without pairs there is no
            // master.
            bool const isMaster = !pairs.empty() && &part == parts.data();
            WriteGridsheet(part, isMaster ? ColumnPairs() : pairs);
            controls += "type " + part.control + " from " + style + "`" + part.control
                + " within f_test\nstring DataObject = \"d_" + part.control + "\"\n";
            if (isMaster) {
                std::string tag, values;
                for (auto const& pair : pairs) {
                    tag += WritePair("string", pair);
                    values += (values.empty() ? "" : ", ") + part.control + ".GetItemString(lRow, \""
                        + pair.from + "\")";
                }
                // For the controls gs_a and gs_b and a pair from "id", the script calls
                // gs_b.Retrieve(gs_a.GetItemString(lRow, "id")). Row 0 means that there is no row,
                // and then nothing is retrieved.
                controls += "string Tag = \"" + tag + "\"\nend type\non rowfocuschanged;long lRow\nlRow = "
                    + part.control + ".GetRow()\nif lRow <> 0 then\n" + parts[1].control + ".Retrieve("
                    + values + ")\nend if\nend on\n";
            } else {
                controls += "end type\n";
            }
        }
        library.Write("f_test.srw", "global type f_test from " + style + "\nend type\n" + controls);
    }

    // While the form runs. Then it is closed, and what was not saved is dropped, if there is anything.
    void Run(std::function<void()> const& work, bool isSaved = true)
    {
        // Lined up before RunClass, which does not return until the form has ended. The work is
        // done inside that call.
        bench.AnswerDialog(runningWindow, [&](Window running) {
            Enter(running);
            work();
            if (!isSaved)
                bench.AnswerMessage(unsavedRows, IDNO);
            // The answer about unsaved rows must be waiting by now, since Escape may bring the
            // question.
            while (IsOpen()) // the first one may only take back a text
                bench.Key(VK_ESCAPE);
        });
        RunClass();
    }
    // The same, but nobody can close it any more: the desktop has ended.
    void RunToEndOfDesktop(std::function<void()> const& work)
    {
        bench.AnswerDialog(runningWindow, [&](Window running) {
            Enter(running);
            work();
            PostQuitMessage(0);
        });
        RunClass();
        Message quit;
        // The quit message must still be there for whoever waits outside the form.
        EXPECT_TRUE(PeekMessage(quit, {}, WM_QUIT, WM_QUIT));
    }
    bool IsOpen() const { return !FindDialogState(form)->end->isOver; }
    void Press(char letter) { bench.Key(letter, Bench::alt); }
    // Puts the cursor in the column, marks the whole value and then sends the keys, so that typed
    // text replaces what was there. Empty keys just go there.
    void Type(std::size_t grid, std::string const& column, std::string_view keys) // in the current row
    {
        auto const& names = columns[grid];
        auto const found = std::ranges::find(names, column);
        ASSERT_NE(found, names.end()) << column;
        SetFocus(grids[grid]);
        // Cells count from 1, so the first name in the list is column 1. Where no row is current,
        // row 1 is taken.
        gsSetCurrentCell(grids[grid],
            { std::max(gsGetCurrentCell(grids[grid]).row, 1), static_cast<int>(found - names.begin()) + 1 });
        bench.Key('A', Bench::control);
        Work(bench, keys);
    }
    // As the database would give them: columns parted by "|", rows by line ends.
    std::string Shown(std::size_t grid) const
    {
        std::string text;
        for (int row = 1; row <= gsRowCount(grids[grid]); ++row)
            text += (row > 1 ? "\n" : "") + Row(grid, row);
        return text;
    }
    // Those that have a key, in its order.
    std::string Stored(std::size_t grid) const
    {
        std::map<int, std::string> rows;
        // The key must be a whole number in the first column, or std::stoi throws. The map sorts
        // by number, so 2 comes before 10, and rows still without a key are left out.
        for (int row = 1; row <= gsRowCount(grids[grid]); ++row)
            if (auto const key = gsGetItemText(grids[grid], row, 1))
                rows[std::stoi(*key)] = Row(grid, row);
        std::string text;
        for (auto const& [key, row] : rows)
            text += (text.empty() ? "" : "\n") + row;
        return text;
    }

    TestDatabase const database;
    TestLibrary library;
    Bench bench;
    Environment environment { *library.runtime };
    MainWindow mainWindow { environment };
    Window form;
    std::vector<Window> grids; // in the order in which they were made
    std::vector<std::vector<std::string>> columns;

private:
    // Called at each opening, because the windows of the run before no longer exist.
    void Enter(Window running)
    {
        form = running;
        grids.clear();
        for (Window each = GetWindow(running, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
            if (GetClassName(each) == gridClass)
                grids.push_back(each);
    }
    void RunClass()
    {
        // Loaded anew each time, so changes to the library's sources between two runs take effect.
        // Any message of a script is a failure of the test.
        auto const made = vmLoadEntryClass(*library.runtime, library.path, "f_test", SystemType::Window);
        auto const messages = vmRunClass(environment, made);
        for (auto const& message : messages)
            ADD_FAILURE() << message.object << " " << message.script << " " << message.line << ": "
                          << message.text;
    }
    std::string Row(std::size_t grid, int row) const
    {
        std::string text;
        for (int column = 1; column <= std::ssize(columns[grid]); ++column)
            text += (column > 1 ? "|" : "") + gsGetItemText(grids[grid], row, column).value_or("");
        return text;
    }
    void WriteGridsheet(Part const& part, ColumnPairs const& links)
    {
        std::string reason, fields, linked;
        // The names and tables of the columns come from the database itself, so "SELECT *" works
        // too.
        auto const selected = vmSelectedColumns(*database.connection, part.select, reason);
        ASSERT_TRUE(selected) << reason;
        columns.emplace_back();
        int place = 0;
        for (auto const& column : selected->columns) {
            // In a grid the columns stand side by side, at X = 300, 600 and so on; in a free form
            // below each other, at Y = 80, 160 and so on.
            auto const at = std::to_string(++place * (part.isGrid ? 300 : 80));
            columns.back().push_back(column.name);
            // A column of the table to be updated gets its place times ten as TabOrder, 30 for the
            // third. One of another table gets 0.
            fields += "type c_" + std::to_string(place) + " from gridsheetcolumn within detail\ninteger "
                + (part.isGrid ? "X = " : "Y = ") + at
                + "\ninteger Width = 290\ninteger Height = 70\ninteger TabOrder = "
                + std::to_string(SameName(column.table, part.table) ? place * 10 : 0) + "\nstring Column = \""
                + column.name + "\"\nend type\n";
        }
        for (auto const& pair : links)
            linked += (linked.empty() ? "\"" : ", \"") + pair.to + '"';
        auto const name = "d_" + part.control;
        // The detail band is one row high in a grid, and high enough for the stacked fields in a
        // free form.
        library.Write(name + ".srd",
            "global type " + name + " from gridsheetobject\nstring Select = \"" + part.select
                + "\"\nstring UpdateTable = \"" + part.table + "\"\n"
                + (linked.empty() ? "" : "string LinkColumns[] = {" + linked + "}\n")
                + "end type\ntype detail from gridsheetband within " + name
                + "\ninteger Height = " + (part.isGrid ? "80" : "960") + "\nend type\n" + fields);
    }
};

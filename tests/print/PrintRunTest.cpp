/*
 * Library objects, scripts and whole libraries are printed here, and the pages are observed
 * through the global hook watchPrintedPages, which receives a page with its texts and the place of
 * its picture. The fixture flattens those pages into two strings, one for plain texts and one for
 * texts of layout pictures, so that tests can compare strings. Clock and hook are global, so the
 * fixture sets them before a test and clears them after it. Tests that set a hook of their own
 * leave the fixture's strings empty. Finished reports are counted in bench.openedFiles and as
 * regular files below the cache folder.
 */
#include "print/PrintRun.h"

#include "platform/printing/PrintJob.h"
#include "platform/values/DateTime.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <filesystem>
#include <fstream>

namespace {

// The order of the members matters: cache is built from library.path, so library must be declared
// before it. The destructor's body runs while the members are still alive, so it may use cache.
class Reports : public testing::Test {
protected:
    Reports()
    {
        bench.runtime.libraryList = { library.path };
        // Reports are written below this folder, which lets CountFiles see those of the running
        // test alone. The last argument makes setenv replace a value that is already there, such
        // as the one of the test before.
        setenv("XDG_CACHE_HOME", cache.c_str(), 1);
        // With a fixed clock the printed date and time can be compared; OfAWholeLibrary expects
        // 12/31/2026 and 12:00:00.
        SetClock([] { return DateTime { CalendarDate { 2026, 12, 31 }, TimeOfDay { 12, 0, 0, 0 } }; });
        // Texts of one line are parted by bars.
        watchPrintedPages = [this](PrintedPage const& page) {
            // Begins with a height that no text is expected to have, so that the first text of a
            // page gets a line end before it and not a bar.
            int line = -1;
            for (PrintedText const& text : page.texts) {
                // Texts in font 2 go to the other string and skip the check below, which wants the
                // remaining texts above or below the picture.
                if (text.font == 2) {
                    pictured += text.text + '|';
                    continue;
                }
                EXPECT_FALSE(text.at.y >= page.picture.top && text.at.y < page.picture.bottom)
                    << text.text << " stands in the layout picture";
                // std::exchange keeps the new height and returns the former one. Texts a, b and c
                // at the heights 100, 100 and 140 become "\na|b\nc".
                printed += (std::exchange(line, text.at.y) == text.at.y ? "|" : "\n") + text.text;
            }
            printed += "\n-----";
        };
    }
    ~Reports() override
    {
        // The hook holds this fixture's address, so it must be gone before the fixture is.
        watchPrintedPages = nullptr;
        SetClock(nullptr);
        // A folder that was never made is no error for remove_all, so tests may leave without
        // having printed.
        std::filesystem::remove_all(cache);
    }

    // Both strings are emptied first, so the result is that of this call alone. The path of the
    // library is replaced in the member printed as well, which tests search afterwards; only the
    // returned copy gets the last line end.
    std::string Print(PrintEntryList const& entries, int copies = 1)
    {
        printed.clear();
        pictured.clear();
        PW_Print(bench.environment, {}, entries, copies);
        // Searches from the beginning again after each replacement, which ends because the word
        // put in does not contain the path.
        for (auto at = printed.find(library.path); at != std::string::npos; at = printed.find(library.path))
            printed.replace(at, library.path.size(), "LIBRARY");
        return printed + '\n';
    }
    // Looks into subfolders, too. The iterator throws if the cache folder does not exist, so
    // something must have made it before this is called.
    std::size_t CountFiles() const
    {
        using Files = std::filesystem::recursive_directory_iterator;
        return static_cast<std::size_t>(
            std::count_if(Files(cache), Files(), [](auto const& file) { return file.is_regular_file(); }));
    }

    TestLibrary library;
    PainterBench bench;
    // The blank and the letter outside ASCII take such a path through each test of the fixture.
    std::string const cache = library.path + ".für Druck";
    std::string printed, pictured; // the texts of layout pictures are in the second one
};

// Reads in binary, so that line ends are compared as they are. A file that cannot be opened gives
// an empty string, which then differs from any report.
std::string ReadFile(std::string const& path)
{
    std::ifstream file(path, std::ios::binary);
    return { std::istreambuf_iterator<char>(file), {} };
}

}

// Set KORVANE_REPORTS to a folder to get the reports as they are now.
TEST_F(Reports, OfEachKind)
{
    // Without the imported objects the comparisons below would mean nothing, so a failure ends the
    // test here.
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/print/objects", library.path)) << LibraryFailure();
    for (auto const* const entry : { "w_base.srw", "w_small.srw", "d_small.srd", "m_main.srm", "f_sum.srf",
             "u_press.sru", "s_point.srs", "q_all.srq", "p_copy.srp", "app.sra" }) {
        std::string const report = Print({ { library.path, entry } });
        std::string const file = std::string("/") + entry + ".txt";
        // Written before the comparison, so a run that fails still leaves the new text. The folder
        // must exist, since ofstream makes none.
        if (char const* const folder = std::getenv("KORVANE_REPORTS"))
            std::ofstream(folder + file, std::ios::binary) << report;
        EXPECT_EQ(report, ReadFile(sourceFolder + "/tests/print/reports" + file)) << entry;
    }
    EXPECT_EQ(bench.openedFiles.size(), 10u);
    auto const file = ReadFile(bench.openedFiles.front());
    EXPECT_TRUE(file.starts_with("%PDF"));
    // In points: 594.72 is just below the width of A4, 595.28, and 792 is the height of Letter. A
    // page of the smaller measures is cut by neither paper.
    EXPECT_NE(file.find("/MediaBox [ 0 0 594.72 792 ]"), std::string::npos)
        << "A4 and Letter hold it whole, with the margin that printers need";
}

TEST_F(Reports, HaveAPictureLikeTheSurface)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/print/objects", library.path));
    Print({ { library.path, "d_small.srd" } });
    // A bar follows each text, in the order in which the picture gives them. In the last case
    // below, the three final parts are one text broken into lines.
    EXPECT_EQ(pictured, "Name|header|name|detail|");
    Print({ { library.path, "u_press.sru" } });
    EXPECT_EQ(pictured, "Press here|") << "a standard user object is drawn as its control";
    Print({ { library.path, "w_wide.srw" } });
    EXPECT_EQ(pictured, "Far above|Far below|This text is|longer than its|field.|");
}

TEST_F(Reports, HaveTheBoxesOfAGridsheetAndNoTextOnAPage)
{
    library.Write("w_a.srw", R"(global type w_a from window
end type
type gs_plain from gridsheet within w_a
integer Width = 1000
boolean TitleBar = true
string Title = "Orders"
end type
type gs_boxed from gridsheet within w_a
integer Width = 1000
boolean TitleBar = true
boolean MaxBox = true
string Title = "Orders"
end type
type tab_a from tab within w_a
end type
type page_a from userobject within tab_a
string Text = "Page"
end type
)");
    std::vector<int> titles;
    // Takes the place of the fixture's hook, since the positions are wanted here and not the
    // texts.
    watchPrintedPages = [&](PrintedPage const& page) {
        for (PrintedText const& text : page.texts)
            if (text.font == 2)
                titles.push_back(text.at.x);
    };
    PW_Print(bench.environment, {}, { { library.path, "w_a.srw" } }, 1);
    // Just the titles of the two gridsheets: "Page", the text of the tab's page, must not be among
    // them.
    ASSERT_EQ(titles.size(), 2u);
    // The two gridsheets differ only in MaxBox. The box takes room in the title bar of the second
    // one, so its title must begin further left.
    EXPECT_GT(titles[0], titles[1]);
}

TEST_F(Reports, HaveObjectsWithoutAFaceAndTheArgumentsOfOwnEvents)
{
    library.Write("w_a.srw", R"(global type w_a from window
event ue_a (long al_a)
datastore_a datastore_a
end type
event ue_a;Beep(1)
end event
type datastore_a from datastore within w_a
string DataObject = "d_a"
end type
event datastore_a::constructor;Beep(2)
end event
)");
    auto const report = Print({ { library.path, "w_a.srw" } });
    // Asks only that the parts are there, in whatever order: the arguments beside the event's
    // name, and the property and the script of an object that has no face.
    for (std::string_view const part : { "ue_a (long al_a)  event", "DataObject = \"d_a\"", "Beep(2)" })
        EXPECT_NE(report.find(part), std::string::npos) << part << report;
}

// Nobody has placed it, and so only its scripts are told, where no object is.
TEST_F(Reports, HaveTheScriptsOfAnMdiClient)
{
    library.Write("w_a.srw", R"(global type w_a from window
windowtype WindowType = mdiframe!
end type
type mdi_1 from mdiclient within w_a
end type
event mdi_1::rbuttondown;Beep(1)
end event
)");
    for (char const* const areObjectsTold : { "0", "1" }) {
        sysSetSetting(bench.environment, "library", "WindowObjects", areObjectsTold);
        // One comparison for both settings: with "0" the script must be in the report, with "1" it
        // must not be.
        EXPECT_EQ(Print({ { library.path, "w_a.srw" } }).find("Beep(1)") == std::string::npos,
            areObjectsTold[0] == '1');
    }
}

// The report has to follow a chain: the application's open event opens w_a, whose gridsheet uses
// d_orders, one of whose columns uses d_customers.
TEST_F(Reports, TellTheGridsheetsThatAnApplicationShows)
{
    library.Write("app.sra", "global type app from application\nend type\nevent open;Open(w_a)\nend event\n");
    library.Write("w_a.srw", R"(global type w_a from window
string Title = "w_b"
end type
type gs_a from gridsheet within w_a
string DataObject = "d_orders"
end type
)");
    // w_b exists so that the name in the title of w_a could be taken for a window if titles were
    // searched.
    library.Write("w_b.srw", "global type w_b from window\nend type\n");
    library.Write("d_orders.srd", R"(global type d_orders from gridsheetobject
end type
type detail from gridsheetband within d_orders
end type
type customer from gridsheetcolumn within detail
string DataObject = "d_customers"
end type
)");
    library.Write("d_customers.srd", "global type d_customers from gridsheetobject\nend type\n");
    std::string const report = Print({ { library.path, "app.sra" } });
    EXPECT_NE(report.find("Gridsheet|d_orders"), std::string::npos) << report;
    EXPECT_NE(report.find("Gridsheet|d_customers"), std::string::npos) << report;
    EXPECT_EQ(report.find("w_b"), std::string::npos) << "a title names no window";
}

TEST_F(Reports, OfSeveralObjectsAndCopies)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/print/objects", library.path));
    // Without objects and attributes the report of a window is short, and no "CommandButton" may
    // be left in it.
    sysSetSetting(bench.environment, "library", "WindowObjects", "0");
    sysSetSetting(bench.environment, "library", "WindowAttributes", "0");
    Print({ { library.path, "w_base.srw" }, { library.path, "nothing.xyz" }, { library.path, "q_all.srq" } },
        2);
    std::string titles;
    // "Page:  " has seven characters, so the one at + 7 is the first digit of the page number. The
    // index moves on by one to find the next place.
    for (std::size_t at = 0; (at = printed.find("Page:  ", at)) != std::string::npos; ++at)
        titles += printed[at + 7];
    // Two of the three names can be printed and two copies are wanted, which makes four reports of
    // one page. Each counts its pages from 1, and the unknown ending brings no message.
    EXPECT_EQ(titles, "1111");
    EXPECT_EQ(printed.find("CommandButton"), std::string::npos);

    for (auto const* const name : { "w_base", "q_gone.srq" }) {
        // The answer must be lined up before the printing, as the message waits for it while Print
        // runs.
        bench.AnswerMessage(TextId::PrintFailed, 1);
        Print({ { library.path, name } });
        EXPECT_TRUE(bench.shown.back().text.ends_with(std::string(name) + ": There is no such object."));
    }
    bench.AnswerMessage(TextId::PrintFailed, 1);
    Print({ { library.path, "w_gone.srw" }, { library.path, "q_all.srq" } });
    EXPECT_EQ(printed.find("q_all"), std::string::npos) << "what cannot be read ends the copy";
    // The one file is that of the first printing in this test.
    EXPECT_EQ(CountFiles(), 1u) << "and leaves no file";

    bench.AnswerMessage(TextId::PrintFailed, 1);
    // The same failure, but with a printed object before it: the second file holds f_sum, and
    // q_all behind the failure is left out.
    Print({ { library.path, "f_sum.srf" }, { library.path, "w_gone.srw" }, { library.path, "q_all.srq" } });
    EXPECT_NE(printed.find("f_sum"), std::string::npos);
    EXPECT_EQ(printed.find("q_all"), std::string::npos);
    EXPECT_EQ(bench.openedFiles.size(), 2u) << "what came before it is kept";
    EXPECT_EQ(CountFiles(), 2u);
}

TEST_F(Reports, AreNoFilesWithoutAPage)
{
    Print({});
    Print({ { library.path, "nothing.xyz" } });
    EXPECT_TRUE(bench.openedFiles.empty());
    EXPECT_EQ(CountFiles(), 0u);

    // The cache folder is made anew without the folder for reports, and a plain file takes that
    // path, so that no folder can be made there.
    std::filesystem::remove_all(cache);
    std::filesystem::create_directory(cache);
    std::ofstream(vmPrintFolder()) << "a file in the place of the folder";
    bench.AnswerMessage(TextId::PrintNotStarted, IDOK);
    // Even an empty list needs the folder, so the message comes before any entry is looked at.
    Print({});
    EXPECT_NE(bench.shown.back().text.find(FromUtf8(vmPrintFolder())), std::string::npos);
}

TEST_F(Reports, EndAtOnceWhenTheyAreCancelled)
{
    std::string text;
    for (int line = 0; line < 1000; ++line)
        text += "a line\n";
    // Both ways must end the job alike: a click on the button, which is the first child of the
    // window, and Escape.
    std::function<void(Window)> const ways[] = {
        [&](Window cancel) { bench.Click(GetWindow(cancel, GW_CHILD)); },
        [](Window) { InputKey(VK_ESCAPE, true); },
    };
    for (auto const& stop : ways) {
        int pages = 0;
        watchPrintedPages = [&](PrintedPage const&) {
            ++pages;
            // Lets time go by in the middle of the job, so that the window for cancelling can come
            // up and take input.
            bench.Pass(1000);
            if (auto const cancel = FindWindowOfClass(GetDesktopWindow(), "WPrtQuit"))
                stop(cancel);
        };
        PrintScriptText(bench.environment, bench.environment.mainWindow, "long", text);
        // The thousand lines would fill many more pages. After the second one no page may come,
        // the window must be gone, and what was begun must leave no file.
        EXPECT_EQ(pages, 2);
        EXPECT_FALSE(FindWindowOfClass(GetDesktopWindow(), "WPrtQuit"));
        EXPECT_TRUE(bench.openedFiles.empty());
        EXPECT_EQ(CountFiles(), 0u);
    }
}

TEST_F(Reports, LeaveTheKeyboardToWhoTypesOn)
{
    Window const field
        = CreateWindowEx(0, "Edit", "", WS_CHILD | WS_VISIBLE, 0, 0, 100, 20, bench.environment.mainWindow);
    SetFocus(field);
    watchPrintedPages = [&](PrintedPage const&) {
        bench.Pass(1000);
        // Types while the job runs, as somebody does who goes on working in the field. The mouse
        // then presses the button, so the keyboard is not needed for cancelling.
        InputText("x");
        if (auto const cancel = FindWindowOfClass(GetDesktopWindow(), "WPrtQuit")) {
            InputMouseMove(GetWindowRect(GetWindow(cancel, GW_CHILD)).Centre());
            for (bool const down : { true, false })
                InputMouseButton(MouseButton::left, down);
        }
    };
    PrintScriptText(bench.environment, bench.environment.mainWindow, "three pages", std::string(150, '\n'));
    SetFocus(field); // as a frame does, when it is active again
    bench.Run();
    // One letter for each page until the click ends the job. Both must reach the field and not the
    // window for cancelling.
    EXPECT_EQ(GetWindowText(field), "xx");
    DestroyWindow(field);
}

TEST_F(Reports, OfAWholeLibrary)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/print/objects", library.path));
    EXPECT_EQ(PW_PrintLibrary(bench.environment, {}, library.path.c_str()), 1);
    EXPECT_NE(printed.find("Date:  12/31/2026    Time:  12:00:00"), std::string::npos);
    // Kinds of objects have a fixed order in the report of a library: functions, then windows,
    // then queries.
    EXPECT_LT(printed.find("Function entries."), printed.find("Window entries."));
    EXPECT_LT(printed.find("Window entries."), printed.find("Query entries."));
    bench.AnswerMessage(TextId::PrintFailed, 1);
    EXPECT_EQ(PW_PrintLibrary(bench.environment, {}, "/nowhere/x.kvl"), 0);
}

TEST_F(Reports, TellThatTheDiskIsFull)
{
    namespace fs = std::filesystem;
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/print/objects", library.path));
    Print({ { library.path, "q_all.srq" } });
    ASSERT_EQ(bench.openedFiles.size(), 1u);
    // The report's path is learned from a first printing, since the next one uses the same name
    // once the file is gone.
    fs::path const report = bench.openedFiles.front();
    fs::remove(report);
    // A report is first written under its name with ".part" behind it. The link sends those bytes
    // to /dev/full, where each write fails as on a full disk.
    fs::create_symlink("/dev/full", report.string() + ".part");
    bench.AnswerMessage(TextId::PrintFailed, IDOK);
    Print({ { library.path, "q_all.srq" }, { library.path, "q_all.srq" } });
    EXPECT_NE(
        bench.shown.back().text.find(FromUtf8(report.string()) + " could not be written"), std::string::npos)
        << bench.shown.back().text;
    EXPECT_EQ(bench.openedFiles.size(), 1u);
    EXPECT_EQ(CountFiles(), 0u);
}

TEST_F(Reports, OfAScript)
{
    using namespace std::string_view_literals;
    // The suffix sv keeps the length of the literal, so the null character and what follows it get
    // to the printer. A plain C string would end at it.
    PrintScriptText(bench.environment, {}, "w_a: Script", "a = 1\r\nb =\0 2"sv);
    EXPECT_EQ(printed, "\nw_a: Script\na = 1\nb =\0 2\n-----"sv);
    EXPECT_EQ(CountFiles(), 1u) << "a character that no text should have costs no report";
}

TEST(PrintJob, LongTextsGoOnInTheNextLineAndOnTheNextPage)
{
    Bench bench;
    int pages = 0, headers = 0;
    std::size_t letters = 0;
    watchPrintedPages = [&](PrintedPage const& page) {
        ++pages;
        for (PrintedText const& text : page.texts) {
            EXPECT_LT(text.at.y, printHeight);
            letters += text.text == "top" ? 0 : text.text.size();
        }
    };
    auto const job = vmPrintOpen({}, "long");
    ASSERT_TRUE(job);
    // The function given here writes the head of a page. It is called again whenever the long text
    // runs over into a new page.
    vmPrintNewPage(*job, [&] { ++headers, vmPrintText(*job, "top\r\n"); });
    vmPrintText(*job, std::string(20000, 'x'));
    vmPrintAbort(*job);
    watchPrintedPages = nullptr;
    EXPECT_EQ(pages, 2);
    // The third page has got its head when the job is aborted, but it is never finished, so the
    // hook has counted only two.
    EXPECT_EQ(headers, 3);
    // Two pages must hold more than half of the 20000 letters, which they can't if lines are cut
    // off and not continued.
    EXPECT_GT(letters, 10000u);
    EXPECT_FALSE(std::filesystem::exists(vmPrintFile(*job)));
}

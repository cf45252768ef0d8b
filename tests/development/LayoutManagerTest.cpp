/*
 * Checks the layout manager through its layout texts: a test applies a text, works the bench with
 * mouse, keys or calls, and compares the text that comes out. In these texts KVTV sets panes side
 * by side and KVTR one above the other, each pane followed by its share in percent. KVTB holds
 * tabs and ends with the index of the front one, counted from 0. KVF is a floating pane, followed
 * by its left, top, right and bottom. Pixel values rest on a painter of 800 by 600, dividers 4
 * wide and titles 18 high.
 */
#include "LayoutBench.h"
#include "platform/development/ViewCodes.h"

#include <gtest/gtest.h>

namespace {

constexpr char const* windowLayout
    = "KVTV{0 KVTB{1 WSL{0 }WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }WSV{0 40%40%20 33 33 0 2 1}0 }70 "
      "KVTB{1 KVPL{0 0}WSCL{0 }WSNC{0 }0 }30 }";
constexpr char const* plainLayout = "KVTV{0 KVTB{1 A{0 }B{0 }0 }50 C{0 }50 }";

TEST(LayoutManager, ReadsAndWritesTheSameText)
{
    struct {
        char const *text, *opened;
    } const cases[] = {
        { windowLayout, "WSL WSS WSEL WSFL WSV KVPL WSCL WSNC " },
        { "KVTV{0 KVTR{0 KVTV{0 WSTM{1 }30 WSBM{0 }70 }70 KVTB{1 WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 "
          "}0 }30 "
          "}70 KVPL{1 0}30 }",
            "WSTM WSBM WSS WSEL WSFL KVPL " },
        { "KVTR{0 KVTB{1 WSS{0 40%40%20 33 33 1 0 1}WSV{0 40%40%20 33 33 0 2 1}1 }100 }", "WSS WSV " },
        { "KVTV{0 KVPL{0 0}100 }KVF{0 WSL{0 }}19 70 609 472", "KVPL WSL " },
        { "KVTV{0 A{0 }33 B{0 }33 C{0 }34 }KVF{0 D{0 }}0 0 300 200KVF{3 KVTB{1 E{0 }F{0 }0 }}10 10 400 300",
            "A B C D E F " },
    };
    // One bench serves all cases, so each text also has to replace the one before. WSS is opened
    // anew by the third case although the second had it open.
    LayoutBench bench;
    for (auto const& c : cases) {
        bench.log.clear();
        EXPECT_TRUE(bench.layout->ApplyLayout(c.text));
        EXPECT_EQ(bench.layout->CurrentLayout(), c.text);
        EXPECT_EQ(bench.log, "changing " + std::string(c.opened) + "changed ");
    }
}

TEST(LayoutManager, TakesTheDefaultForTextsThatMakeNoSense)
{
    // Among them are a code without braces, a brace too many, a second pane at the top, shares
    // that are negative, zero or add up to 20, a number beyond 64 bits, tab 2 of two tabs,
    // floating panes without width or far too wide, and one inside a split.
    std::vector<std::string> texts = {
        ViewCode::layout,
        "KVTV{0 A{0 }50 B{0 }50 }}",
        "KVTV{0 A{0 }50 B{0 }50 }C{0 }",
        "KVTV{0 A{0 }500 B{0 }-400 }",
        "KVTV{0 A{0 }10 B{0 }10 }",
        "KVTV{0 A{0 }0 B{0 }100 }",
        "KVTV{0 A{0 }99999999999999999999 }",
        "KVTB{1 A{0 }B{0 }2 }",
        "KVTB{1 A{0 }B{0 }-1 }",
        "KVTV{0 A{0 }100 }KVF{0 B{0 }}100 100 100 300",
        "KVTV{0 A{0 }100 }KVF{0 B{0 }}0 0 2000000 300",
        "KVTV{0 KVF{0 B{0 }}0 0 200 300 100 }",
    };
    // Adds each shorter beginning of a good text, down to the empty one, so a text cut off at any
    // point is covered.
    for (std::string_view rest = windowLayout; !rest.empty();) {
        rest.remove_suffix(1);
        texts.emplace_back(rest);
    }
    std::string deep;
    // A reader that calls itself for each level without a limit would run out of stack here.
    for (int i = 0; i < 100'000; ++i)
        deep += "KVTV{0 ";
    texts.push_back(deep);

    LayoutBench bench;
    bench.layout->SetDefaultLayout(plainLayout);
    for (std::string const& text : texts) {
        EXPECT_TRUE(bench.layout->ApplyLayout(text));
        // Cut short because the deep text has 700,000 characters.
        EXPECT_EQ(bench.layout->CurrentLayout(), plainLayout) << text.substr(0, 200);
    }
}

TEST(LayoutManager, AViewThatDoesNotOpenCostsOnlyItsOwnPane)
{
    LayoutBench bench;
    bench.unknown = { "X", "Y", "Z" };
    constexpr char const* text = "KVTV{0 X{0 some text}25 A{0 }50 KVTB{1 Y{0 }B{0 }0 }25 }";
    bench.layout->ApplyLayout(text);
    // X gets no room, so A and the tabs share 800 less one divider in the ratio 50 to 25: 796 * 50
    // / 75 is 531 rounded, and B starts at 535.
    EXPECT_EQ(bench.Place("A"), (Rect { 0, 18, 531, 600 }));
    EXPECT_EQ(bench.Place("B"), (Rect { 535, 18, 800, 600 }));
    // Views that did not open stay in the text, with their own values such as "some text", so
    // saving the layout does not lose them.
    EXPECT_EQ(bench.layout->CurrentLayout(), text);
    EXPECT_EQ(bench.layout->ShowView("X"), nullptr);
    EXPECT_EQ(bench.layout->ShowView("Z"), nullptr); // nor is it in the layout
    EXPECT_EQ(bench.layout->CurrentLayout(), text);

    bench.unknown.clear();
    EXPECT_TRUE(bench.layout->ShowView("X"));
    // With X there are two dividers, and a quarter of 792 is 198.
    EXPECT_EQ(bench.Place("X"), (Rect { 0, 18, 198, 600 }));
}

TEST(LayoutManager, PanesGoWhereTheyAreDropped)
{
    // The left tabs span 0 to 398 and C spans 402 to 800. Dropped at a side of a pane, a view
    // takes half of that pane's share (50 becomes 25 and 25); at the border of everything it gets
    // 30. Splits and tabs left with a single pane dissolve. A pane let go outside the layout keeps
    // its width of 398, gets a height of 400 and hangs centred below the mouse: (300, 212) gives
    // left 300 - 199 = 101 and top 212 - 12 = 200.
    struct {
        char const* what;
        std::string_view view; // by its title
        Point to;
        unsigned keys;
        char const* layout;
    } const cases[] = {
        { "as a tab onto another pane", "C", { 200, 300 }, 0, "KVTB{1 A{0 }B{0 }C{0 }2 }" },
        { "as a tab onto a title", "C", { 200, 9 }, 0, "KVTB{1 A{0 }B{0 }C{0 }2 }" },
        { "to the bottom of another pane", "C", { 200, 570 }, 0, "KVTR{0 KVTB{1 A{0 }B{0 }0 }50 C{0 }50 }" },
        { "out of its tabs to the right side of the other pane", "A", { 780, 300 }, 0,
            "KVTV{0 B{0 }50 C{0 }25 A{0 }25 }" },
        { "to a side of its own tabs", "A", { 20, 300 }, 0, "KVTV{0 A{0 }25 B{0 }25 C{0 }50 }" },
        { "to the lower border of everything", "A", { 300, 597 }, 0,
            "KVTR{0 KVTV{0 B{0 }50 C{0 }50 }70 A{0 }30 }" },
        { "onto itself", "C", { 600, 300 }, 0, plainLayout },
        { "onto its own tabs", "A", { 200, 300 }, 0, plainLayout },
        { "no further than a hand slips", "A", { 72, 28 }, 0, plainLayout },
        { "out of the layout", "C", { 300, 212 }, Bench::control,
            "KVTB{1 A{0 }B{0 }0 }KVF{0 C{0 }}101 200 499 600" },
        { "over the border of the window", "C", { 900, 112 }, 0,
            "KVTB{1 A{0 }B{0 }0 }KVF{0 C{0 }}701 100 1099 500" },
    };
    LayoutBench bench;
    for (auto const& c : cases) {
        bench.layout->ApplyLayout(plainLayout);
        bench.Drag(bench.Title(c.view), c.to, c.keys);
        EXPECT_EQ(bench.layout->CurrentLayout(), c.layout) << c.what;
        // The dragged view is the active one even where the drag changed nothing.
        EXPECT_EQ(bench.Active(), c.view) << c.what;
        EXPECT_FALSE(bench.Place(c.view).IsEmpty()) << c.what;
    }
}

TEST(LayoutManager, DividersMoveBothNeighboursAndSharesStay)
{
    LayoutBench bench;
    // The panes share 792, which gives 198, 198 and 396. The first divider therefore lies from 198
    // to 202, and pressing at 200 takes hold of its middle.
    bench.layout->ApplyLayout("KVTV{0 A{0 }25 B{0 }25 C{0 }50 }");
    Rect const outer = bench.Place("C");
    bench.Press({ 200, 300 });
    bench.Move({ 100, 300 });
    EXPECT_EQ(bench.Place("A"), (Rect { 0, 18, 98, 600 }));
    EXPECT_EQ(bench.Place("B").left, 102);
    EXPECT_EQ(bench.Place("C"), outer);
    bench.Release({ -500, 300 });
    // However far the mouse goes, a pane keeps a width of 40.
    EXPECT_EQ(bench.Place("A").right, 40) << "it can be found again";
    EXPECT_EQ(bench.Place("C"), outer);

    bench.Press({ 42, 300 });
    bench.Move({ 300, 300 });
    bench.Key(VK_ESCAPE);
    // Escape has put the divider back already, so this release must not move it again.
    bench.Release({ 300, 300 });
    EXPECT_EQ(bench.Place("A").right, 40);

    // Back to 198, which makes the shares 25 and 25 again for the checks below.
    bench.Drag({ 42, 300 }, { 200, 300 });
    // Now 400 are left for the panes: 100, 100 and 200, with C starting at 208.
    MoveWindow(bench.window, 0, 0, 408, 300);
    EXPECT_EQ(bench.Place("A"), (Rect { 0, 18, 100, 300 }));
    EXPECT_EQ(bench.Place("C"), (Rect { 208, 18, 408, 300 }));
    // At no size at all the shares must survive, or they could not be restored from the pixels.
    MoveWindow(bench.window, 0, 0, 0, 0);
    MoveWindow(bench.window, 0, 0, 800, 600);
    EXPECT_EQ(bench.Place("C"), outer);
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTV{0 A{0 }25 B{0 }25 C{0 }50 }");
}

TEST(LayoutManager, WhoeverLiesInItsPlaceBecomesActiveNext)
{
    LayoutBench bench;
    bench.layout->ApplyLayout("KVTV{0 KVTB{1 A{0 }B{0 }C{0 }0 }50 KVTR{0 D{0 }50 E{0 }50 }50 }");
    EXPECT_EQ(bench.Active(), "A");
    bench.Click(bench.Title("E"));
    EXPECT_EQ(bench.Active(), "E");
    bench.Click(bench.CloseButton("A")); // not the active one
    EXPECT_EQ(bench.Active(), "E");
    // With E gone, D fills the right side and takes over. After D the tabs follow, where B has
    // been in front since A was closed.
    for (char const* next : { "D", "B", "C", "" }) {
        bench.Click(bench.CloseButton(bench.Active()));
        EXPECT_EQ(bench.Active(), next);
        // The last round expects no active view, and then there is none to look up.
        EXPECT_TRUE(!*next || GetFocus() == bench.Find(next)->GetViewWindow());
    }
    EXPECT_EQ(bench.layout->CurrentLayout(), "");
}

TEST(LayoutManager, ADoubleClickClosesOneView)
{
    LayoutBench bench;
    bench.layout->ApplyLayout("KVTB{0 A{0 }B{0 }C{0 }0 }");
    // The first click closes A, and the next tab moves into its place with its own close button
    // under the mouse. The second click must not close that one too.
    bench.DoubleClick(bench.CloseButton("A"));
    EXPECT_FALSE(bench.Find("A"));
    EXPECT_TRUE(bench.Find("B") && bench.Find("C"));
}

TEST(LayoutManager, AViewMayRefuseToClose)
{
    LayoutBench bench;
    bench.layout->ApplyLayout(plainLayout);
    PlainView* const view = bench.Find("A");
    view->mayClose = false;
    bench.Click(bench.CloseButton("A"));
    // One refusal stops the whole change, and the old layout stays as it was.
    EXPECT_FALSE(bench.layout->ApplyLayout(windowLayout));
    EXPECT_TRUE(bench.layout->IsOpen(*view));
    EXPECT_EQ(bench.layout->CurrentLayout(), plainLayout);

    view->mayClose = true;
    // Keeps the view alive after its window is gone, so that IsOpen can still be asked about it.
    Ref<View> const held = view->shared_from_this();
    EXPECT_TRUE(bench.layout->ApplyLayout(windowLayout));
    EXPECT_FALSE(bench.layout->IsOpen(*held));
}

TEST(LayoutManager, ViewsComeBackToTheirUsualPlace)
{
    LayoutBench bench;
    bench.layout->SetDefaultLayout(windowLayout);
    bench.layout->ApplyLayout(windowLayout);
    for (char const* code : { ViewCode::controlList, ViewCode::declarations, ViewCode::properties }) {
        bench.Find(code)->Frame().CloseView();
        EXPECT_EQ(bench.Find(code), nullptr);
        EXPECT_TRUE(bench.layout->ShowView(code));
        EXPECT_FALSE(bench.Place(code).IsEmpty());
    }
    // Equal to the window layout but for the front tab of the first group, now 4, the reopened
    // WSV. New views start without values, so the 0 in KVPL was handed to it again.
    constexpr char const* after
        = "KVTV{0 KVTB{1 WSL{0 }WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }WSV{0 40%40%20 33 33 0 2 1}4 }70 "
          "KVTB{1 KVPL{0 0}WSCL{0 }WSNC{0 }0 }30 }";
    EXPECT_EQ(bench.layout->CurrentLayout(), after);
    // Elsewhere when none of its neighbours is there.
    bench.layout->ApplyLayout("A{0 }");
    // Asked for at the side, the view gets a pane of 30; the next one, without such a wish,
    // becomes a tab beside A.
    bench.layout->ShowView(ViewCode::properties, ViewPlace::Side);
    bench.layout->ShowView(ViewCode::layout);
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTV{0 KVTB{1 A{0 }WSL{0 }1 }70 KVPL{0 0}30 }");
    // The first pane of a menu is its tree, which is narrow.
    bench.layout->ApplyLayout("KVTV{0 A{0 }20 WSS{0 }80 }");
    bench.layout->ShowView(ViewCode::structureList);
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTV{0 A{0 }20 KVTB{1 WSS{0 }WSSL{0 }1 }80 }");
}

TEST(LayoutManager, FloatingPanesMoveAndDockAgain)
{
    LayoutBench bench;
    bench.layout->SetDefaultLayout(plainLayout);
    bench.layout->ApplyLayout("KVTB{1 A{0 }B{0 }0 }KVF{0 C{0 }}300 200 600 400");
    // The frame takes 4 on each side, and the title 18 more at the top: 200 + 4 + 18 = 222.
    EXPECT_EQ(bench.Place("C"), (Rect { 304, 222, 596, 396 }));
    // Each case goes on from the result of the one before. The points taken from Title are worked
    // out here, before the first drag, so the later cases give theirs as numbers. The point (30,
    // 590) lies on the tab of B at the lower edge; (300, 262) is the title of the floating pane
    // with both views.
    struct {
        char const* what;
        Point from, to;
        char const* layout;
    } const cases[] = {
        { "moved", bench.Title("C"), bench.Title("C") + Point { -50, 50 },
            "KVTB{1 A{0 }B{0 }0 }KVF{0 C{0 }}250 250 550 450" },
        { "sized", { 548, 350 }, { 598, 350 }, "KVTB{1 A{0 }B{0 }0 }KVF{0 C{0 }}250 250 600 450" },
        { "another one joins it", { 30, 590 }, { 400, 300 },
            "A{0 }KVF{0 KVTB{1 C{0 }B{0 }1 }}250 250 600 450" },
        { "both to the right", { 300, 262 }, { 790, 300 }, "KVTV{0 A{0 }50 KVTB{1 C{0 }B{0 }1 }50 }" },
    };
    for (auto const& c : cases) {
        bench.Drag(c.from, c.to);
        EXPECT_EQ(bench.layout->CurrentLayout(), c.layout) << c.what;
    }
    bench.DoubleClick(bench.Title("B"));
    // Floated by a double click, B has the size 398 by 400 in the middle of the painter: (800 -
    // 398) / 2 = 201 and (600 - 400) / 2 = 100.
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTV{0 A{0 }50 C{0 }50 }KVF{0 B{0 }}201 100 599 500");
    bench.DoubleClick(bench.Title("B"));
    // B goes to A, its neighbour in the default layout, and not to C, beside which it was docked
    // last.
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTV{0 KVTB{1 A{0 }B{0 }1 }50 C{0 }50 }");
}

// Closed or floating views find their usual neighbours again.
TEST(LayoutManager, ViewsComeBackToTheirPlace)
{
    constexpr char const* layout
        = "KVTV{0 KVTR{0 KVTV{0 A{0 }30 B{0 }70 }70 KVTB{1 C{0 }D{0 }0 }30 }70 E{0 }30 }";
    // The three cover a pane within nested splits on either side and one directly in the outermost
    // split. Their shares have to come back exactly, not just their order.
    for (std::string const code : { "A", "B", "E" }) {
        LayoutBench bench;
        bench.layout->SetDefaultLayout(layout);
        bench.layout->ApplyLayout(layout);
        bench.DoubleClick(bench.Title(code));
        EXPECT_NE(bench.layout->CurrentLayout(), layout);
        bench.DoubleClick(bench.Title(code));
        EXPECT_EQ(bench.layout->CurrentLayout(), layout) << code << " was floating";
        // Closes the view without asking it, so the layout manager learns of it from the window
        // alone.
        DestroyWindow(bench.Find(code)->GetViewWindow());
        bench.layout->ShowView(code);
        EXPECT_EQ(bench.layout->CurrentLayout(), layout) << code << " was closed";
    }
}

TEST(LayoutManager, F6GoesRoundAllViews)
{
    LayoutBench bench;
    bench.layout->ApplyLayout("KVTV{0 A{0 }50 KVTB{1 B{0 }C{0 }1 }50 }KVF{0 D{0 }}300 200 600 400");
    // The round takes in B, which is covered by C at first, and ends with the floating D before it
    // starts over.
    std::string order = bench.Active();
    for (int i = 0; i < 4; ++i) {
        SendMessage(bench.window, WM_KEYDOWN, VK_F6);
        order += bench.Active();
        EXPECT_EQ(GetFocus(), bench.Find(bench.Active())->GetViewWindow());
    }
    EXPECT_EQ(order, "ABCDA");
    // Neither applying a text nor going round counts as arranging; opening a view does.
    EXPECT_FALSE(bench.layout->IsArranged());
    bench.layout->ShowView("E");
    EXPECT_TRUE(bench.layout->IsArranged());
}

TEST(LayoutManager, TheKeyboardStaysInAViewThatNothingCovers)
{
    LayoutBench bench;
    bench.layout->ApplyLayout("KVTV{0 A{0 }50 KVTB{1 B{0 }C{0 }0 }50 }");
    // The first letter is uncovered, the rest is the active view. C and B change places in the
    // other pane, so the keyboard stays in A. D is not open yet: it is opened and takes the
    // keyboard, until uncovering A brings it back there.
    for (char const* const each :
        { "CA", "BA", "DD", "CD", "AA" }) { // what is uncovered, what is active then
        bench.layout->UncoverView({ each, 1 });
        EXPECT_TRUE(IsWindowVisible(bench.Find(std::string(each, 1))->GetViewWindow()));
        EXPECT_EQ(bench.Active(), each + 1);
        EXPECT_EQ(GetFocus(), bench.Find(bench.Active())->GetViewWindow());
    }
}

TEST(LayoutManager, AViewMayCloseWhileItsPaneIsDragged)
{
    LayoutBench bench;
    bench.layout->ApplyLayout(plainLayout);
    bench.Press(bench.Title("C"));
    bench.Move({ 200, 300 });
    // The drag still refers to this pane, and the release that follows must not dock something
    // that is gone.
    DestroyWindow(bench.Find("C")->GetViewWindow());
    bench.Release({ 200, 300 });
    EXPECT_EQ(bench.layout->CurrentLayout(), "KVTB{1 A{0 }B{0 }0 }");
}

TEST(LayoutManager, KeepsItsLayoutWhileThePainterGoes)
{
    LayoutBench bench;
    bench.layout->ApplyLayout(plainLayout);
    bench.Find("C")->values = "12 34";
    // Replaces the log with the text as it is after the layout manager has been told of the end,
    // when the layout must still be complete for saving.
    bench.onDestroy = [&] { bench.log = bench.layout->CurrentLayout(); };
    std::weak_ptr const view = bench.Find("A")->weak_from_this();
    // Sent to the window that holds the view, which has to pass it on.
    SendMessage(GetParent(bench.Find("A")->GetViewWindow()), WM_CLOSE); // meant for the painter
    EXPECT_EQ(bench.log, "KVTV{0 KVTB{1 A{0 }B{0 }0 }50 C{0 12 34}50 }");
    // Nobody may hold on to a view once the painter has gone.
    EXPECT_TRUE(view.expired());
}
}

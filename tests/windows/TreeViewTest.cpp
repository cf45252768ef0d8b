/*
 * Checks the tree view through what a user sees and what its owner is told. Grove makes a tree
 * under a NotifiedParent, plants items from a short text, finds points to click and writes the
 * shown items out as a string again. A test plants, works the tree by keys, mouse or messages, and
 * compares Seen or the notifications. The tests that need special replies set owner.answer for it.
 */
#include "platform/windows/TreeView.h"

#include "tests/windows/NotifiedParent.h"

#include <gtest/gtest.h>

namespace {

struct Grove {
    explicit Grove(
        Style style = TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT, Rect place = { 20, 20, 320, 260 })
        : tree(bench.Make(treeViewClass, style, place))
    {
    }

    // "fruit( apple pear ) nuts": items in brackets lie in the one before them.
    void Plant(std::string_view text, TreeItem parent = {})
    {
        // The last entry is the parent for the next word. For "fruit( apple pear ) nuts", fruit
        // goes to the top level and is pushed, apple and pear go below it, ")" pops it, and nuts
        // is on the top level again. Brackets need a blank after them, since words are split at
        // blanks.
        std::vector<TreeItem> parents { parent };
        TreeItem last;
        std::istringstream words { std::string(text) };
        for (std::string word; words >> word;) {
            bool const opens = word.back() == '(';
            if (word == ")") {
                parents.pop_back();
                continue;
            }
            last = Add(opens ? std::string_view(word).substr(0, word.size() - 1) : word, parents.back());
            if (opens)
                parents.push_back(last);
        }
        SetFocus(tree);
        bench.Run();
        // Planting and taking the focus notify as well, so the notes are cleared last and a test
        // sees just its own.
        owner.notes.clear();
    }
    TreeItem Add(std::string_view text, TreeItem parent = {}, TreeItem after = TVI_LAST)
    {
        // Data counts up from 1 in the order of planting, which lets a test tell items apart by
        // number after they are gone.
        TreeViewInsert const insert {
            .parent = parent, .after = after, .item = { .text = text, .data = ++lastData }
        };
        return TreeItem(SendMessage(tree, TVM_INSERTITEM, 0, &insert));
    }
    TreeItem Next(int relation, TreeItem item = {}) const
    {
        return TreeItem(SendMessage(tree, TVM_GETNEXTITEM, relation, item));
    }
    TreeItem Find(std::string_view text) const
    {
        // Walks from each shown item to the next, so an item below a closed one isn't found and
        // gives an empty result.
        for (auto item = Next(TVGN_ROOT); item; item = Next(TVGN_NEXTVISIBLE, item))
            if (TreeView(tree).TextOf(item) == text)
                return item;
        return {};
    }
    Point At(TreeItem item, unsigned part = TVHT_ONITEMLABEL) const // on the screen
    {
        TreeItemPlace place { .item = item };
        SendMessage(tree, TVM_GETITEMRECT, 0, &place);
        // Tries pixel by pixel along the row, 3 below its top, until the hit test names the wanted
        // part. The result lies 3 further in both directions, so it isn't on the very edge. If the
        // part isn't found, the point is 0, 0.
        for (TreeViewHit hit { .at = place.rect.TopLeft() + Point { 0, 3 } }; hit.at.x < place.rect.right;
             ++hit.at.x) {
            SendMessage(tree, TVM_HITTEST, 0, &hit);
            if (hit.flags == part)
                return ClientToScreen(tree, hit.at + Point { 3, 3 });
        }
        return {};
    }
    // What is seen, from the top: an item for each word, with "." for each level, and the selected one
    // marked.
    std::string Seen() const
    {
        std::string all;
        for (auto item = Next(TVGN_ROOT); item; item = Next(TVGN_NEXTVISIBLE, item)) {
            all += all.empty() ? "" : " ";
            // Adds a dot for each parent on the way up, so red in apple in fruit becomes "..red".
            for (auto parent = Next(TVGN_PARENT, item); parent; parent = Next(TVGN_PARENT, parent))
                all += '.';
            all += TreeView(tree).TextOf(item) + (item == Next(TVGN_CARET) ? "*" : "");
        }
        return all;
    }

    NotifiedParent owner;
    ControlBench& bench = owner.bench;
    Window tree;
    std::uintptr_t lastData = 0;
};

TEST(TreeView, KeysOpenCloseAndSelect)
{
    Grove grove;
    grove.Plant("fruit( apple( red green ) pear ) nuts");
    // Each row goes on from the state the one before left. Right first opens an item and then
    // enters it, left goes to the parent and then closes it. Typing p after {end} finds pear
    // above, so the search goes round past the last item.
    for (auto const& [keys, seen] : std::initializer_list<std::pair<char const*, char const*>> {
             { "", "fruit nuts" },
             { "{down}{right}", "fruit* .apple .pear nuts" },
             { "{right}{right}{down}", "fruit .apple ..red* ..green .pear nuts" },
             { "{end}p", "fruit .apple ..red ..green .pear* nuts" },
             { "{left}{left}", "fruit* nuts" },
         }) {
        grove.bench.Work(keys);
        EXPECT_EQ(grove.Seen(), seen) << keys;
    }
}

TEST(TreeView, ChildrenAreMadeWhenTheirItemOpens)
{
    Grove grove;
    // Claims children without having any, so the button is there to click. The entry is added
    // during TVN_ITEMEXPANDING, before the item opens, and must be shown right away.
    TreeViewInsert const closed { .item = { .text = "library", .hasChildren = true } };
    TreeItem const library(SendMessage(grove.tree, TVM_INSERTITEM, 0, &closed));
    grove.owner.answer = [&](NotifyHeader& header) {
        if (header.code == TVN_ITEMEXPANDING)
            grove.Add("entry", reinterpret_cast<TreeViewNotify&>(header).item);
        return 0;
    };
    grove.bench.DoubleClick(grove.At(library, TVHT_ONITEMBUTTON));
    EXPECT_EQ(grove.Seen(), "library .entry");
}

TEST(TreeView, TheClickIsToldBeforeTheSelection)
{
    Grove grove;
    grove.Plant("a b c");
    grove.bench.Click(grove.At(grove.Find("b")));
    EXPECT_EQ(grove.Seen(), "a b* c");
    // Notes keeps the order of arrival, so this fails if the selection is told first.
    EXPECT_EQ(
        grove.owner.Notes({ NM_CLICK, TVN_SELCHANGED }), (std::vector<int> { NM_CLICK, TVN_SELCHANGED }));
}

TEST(TreeView, TheMenuOfAnItemOpensBelowIt)
{
    Grove grove;
    grove.Plant("a b c");
    grove.bench.Work("{down}{down}");
    Point asked;
    grove.owner.answer = [&](NotifyHeader& header) {
        if (header.code == NM_RCLICK)
            asked = reinterpret_cast<TreeViewNotify&>(header).at;
        return 0;
    };
    // The keyboard has no mouse position, so the place told to the owner is the lower left corner
    // of the selected label, in the tree's own coordinates.
    grove.bench.Key(VK_F10, Bench::shift);
    Rect const text = TreeView(grove.tree).TextRect(grove.Find("b"));
    EXPECT_EQ(asked, (Point { text.left, text.bottom }));
}

TEST(TreeView, TakesADoubleClickOnACutItem)
{
    Grove grove;
    grove.Plant("a( x ) b( x ) c( x ) d( x ) e( x )");
    Point const at = grove.At(grove.Find("c"));
    // Makes the tree end 3 pixels below the point to click, which cuts through c. If the first
    // click scrolled c into full sight, the second would land on another item.
    MoveWindow(grove.tree, 20, 20, 320, at.y + 3 - GetWindowRect(grove.tree).top);
    grove.bench.DoubleClick(at);
    EXPECT_EQ(grove.Seen(), "a b c* .x d e");
}

TEST(TreeView, AClickBetweenPictureAndLabelSelects)
{
    Grove grove;
    SendMessage(grove.tree, TVM_SETIMAGELIST, TVSIL_NORMAL, CreateImageList({ 16, 16 }));
    grove.Plant("fruit nuts");
    // At gives a point 3 pixels into the label. Taking off 3 and then 1 more leads to the last
    // pixel before the label, behind the picture.
    Point const label = grove.At(grove.Find("nuts")) - Point { 3, 0 };
    grove.bench.Click(label - Point { 1, 0 });
    EXPECT_EQ(grove.Seen(), "fruit nuts*");
}

TEST(TreeView, ASelectedItemKeepsItsButtonInSight)
{
    // The tree is 80 wide, less than the label. Selecting the item must not scroll sideways so far
    // that the button to its left can't be clicked.
    Grove grove(TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT, { 20, 20, 100, 260 });
    grove.Plant("much-wider-than-the-tree( apple ) nuts");
    auto const item = grove.Find("much-wider-than-the-tree");
    grove.bench.Click(grove.At(item));
    grove.bench.Click(grove.At(item, TVHT_ONITEMBUTTON));
    EXPECT_EQ(grove.Seen(), "much-wider-than-the-tree* .apple nuts");
}

TEST(TreeView, DeletedItemsAreToldAndTheSelectionMovesOn)
{
    Grove grove;
    grove.Plant("a( x y ) b c");
    // Opens a and selects x, so the deletion of a takes the selected item with it and the
    // selection has to move to b.
    grove.bench.Work("{down}{right}{right}");
    std::string deleted;
    grove.owner.answer = [&](NotifyHeader& header) {
        if (header.code == TVN_DELETEITEM)
            deleted += std::to_string(reinterpret_cast<TreeViewNotify&>(header).data);
        return 0;
    };
    SendMessage(grove.tree, TVM_DELETEITEM, 0, grove.Find("a"));
    EXPECT_EQ(grove.Seen(), "b* c");
    DestroyWindow(grove.tree);
    // The data are a 1, x 2, y 3, b 4 and c 5. Deleting a tells its children first, 2 and 3, then
    // 1. Destroying the tree tells the rest from the end, 5 and then 4.
    EXPECT_EQ(deleted, "23154");
}

TEST(TreeView, LabelsAreEdited)
{
    struct Case {
        char const* what;
        LRESULT refuses, accepts;
        char const *keys, *seen;
    };
    // A non-zero answer to TVN_BEGINLABELEDIT keeps the editor from opening, and a non-zero one to
    // TVN_ENDLABELEDIT takes the new text. In the last case no editor opens, so the typed b goes
    // to the tree and selects the item b.
    for (auto const& [what, refuses, accepts, keys, seen] :
        { Case { "accepted", 0, 1, "{f2}new{return}", "new* b" },
            { "kept by its owner", 0, 0, "{f2}new{return}", "a* b" },
            { "given up", 0, 1, "{f2}new{escape}", "a* b" }, { "refused", 1, 1, "{f2}b", "a b*" } }) {
        Grove grove(TVS_EDITLABELS);
        grove.Plant("a b");
        std::optional<std::string> typed = "nothing";
        grove.owner.answer = [&, refuse = refuses, accept = accepts](NotifyHeader& header) {
            if (header.code == TVN_ENDLABELEDIT)
                typed = reinterpret_cast<TreeViewLabel&>(header).text;
            return header.code == TVN_BEGINLABELEDIT ? refuse : header.code == TVN_ENDLABELEDIT ? accept : 0;
        };
        grove.bench.Work("{down}");
        grove.bench.Work(keys);
        EXPECT_EQ(grove.Seen(), seen) << what;
    }
}

}

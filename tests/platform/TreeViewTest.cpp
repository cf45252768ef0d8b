/*
 * Builds a tree from a line of text, works it with keys and compares what is open and selected as
 * another line of text. Plant turns the brackets into parents and children, and Seen walks the
 * visible items from the root and asks the control for each one's level and text. Both go through
 * the messages of the tree view, so nothing is read from its insides.
 */
#include <gtest/gtest.h>

#include "platform/windows/TreeView.h"
#include "tests/platform/NotifiedParent.h"

namespace {

struct Grove {
    explicit Grove(
        Style style = TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT, Rect place = { 20, 20, 320, 260 })
        : tree(bench.Make("KVTreeView32_90", style, place))
    {
    }

    // "fruit( apple pear ) nuts": items in brackets lie in the one before them.
    void Plant(std::string_view text, TreeItem parent = {})
    {
        // A stack with the open item on top. "fruit(" is pushed after it is added, so apple and
        // pear go under it; ")" pops it, and nuts lands beside fruit. Words are split at blanks,
        // so a closing bracket must stand alone.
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
        // Only notices that come after the planting are left for a test.
        parent_.notes.clear();
    }
    TreeItem Add(std::string_view text, TreeItem parent = {}, TreeItem after = TVI_LAST)
    {
        TreeViewInsert const insert {
            .parent = parent, .after = after, .item = { .text = text, .data = ++lastData }
        };
        return TreeItem(SendMessage(tree, TVM_INSERTITEM, 0, &insert));
    }
    TreeItem Next(int relation, TreeItem item = {}) const
    {
        return TreeItem(SendMessage(tree, TVM_GETNEXTITEM, relation, item));
    }
    // What is seen, from the top: an item for each word, with "." for each level, and the selected one
    // marked.
    std::string Seen() const
    {
        std::string all;
        for (auto item = Next(TVGN_ROOT); item; item = Next(TVGN_NEXTVISIBLE, item)) {
            all += all.empty() ? "" : " ";
            // Climbs to the root and writes one dot for each parent on the way.
            for (auto parent = Next(TVGN_PARENT, item); parent; parent = Next(TVGN_PARENT, parent))
                all += '.';
            all += GetTreeItemText(tree, item) + (item == Next(TVGN_CARET) ? "*" : "");
        }
        return all;
    }

    // Made first, since bench refers into it and the tree is made with bench.
    NotifiedParent parent_;
    ControlBench& bench = parent_.bench;
    Window tree;
    std::uintptr_t lastData = 0;
};

TEST(TreeView, KeysOpenCloseAndSelect)
{
    Grove grove;
    grove.Plant("fruit( apple( red green ) pear ) nuts");
    // One tree serves all rows, so each starts where the one before ended. In the third, right
    // goes from the open fruit to apple, right again opens apple, and down reaches red. In the
    // fourth, p is typed on nuts, the last item, and the search goes on from the top to pear. In
    // the last, left goes to the parent, then closes it.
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

}

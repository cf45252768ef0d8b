#pragma once

#include "platform/windows/TreeView.h"
#include "platform/windows/Windows.h"

#include <string>

// The tree of libraries as the developer sees it at the left edge.
class ShownLibraries {
public:
    // "first(second third)": what lies in an open row stands in brackets behind it.
    std::string Rows(TreeItem parent = {}) const
    {
        std::string text;
        for (auto item = Next(parent ? TVGN_CHILD : TVGN_ROOT, parent); item; item = Next(TVGN_NEXT, item)) {
            text.append(text.empty() ? "" : " ").append(GetTreeItemText(Tree(), item));
            TreeViewItem shown { .item = item };
            SendMessage(Tree(), TVM_GETITEM, 0, &shown);
            if (shown.state & TVIS_EXPANDED)
                text.append("(").append(Rows(item)).append(")");
        }
        return text;
    }
    std::string Selected() const { return GetTreeItemText(Tree(), Next(TVGN_CARET, {})); }

    Point At(std::string_view text) const // on the screen; nowhere when no row has it
    {
        for (auto item = Next(TVGN_ROOT, {}); item; item = Next(TVGN_NEXTVISIBLE, item)) {
            TreeItemPlace place { .item = item };
            if (GetTreeItemText(Tree(), item) == text && SendMessage(Tree(), TVM_GETITEMRECT, 1, &place))
                return ClientToScreen(Tree(), place.rect.Centre());
        }
        return {};
    }

private:
    TreeItem Next(int relation, TreeItem item) const
    {
        return TreeItem(SendMessage(Tree(), TVM_GETNEXTITEM, relation, item));
    }

    static Window Tree() { return WindowFromPoint({ 20, 200 }); }
};

#pragma once

#include "platform/windows/TreeView.h"
#include "platform/windows/Windows.h"

#include <string>

// The tree of libraries as the developer sees it at the left edge.
class ShownLibraries {
public:
    // "first(second third)": what lies in an open row stands in brackets behind it.
    std::string Rows(TreeItem parent = TVI_ROOT) const
    {
        std::string text;
        for (auto item = Tree().FirstBelow(parent); item; item = Tree().Next(item)) {
            text.append(text.empty() ? "" : " ").append(Tree().TextOf(item));
            if (Tree().Get(item).state & TVIS_EXPANDED)
                text.append("(").append(Rows(item)).append(")");
        }
        return text;
    }
    std::string Selected() const { return Tree().TextOf(Tree().Selected()); }

    Point At(std::string_view text) const // on the screen; nowhere when no row has it
    {
        for (auto item = Tree().FirstBelow(TVI_ROOT); item; item = Tree().NextVisible(item))
            if (Tree().TextOf(item) == text)
                return ClientToScreen(Tree(), Tree().TextRect(item).Centre());
        return {};
    }

private:
    static TreeView Tree() { return TreeView(WindowFromPoint({ 20, 200 })); }
};

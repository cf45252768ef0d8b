/*
 * Opens menus in a painter and gives tests a compact way to drive and read them. Commands go to
 * the painter's window, positions come from its tree, and the item structure is written as one
 * line of names that can be compared with an expected string.
 */
#pragma once

#include "controls/MenuItemObject.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/windows/Input.h"
#include "platform/windows/TreeView.h"
#include "surface/menus/PaintedMenuItems.h"
#include "symbols/ScriptChanges.h"
#include "tests/painters/ObjectInPainter.h"

using Action = PainterOpenRequest::Action;

// A painter with a menu, as the shell shows it.
class PaintedMenu : public ObjectInPainter {
protected:
    PainterRecord& Open(int action, std::string const& entry = {})
    {
        return ObjectInPainter::Open(action, entry, menuKind);
    }
    void Run(int command)
    {
        SendMessage(painter->record.painterWindow, WM_COMMAND, command);
        // The loop runs before the caller looks, so that work posted by the command is done.
        bench.Run();
    }
    // Where the text of an item begins in the tree.
    Point OnTree(std::string_view name)
    {
        // Items are matched by label and not by name, so the first of two equal labels is taken.
        // One below a collapsed parent is not met, and the result is then the point 0, 0.
        TreeView const tree(FindWindowOfClass(painter->record.painterWindow, treeViewClass));
        auto const label = dynamic_cast<MenuItemObject&>(Find(name)).GetLabel();
        for (auto item = tree.FirstBelow(TVI_ROOT); item; item = tree.NextVisible(item))
            if (tree.TextOf(item) == label)
                return ClientToScreen(tree, tree.TextRect(item).TopLeft());
        return {};
    }

    // "m_file(m_open m_exit) m_help"
    std::string Items() { return ItemsIn(*painter->record.mainObject); }
    // Calls itself for each item with children; a menu without items gives an empty string.
    static std::string ItemsIn(ControlObject const& menu)
    {
        std::string text;
        for (auto const& item : menu.GetChildren()) {
            text += (text.empty() ? "" : " ") + item->GetName();
            if (!item->GetChildren().empty())
                text += "(" + ItemsIn(*item) + ")";
        }
        return text;
    }

    Runtime* const runtime = &bench.runtime;
};

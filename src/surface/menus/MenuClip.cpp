/*
 * Puts menu items on the clipboard and adds them to a menu again, or copies them from one place to
 * another without it. Both ways use the same clip: Copy gathers the items with what lies in them,
 * then Add lets a Paste create them, settles them in their new level and selects them. The clip
 * remembers whether it was cut or copied, since that decides the names.
 */
#include "surface/menus/MenuClip.h"

#include "controls/MenuItemNames.h"
#include "controls/MenuItemObject.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/CopyControls.h"

namespace {

struct MenuClip {
    std::vector<CopiedControl> items;
    Taking taking = Taking::copy;
};

// In the order in which they stand, not in that of the selection.
MenuClip Copy(PainterRecord& painter, std::vector<ControlObject*> const& items, Taking taking)
{
    // The items are looked for among the children of the first one's parent. So the list may not
    // be empty, and an item of another level is left out.
    MenuClip clip { .taking = taking };
    for (auto const& item : items.front()->parent->GetChildren())
        if (std::ranges::find(items, item.get()) != items.end())
            clip.items.push_back(CopyControl(painter, *item));
    return clip;
}

class Paste {
public:
    Paste(PainterRecord& record, Taking how)
        : painter(record)
        , taking(how)
        , added(record)
        , names(record.environment, record.entry)
    {
    }

    MenuItemObject* Add(CopiedControl const& copied, MenuPlace place)
    {
        auto* const item = dynamic_cast<MenuItemObject*>(added.Add({ .ancestor = copied.ancestor,
            .container = place.menu,
            .name = NameOf(copied),
            .values = &copied.values,
            .findSuccessor = Before(place.successor) }));
        if (!item)
            return nullptr;
        if (taking == Taking::copy || copied.followsText)
            item->LetNameFollowText();
        AddScripts(painter, item->GetClassRef(), copied);
        // The item has to exist before its children, which get it as their container. They are
        // added without a successor, so each goes to the end and they keep their order.
        for (auto const& child : copied.children)
            Add(child, { *item });
        return item;
    }

private:
    std::string NameOf(CopiedControl const& copied) const
    {
        if (taking == Taking::cut)
            return names.FindFree(copied.name);
        // The text "&Open\tCtrl+O" gives the label "&Open". Without a tab rfind returns npos, and
        // substr takes the whole text.
        auto const* const text = copied.values.Find(*FindProperty(SystemType::Menu, Property::Text));
        return names.FindFree(names.FromLabel(text ? text->substr(0, text->rfind('\t')) : std::string()));
    }

    PainterRecord& painter;
    Taking const taking;
    NewControls added;
    MenuItemNames const names;
};

bool Add(PainterRecord& painter, MenuClip const& clip, MenuPlace place) // false: there is no room for any
{
    SelectionChange selection(painter);
    std::vector<ControlObject*> pasted;
    {
        // The block ends the Paste, with its NewControls, before the selection changes.
        Paste paste(painter, clip.taking);
        for (auto const& item : clip.items)
            if (auto* const copy = paste.Add(item, place))
                pasted.push_back(copy);
        SettleMenuItems(painter, pasted);
    }
    selection.Clear();
    for (auto* const item : pasted)
        selection.Add(*item);
    return !pasted.empty();
}

}

void TakeMenuItems(PainterRecord& painter, std::vector<ControlObject*> const& items, Taking taking)
{
    // Stored before anything is deleted: if Put fails, the cut items stay in the menu.
    if (!ClipStore::Put(painter.painterWindow, menuClip, Copy(painter, items, taking)))
        return MessageBeep(); // the clipboard is in use
    if (taking == Taking::cut)
        DeleteMenuItems(painter, items);
}

bool CanPasteMenuItems()
{
    return ClipStore::Stored().type() == typeid(MenuClip) && ClipStore::IsOffered(menuClip);
}

void PasteMenuItems(PainterRecord& painter, MenuPlace place)
{
    auto const* const stored = ClipStore::Get<MenuClip>(menuClip);
    if (!stored)
        return;
    // A copy: another program may take the clipboard while a message waits.
    if (Add(painter, MenuClip(*stored), place) && OpenClipboard(painter.painterWindow)) {
        // Reached only when something was added, so a paste that adds nothing leaves the clip for
        // another attempt.
        EmptyClipboard();
        CloseClipboard();
    }
}

void CopyMenuItems(PainterRecord& painter, std::vector<ControlObject*> const& items, MenuPlace place)
{
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::MenuItemCopyStep));
    // The clip is complete before Add creates anything, so new items cannot become part of what is
    // copied.
    Add(painter, Copy(painter, items, Taking::copy), place);
}

/*
 * Shows a tab with its pages in the painter. Changes of the pages or the tab lead to ArrangePages,
 * which brings the property list up to date, refreshes the labels, hides pages that are not shown
 * and gives the user objects the room inside the tab. An invisible page has no label, so the
 * number of a label is not the position among the children; LabelledPages leads from one to the
 * other.
 */
#include "controls/TabControlObject.h"

#include "controls/ControlHost.h"
#include "controls/UserObjectObject.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/controls/TabWindow.h"
#include "platform/windows/Resources.h"
#include "platform/windows/TabControl.h"
#include "resources/TextIds.h"

#include <algorithm>

void TabControlObject::EndPropertyChange()
{
    // The base gives the window its new size first, on which the room for the pages depends.
    VisualControl::EndPropertyChange();
    ArrangePages();
}

void TabControlObject::UpdateWindow(WindowNeed need)
{
    VisualControl::UpdateWindow(need);
    if (need != WindowNeed::nothing) // their labels have its colour
        ArrangePages();
}

void TabControlObject::ArrangePages()
{
    // Done even without a window, as the property list does not need one.
    ListPages();
    if (!attributes.window)
        return;
    // A page that is not shown is a null here, so positions still match those of the children.
    std::vector<AttributeBlock const*> pages;
    for (auto const& page : GetChildren())
        pages.push_back(host.IsShown(*page) ? &page->GetAttributes() : nullptr);
    vmRefreshTabWindow(attributes, pages);
    for (auto const& page : GetChildren())
        if (!host.IsShown(*page))
            ShowWindow(page->GetAttributes().window, SW_HIDE);
    // Asked only after the refresh, because the labels take part of the room.
    Rect const area = TabView(attributes.window).PageRect();
    for (auto const& page : GetChildren())
        if (auto* const userObject = dynamic_cast<UserObjectObject*>(page.get())) // else its class is gone
            userObject->FillTab(area);
}

std::vector<ControlObject const*> TabControlObject::LabelledPages() const
{
    std::vector<ControlObject const*> pages;
    for (auto const& page : GetChildren())
        if (host.IsShown(*page))
            pages.push_back(page.get());
    return pages;
}

void TabControlObject::ShowPage(ControlObject const& page)
{
    auto const pages = LabelledPages();
    // If the first of three pages is invisible, the second has label 0. A page without a label is
    // passed over.
    if (auto const place = std::ranges::find(pages, &page); place != pages.end())
        TabView(attributes.window).Select(static_cast<int>(place - pages.begin()));
}

// A click on a label shows its page, and then selects the tab like any other click on it.
LRESULT TabControlObject::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        TabView const tab(window);
        int const hit = tab.LabelAt(PointOf(lParam));
        // Goes past VisualControl, where the host could take the click.
        if (hit == tabArrows)
            return ControlObject::WindowProc(message, wParam, lParam);
        if (hit != noLabel)
            tab.Select(hit);
    }
    return VisualControl::WindowProc(message, wParam, lParam);
}

// Property list

void TabControlObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    pageOrderEntry
        = shown == Shown::alone ? list.AddEntry("PageOrder", LoadString(TextId::PageOrderEntry)) : nullptr;
    ListPages();
}

void TabControlObject::ListPages()
{
    if (!pageOrderEntry)
        return;
    PropertyEntry::Rows rows;
    for (auto const& page : GetChildren())
        rows.push_back({ page->GetName(), page->GetAttributes().text });
    pageOrderEntry->SetRows(std::move(rows));
}

void TabControlObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    if (&entry != pageOrderEntry.get())
        return;
    // Only the first cell counts, which ListPages filled with the name; rows without cells are
    // left out.
    std::vector<std::string> names;
    for (auto const& row : entry.GetRows())
        if (!row.empty())
            names.push_back(row.front());
    host.OrderPages(*this, names);
}

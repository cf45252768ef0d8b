/*
 * Finds a label of a running tab by mouse position, letter or page window, through a TabView made
 * for the call. Both ShowPage functions count from label 0 until no label comes back, and select
 * by that number.
 */
#include "platform/running/LabelledPages.h"

#include "platform/drawing/Labels.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "platform/windows/TabControl.h"

std::string HintOfPage(AttributeBlock const& tab)
{
    if (!(tab.As<TabExtension>().look & TabLook::Flickhints))
        return {};
    TabView const view(tab.window);
    auto const label = view.Label(view.LabelAt(ScreenToClient(view, GetCursorPos())));
    // The label names its page by window, so the child with that window gives the text. With no
    // label under the mouse nothing matches.
    for (auto const& page : tab.children)
        if (auto const* const own = std::get_if<UserObjectExtension>(&page.extension);
            own && label && label->page && page.window == label->page)
            return own->flickhintText;
    return {};
}

bool ShowPage(AttributeBlock const& tab, int letter)
{
    if (!IsWindowVisible(tab.window) || !IsWindowEnabled(tab.window))
        return false;
    TabView const view(tab.window);
    for (int number = 0; auto const label = view.Label(number); ++number)
        if (Label(label->text).Key() == letter) {
            view.Select(number);
            SetFocus(tab.window);
            return true;
        }
    return false;
}

void ShowPage(AttributeBlock const& tab, Window page)
{
    TabView const view(tab.window);
    for (int number = 0; auto const label = view.Label(number); ++number)
        if (label->page == page && number != view.Selected()) // asked at each key that is typed there
            view.Select(number);
}

/*
 * Turns the visible pages of a tab into labels, in page order, and hands the whole list to the tab
 * control, which is told which page to show only while it has no labels yet.
 */
#include "platform/runtime/controls/TabWindow.h"

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/TabControl.h"

// The default tabTextColor stands for the usual colour; a page with another value keeps its own.
static TabLabel LabelOf(AttributeBlock const& page, Colour usualColour)
{
    auto const* const userObject = std::get_if<UserObjectExtension>(&page.extension);
    auto const own = userObject ? *userObject : UserObjectExtension(); // else its class is gone
    TabLabel label { .page = page.window,
        .text = userObject ? page.text : page.name,
        .textColour = vmColorToRGB(
            own.tabTextColor == UserObjectExtension().tabTextColor ? usualColour : own.tabTextColor),
        .backColour = vmColorToRGB(own.tabBackColor) };
    if (page.runtime)
        label.picture = PixelsOf(vmFindPicture(*page.runtime, own.pictureName, { own.pictureMaskColor }));
    return label;
}

void vmRefreshTabWindow(AttributeBlock const& tab, std::vector<AttributeBlock const*> const& pages)
{
    std::vector<TabLabel> labels;
    int selected = 0; // counted without those that have no label
    // Invisible pages still count in number, so selectedTab 3 of the pages A, null, C gives
    // selected 1.
    for (int number = 1; auto const* const page : pages) {
        if (number++ == tab.As<TabExtension>().selectedTab)
            selected = static_cast<int>(labels.size());
        if (page)
            labels.push_back(LabelOf(*page, tab.textColor));
    }
    if (!tab.text.empty() && !labels.empty())
        labels.front().text.insert(0, tab.text + " | ");
    TabView const view(tab.window);
    // Asked before SetLabels, since the count is no longer zero once labels are there.
    bool const isFirstTime = view.Count() == 0;
    view.SetLabels(labels);
    if (isFirstTime)
        view.Select(selected);
}

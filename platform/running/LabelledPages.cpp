#include "platform/running/LabelledPages.h"

#include "platform/drawing/Labels.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "platform/windows/TabControl.h"

std::string HintOfPage(AttributeBlock const& tab)
{
    if (!(tab.As<TabExtension>().look & TabLook::Flickhints))
        return {};
    Point const at = ScreenToClient(tab.window, GetCursorPos());
    TabLabel label;
    SendMessage(tab.window, TCM_GETITEM, SendMessage(tab.window, TCM_HITTEST, {}, &at), &label);
    for (auto const& page : tab.children)
        if (auto const* const own = std::get_if<UserObjectExtension>(&page.extension);
            own && label.page && page.window == label.page)
            return own->flickhintText;
    return {};
}

bool ShowPage(AttributeBlock const& tab, int letter)
{
    if (!IsWindowVisible(tab.window) || !IsWindowEnabled(tab.window))
        return false;
    TabLabel label;
    for (int number = 0; SendMessage(tab.window, TCM_GETITEM, number, &label); ++number)
        if (Label(label.text).Key() == letter) {
            SendMessage(tab.window, TCM_SETCURSEL, number);
            SetFocus(tab.window);
            return true;
        }
    return false;
}

/*
 * Keeps a report list filling its parent view and renews its rows on demand. MakeList must come
 * first; the view then passes its messages to HandleList, where an empty result means that it
 * still has to handle the message itself. RefreshSoon only posts a message, so many changes in a
 * row cost one RefreshList.
 */
#include "views/ListPane.h"

#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"

#include <utility>

static constexpr unsigned refresh = WM_USER + 1; // posted by the view to itself

void ListPane::MakeList(Window parent, Style further, ImageList pictures)
{
    view = parent;
    // Created without a size; the next WM_SIZE gives it one.
    list = ListView(CreateWindowEx(0, listViewClass, "",
        WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | LVS_REPORT | LVS_SHOWSELALWAYS | further,
        0, 0, 0, 0, view));
    list.SetSmallPictures(pictures);
}

void ListPane::RefreshSoon()
{
    if (!std::exchange(isRefreshComing, true))
        PostMessage(view, refresh);
}

std::optional<LRESULT> ListPane::HandleList(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        if (Rect const area = GetClientRect(view); !area.IsEmpty())
            MoveWindow(list, 0, 0, area.Width(), area.Height());
        return 0;
    case WM_SHOWWINDOW:
        if (wParam)
            PostMessage(view, refresh); // it is not visible yet
        break;
    case WM_SETFOCUS:
        SetFocus(list);
        break;
    case refresh:
        // Cleared before refreshing, so a change made meanwhile can post again. A hidden list
        // skips the work, and WM_SHOWWINDOW makes up for it.
        isRefreshComing = false;
        if (IsWindowVisible(list))
            RefreshList();
        return 0;
    case WM_NOTIFY:
        if (RecordAt<NotifyHeader>(lParam)->from == list)
            return OnListNotify(*RecordAt<ListViewNotify>(lParam));
        break;
    }
    return {};
}

#pragma once

#include "platform/windows/ListView.h"

#include <optional>

// The list that fills a view. It is brought up to date once, when all that is happening is over, and only
// while the view is seen: it may lie behind another one for hours.
class ListPane {
protected:
    ListPane() = default;
    ~ListPane() = default;

    void MakeList(Window view, Style further, ImageList pictures);
    void RefreshSoon();
    // Of the view's messages those about the list; nothing when the view is to go on with one.
    std::optional<LRESULT> HandleList(unsigned message, WPARAM, LPARAM);

    ListView list;

private:
    virtual void RefreshList() = 0;
    virtual LRESULT OnListNotify(ListViewNotify const&) = 0;

    Window view;
    bool isRefreshComing = false;
};

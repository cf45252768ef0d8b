#pragma once

#include "platform/Ref.h"
#include "platform/development/View.h"
#include "platform/windows/Windows.h"

#include <functional>

class ServiceRegistry;

// Makes the view of a code, and its window, which holds a reference to it until its last message. Null: there
// is none of that code, or it could not open.
using ViewFactory
    = std::function<Ref<View>(std::string_view code, ServiceRegistry&, ViewFrame&, Window parent)>;

// Where a view goes that has no place in the default layout.
enum class ViewPlace { Main, Side };

// Divides the window of a painter into panes with a view in each. A person moves, sizes, stacks, floats and
// closes them; painters keep the layout as a text:
//   KVTV{n pane share pane share … }  side by side, KVTR{…} one above the other, with shares in per cent
//   KVTB{n pane pane … t }            stacked as tabs, number t from 0 in front
//   CODE{n values}                    a view; the values are its own
//   KVF{n pane}left top right bottom  a floating pane, after all others
class LayoutManager {
public:
    LayoutManager(ServiceRegistry&, Window painter, ViewFactory);
    LayoutManager(LayoutManager const&) = delete;
    LayoutManager& operator=(LayoutManager const&) = delete;
    ~LayoutManager();

    // The painter's window offers every message first. True: it is done, and the answer is 0.
    bool PreTranslate(Message const&);

    void SetDefaultLayout(std::string_view); // stands in for texts that make no sense; set it first
    bool CloseViews(); // false: one of them refused, and all are still there
    void EndViews(); // without asking them
    // Closes the open views, then opens those of the text. False as above. A view that does not open leaves
    // the others alone.
    bool ApplyLayout(std::string_view);
    std::string CurrentLayout() const; // also good while the painter's window is being destroyed

    // Somebody has changed it since it was applied. Which tabs are in front does not count.
    bool IsArranged() const;

    // Brings the view of that code forward, and opens it first when there is none. Null: it did not open.
    View* ShowView(std::string_view code, ViewPlace = ViewPlace::Main);
    // The same, but the keyboard stays in another view that is in sight still.
    void UncoverView(std::string_view code);
    View* FindView(std::string_view code) const; // that is open
    bool IsOpen(View const&) const;

private:
    ServiceRegistry& services;
    std::unique_ptr<class PaneLayout> const panes;
    std::string defaultLayout, applied;
};

#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Region.h"
#include "platform/windows/Windows.h"
#include "platform/windows/core/ChildGrid.h"

#include <array>
#include <memory>
#include <utility>
#include <vector>

// What the window system knows of one window. Every message that is sent may destroy any window, so a record
// is looked up again by its handle afterwards.
struct WindowRecord {
    Window handle;
    Ref<WindowClass> windowClass; // also when nobody else knows it any more
    WNDPROC procedure = nullptr;
    Style style = 0, exStyle = 0;
    std::string text;
    Icon icon; // WM_SETICON; none: that of the class
    std::intptr_t idOrMenu = 0, userData = 0;
    std::array<std::intptr_t, 5> extra {}; // DWL_MSGRESULT, DWL_DLGPROC, DWL_USER, unused, GWL_CONTROL
    std::vector<std::pair<Atom, void*>> properties;

    WindowRecord *parent = nullptr, *firstChild = nullptr, *lastChild = nullptr;
    WindowRecord *above = nullptr, *below = nullptr; // siblings
    int keyboardPlace = 0; // among them
    Window keyboardGroup; // what joins it with some of them; there may be none
    std::int64_t depth = 0; // grows from the topmost sibling to the lowest
    std::unique_ptr<ChildGrid> grid; // of the children, once there are any
    Window owner; // of a top-level window

    Rect place; // in the client area of the parent
    Rect client; // from the window's own corner
    Rect normalPlace; // to be restored after minimising or maximising

    Region stale; // has to be painted, in client coordinates
    Region painted; // by the WM_PAINT that is being handled
    enum class Painting { no, asked, begun } painting = Painting::no;
    bool erase = false; // the background of what is stale too
    bool frameStale = false;
    bool activeFrame = false; // WM_NCACTIVATE
    bool staleBelow = false; // a child has to be painted
    bool redraw = true; // WM_SETREDRAW
    bool isStaleLater = false; // when it is drawn again
    bool dying = false; // WM_DESTROY has been sent

    bool Has(Style bits) const { return (style & bits) == bits; }
    bool IsTopLevel() const { return parent && !parent->parent; }
    Size ClientSize() const { return client.GetSize(); }
    Point Corner() const; // on the screen
    Point ClientCorner() const { return Corner() + client.TopLeft(); }
    bool IsWithin(WindowRecord const& ancestor) const; // or the same
};

WindowRecord* RecordOf(Window); // null when it is gone
WindowRecord* RecordOf(Window, char const* caller); // and a line in the log
WindowRecord& DesktopRecord();
bool IsWithin(Window, Window ancestor); // or the same; false when one of them is gone

WindowRecord& NewRecord();
void FreeRecord(WindowRecord&);

// The place among the siblings: directly below `above`, or on top.
void Link(WindowRecord& child, WindowRecord& parent, WindowRecord* above);
void Unlink(WindowRecord& child);
void SetPlace(WindowRecord&, Rect); // of the record only; no messages, no painting

WindowRecord& TopLevelOf(WindowRecord&);
std::vector<Window> ChildrenOf(WindowRecord const&); // a copy, from the top, for walks that send messages

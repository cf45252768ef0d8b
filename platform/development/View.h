#pragma once

#include "platform/drawing/Handles.h"

#include <string>
#include <string_view>

struct ViewState {
    bool active = false; // serves the edit commands, as one view of a painter does
    bool ownsCommands = false; // serves those of its kind, as one view of each kind does

    friend bool operator==(ViewState, ViewState) = default;
};

// One of the windows in which a painter shows its object. It is made for a frame and lives as long as its
// window, which the layout manager moves, hides and destroys.
class View {
public:
    virtual ~View() = default;

    virtual std::string GetViewCode() const = 0; // its kind, as layout texts name it: "WSL"
    virtual Window GetViewWindow() const = 0; // activates the view when it gets the keyboard
    virtual ViewState GetViewState() const = 0;
    virtual bool QueryCloseView() = 0; // false: what it shows does not let it go

    // What a layout text keeps of it, the sizes of its parts for one: any text without braces.
    virtual std::string GetLayoutString() const { return {}; }
    virtual void SetLayoutString(std::string_view) { }
};

// The pane around a view. It lasts until the view's window has had its last message.
class ViewFrame {
public:
    virtual void SetTitle(std::string_view) = 0;
    virtual void SetShortTitle(std::string_view) = 0; // for its tab, which else shows the title
    virtual void StateChanged() = 0; // GetViewState gives something else than before
    virtual void BringForward() = 0; // nothing covers the view any more, and it has the keyboard
    virtual void CloseView() = 0; // unless the view refuses

    // Told by the view while its window is being destroyed, before it gives up its commands.
    virtual void ViewClosing() = 0;
    // The active view has closed: true for the one frame of the painter whose view becomes active now.
    virtual bool CanTakeOver() const = 0;

protected:
    ~ViewFrame() = default;
};

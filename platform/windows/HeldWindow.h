#pragma once

#include "platform/Ref.h"
#include "platform/windows/WindowEvents.h"

// An object with a window, which goes when the object does. It may belong to a larger object, its holder,
// that lives at least until the message in hand is done, even when that closes it.
class HeldWindow : protected WindowEvents {
public:
    HeldWindow(HeldWindow const&) = delete;
    HeldWindow& operator=(HeldWindow const&) = delete;

    Window GetHandle() const { return window; }

protected:
    struct Place {
        char const* className;
        std::string_view name;
        Style style = 0, exStyle = 0;
        std::optional<Rect> rect; // none: where the window system puts it
        Window parent;
        Parameter menuOrId;
        unsigned classStyle = 0;
    };
    // With a window from the beginning. The object gets the messages that come after it is made.
    explicit HeldWindow(Place const&);
    HeldWindow() = default;
    virtual ~HeldWindow();

    // False: there is no window. It shows itself when its style says so.
    [[nodiscard]] bool CreateHeld(Ref<void> const& holder, char const* className, Style, Window parent);
    // What WindowEvents has no function for. Call it for every message that is not handled.
    virtual LRESULT OnMessage(unsigned message, WPARAM, LPARAM);

    Ref<void> Hold() const { return holder.lock(); }

    Window window;

private:
    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);
    void Create(Place const&, int background);

    std::weak_ptr<void> holder;
};

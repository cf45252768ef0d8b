#pragma once

#include "platform/windows/HeldWindow.h"

#include <functional>
#include <vector>

struct StatusPane {
    int width = 0;
    std::string text;
    bool isButton = false;

    friend bool operator==(StatusPane const&, StatusPane const&) = default;
};

// What the general text can be, the most urgent first.
enum class StatusKind : std::uint8_t {
    hint, // on the tool or the menu item under the mouse
    lostLetters, // until another field has the keyboard
    work, // at which the program is
    message, // what has just happened, or why not: until the developer does the next thing
    mistake, // in what is typed, as long as it stays there
    state, // which tool is chosen, where the caret is
    ready, // for whatever comes
};

struct StatusNews {
    StatusKind kind;
    std::string text;
    Window painter; // seen only while that is in front; none: always
};

// The line below the work area: the general text (StatusText, sysSetStatusText), then the panes of the
// painter in front, which tell what is selected (PaintedSurface::ResetStatusLine).
class StatusLine final : public HeldWindow {
public:
    StatusLine(Window parent, std::function<void()> onClick); // on a pane that is a button

    static int Height();

    // Each teller has one text of a kind, until it is empty. Of all texts the most urgent is shown, and of
    // one kind the latest.
    void Tell(void const* teller, StatusNews);
    void EndMessages(); // the developer does the next thing
    void SetPainter(Window inFront);
    std::string GetText() const;
    std::string GetMessage() const; // empty: there is none
    void ShowAtOnce() const;
    void SetPanes(std::vector<StatusPane>);
    std::vector<StatusPane> const& GetPanes() const { return panes; }

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    std::string Find(StatusKind first, StatusKind last) const;
    void ShowText();
    void Paint();
    Rect PlaceOfText() const;
    bool IsOnButton() const; // the mouse

    std::function<void()> const onClick;
    std::vector<std::pair<void const*, StatusNews>> news; // the latest first
    Window painter; // in front
    std::string shown;
    std::vector<StatusPane> panes;
};

#pragma once

#include <functional>
#include <vector>

#include "platform/windows/HeldWindow.h"

struct StatusPane {
    int width = 0;
    std::string text;
    bool isButton = false;

    friend bool operator==(StatusPane const&, StatusPane const&) = default;
};

// The line below the work area. It begins with the hint of a command that somebody points at, else with a
// remark about what is typed, else with the general text (sysSetStatusText). Then come the panes of the
// painter in front, which tell what is selected (PaintedSurface::ResetStatusLine).
class StatusLine final : public HeldWindow {
public:
    StatusLine(Window parent, std::function<void()> onClick); // on a pane that is a button

    static int Height();

    void SetText(std::string_view next) { Show(text, next); }
    std::string const& GetText() const { return text; }
    std::string const& GetShownText() const { return !hint.empty() ? hint : !remark.empty() ? remark : text; }
    void ShowRemark(std::string_view next) { Show(remark, next); } // in place of the text until it is empty
    void ShowHint(std::string_view next) { Show(hint, next); } // the same, in place of both
    void ShowAtOnce() const;
    void SetPanes(std::vector<StatusPane>);
    std::vector<StatusPane> const& GetPanes() const { return panes; }

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Show(std::string& part, std::string_view next);
    void Paint();
    Rect PlaceOfText() const;
    bool IsOnButton() const; // the mouse

    std::function<void()> const onClick;
    std::string text, remark, hint;
    std::vector<StatusPane> panes;
};

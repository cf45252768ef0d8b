#pragma once

#include <vector>

#include "platform/system/ShellWindow.h"

// The line below the work area: sunken panes with a text each. Pane 0 is the general one.
class StatusLine final : public ShellWindow {
public:
    explicit StatusLine(Window parent);

    static int Height();

    void SetPanes(std::vector<int> widths); // one pane only fills the line
    void SetText(std::size_t pane, std::string_view);
    std::string const& GetText(std::size_t pane) const;
    void ShowHint(std::string_view); // in place of the general text until it is empty

private:
    struct Pane {
        int width = 0;
        std::string text;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Paint();
    Rect PlaceOf(std::size_t pane) const;

    std::vector<Pane> panes { 1 };
    std::string hint;
};

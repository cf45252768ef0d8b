#pragma once

#include <optional>
#include <span>
#include <vector>

#include "platform/system/Commands.h"
#include "platform/system/ShellWindow.h"
#include "platform/windows/PixelBuffer.h"

// A row of tool buttons, and of the boxes that some commands have in place of a button. It sends WM_COMMAND
// to its parent.
class CommandBar final : public ShellWindow {
public:
    static constexpr int separator = 0xFFFF;
    static constexpr int height = 28;

    CommandBar(Window parent, Commands const&);

    void SetCommands(std::span<int const>);
    void Refresh(); // draws the buttons whose command has changed its state
    std::optional<int> CommandAt(Point client) const;

private:
    struct Item {
        int command = 0;
        Rect place;
        ButtonState shown = ButtonState::disabled;
        Window box; // none: a button
        PixelBuffer picture;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Paint();
    void DrawButton(DeviceContext&, Item const&) const;
    Item const* ItemAt(Point client) const;
    bool IsDown(Item const&) const;
    void Press(Point);
    void Follow(Point);
    void Release();

    Commands const& commands;
    std::vector<Item> items;
    int pressed = 0; // the command whose button the mouse went down on
    bool inside = false; // the mouse is still over it
};

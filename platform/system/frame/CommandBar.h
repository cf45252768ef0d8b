#pragma once

#include <optional>
#include <vector>

#include "platform/development/CommandIds.h"
#include "platform/system/frame/Commands.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/windows/HeldWindow.h"

struct BarCommand {
    int command = 0;
    int picture = command; // number of the command that has the picture

    friend bool operator==(BarCommand, BarCommand) = default;
};

// A row of tool buttons, and of the boxes that some commands have in place of a button. It sends WM_COMMAND
// to its parent.
class CommandBar final : public HeldWindow {
public:
    static constexpr BarCommand separator { CommandId::Gap };
    static constexpr int height = 28;

    explicit CommandBar(Window parent);

    void SetCommands(Commands const&, std::vector<BarCommand>);
    void SetPicture(int command, PixelBuffer);
    void Remap(int former, int command); // its button stands for another command
    void Refresh(); // draws the buttons whose command has changed its state

    bool IsEmpty() const { return listed.empty(); }
    std::optional<int> CommandAt(Point client) const;
    Rect PlaceOf(int command) const; // on the screen; empty when it is not in the bar
    Window BoxOf(int command) const;

private:
    struct Item {
        int command = 0;
        Rect place;
        ButtonState shown = ButtonState::disabled;
        Window box; // none: a button
        PixelBuffer picture;
        ButtonLook look = ButtonLook::plain;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void MakeItems();
    void Paint();
    Item const* FindItem(int command) const;
    Item const* ItemAt(Point client) const;
    ButtonState StateOf(Item const&) const; // with the mouse on it
    void Press(Point);
    void Follow(Point);
    void Release();

    Commands const* commands = nullptr;
    std::vector<BarCommand> listed;
    std::vector<Item> items;
    int pressed = 0; // the command whose button the mouse went down on
    bool inside = false; // the mouse is still over it
};

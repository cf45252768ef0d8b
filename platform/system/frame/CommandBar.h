#pragma once

#include "platform/development/CommandIds.h"
#include "platform/system/frame/Commands.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/windows/HeldWindow.h"

#include <functional>
#include <optional>
#include <vector>

struct BarCommand {
    int command = 0;
    int picture = command; // number of the command that has the picture

    friend bool operator==(BarCommand, BarCommand) = default;
};

struct PaletteChoice;

// A row of tool buttons, and of the boxes that some commands have in place of a button. It sends WM_COMMAND
// to its parent. Where it is too short, an arrow at its end stands for the buttons that have no room, if
// somebody shows them when it is pressed.
class CommandBar final : public HeldWindow {
public:
    static constexpr BarCommand separator { CommandId::Gap };
    static constexpr int height = 28;

    explicit CommandBar(Window parent, std::function<void()> onArrow = {});

    void SetCommands(Commands const&, std::vector<BarCommand>);
    void SetPicture(int command, PixelBuffer);
    void Remap(int former, int command); // its button stands for another command
    void Refresh(); // draws the buttons whose command has changed its state

    bool IsEmpty() const { return listed.empty(); }
    std::optional<int> CommandAt(Point client) const;
    Rect PlaceOf(int command) const; // on the screen, if need be the arrow's; empty when it is not in the bar
    std::vector<PaletteChoice> HiddenChoices() const;
    Rect ArrowPlace() const; // on the screen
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

    // The second click of a double click does not undo what the first one has switched, and does nothing in
    // the painter that comes to the front when the first one closes another.
    struct Meaning {
        Commands const* commands = nullptr;
        int command = 0;
        bool isOn = false;

        friend bool operator==(Meaning const&, Meaning const&) = default;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void MakeItems();
    void Paint();
    Item const* FindItem(int command) const;
    Item const* ItemAt(Point client) const;
    ButtonState StateOf(Item const&) const; // with the mouse on it
    Rect Arrow() const; // empty: there is none
    bool IsHidden(Item const&) const;
    void Press(Point, bool twice);
    void Follow(Point);
    void Release();

    std::function<void()> const onArrow;
    Commands const* commands = nullptr;
    std::vector<BarCommand> listed;
    std::vector<Item> items;
    Meaning lastMeaning; // of the button that was pressed
    int pressed = 0; // the command whose button the mouse went down on
    bool inside = false; // the mouse is still over it
};

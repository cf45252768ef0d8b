#pragma once

#include "platform/system/frame/FrameCommands.h"

#include <map>

// The one state that menu item, tool button and key of a command share. A command that stands in the menu has
// it there; any other one is as `usual` until somebody says more.
class Commands {
public:
    Commands(Menu, ButtonState usual);

    Menu GetMenu() const { return menu; }
    ButtonState GetState(int command) const;
    void SetState(int command, ButtonState);

    // What the command is good for, for the status line: the first line of its text.
    static std::string HintOf(int command);
    static std::string NameOf(int command); // the second line, if there is one

private:
    Menu menu;
    ButtonState usual;
    std::map<int, ButtonState> outsideTheMenu;
};

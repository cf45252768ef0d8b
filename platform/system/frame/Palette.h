#pragma once

#include "platform/drawing/PixelBuffer.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/HeldWindow.h"
#include "platform/windows/InputGrab.h"

#include <functional>
#include <string>
#include <vector>

struct PaletteChoice {
    int id = 0;
    PixelBuffer picture;
    std::string name, hint; // beside the picture; in the status line
    ButtonState state = ButtonState::normal;
    bool isCommand = true; // else the id is a colour
};

// Pictures with their names to choose from, below the tool button that they belong to, with the mouse or with
// the arrow keys and Enter. A choice or a press elsewhere closes it.
class Palette final
    : public HeldWindow
    , private InputGrab {
public:
    using Listener = std::function<void(PaletteChoice const*)>; // null: the mouse is on none

    Palette(Window owner, Rect button, std::vector<PaletteChoice>, Listener onHover, Listener onChoice);
    ~Palette() override;

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Arrange();
    void Paint();
    Rect PlaceOf(std::size_t choice) const;
    int ChoiceAt(Point screen) const; // -1: none
    PaletteChoice const* FindChoice(int number) const;
    void Mark(int choice);
    void MoveMark(int by);
    void ChooseMarked();

    void OnMouse(unsigned message, Point screen) override;
    bool OnKey(Message const&) override;
    bool IsLeftBy(Point screen) const override
    {
        return !GetWindowRect(window).Contains(screen) && !button.Contains(screen);
    }
    void OnLost() override { Close(); }
    void Close();

    Rect const button;
    std::vector<PaletteChoice> choices;
    Listener onHover, onChoice;
    int rows = 1, cellWidth = 0;
    int marked = -1;
};

#pragma once

#include "platform/windows/InputGrab.h"
#include "script/PanePlaces.h"

#include <functional>

class DeviceContext;

// The button and the splitter of a script view, and what the developer does with them.
class ScriptPanes final : InputGrab {
public:
    ScriptPanes(Window owner, std::function<void()> arrange)
        : view(owner)
        , onChanged(std::move(arrange))
    {
    }
    ~ScriptPanes() override { ReleaseGrab(*this); }

    PaneShares shares;

    PanePlaces const& Fit(int height); // of the bar; places everything anew
    void ShowErrors(bool);
    void Paint(DeviceContext&) const;
    bool SetPointer(Point) const; // false: nothing of theirs is there
    bool Press(Point);

private:
    enum class Part { none, errorButton, lowerSplitter };

    Part PartAt(Point) const;
    void OnMouse(unsigned message, Point screen) override;
    bool OnKey(Message const&) override;
    void OnLost() override { End(); }
    void Follow(int y);
    void End();

    Window const view;
    std::function<void()> const onChanged;
    int barHeight = 0;
    PanePlaces places;
    Part pulled = Part::none;
    bool isOver = false; // the pressed button
};

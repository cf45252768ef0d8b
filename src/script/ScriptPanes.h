#pragma once

#include "platform/windows/InputGrab.h"
#include "platform/windows/controls/ToolTip.h"
#include "script/PanePlaces.h"

#include <functional>
#include <memory>

class DeviceContext;

// The buttons and splitters of a script view, and what the developer does with them.
class ScriptPanes final : InputGrab {
public:
    ScriptPanes(Window owner, bool withPrototypes, std::function<void()> arrange)
        : view(owner)
        , offersPrototype(withPrototypes)
        , onChanged(std::move(arrange))
    {
    }
    ~ScriptPanes() override { ReleaseGrab(*this); }

    PaneShares shares;
    bool hasPrototype = false; // what is shown has one; else its pane stays away

    int ButtonsWidth() const { return (offersPrototype ? 2 : 1) * paneButtonWidth; }
    PanePlaces const& Fit(int height); // of the bar; places everything anew
    bool IsPrototypeOpen() const { return shares.isPrototypeShown || isPrototypeNeeded; }
    void TogglePrototype();
    void OpenPrototype(); // until another script is shown, unless the developer keeps it open anyway
    void EndPrototype();
    void ShowErrors(bool);
    void Paint(DeviceContext&) const;
    bool SetPointer(bool isHere); // false: it is over nothing of theirs that has its own
    bool Press(Point);

private:
    enum class Part { none, prototypeButton, errorButton, upperSplitter, lowerSplitter };

    Part PartAt(Point) const;
    static bool IsSplitter(Part part) { return part >= Part::upperSplitter; }
    void Show(bool& shown, bool on);
    void PaintButton(DeviceContext&, Part, Rect, bool isShown) const;
    void OnMouse(unsigned message, Point screen) override;
    bool OnKey(Message const&) override;
    void OnLost() override { End(); }
    void Finish(Part, Point);
    void Follow(int y);
    void End();

    Window const view;
    bool const offersPrototype;
    std::function<void()> const onChanged;
    int barHeight = 0;
    PanePlaces places;
    Part pulled = Part::none;
    bool isOver = false; // the pressed button
    bool isPrototypeNeeded = false;
    std::unique_ptr<ToolTip> tip; // made when the mouse comes to a button
};

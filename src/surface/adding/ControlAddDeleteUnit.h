#pragma once

#include "painted/ControlList.h"
#include "platform/development/UndoUnit.h"

class PainterRecord;

// A control that came or went, with all that it holds, or a non-visual object. While it is gone, the unit
// owns it and its classes have hidden names, so that others can have theirs.
class ControlAddDeleteUnit final : public UndoUnit {
public:
    enum class Change { added, deleted };

    // An object that is deleted goes right here.
    ControlAddDeleteUnit(PainterRecord&, ControlObject&, Change);
    ~ControlAddDeleteUnit() override;

    bool Undo() override { return Swap(); }
    bool Redo() override { return Swap(); }
    std::string Description() const override;
    bool ChangesLayout() const override { return container; }
    bool ChangesObjects() const override { return true; }

private:
    bool Swap();
    void TakeOut();
    void PutBack();

    PainterRecord& painter;
    ControlObject& object;
    ControlObject* const container; // none: the object is not visual
    Change const change;
    ControlObject* successor = nullptr;
    std::unique_ptr<ControlObject> absent;
    std::vector<std::string> names; // of the absent object and what it holds
};

// Puts a new control into its place in the container.
void InsertNewControl(
    PainterRecord&, std::unique_ptr<ControlObject>, ControlObject& container, ControlObject* successor);
enum class TabGaps { close, keep }; // kept for controls that may be pasted back
void DeleteControls(
    PainterRecord&, std::vector<ControlObject*>, TabGaps = TabGaps::close); // one step to undo
void DeleteForHost(PainterRecord&, ControlObject&); // unless the command would leave it

// Its window and those of all that it holds. The first one made lies on top.
void CreateControlWindows(ControlObject&, Window container);
// The same for a control that comes to others, with its place among their windows.
void ShowControl(PainterRecord&, ControlObject&);

#pragma once

#include "foundation/WindowObjectBase.h"
#include "painted/SurfaceMode.h"
#include "platform/development/UndoManager.h"
#include "platform/system/StatusText.h"

#include <vector>

class ControlObject;
class PainterRecord;

// As long as it lives, the tab numbers of the controls in one container lie over the surface. The developer
// clicks one of them and types another. All of that is one step to undo.
class TabOrderMode final
    : public WindowObjectBase
    , public SurfaceMode {
public:
    TabOrderMode(PainterRecord&, ControlObject& container);
    ~TabOrderMode() override; // numbers the controls 10, 20, 30

    void PressKey(int virtualKey) override;

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void Paint();
    void Press(Point);
    void TypeDigit(char);
    void RemoveDigit();
    void ApplyDigits();
    void Step(bool backward);

    void GoTo(ControlObject*);
    void Repaint(ControlObject const*) const;
    std::vector<ControlObject*> Shown() const;
    std::vector<ControlObject*> InOrder() const;
    Rect LabelOf(ControlObject const&) const;

    PainterRecord& painter;
    ControlObject& container;
    UndoGroup const step;
    StatusText const advice;
    ControlObject* item = nullptr; // whose number is typed
    std::vector<ControlObject*> round; // the order in which Tab goes on
    std::string digits;
};

void ToggleTabOrderMode(PainterRecord&, ControlObject& container);

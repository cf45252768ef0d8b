#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/controls/LabelEditor.h"
#include "platform/windows/controls/RowPress.h"
#include "platform/windows/controls/RowWindow.h"
#include "platform/windows/controls/SecondClick.h"

// What list views and tree views share: items with pictures and check boxes, whose labels can be typed anew,
// and which can be dragged away.
class ItemWindow
    : public RowWindow
    , protected LabelEditor::Owner {
protected:
    explicit ItemWindow(Window owner)
        : RowWindow(owner)
    {
    }

    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void OnFocusChanged(bool gained, Window other) override;
    void OnMouseDown(Point at, unsigned keys) override { Press(at, keys, false); }
    void OnRightDown(Point at, unsigned keys) override { Press(at, keys, true); }
    void OnMouseUp(Point at) override { Release(at); }
    void OnRightUp(Point at) override { Release(at); }
    void OnMouseLost() override { press.Forget(); }
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;

    virtual void TellFocus(int code) = 0; // NM_SETFOCUS, NM_KILLFOCUS
    virtual void BarsTaken() = 0; // whoever sets all styles takes the scroll bars away
    virtual void Press(Point, unsigned keys, bool isRight) = 0;
    virtual void Release(Point) = 0;
    virtual void EditCurrent() = 0;

    void TakeKeyboard(); // a press begins

    LRESULT SetImages(WPARAM kind, ImageList);
    static unsigned Turned(unsigned state); // of the check box

    ImageList images[3]; // by LVSIL_… or TVSIL_…
    RowPress press;
    SecondClick secondClick;
    LabelEditor editor { *this };
};

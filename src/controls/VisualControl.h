#pragma once

#include "controls/AcceleratorProperty.h"
#include "controls/NameProperty.h"
#include "controls/PictureItemsProperty.h"
#include "controls/UpdateBracketUnit.h"
#include "platform/runtime/controls/ControlWindows.h"

// A control on a surface, with a window of its own or, as the drawn shapes, without one. What its kind makes
// of a property stands in the tables of the attribute block; here is what happens besides while it is
// designed.
class VisualControl : public ControlObject {
public:
    using ControlObject::ControlObject;
    ~VisualControl() override;

    void InitDefaults() override;
    void BeginPropertyChange() override;
    void EndPropertyChange() override;

    [[nodiscard]] bool CreateControlWindow(Window) override;
    void DestroyControlWindow() override;
    void ShowOrHide() override;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

protected:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    bool OnReflectedMessage(unsigned message, WPARAM, LPARAM, LRESULT&) override;
    void OnPropertyChanged(IVariableSymbol const&) override;
    void OnTypeNameChanged(ITypeSymbol const&) override;
    virtual void UpdateWindow(WindowNeed);
    void FindNamedObjects(); // again, in its own library first
    Rect PartToPaint(unsigned message) const; // of the screen

private:
    void BracketChange(UpdateBracketUnit::Side);
    WindowNeed Apply(PropertyWord, Value const&);
    void ApplyGeometry();
    void ReplaceWindow();
    void BindWindow();
    void FollowUp(PropertyWord);
    void FitWidthToText();

    bool changing = false; // its place, in several steps
    NameProperty nameProperty { *this };
    AcceleratorProperty accelerator { *this };
    PictureItemsProperty pictureItems { *this };
};

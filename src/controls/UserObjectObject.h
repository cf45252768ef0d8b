#pragma once

#include "controls/VisualControl.h"

// A user object with a face: the one that a painter draws, one that was placed as a control, or a page of a
// tab. The one that is drawn has the surface as its window.
class UserObjectObject final : public VisualControl {
public:
    using VisualControl::VisualControl;
    ~UserObjectObject() override { UserObjectObject::DestroyControlWindow(); }

    void InitDefaults() override;

    [[nodiscard]] bool CreateControlWindow(Window) override;
    void DestroyControlWindow() override;
    void ShowOrHide() override;
    void FillTab(Rect area); // a page is as large as its tab has room

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

protected:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    bool OnReflectedMessage(unsigned message, WPARAM, LPARAM, LRESULT&) override;
    void OnPropertyChanged(IVariableSymbol const&) override;
    void UpdateWindow(WindowNeed) override;

private:
    bool HasSurface() const { return attributes.window && !BoundWindow(); }
    void ShowExternalEntries() const;

    // While the property list shows the object
    Ref<PropertyEntry> tabTextEntry;
    std::vector<Ref<PropertyEntry>> externalEntries; // make sense only when another library draws it
};

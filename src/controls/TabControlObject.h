#pragma once

#include "controls/VisualControl.h"

// A tab. Its pages are what the control list has in it, in that order; their labels follow.
class TabControlObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void EndPropertyChange() override;

    void ArrangePages() override;
    void ShowPage(ControlObject const&) override;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

protected:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void UpdateWindow(WindowNeed) override;

private:
    std::vector<ControlObject const*> LabelledPages() const; // others are invisible
    void ListPages();

    Ref<PropertyEntry> pageOrderEntry; // while the property list shows it
};

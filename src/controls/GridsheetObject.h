#pragma once

#include "controls/VisualControl.h"

// The control that shows a Gridsheet. Its property list offers those of the libraries. On a form the
// Gridsheet lies in it, and its fields are objects of the painter, too.
class GridsheetObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
    void ShowAnew(); // its Gridsheet was saved

private:
    void OnPropertyChanged(IVariableSymbol const&) override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void PaintFields();
};

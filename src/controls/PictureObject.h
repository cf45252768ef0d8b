#pragma once

#include "controls/VisualControl.h"

// Shows a picture, or is a button that has one. While it has the original size it is as large as its picture
// says, and another size ends that.
class PictureObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

private:
    bool OnReflectedMessage(unsigned message, WPARAM, LPARAM, LRESULT&) override;
    void OnPropertyChanged(IVariableSymbol const&) override;
    std::optional<Size> SizeOfPicture() const; // with the edge of a button; none without a picture
};

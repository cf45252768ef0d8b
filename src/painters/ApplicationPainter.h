#pragma once

#include "controls/ApplicationObject.h"
#include "painters/LayoutPainterBase.h"
#include "platform/system/ApplicationRecord.h"

// Edits the current application: its scripts and non-visual objects, and what it gives the objects that are
// drawn for it.
class ApplicationPainter final
    : public LayoutPainterBase
    , private ApplicationSheet {
public:
    ApplicationPainter(Environment&, PainterStart);

private:
    bool Accepts(PainterStart const&) override;
    void OnCommand(Command const&) override;
    void ShowSheet() override;

    ApplicationRecord application; // its steps find it among the painter's services
};

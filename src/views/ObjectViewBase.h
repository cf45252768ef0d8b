#pragma once

#include "foundation/ViewBase.h"
#include "views/LibraryDrops.h"

class PainterRecord;

// What layout view and control list have in common: both show the controls on the painted object, and serve
// the commands that place, copy and arrange them.
class ObjectViewBase : public ViewBase {
protected:
    ObjectViewBase(ServiceRegistry&, ViewFrame&, ViewKind const&);

    void OnCreate() override;
    void OnDestroy() override;
    Answer OnNotify(NotifyCode, Notice) override;

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;

    PainterRecord& painter;

private:
    std::optional<LibraryDrops> drops;
};

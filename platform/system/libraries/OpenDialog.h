#pragma once

#include "platform/system/libraries/ObjectDialog.h"

// Which object to open, or which one to inherit from.
class OpenDialog final : public ObjectDialog {
public:
    OpenDialog(Environment&, EntryKind, ChooseFor);
    std::optional<PainterOpenRequest> Ask(Window owner);

private:
    void OnStart() override;
    void ShowName(std::string const&) override;
    void OnNameChanged(std::string const&) override;
    void OnButton(int id) override;

    ChooseFor const purpose;
    PainterOpenRequest request;
};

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
    void OnNameTyped(std::string const&) override;
    void OnNameChanged(std::string const&) override;
    void OnButton(int id) override;
    void Find(std::string const& typed); // in all libraries
    void FindAgain();

    ChooseFor const purpose;
    std::vector<std::vector<std::string>> objects; // of each library, once somebody types
    PainterOpenRequest request;
};

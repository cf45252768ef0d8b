#include "platform/development/properties/ValueEditor.h"

namespace {

// A button in place of a value.
class CommandEditor final : public ValueEditor {
public:
    Button GetButton() const override { return Button::whole; }
};

}

std::unique_ptr<ValueEditor> MakeCommandEditor(EntryDescriptor const&)
{
    return std::make_unique<CommandEditor>();
}

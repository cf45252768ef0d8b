/*
 * Offers the named pointers in a combo box that also takes typed text; each name is both what is
 * shown and what is stored, and reading is left to the base class.
 */
#include "platform/development/properties/ValueEditor.h"
#include "platform/runtime/controls/Pointers.h"
#include "platform/windows/Controls.h"

namespace {

class PointerEditor final : public ValueEditor {
public:
    PointerEditor()
    {
        for (auto const& pointer : NamedPointers())
            choices.push_back({ std::string(pointer.name), std::string(pointer.name) });
    }
    Field GetField() const override { return { .className = "ComboBox", .style = CBS_DROPDOWN }; }
};

}

std::unique_ptr<ValueEditor> MakePointerEditor(EntryDescriptor const&)
{
    return std::make_unique<PointerEditor>();
}

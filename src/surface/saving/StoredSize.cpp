/*
 * Adds the window frame to the stored width and height for the lifetime of the object and takes it
 * off again at the end. This concerns windows whose size is computed; for others the frame stays
 * at its initial value.
 */
#include "surface/saving/StoredSize.h"

#include "controls/WindowObject.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/values/Units.h"

StoredSize::StoredSize(ControlObject& object)
    : symbol(object.GetSymbol())
{
    auto const* const window = dynamic_cast<WindowObject const*>(&object);
    if (window && window->GetAttributes().sizeComputed)
        frame = window->FrameSize();
    Add(frame);
}

StoredSize::~StoredSize() { Add({ -frame.width, -frame.height }); }

void StoredSize::Add(Size change)
{
    // A change of zero stores nothing, because StoreValueText would mark the symbol as edited.
    for (auto const& [property, units] :
        { std::pair(Property::Width, change.width), std::pair(Property::Height, change.height) })
        if (units != 0)
            symbol.StoreValueText(*FindProperty(SystemType::Window, property),
                std::to_string(AddUnits(symbol.FindVariable(property)->GetInt().value_or(0), units)));
}

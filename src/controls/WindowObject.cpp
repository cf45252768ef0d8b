#include "controls/WindowObject.h"

#include "controls/ControlHost.h"
#include "controls/ControlStyles.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/Units.h"

#include <utility>

void WindowObject::InitDefaults()
{
    ApplyDefaultSize(*this);
    SetPropertyLong(Property::BackColor, static_cast<int>(host.defaults.Colours(ColourGroup::windows).back));
    attributes.sizeComputed = true;
}

bool WindowObject::CreateControlWindow(Window surface)
{
    attributes.window = surface;
    if (!std::exchange(attributes.sizeComputed, true))
        TakeFrameOff();
    return true;
}

// A stored size is that of the whole window.
void WindowObject::TakeFrameOff()
{
    bool const hasMenu = !attributes.As<WindowExtension>().menuName.empty();
    Size const frame = vmWindowSizeForStyle({}, attributes.style, attributes.exStyle, hasMenu);
    Size const client { std::max(attributes.width - frame.width, 0),
        std::max(attributes.height - frame.height, 0) };
    UndoSuspension const unrecorded(GetUndoManager());
    SetPropertyLong(Property::Width, vmConvertUnits(client.width, UnitCode::PixelsToUnitsAcross));
    SetPropertyLong(Property::Height, vmConvertUnits(client.height, UnitCode::PixelsToUnitsDown));
}

void WindowObject::UpdateWindow(WindowNeed need)
{
    if (need == WindowNeed::place)
        VisualControl::UpdateWindow(need);
    else if (need != WindowNeed::nothing) // its styles are not those of the surface
        host.InvalidatePaintedObject(*this);
}

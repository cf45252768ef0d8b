/*
 * Offers one command that switches the auto-instantiate setting of the painted class; its handler
 * and its state both go by CanChange, so it is disabled in just those cases where running it would
 * do nothing.
 */
#include "controls/CustomClassObject.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"

// Null for a class that is made from one of the system's: only the developer's own can do without "create".
static CustomClassObject* PaintedClass(PainterRecord const& painter)
{
    return dynamic_cast<CustomClassObject*>(painter.mainObject);
}

// Refuses a missing object, and a class that inherits the setting from its ancestor.
static bool CanChange(CustomClassObject const* object)
{
    return object && !object->InheritsAutoInstantiate();
}

static void ToggleAutoInstantiate(PainterRecord& painter, int)
{
    if (auto* const object = PaintedClass(painter); CanChange(object))
        object->ChangeAutoInstantiate(!object->IsAutoInstantiate());
}

static constexpr CommandGroup::Handler handlers[] = { { CommandId::AutoInstantiate, ToggleAutoInstantiate } };

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    auto const* const object = PaintedClass(painter);
    // The mark does not depend on CanChange: a class that inherits the setting shows it as on, but
    // disabled.
    table.Add(CommandId::AutoInstantiate, CanChange(object), object && object->IsAutoInstantiate());
}

constexpr CommandGroup classCommands { handlers, AddStates };

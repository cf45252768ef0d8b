/*
 * Chooses an event by type in three steps: the table of placed controls, a few types named here,
 * then "constructor" for descendants of the non-visual object.
 */
#include "script/texts/DefaultEvents.h"

#include "platform/catalogue/Catalogue.h"
#include "resources/PlacedControls.h"

std::string_view DefaultEventOf(TypeCode type)
{
    if (auto const* const control = PlacedControls::Find(type))
        return control->firstEvent;
    switch (type) {
    case SystemType::Application:
    case SystemType::Window:
        return "open";
    case SystemType::Menu:
        return "clicked";
    // Stands apart from the default, which answers by descent alone.
    case SystemType::DataStore:
        return "itemchanged";
    default: // the first that a non-visual object has
        return DescendsFrom(type, SystemType::NonVisualObject) ? "constructor" : std::string_view();
    }
}

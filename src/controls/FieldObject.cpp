/*
 * Gives a new field in a band its font, size, border, colour and text, and keeps the grid in order
 * when a field changes. A change goes to the base class first and then to the row and the rest of
 * the grid, except while undo replays it.
 */
#include "controls/FieldObject.h"

#include "KVUDO90.h"
#include "controls/ControlHost.h"
#include "controls/ControlStyles.h"
#include "controls/DefaultSize.h"
#include "controls/FieldLook.h"
#include "controls/GridRules.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <optional>

void FieldObject::InitDefaults()
{
    auto const type = GetTypeCode();
    // The font comes before ApplyDefaultSize, which measures with it.
    if (FindProperty(type, Property::FaceName))
        KVWS_ObjectInitFonts(host.defaults, *this);
    ApplyDefaultSize(*this);
    auto const look = FieldLook::OfNew(*host.services.GetService<Environment>(), type);
    SetBorder(*this, look.border);
    if (FindProperty(type, Property::TextColor))
        SetPropertyLong(Property::TextColor, static_cast<int>(look.colour));
    if (type == SystemType::GridsheetText)
        SetPropertyText(Property::Text, LoadString(TextId::TextOfNewField));
}

void FieldObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    // The tab parts the word that is shown from the value that is stored.
    if (auto const entry = list.FindEntry("BackColor"))
        entry->AddChoice("Transparent\t" + std::to_string(TransparentColour));
}

void FieldObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    auto const* const undo = GetUndoManager();
    if (undo && undo->IsReplaying()) // what follows in a grid is part of the step
        return VisualControl::OnPropertyChanged(variable);
    auto const property = variable.GetProperty();
    std::optional<GridRow> row;
    // The row is taken before the base class deals with the change and arranged only after it.
    if (property == Property::X || property == Property::Width)
        row.emplace(*this);
    VisualControl::OnPropertyChanged(variable);
    // A new position or width arranges the row again; a change of Visible closes it, and only if
    // the field lies in one.
    if (row)
        row->Arrange();
    else if (property == Property::Visible && LiesInRow(*this))
        CloseRow(*this);
    FollowInGrid(*this, property);
}

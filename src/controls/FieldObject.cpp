#include "controls/FieldObject.h"

#include "KVUDO90.h"
#include "controls/ControlHost.h"
#include "controls/ControlStyles.h"
#include "controls/DefaultSize.h"
#include "controls/FieldLook.h"
#include "controls/GridRules.h"
#include "controls/GridsheetColumns.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/database/SqlExpression.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <optional>

void FieldObject::InitDefaults()
{
    auto const type = GetTypeCode();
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
    if (auto const entry = list.FindEntry("BackColor"))
        entry->AddChoice("Transparent\t" + std::to_string(TransparentColour));
}

void FieldObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    auto const property = variable.GetProperty();
    std::optional<GridRow> row;
    if (property == Property::X || property == Property::Width)
        row.emplace(*this);
    VisualControl::OnPropertyChanged(variable);
    if (row)
        row->Arrange();
    else if (property == Property::Visible && LiesInRow(*this))
        CloseRow(*this);
    FollowInGrid(*this, property);
    if (property == Property::Expressions && parent)
        CheckRules();
}

std::string FieldObject::WhyNoRule(std::string_view rule) const
{
    auto const equals = std::min(rule.find('='), rule.size());
    auto const property = FindPropertyWord(rule.substr(0, equals));
    if (property == noProperty || equals == rule.size() || !FindProperty(GetTypeCode(), property))
        return formatText(LoadString(TextId::RuleOfNoProperty), rule);
    return WhyNoExpression(
        rule.substr(equals + 1), ColumnNamesOf(*host.services.GetService<Environment>(), *parent->parent));
}

// What cannot be worked out stays as it was typed.
void FieldObject::CheckRules() const
{
    for (auto const& rule : ParseStringList(GetPropertyText(Property::Expressions)))
        if (auto const refusal = WhyNoRule(rule); !refusal.empty())
            return sysSetStatusText(*host.services.GetService<Environment>(), host.surfaceWindow, 0, refusal);
}

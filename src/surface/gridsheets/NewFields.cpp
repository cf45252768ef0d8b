#include "surface/gridsheets/NewFields.h"

#include "controls/ControlStyles.h"
#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/drawing/TextLine.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/InputMask.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>

namespace {

constexpr std::string_view headingEnd = "_t";

MaskType DataTypeOf(SelectedColumn const& column)
{
    switch (KindOfColumn(column.type)) {
    case ColumnKind::number:
    case ColumnKind::longNumber:
        return MaskType::numeric;
    case ColumnKind::real:
    case ColumnKind::decimal:
        return MaskType::decimal;
    case ColumnKind::date:
        return MaskType::date;
    case ColumnKind::time:
        return MaskType::time;
    case ColumnKind::dateTime:
    case ColumnKind::timestamp:
        return MaskType::dateTime;
    default:
        return MaskType::string;
    }
}

// Room is left for the end of the heading's name, and for a number.
std::string UsableName(std::string_view column)
{
    std::string name;
    for (std::size_t i = 0; i < column.size();) {
        auto const letter = column.substr(i, CharacterLength(column, i));
        name += HasNameCharacters(letter) && letter != "-" ? std::string(letter) : "_";
        i += letter.size();
    }
    name = CutAtCharacter(name, longestName - headingEnd.size() - 4);
    return libIsUsableName(name + "1") ? name : "c_" + name;
}

std::string FreeName(ControlObject const& gridsheet, std::string_view column)
{
    auto& runtime = gridsheet.GetSymbol().GetServer()->GetRuntime();
    auto const isFree = [&](std::string const& name) {
        return libIsUsableName(name) && !vmFindObject(runtime, gridsheet.GetClassRef().entry, name);
    };
    auto const wanted = UsableName(column);
    auto name = wanted;
    for (int number = 1; !isFree(name) || !isFree(name + std::string(headingEnd)); ++number)
        name = wanted + std::to_string(number);
    return name;
}

void SetPlace(ControlObject& object, Rect place)
{
    object.SetPropertyLong(Property::X, place.left);
    object.SetPropertyLong(Property::Y, place.top);
    object.SetPropertyLong(Property::Width, place.Width());
    object.SetPropertyLong(Property::Height, place.Height());
}

}

std::string HeadingText(std::string_view column, std::string_view between)
{
    std::string text;
    bool begins = true;
    for (std::size_t i = 0; i < column.size();) {
        std::string letter(column.substr(i, CharacterLength(column, i)));
        i += letter.size();
        if (begins && letter[0] >= 'a' && letter[0] <= 'z' && letter.size() == 1)
            letter[0] = static_cast<char>(letter[0] - 'a' + 'A');
        begins = letter == "_";
        text += begins ? between : std::string_view(letter);
    }
    return text;
}

NewFields::NewFields(PainterRecord& record, ControlObject& target, FieldLayout wanted)
    : painter(record)
    , gridsheet(target)
    , layout(wanted)
    , controls(record)
{
}

ControlObject* NewFields::AddColumn(SelectedColumn const& column, Rect place, int tabOrder)
{
    auto* const band = FindBand(gridsheet, "detail");
    if (!band)
        return nullptr;
    return controls.Add({ .ancestor = systemClass(SystemType::GridsheetColumn),
        .container = *band,
        .name = FreeName(gridsheet, column.name),
        .prepare = [&](ControlObject& field) {
            SetPlace(field, place);
            if (layout == FieldLayout::grid) // it has lines between its columns
                SetBorder(field, Border::none);
            field.SetPropertyText(Property::Column, column.name);
            field.SetPropertyLong(Property::TabOrder, tabOrder);
            auto const type = DataTypeOf(column);
            field.SetPropertyLong(Property::MaskDataType, static_cast<int>(type));
            if (type == MaskType::string)
                field.SetPropertyLong(Property::Limit, column.length);
        } });
}

ControlObject* NewFields::AddHeading(ControlObject const& column, ControlObject& band, Rect place)
{
    return controls.Add({ .ancestor = systemClass(SystemType::GridsheetText),
        .container = band,
        .name = column.GetName() + std::string(headingEnd),
        .prepare = [&](ControlObject& heading) {
            SetPlace(heading, place);
            heading.SetPropertyText(Property::Text, HeadingText(column.GetPropertyText(Property::Column)));
        } });
}

int NewFields::WidthOf(SelectedColumn const& column) const
{
    constexpr int shortestShown = 4, longestShown = 50, lettersOfDateTime = 20, frame = 8;
    int const letters = DataTypeOf(column) == MaskType::dateTime ? lettersOfDateTime : column.length;
    int const pixels = letters == 0 ? 4 * GetSystemMetrics(SM_CXSIZE)
                                    : std::clamp(letters, shortestShown, longestShown)
                * GetTextMetrics(ControlFont(painter.defaults.font)).averageWidth
            + frame;
    return vmConvertUnits(pixels, UnitCode::PixelsToUnitsAcross);
}

int NewFields::HeightOfLine() const
{
    return vmConvertUnits(GetSystemMetrics(SM_CYSIZE), UnitCode::PixelsToUnitsDown);
}

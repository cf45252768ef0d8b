/*
 * Makes column fields and their headings in a Gridsheet, with free names, measured sizes and the
 * fonts of the application. A caller measures with WidthOf, WidthOfHeading and HeightOfLine, makes
 * the field with AddColumn and passes it on to AddHeading, which takes the name, the text and in a
 * grid the alignment from it. The field must therefore exist before its heading. Both are added
 * through the same NewControls.
 */
#include "surface/gridsheets/NewFields.h"

#include "controls/ControlStyles.h"
#include "controls/GridRules.h"
#include "controls/GridsheetColumns.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/drawing/TextLine.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Application.h"
#include "platform/values/Colours.h"
#include "platform/values/InputMask.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>

namespace {

// Room is left for the end of the heading's name, and for a number.
std::string UsableName(std::string_view column)
{
    std::string name;
    // What a name cannot hold becomes an underscore, and so does a hyphen: "unit-price" gives
    // "unit_price".
    for (auto const letter : CharactersOf(column))
        name += HasNameCharacters(letter) && letter != "-" ? letter : "_";
    name = FirstCharacters(name, longestName - headingEnd.size() - 4);
    // Tried with a digit behind it, because a word that is refused alone may still serve with a
    // number, which FreeFieldName then adds. One that is refused even so gets "c_" in front;
    // otherwise the search there might find no number that helps.
    return libIsUsableName(name + "1") ? name : "c_" + name;
}

void SetPlace(ControlObject& object, Rect place)
{
    object.SetPropertyLong(Property::X, place.left);
    object.SetPropertyLong(Property::Y, place.top);
    object.SetPropertyLong(Property::Width, place.Width());
    object.SetPropertyLong(Property::Height, place.Height());
}

}

std::string FreeFieldName(ControlObject const& gridsheetOrField, std::string_view column)
{
    auto& runtime = gridsheetOrField.GetSymbol().GetServer()->GetRuntime();
    auto const isFree = [&](std::string const& name) {
        return libIsUsableName(name) && !vmFindObject(runtime, gridsheetOrField.GetClassRef().entry, name);
    };
    auto const wanted = UsableName(column);
    auto name = wanted;
    // The name and the same name with the end of a heading must both be free, as AddHeading uses
    // the second without looking again. If "price" is in use the next try is "price1", and if only
    // the heading of "price1" is in use, "price2".
    for (int number = 1; !isFree(name) || !isFree(name + std::string(headingEnd)); ++number)
        name = wanted + std::to_string(number);
    return name;
}

// Goes through the characters once, with two facts about the one before: whether it was an
// underscore, so that a word begins, and whether it was a small letter. "ORDER_ID" becomes "ORDER
// ID": its capitals stay, and none of them follows a small letter.
std::string HeadingText(std::string_view column, std::string_view between)
{
    std::string text;
    bool begins = true, wasSmall = false;
    for (auto const each : CharactersOf(column)) {
        std::string letter(each);
        if (begins)
            letter = UpperText(letter);
        // Digits and signs are the same in both cases, so they count neither as capital nor as
        // small.
        bool const isCapital = letter != LowerText(letter);
        if (isCapital && wasSmall && between == " ") // "UnitPrice"
            text += between;
        wasSmall = letter != UpperText(letter);
        begins = letter == "_";
        // The underscore itself gives way to the separator. It is no small letter, so in
        // "Unit_Price" the P does not bring a second one.
        text += begins ? between : std::string_view(letter);
    }
    return text;
}

NewFields::NewFields(PainterRecord& record, ControlObject& target, FieldLayout wanted)
    : painter(record)
    , gridsheet(target)
    , layout(wanted)
    , table(record, target)
    , columnFont(CurrentApplication(record.environment).fonts[ApplicationRecord::column])
    , headingFont(
          CurrentApplication(record.environment)
              .fonts[wanted == FieldLayout::grid ? ApplicationRecord::header : ApplicationRecord::label])
    , controls(record)
{
}

ControlObject* NewFields::AddColumn(SelectedColumn const& column, Rect place, int tabOrder)
{
    auto* const band = FindBand(gridsheet, "detail");
    // Without a detail band there is nowhere to put the field, and the caller gets null.
    if (!band)
        return nullptr;
    return controls.Add({ .ancestor = systemClass(SystemType::GridsheetColumn),
        .container = *band,
        .name = FreeFieldName(gridsheet, column.name),
        .prepare = [&](ControlObject& field) {
            SetPlace(field, place);
            SetFont(field, columnFont);
            if (layout == FieldLayout::grid) // it has lines between its columns
                SetBorder(field, Border::none);
            field.SetPropertyText(Property::Column, column.name);
            bool const isTyped = table.Takes(column);
            // A column that the update table cannot store, or that holds bytes, gets 0 whatever
            // number the caller passed.
            field.SetPropertyLong(Property::TabOrder, isTyped ? tabOrder : 0);
            if (isTyped && layout == FieldLayout::free && gridsheet.parent) // on a form it stands out
                field.SetPropertyLong(Property::BackColor, static_cast<int>(WindowBackgroundColour));
            FitToType(field, column);
        } });
}

ControlObject* NewFields::AddHeading(ControlObject const& column, ControlObject& band, Rect place)
{
    return controls.Add({ .ancestor = systemClass(SystemType::GridsheetText),
        .container = band,
        .name = column.GetName() + std::string(headingEnd),
        .prepare = [&](ControlObject& heading) {
            SetPlace(heading, place);
            SetFont(heading, headingFont);
            // Taken from the Column property and not from the field's name, which may bear a
            // number or "c_".
            heading.SetPropertyText(Property::Text, HeadingText(column.GetPropertyText(Property::Column)));
            // The heading copies the alignment that the column has at this moment; a later change
            // to the column does not reach it.
            if (layout == FieldLayout::grid)
                heading.SetPropertyLong(Property::Alignment, column.GetPropertyLong(Property::Alignment));
        } });
}

int NewFields::WidthOf(SelectedColumn const& column) const
{
    constexpr int shortestShown = 4, longestShown = 50, lettersOfText = 30, lettersOfDateTime = 20;
    constexpr int longestCode = 8, longestNumber = 20; // such as "SMITH", and of a telephone
    constexpr int borderAndMargins = 8;
    auto const font = ControlFont(columnFont);
    auto const type = DataTypeOf(column);
    bool const isText = type == MaskType::string && !column.type.empty() && !HoldsBytes(column.type);
    // A date with time counts 20 letters, a known length is brought between 4 and 50, and text of
    // unknown length counts 30. Anything else stays at 0, which selects the fixed width below.
    int const letters = type == MaskType::dateTime ? lettersOfDateTime
        : column.length > 0                        ? std::clamp(column.length, shortestShown, longestShown)
        : isText                                   ? lettersOfText
                                                   : 0;
    auto const widthOf = [&](char letter, int count) {
        return GetTextExtentPoint(font, std::string(static_cast<std::size_t>(count), letter)).width;
    };
    bool const isNumber = IsNumber(type);
    // The widest of three measures wins. A number of length 6 is measured as 6 average letters and
    // as 7 zeros; a text of 8 as 8 average letters, 8 zeros and 8 capitals M; a text of 30 by
    // average letters alone, as room for 30 capitals would be wasted on most values.
    int const digits = isNumber ? letters + 1 : column.length <= longestNumber ? column.length : 0;
    int const capitals = !isNumber && column.length <= longestCode ? column.length : 0;
    int const shown = std::max(
        { letters * GetTextMetrics(font).averageWidth, widthOf('0', digits), widthOf('M', capitals) });
    // With nothing known about the length, the width of four title bar buttons has to do.
    int const pixels = letters == 0 ? 4 * GetSystemMetrics(SM_CXSIZE) : shown + borderAndMargins;
    return vmConvertUnits(pixels, UnitCode::PixelsToUnitsAcross);
}

int NewFields::WidthOfHeading(SelectedColumn const& column) const
{
    constexpr int margins = 8, widest = 800;
    int const width = GetTextExtentPoint(ControlFont(headingFont), HeadingText(column.name)).width + margins;
    // The limit is in units and so applies after the conversion; a longer heading is cut off at
    // the width of 800.
    return std::min(vmConvertUnits(width, UnitCode::PixelsToUnitsAcross), widest);
}

// One height serves the field and its heading, so it must suit the higher of the two fonts. The
// height of a title bar button is the least.
int NewFields::HeightOfLine() const
{
    int pixels = GetSystemMetrics(SM_CYSIZE);
    for (auto const& font : { columnFont, headingFont })
        pixels = std::max(pixels, GetTextMetrics(ControlFont(font)).height);
    return vmConvertUnits(pixels, UnitCode::PixelsToUnitsDown);
}

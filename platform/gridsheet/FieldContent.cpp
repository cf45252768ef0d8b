#include "platform/gridsheet/FieldContent.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/EditMaskWindow.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

bool IsGeneral(std::string_view format) { return format.empty() || sameName(format, "[General]"); }

bool IsNumber(MaskType type) { return type == MaskType::numeric || type == MaskType::decimal; }

struct DateType {
    MaskType type;
    std::string_view format, refusal;
};
constexpr DateType dateTypes[] = {
    { MaskType::date, "mm/dd/yyyy", "\"%s\" is not a date." },
    { MaskType::time, "hh:mm:ss", "\"%s\" is not a time." },
    { MaskType::dateTime, "mm/dd/yyyy hh:mm:ss", "\"%s\" is not a date and time." },
};

DateType const* FindDateType(MaskType type)
{
    auto const found = std::ranges::find(dateTypes, type, &DateType::type);
    return found == std::end(dateTypes) ? nullptr : &*found;
}

TypeCode KindOfControl(EditStyle style)
{
    return style == EditStyle::editMask ? SystemType::EditMask
        : style == EditStyle::dropDownList || style == EditStyle::dropDownGridsheet
        ? SystemType::DropDownListBox
        : SystemType::SingleLineEdit;
}

}

FieldContent::FieldContent(AttributeBlock const& block)
    : field(block)
    , look(block.As<GridsheetFieldExtension>())
    , control(KindOf(KindOfControl(look.editStyle)).defaults)
{
    for (auto const& [word, value] : look.control)
        ApplyProperty(control, word, value);
    if (auto const found = look.control.find(Property::MaskDataType); found != look.control.end())
        type = static_cast<MaskType>(found->second.Integer());
    bool const isTyped = look.editStyle == EditStyle::edit || look.editStyle == EditStyle::editMask;
    if (!isTyped || IsOn(Property::UseCodeTable))
        for (auto const& [text, value] : look.codes)
            choices.push_back({ text, value });
    if (look.editStyle == EditStyle::checkBox && choices.empty())
        choices = { { {}, "1" }, { {}, "0" } };
    if (look.editStyle != EditStyle::editMask)
        return;
    mask = control.As<EditExtension>().mask;
    mask->codeTable = WriteCodeTable(look.codes);
    if (!HasMask(*mask))
        mask.reset();
}

CellContent::Field FieldContent::GetField() const
{
    constexpr Style frame = WS_BORDER | WS_DLGFRAME | WS_THICKFRAME | WS_VISIBLE | WS_CHILD;
    auto const* const edit = std::get_if<EditExtension>(&control.extension);
    auto const* const list = std::get_if<ListExtension>(&control.extension);
    Style style = control.style & ~frame;
    style |= edit && edit->displayOnly ? Style { ES_READONLY } : Style { 0 };
    if (edit && !mask && field.height >= 2 * GetTextMetrics(ControlFont(field.font)).height)
        style = (style & ~Style { ES_AUTOHSCROLL }) | ES_MULTILINE | ES_AUTOVSCROLL;
    return { .className = KindOf(control.typeCode).kind.windowClass.data(),
        .style = style,
        .limit = edit ? edit->limit
            : list    ? list->limit
                      : 0 };
}

void FieldContent::Prepare(Window window) const
{
    if (mask)
        SetInputMask(window, *mask);
}

std::string FieldContent::Formatted(Value const& value, std::string_view format) const
{
    if (auto const* const number = std::get_if<std::int64_t>(&value))
        return vmFormatLongLong(*number, format);
    if (auto const* const number = std::get_if<double>(&value))
        return vmFormatNumber(*number, format);
    auto const* const dates = FindDateType(type);
    if (auto const date = dates ? vmParseDateTime(value.Text(), KindOfDate(type)) : std::nullopt)
        return vmFormatDateTime(*date, IsGeneral(format) ? dates->format : format);
    return type == MaskType::string ? vmFormatString(value.Text(), format) : value.Text();
}

std::string FieldContent::Shown(Value const& value) const
{
    if (value.IsMissing())
        return {};
    if (int const code = CodeOf(value); code >= 0)
        return choices[static_cast<std::size_t>(code)].text;
    if (look.editStyle == EditStyle::edit && IsOn(Property::Password))
        return std::string(PlainText(value).size(), '*');
    return mask && IsGeneral(look.format) ? Typed(value) : Formatted(value, look.format);
}

std::string FieldContent::Typed(Value const& value) const
{
    if (mask)
        return TextOfValue(*mask, PlainText(value));
    if (int const code = CodeOf(value); code >= 0)
        return choices[static_cast<std::size_t>(code)].text;
    return value.IsMissing() ? std::string() : Formatted(value, "[GENERAL]");
}

FieldContent::Reading FieldContent::Read(std::string const& typed) const
{
    auto const code = std::ranges::find(choices, typed, &Choice::text);
    if (code == choices.end() && look.onlyCodes && !typed.empty())
        return { {}, formatText("\"%s\" is not among the choices.", typed) };
    return ReadValue(mask ? ValueOfText(*mask, typed) : code != choices.end() ? code->value : typed);
}

FieldContent::Reading FieldContent::ReadValue(std::string const& text) const
{
    if (text.empty())
        return { Value(), {} };
    if (type == MaskType::string)
        return { Value(text), {} };
    if (auto const* const dates = FindDateType(type)) {
        auto const date = vmParseDateTime(text, KindOfDate(type));
        return date ? Reading { Value(PlainText(*date)), {} }
                    : Reading { {}, formatText(dates->refusal, text) };
    }
    if (auto const whole = ParseInteger(text); whole.whole)
        return { Value(whole.value), {} };
    auto const number = ParseDouble(text);
    return number.whole ? Reading { Value(number.value), {} }
                        : Reading { {}, formatText("\"%s\" is not a number.", text) };
}

bool FieldContent::IsOn(std::uint16_t property) const
{
    auto const found = look.control.find(property);
    return found != look.control.end() && found->second.Integer() != 0;
}

int FieldContent::CodeOf(Value const& value) const
{
    auto const found = std::ranges::find(choices, PlainText(value), &Choice::value);
    return found == choices.end() ? -1 : static_cast<int>(found - choices.begin());
}

Value FieldContent::Sample() const
{
    if (!choices.empty())
        return choices.front().value;
    if (FindDateType(type))
        return std::string("2002-01-31 12:30:00")
            .substr(type == MaskType::time ? 11 : 0, type == MaskType::date ? 10 : 19);
    return IsNumber(type) ? Value(std::int64_t { 0 })
        : mask            ? Value()
                          : Value(look.column.empty() ? look.expression : look.column);
}

std::string PlainText(Value const& value)
{
    if (auto const* const number = std::get_if<std::int64_t>(&value))
        return std::to_string(*number);
    if (auto const* const number = std::get_if<double>(&value))
        return vmFormatNumber(*number, "[GENERAL]");
    return value.Text();
}

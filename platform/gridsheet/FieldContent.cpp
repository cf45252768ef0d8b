/*
 * Decides how the value of a Gridsheet field becomes text and how typed text becomes a value
 * again. The constructor settles once, from the declared column and the edit style, the type, the
 * choices and the masks on which all else depends. Shown gives the text of a field at rest and
 * Typed the one to be edited; Read and ReadSought lead back, with either a value or the reason for
 * refusing it. What they read as a date still has to go through Stored, which writes it as the
 * table has it.
 */
#include "platform/gridsheet/FieldContent.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/EditMaskWindow.h"
#include "platform/values/DateFormats.h"
#include "platform/values/DateMask.h"
#include "platform/values/Formats.h"
#include "platform/values/NumberMask.h"
#include "platform/values/StoredDates.h"
#include "platform/values/TypingFormats.h"
#include "platform/windows/OwnStyles.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsGeneral(std::string_view format) { return format.empty() || SameName(format, "[General]"); }

// Whatever is no date becomes string, numbers included; isNumber tells those apart later.
MaskType TypeOfDates(std::string_view declared)
{
    return declared == "date"                               ? MaskType::date
        : declared == "time"                                ? MaskType::time
        : declared == "datetime" || declared == "timestamp" ? MaskType::dateTime
                                                            : MaskType::string;
}

// For "decimal(2)" the text behind the bracket is "2)", where atoi stops at the bracket and gives
// 2. None means that decimals are not limited, not that there are none.
std::optional<int> DecimalsOf(std::string_view declared)
{
    constexpr std::string_view decimal = "decimal(";
    return declared == "long" ? std::optional(0)
        : declared.starts_with(decimal)
        ? std::optional(std::atoi(std::string(declared.substr(decimal.size())).c_str()))
        : std::nullopt;
}

// The usual form of a date is that of the column.
std::string WithOwnDates(std::string format, std::string const& dateForm)
{
    for (std::string_view const usual : { "[date]", "[shortdate]" })
        if (auto const at = LowerName(format).find(usual); at != format.npos && !dateForm.empty()) {
            // With the form "dd.mm.yyyy", "[date][time]" becomes "dd.mm.yyyy [time]"; without the
            // added blank, day and time would run together.
            bool const isBeforeTime = format.substr(at + usual.size()).starts_with('['); // "[date][time]"
            format.replace(at, usual.size(), dateForm + (isBeforeTime ? " " : ""));
        }
    return format;
}

TypeCode KindOfControl(EditStyle style)
{
    return style == EditStyle::editMask ? SystemType::EditMask
        : style == EditStyle::dropDownList || style == EditStyle::dropDownGridsheet
        ? SystemType::DropDownListBox
        : SystemType::SingleLineEdit;
}

}

FieldContent::FieldContent(
    AttributeBlock const& block, RowSource::Column const& declared, std::vector<Choice> const& read)
    : field(block)
    , look(block.As<GridsheetFieldExtension>())
    , column(declared)
    , stored(TypeOfDates(declared.type))
    , decimals(DecimalsOf(declared.type))
    , control(KindOf(KindOfControl(look.editStyle)).defaults)
    , format(IsGeneral(look.format) ? std::string() : WithOwnDates(look.format, declared.dateForm))
{
    for (auto const& [word, value] : look.control)
        ApplyProperty(control, word, value);
    // A data type set for the mask goes before that of the column. With neither that nor an
    // expression, type keeps its default, and stored alone knows of a date column.
    if (auto const found = look.control.find(Property::MaskDataType); found != look.control.end())
        type = static_cast<MaskType>(found->second.Integer());
    else if (!look.expression.empty()) // a computed field that is a column alone
        type = stored;
    // A decimal column in a plain edit field has the type string and is a number all the same, so
    // number checks ask isNumber rather than type.
    isNumber = IsNumber(type)
        || (type == MaskType::string && (decimals || declared.type == "number" || declared.type == "real"));

    // Choices that were read win over the code table, which only fills in when there are none.
    // Typed fields use the table only if told to, and a drop-down Gridsheet not at all.
    choices = read;
    bool const isTyped = look.editStyle == EditStyle::edit || look.editStyle == EditStyle::editMask;
    bool const hasCodes
        = isTyped ? IsOn(Property::UseCodeTable) : look.editStyle != EditStyle::dropDownGridsheet;
    if (choices.empty() && hasCodes)
        for (auto const& [text, value] : look.codes)
            choices.push_back({ text, value });
    // On comes first and off second; the criteria dialog relies on this order.
    if (choices.empty() && look.editStyle == EditStyle::checkBox)
        choices = { { {}, "1" }, { {}, "0" } };

    if (look.editStyle != EditStyle::editMask)
        return;
    auto wanted = control.As<EditExtension>().mask;
    wanted.codeTable = WriteCodeTable(look.codes);
    wanted.mask = WithOwnDates(wanted.mask, declared.dateForm);
    if (!HasMask(wanted))
        return;
    // Two masks, as typing has to fit what is stored while display follows the mask as it was set.
    // For texts both are the same.
    mask = ForStoredValues(wanted);
    shownMask = type == MaskType::string ? mask : wanted;
}

// A new content for the same field over another column; the choices go along.
FieldContent FieldContent::Over(RowSource::Column const& declared) const
{
    return FieldContent(field, declared, choices);
}

// If nothing was read, the constructor falls back on the code table.
FieldContent FieldContent::With(std::vector<Choice> const& read) const
{
    return FieldContent(field, column, read);
}

// 0 stands for no limit, also for controls that are neither edit field nor list.
int FieldContent::Limit() const
{
    auto const* const edit = std::get_if<EditExtension>(&control.extension);
    auto const* const list = std::get_if<ListExtension>(&control.extension);
    return edit ? edit->limit : list ? list->limit : 0;
}

CellContent::Field FieldContent::GetField() const
{
    constexpr Style frame = WS_BORDER | WS_DLGFRAME | WS_THICKFRAME | WS_VISIBLE | WS_CHILD;
    auto const* const edit = std::get_if<EditExtension>(&control.extension);
    bool const isTall = look.autoHeight || field.height >= 2 * GetTextMetrics(ControlFont(field.font)).height;
    Style style = control.style & ~(frame | (edit ? Style { ES_FIXEDTEXT } : CBS_OWNBORDER | CBS_FIXEDTEXT));
    // The kind of a combo box is a number in two bits, not a set of flags: CBS_DROPDOWNLIST is 3
    // and covers both. So it serves as the mask, and the old kind is cleared before the new one is
    // set.
    if (!edit && !isTall && (style & CBS_DROPDOWNLIST) == CBS_SIMPLE) // the list has no room below the text
        style = (style & ~Style { CBS_DROPDOWNLIST })
            | (IsOn(Property::AllowEdit) ? CBS_DROPDOWN : CBS_DROPDOWNLIST);
    style |= edit && edit->displayOnly ? Style { ES_READONLY } : Style { 0 };
    if (edit) // as it is shown
        style |= look.alignment == 1 ? Style { ES_CENTER }
            : look.alignment == 2    ? Style { ES_RIGHT }
                                     : Style { 0 };
    // Without ES_AUTOHSCROLL a multi-line field wraps its text. Numbers, dates and masked texts
    // stay on one line however tall the field is.
    if (edit && !mask && isTall && type == MaskType::string && !isNumber)
        style = (style & ~Style { ES_AUTOHSCROLL }) | ES_MULTILINE | ES_AUTOVSCROLL;
    return { .className = KindOf(control.typeCode).kind.windowClass.data(),
        .style = style,
        .limit = choices.empty() ? Limit() : 0, // the texts of choices may be longer than their values
        .font = ControlFont(field.font) };
}

void FieldContent::Prepare(Window window) const
{
    if (mask)
        SetInputMask(window, *mask);
}

// The order matters: numbers come first, and in a date field they lose the format, which is meant
// for dates. A text in a date or number field that cannot be read as a date is returned as it is.
std::string FieldContent::Formatted(Value const& value, std::string_view wanted) const
{
    if (auto const* const number = std::get_if<std::int64_t>(&value))
        return vmFormatLongLong(*number, DateKind() ? "" : wanted);
    if (auto const* const number = std::get_if<double>(&value))
        return vmFormatNumber(*number, DateKind() ? "" : wanted);
    if (auto const date = DateOf(value))
        return vmFormatDateTime(*date, IsGeneral(wanted) ? FormatOf(*date) : wanted);
    if (type != MaskType::string)
        return value.Text();
    auto const kind = KindOfDateFormat(wanted); // computed fields have no type
    auto const date = kind ? ReadStoredDate(value.Text(), *kind) : std::nullopt;
    return date ? vmFormatDateTime(*date, wanted) : vmFormatString(value.Text(), wanted);
}

std::optional<DateTime> FieldContent::DateOf(Value const& value) const
{
    return DateKind() ? ReadStoredDate(PlainText(value), *DateKind(), column.dateForm) : std::nullopt;
}

// A day may have been stored with a time.
std::string FieldContent::FormatOf(DateTime const& date) const
{
    std::string const day = column.dateForm.empty() ? shortDate : column.dateForm;
    return !date.date ? shortTime : date.time ? day + ' ' + shortTime : day;
}

// What lies beyond the digits that a number really has is no part of a sum, and midnight none of a date.
std::string FieldContent::General(Value const& value) const
{
    if (auto const* const number = std::get_if<double>(&value))
        return vmFormatNumber(WithoutNoise(*number), "");
    // A missing time counts as midnight here, so both show the day alone; 12:30 would be shown
    // with it.
    auto const date = DateOf(value);
    return date && date->date && date->time.value_or(TimeOfDay {}) == TimeOfDay {}
        ? vmFormatDateTime(*date, FormatOf({ date->date, {} }))
        : Formatted(value, "");
}

std::string FieldContent::Shown(Value const& value) const
{
    if (value.IsMissing())
        return {};
    // Codes go before everything else, so neither password nor format nor mask touches the text of
    // a choice.
    if (int const code = CodeOf(value); code >= 0)
        return choices[static_cast<std::size_t>(code)].text;
    if (look.editStyle == EditStyle::edit && IsOn(Property::Password))
        return std::string(PlainText(value).size(), '*');
    if (!format.empty())
        return Formatted(value, format);
    // A text that is no date would not fit the date mask and is shown plainly, so that one can see
    // what is stored.
    if (!shownMask || (DateKind() && !DateOf(value)))
        return General(value);
    return IsNumber(type) ? NumberMask(*shownMask).Rounded(PlainText(value)) : InMask(*shownMask, value);
}

std::string FieldContent::InMask(InputMask const& form, Value const& value) const
{
    auto const date = DateOf(value);
    return date ? DateMask(form).TextOf(*date) : TypingUnder(form)->Shown(PlainText(value));
}

std::string FieldContent::Typed(Value const& value) const
{
    // Unlike in Shown, the mask comes before the choices, as the field has to begin with a text
    // that its mask can take.
    if (mask)
        return InMask(*mask, value);
    if (int const code = CodeOf(value); code >= 0)
        return choices[static_cast<std::size_t>(code)].text;
    if (auto const date = DateOf(value)) {
        // DateOf gives a date only where DateKind has a value, so it can be dereferenced here.
        auto const kind = date->date && date->time ? DateTimeKind::DateAndTime : *DateKind();
        // The typing format is followed by the rest of the time from its point on: ".250" for
        // 12:30:00.250. Without a point, find gives npos, min makes that the length, and nothing
        // is added.
        auto const time = PlainText({ {}, date->time.value_or(TimeOfDay {}) });
        return vmFormatDateTime(*date, TypingFormat(DateFormat(), kind))
            + time.substr(std::min(time.find('.'), time.size())); // thousandths, if it has any
    }
    return value.IsMissing() ? std::string() : Formatted(value, isNumber ? TypingNumberFormat(format) : "");
}

std::string WhyNoChoice(std::string const& text)
{
    return FormatText("\"%s\" is not among the choices.", text);
}

// One can type above an open list, where the first letters choose, as in others. Those only offer, besides
// their choices, what the row has had.
FieldContent::Reading FieldContent::Read(std::string const& text, Value const& former) const
{
    bool const isOpenList = std::holds_alternative<ListExtension>(control.extension)
        && (GetField().style & CBS_DROPDOWNLIST) == CBS_SIMPLE;
    if (!isOpenList || IsOn(Property::AllowEdit) || choices.empty() || text.empty()
        || std::ranges::any_of(choices, [&](auto const& choice) { return SameText(choice.text, text); }))
        return ReadAny(text, former);
    // "Be" takes the first choice that begins with it, such as "Berlin"; the order of the choices
    // decides between several.
    auto const begun = std::ranges::find_if(choices,
        [&](auto const& choice) { return SameText(CutAtCharacter(choice.text, text.size()), text); });
    return begun == choices.end() ? Reading { {}, WhyNoChoice(text) } : Reading { ValueOf(*begun), {} };
}

FieldContent::Reading FieldContent::ReadAny(std::string const& text, Value const& former) const
{
    if (text.empty())
        return { Value(), {} };
    // Two rounds, so that an exact match wins over an earlier choice that is only the same by
    // SameText.
    for (bool const exactly : { true, false })
        for (auto const& choice : choices)
            if (exactly ? choice.text == text : SameText(choice.text, text))
                return { ValueOf(choice), {} };
    if (look.onlyCodes && look.editStyle == EditStyle::edit && !choices.empty())
        return { {}, WhyNoChoice(text) };
    if (auto refusal = mask && type == MaskType::string ? TypingUnder(*mask)->Refusal(text) : std::string();
        !refusal.empty())
        return { {}, std::move(refusal) };
    auto const typed = mask ? WithoutMask(text, former) : text;
    // A mask in which nothing was filled in counts as empty, not as a text of signs.
    if (typed.empty())
        return { Value(), {} };
    if (DateKind())
        return ReadDate(text, type, former);
    if (isNumber) { // whoever chooses a name does not know of its number
        auto reading = ReadNumber(typed);
        return reading.value || choices.empty() ? reading : Reading { {}, WhyNoChoice(text) };
    }
    // GetField lifts the limit of a field with choices, as their texts may be longer, so the
    // length of a free value is checked here.
    if (!choices.empty() && Limit() > 0 && std::cmp_greater(CountCharacters(typed), Limit()))
        return { {}, FormatText("\"%s\" is not among the choices, and too long for another value.", text) };
    // A text field over a date column takes only what reads as a date. Under a mask the text
    // itself is kept, for the mask has given it its form.
    if (type == MaskType::string && IsDate(stored)) {
        auto reading = ReadDate(typed, stored, former);
        return reading.value && mask ? Reading { Value(typed), {} } : reading;
    }
    return { Value(typed), {} };
}

// There is no former value to complete what is sought. In a text field even a refused text is
// sought as it stands, while numbers and dates must be readable.
FieldContent::Reading FieldContent::ReadSought(std::string const& text) const
{
    auto reading = ReadAny(text, {});
    bool const isText = type == MaskType::string && !isNumber && !IsDate(stored);
    return reading.value || !isText ? reading : Reading { Value(text), {} };
}

// Where the table has "(555) 123-4567", the signs of the mask are stored, too, and where nobody could tell
// them from what was typed.
std::string FieldContent::WithoutMask(std::string const& text, Value const& former) const
{
    // Must be called only when there is a mask.
    auto const typing = TypingUnder(*mask);
    auto const fitted = type == MaskType::string ? typing->Shown(text) : text;
    auto const typed = typing->ValueOf(fitted);
    auto const like = FormerText(former);
    // If the former text already looks as the mask would write it, the column keeps the signs.
    // With a former "5551234567" the mask writes "(555) 123-4567", which differs, so the new value
    // is stored as digits, too. Signs are also kept if the bare value would not lead back to the
    // same text.
    bool const isLikeOthers = Trimmed(like) == Trimmed(Typed(like)) && typing->Refusal(like).empty();
    bool const hasSigns
        = !typed.empty() && type == MaskType::string && (isLikeOthers || typing->Shown(typed) != fitted);
    return hasSigns ? fitted.substr(0, fitted.find_last_not_of(' ') + 1) : typed;
}

// Only dates change: they become text in the manner of the former value, or of the column where
// the row has none. Numbers and texts pass through.
Value FieldContent::Stored(Value const& read, Value const& former) const
{
    auto const* const date = std::get_if<DateTime>(&read);
    return date ? Value(StoredDate(*date, FormerText(former), column.dateForm)) : read;
}

std::string FieldContent::FormerText(Value const& former) const
{
    auto const text = PlainText(former);
    return text.empty() ? column.typicalText : text;
}

// False means that editing would lose something of the value, even if nobody changed the text.
bool FieldContent::ShowsWhole(Value const& value) const
{
    if (!mask || mask->useCodeTable || value.IsMissing())
        return true;
    auto const text = Typed(value);
    // Numbers are compared as numbers: 1.25 under a mask with one decimal cannot come back as
    // 1.25, while "1.50" and 1.5 are equal.
    auto const kept = ParseDouble(PlainText(value));
    if (isNumber && kept.whole) { // it may be a text with zeros at its end
        auto const shown = NumberMask(*mask).NumberIn(text);
        return shown && WithoutNoise(*shown) == WithoutNoise(kept.value);
    }
    // Others take the whole way of an entry, reading and storing, and must come out with the same
    // general text.
    auto const reading = Read(text, value);
    return reading.value && SameName(General(Stored(*reading.value, value)), General(value));
}

FieldContent::Reading FieldContent::ReadDate(
    std::string const& text, MaskType wanted, Value const& former) const
{
    // The mask reads only dates of its own type. For a text mask over a date column, ReadAny
    // passes the stored type, which differs, and the text is read as an unmasked date.
    if (mask && wanted == type)
        return ReadMaskedDate(text, DateOf(former).value_or(DateTime {}));
    auto const kind = KindOfDate(wanted);
    if (auto const date = ReadTypedDate(text, kind, DateFormat()))
        return { Value(*date), {} };
    return { {}, RefusalOfDate(text, kind, TypingFormat(DateFormat(), kind)) };
}

FieldContent::Reading FieldContent::ReadMaskedDate(std::string const& text, DateTime const& former) const
{
    DateMask const typing(*mask);
    auto const date = typing.Read(text, former);
    // A date needs its day; only a time field can do without. If the mask finds nothing wrong,
    // what was typed is a part, such as a month, with no former date around it.
    if (date && (type == MaskType::time || date->date))
        return { Value(*date), {} };
    auto refusal = typing.Refusal(text);
    return { {},
        refusal.empty()
            ? "Only a part of a date can be typed here, and there is none yet that it could change."
            : std::move(refusal) };
}

FieldContent::Reading FieldContent::ReadNumber(std::string const& text) const
{
    auto const& signs = mask ? mask->mask : format;
    if (auto const plain = ReadTypedNumber(text, signs))
        return NumberInColumn(*plain, text);
    // RefusalOfNumber can test by this whether an example would be taken here, by the same rules
    // as the entry itself.
    auto const isTaken = [&](std::string const& example) {
        auto const plain = ReadTypedNumber(example, signs);
        return plain && NumberInColumn(*plain, example).value;
    };
    return { {}, RefusalOfNumber(text, signs, isTaken) };
}

FieldContent::Reading FieldContent::NumberInColumn(std::string const& plain, std::string const& text) const
{
    constexpr double beyondWhole = 0x1p63, beyondExact = 0x1p53;
    auto const number = ParseDouble(plain).value;
    auto const digits = Decimal(plain).Text();
    // "12.34" has its point at 2, so 5 - 3 = 2 digits stand behind it. Without a point npos + 1 is
    // 0 and the whole length comes out, which is why hasPoint is asked as well.
    auto const behindPoint = digits.size() - std::min(digits.find('.') + 1, digits.size());
    bool const hasPoint = digits.find('.') != digits.npos;
    if (decimals && hasPoint && std::cmp_greater(behindPoint, *decimals))
        return { {},
            *decimals == 0       ? FormatText("\"%s\" is not a whole number.", text)
                : *decimals == 1 ? FormatText("\"%s\" has more than one decimal.", text)
                                 : FormatText("\"%s\" has more than %i decimals.", text, *decimals) };
    // With 3 whole digits the bound is 1000: 999.99 passes, 1000 does not. 0 sets no bound.
    if (column.wholeDigits > 0 && std::abs(number) >= std::pow(10, column.wholeDigits))
        return { {},
            column.wholeDigits == 1
                ? FormatText("\"%s\" has more than one digit before the point.", text)
                : FormatText("\"%s\" has more than %i digits before the point.", text, column.wholeDigits) };
    bool const isGreat = std::abs(number) >= beyondWhole; // or one less, which no double tells apart
    // As "12345678901234567.00" it is a whole number, too, or it would lose its last digits.
    auto const& written = std::abs(number) < beyondExact ? plain : digits;
    auto const whole = ParseInteger(written);
    // 9223372036854775807 counts as great, since as a double it equals 2 to the 63rd, but it
    // writes back the same and is taken. One more does not fit 64 bits and cannot write back the
    // same.
    if (whole.whole && (!isGreat || std::to_string(whole.value) == written))
        return { Value(whole.value), {} };
    if (isGreat && decimals == 0)
        return { {}, FormatText("\"%s\" is too large for this column.", text) };
    // Refuses instead of rounding in silence: the double is written out again and must be the same
    // decimal number.
    if (Decimal(vmFormatNumber(number, {})) != Decimal(plain))
        return { {}, FormatText("\"%s\" has more digits than are kept.", text) };
    return { Value(number), {} };
}

// As code tables have it.
Value FieldContent::ValueOf(Choice const& choice) const
{
    // The code "007" stays text in a text field and becomes the whole number 7 in a number field.
    // An empty code is a missing value, and one that is no number stays text even among numbers.
    auto const whole = ParseInteger(choice.value);
    auto const number = ParseDouble(choice.value);
    return choice.value.empty()      ? Value()
        : !isNumber || !number.whole ? Value(choice.value)
        : whole.whole                ? Value(whole.value)
                                     : Value(number.value);
}

std::optional<DateTimeKind> FieldContent::DateKind() const
{
    return IsDate(type) ? std::optional(KindOfDate(type)) : std::nullopt;
}

bool FieldContent::IsOn(std::uint16_t property) const
{
    // Looks only at what the column sets itself: a property that is merely on by default in the
    // control counts as off.
    auto const found = look.control.find(property);
    return found != look.control.end() && found->second.Integer() != 0;
}

int FieldContent::CodeOf(Value const& value) const
{
    // Compares texts, so the number 1 finds the code "1" but not "01". Of equal codes the first is
    // found.
    auto const found = std::ranges::find(choices, PlainText(value), &Choice::value);
    return found == choices.end() ? -1 : static_cast<int>(found - choices.begin());
}

Value FieldContent::Sample() const
{
    if (!choices.empty())
        return choices.front().value;
    // Position 11 is where the time begins and 10 characters are the date: "12:30:00" or
    // "2002-01-31"; both together are the whole 19.
    if (DateKind())
        return std::string("2002-01-31 12:30:00")
            .substr(type == MaskType::time ? 11 : 0, type == MaskType::date ? 10 : 19);
    return IsNumber(type) ? Value(std::int64_t { 0 })
        : mask            ? Value()
                          : Value(look.column.empty() ? look.expression : look.column);
}

// The text of a value without regard to any field's format, for comparing with codes, parsing and
// storing.
std::string PlainText(Value const& value)
{
    if (auto const* const number = std::get_if<std::int64_t>(&value))
        return std::to_string(*number);
    if (auto const* const number = std::get_if<double>(&value))
        return vmFormatNumber(*number, "[GENERAL]");
    if (auto const* const number = std::get_if<Decimal>(&value))
        return number->Text();
    if (auto const* const date = std::get_if<DateTime>(&value))
        return PlainText(*date);
    return value.Text();
}

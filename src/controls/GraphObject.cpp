/*
 * Lets the developer edit a graph's many axis and text properties through one set of entries,
 * which stands for whichever axis and text are chosen. GetProperties makes the entries, FollowType
 * fits them to the type of graph, and ShowAxis and ShowText tie them to the properties of the
 * chosen part and fill them. An edit runs from SetProperty through Store into a property, and
 * OnPropertyChanged brings the result back to the entries. The entries exist only while the graph
 * is shown alone.
 */
#include "controls/GraphObject.h"

#include "controls/ControlHost.h"
#include "controls/KeepSelected.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/graph/Graph.h"
#include "platform/graph/GraphTypes.h"
#include "platform/runtime/controls/UsualFormats.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/values/Formats.h"
#include "platform/values/Units.h"
#include "resources/TextIds.h"

#include <cmath>
#include <limits>

namespace {

constexpr std::string_view axisPrefixes[] = { "Series.", "Category.", "Values." }; // by GraphAxis
constexpr std::string_view textPrefixes[] // by GraphText
    = { "", "TitleDispAttr.", "Series.LabelDispAttr.", "Category.LabelDispAttr.", "Values.LabelDispAttr.",
          "Series.DispAttr.", "Category.DispAttr.", "Values.DispAttr.", "LegendDispAttr.", "PieDispAttr." };

// An emptied entry is 0. None: it is no number, or larger than any.
std::optional<double> NumberTyped(std::string_view text)
{
    auto const number = ParseDouble(text);
    // The absolute value covers both signs; the largest double itself is refused, too.
    bool const isTooLarge = std::abs(number.value) >= std::numeric_limits<double>::max();
    return number.whole && !isTooLarge ? std::optional(number.value) : std::nullopt;
}

int NumberOf(auto choice) { return static_cast<int>(choice); }

PropertyWord AttributeOf(GraphAxis axis, Property::Word attribute)
{
    // The enumerator's number picks the prefix, so the prefixes must stay in the order of the
    // enumeration. The same goes for the texts below.
    return FindPropertyWord(std::string(axisPrefixes[NumberOf(axis)]).append(PropertyName(attribute)));
}

PropertyWord AttributeOf(GraphText text, Property::Word attribute)
{
    return FindPropertyWord(std::string(textPrefixes[NumberOf(text)]).append(PropertyName(attribute)));
}

}

// One row for each entry, in the order in which the list gets them. How picks the branch in both
// ShowValue and Store, so a new kind has to be considered in both: a real, for one, is shown as
// plain text but parsed when it is stored. An attribute may appear only once, as Find takes the
// first match.
GraphObject::EntryRow const GraphObject::rows[] = {
    { Property::Label, TextId::GraphLabelEntry, How::text, Part::ofAxis },
    { Property::AutoScale, TextId::GraphAutoScaleEntry, How::flag, Part::ofAxis },
    { Property::DataType, TextId::GraphDataTypeEntry, How::number, Part::ofAxis },
    { Property::RoundTo, TextId::GraphRoundToEntry, How::real, Part::ofAxis },
    { Property::RoundToUnit, TextId::GraphRoundToUnitEntry, How::number, Part::ofAxis },
    { Property::MinimumValue, TextId::GraphMinimumEntry, How::range, Part::ofAxis },
    { Property::MaximumValue, TextId::GraphMaximumEntry, How::range, Part::ofAxis },
    { Property::ScaleType, TextId::GraphScaleTypeEntry, How::number, Part::ofAxis },
    { Property::MajorDivisions, TextId::GraphMajorDivisionsEntry, How::number, Part::ofAxis },
    { Property::MajorTic, TextId::GraphMajorTicEntry, How::number, Part::ofAxis },
    { Property::MajorGridLine, TextId::GraphMajorGridLineEntry, How::number, Part::ofAxis },
    { Property::DropLines, TextId::GraphDropLinesEntry, How::number, Part::ofAxis },
    { Property::DisplayEveryNLabels, TextId::GraphEveryLabelEntry, How::number, Part::ofAxis },
    { Property::ShadeBackEdge, TextId::GraphShadeBackEdgeEntry, How::flag, Part::ofAxis },
    { Property::MinorDivisions, TextId::GraphMinorDivisionsEntry, How::number, Part::ofAxis },
    { Property::MinorTic, TextId::GraphMinorTicEntry, How::number, Part::ofAxis },
    { Property::MinorGridLine, TextId::GraphMinorGridLineEntry, How::number, Part::ofAxis },
    { Property::PrimaryLine, TextId::GraphPrimaryLineEntry, How::number, Part::ofAxis },
    { Property::SecondaryLine, TextId::GraphSecondaryLineEntry, How::number, Part::ofAxis },
    { Property::OriginLine, TextId::GraphOriginLineEntry, How::number, Part::ofAxis },
    { Property::Frame, TextId::GraphFrameEntry, How::number, Part::ofAxis },
    { Property::FaceName, TextId::GraphFaceNameEntry, How::text, Part::ofText },
    { Property::TextSize, TextId::GraphTextSizeEntry, How::size, Part::ofText },
    { Property::Weight, TextId::GraphBoldEntry, How::text, Part::ofText },
    { Property::Italic, TextId::GraphItalicEntry, How::flag, Part::ofText },
    { Property::UnderLine, TextId::GraphUnderLineEntry, How::flag, Part::ofText },
    { Property::TextColor, TextId::GraphTextColorEntry, How::text, Part::ofText, "TextObjectTextColor" },
    { Property::BackColor, TextId::GraphBackColorEntry, How::text, Part::ofText, "TextObjectBackColor" },
    { Property::Escapement, TextId::GraphEscapementEntry, How::text, Part::ofText },
    { Property::FontCharSet, TextId::GraphCharSetEntry, How::number, Part::ofText },
    { Property::FontPitch, TextId::GraphPitchEntry, How::number, Part::ofText },
    { Property::FontFamily, TextId::GraphFamilyEntry, How::number, Part::ofText },
    { Property::Alignment, TextId::GraphAlignmentEntry, How::number, Part::ofText },
    { Property::DisplayExpression, TextId::GraphExpressionEntry, How::text, Part::ofText },
    { Property::AutoSize, TextId::GraphAutoSizeEntry, How::flag, Part::ofText },
    { Property::Format, TextId::GraphFormatEntry, How::text, Part::ofText },
};

bool GraphObject::IsScatter() const { return TypeOf(attributes.As<GraphRecord>()).mark == Mark::scatter; }

bool GraphObject::IsNumeric(GraphAxis which) const
{
    // Values are always numeric, categories only in a scatter graph, and series never.
    return which == GraphAxis::values || (which == GraphAxis::category && IsScatter());
}

void GraphObject::GetProperties(PropertyList& shownIn, Shown shown)
{
    VisualControl::GetProperties(shownIn, shown);
    // Entries of an earlier list are forgotten first. When the graph is not shown alone they stay
    // empty, which OnCommand and OnPropertyChanged take as the sign that there is nothing to
    // update.
    entries.clear();
    axes = texts = nullptr;
    list = shown == Shown::alone ? &shownIn : nullptr;
    if (!list)
        return;
    axes = list->AddEntry("Axis", LoadString(TextId::GraphAxisEntry));
    texts = list->AddEntry("TextObject", LoadString(TextId::GraphTextObjectEntry));
    // No property is tied to the entry yet; ShowPart does that once the axis and text are settled.
    for (EntryRow const& row : rows)
        entries.push_back({ &row, list->AddEntry(row.name, LoadString(row.descriptor)), noProperty });
    axes->SetNumber(NumberOf(axis));
    FollowType();
}

GraphObject::ShownEntry& GraphObject::Find(Property::Word attribute)
{
    // The entries must be filled and the attribute must have a row, for the result is used without
    // a check.
    return *std::ranges::find(entries, attribute, [](ShownEntry const& each) { return each.row->attribute; });
}

// An entry that offers other choices is another entry in the same place.
void GraphObject::Replace(Ref<PropertyEntry>& entry, TextId descriptor)
{
    // The name is taken while the entry still exists. The caller's own reference is then changed
    // to the new entry, which has neither the value nor the enabled state of the old one; both
    // must be set again.
    auto const name = entry->Name();
    list->RemoveEntry(*entry);
    entry = list->AddEntry(name, LoadString(descriptor));
}

GraphRecord GraphObject::SeenRecord() const
{
    // The title is kept in attributes.text, so measuring needs a copy of the record into which it
    // has been put.
    GraphRecord record = attributes.As<GraphRecord>();
    record.title = attributes.text;
    return record;
}

void GraphObject::FitWidthToTitle()
{
    // Only ever widens the graph. The comparison is in pixels, while the property takes units.
    if (int const needed = gsGraphTitleWidth(SeenRecord(), GetSize()); needed > attributes.width)
        SetPropertyLong(Property::Width, vmConvertUnits(needed, UnitCode::PixelsToUnitsAcross));
}

// What a type of graph does not have is grey or hidden.
void GraphObject::FollowType()
{
    int const number = attributes.As<GraphRecord>().graphType;
    GraphType const& type = TypeOf(attributes.As<GraphRecord>());
    bool const isPie = type.mark == Mark::pie, isSpace = gsGraphIs3D(number);
    auto const enable = [&](Property::Word property, bool isOn) {
        if (auto const entry = list->FindEntry(PropertyName(property)))
            entry->Enable(isOn);
    };
    enable(Property::Spacing, type.mark == Mark::bar || isSpace);
    // Only flat bars that stand beside each other can overlap.
    enable(Property::OverlapPercent,
        type.mark == Mark::bar && type.together == Together::beside && type.look == Look::flat);
    for (auto const property :
        { Property::Rotation, Property::Elevation, Property::Perspective, Property::Depth })
        enable(property, isSpace);

    list->ShowGroup(LoadString(TextId::GraphAxisGroup), !isPie);
    // Removed before it may be added, so that repeated calls leave one "Series" at most.
    axes->RemoveChoice("Series");
    if (isSpace)
        axes->AddChoice(LoadString(TextId::GraphSeriesChoice));
    // When a graph loses its depth while the series axis is chosen, that choice is gone, and the
    // category axis takes its place. This must be settled before ShowAxis ties the entries to it.
    if (!axes->IsChoice())
        axes->SetNumber(NumberOf(axis = GraphAxis::category));
    ShowAxis();

    // The replaced entry has lost its value, so the chosen text is set again; if this type of
    // graph does not offer it, the title is chosen instead.
    Replace(texts, isPie ? TextId::PieTextObjectEntry : TextId::GraphTextObjectEntry);
    texts->SetNumber(NumberOf(text));
    if (!texts->IsChoice())
        texts->SetNumber(NumberOf(text = GraphText::title));
    ShowText();
}

PropertyWord GraphObject::PropertyOf(Part part, Property::Word attribute) const
{
    return part == Part::ofAxis ? AttributeOf(axis, attribute) : AttributeOf(text, attribute);
}

void GraphObject::ShowPart(Part part)
{
    for (ShownEntry& shown : entries) {
        if (shown.row->part != part)
            continue;
        // The same entry stands for another property once another axis or text is chosen. It is
        // tied first, because ShowValue reads through it.
        shown.property = PropertyOf(part, shown.row->attribute);
        ShowValue(shown);
    }
}

void GraphObject::ShowAxis()
{
    PropertyEntry& dataType = Entry(Property::DataType);
    std::string const textData = LoadString(TextId::GraphTextDataChoice);
    // The choice is written as word, tab and value, but is removed by its word alone. Taking it
    // out first keeps it from being listed twice, and leaves it out on a numeric axis.
    dataType.RemoveChoice(textData.substr(0, textData.find('\t')));
    if (!IsNumeric())
        dataType.AddChoice(textData);
    // The values come first, since EnableAxis reads AutoScale from its entry and not from the
    // property.
    ShowPart(Part::ofAxis);
    EnableAxis();
}

int GraphObject::DataTypeOf(GraphAxis which) const
{
    int const chosen = GetPropertyLong(AttributeOf(which, Property::DataType));
    // The default is resolved here: numbers on a numeric axis, text on any other. Callers
    // therefore never see adtDefault.
    return chosen != adtDefault ? chosen : IsNumeric(which) ? adtDouble : adtText;
}

void GraphObject::ShowRoundToUnit()
{
    // Indexed by data type, so the order must be that of the adt constants.
    static constexpr TextId descriptors[] = { TextId::GraphRoundToUnitEntry, TextId::GraphRoundToUnitEntry,
        TextId::GraphRoundToNumberEntry, TextId::GraphRoundToDateTimeEntry, TextId::GraphRoundToDateEntry,
        TextId::GraphRoundToTimeEntry };
    constexpr int number = 8;
    int const type = DataType();
    ShownEntry& shown = Find(Property::RoundToUnit);
    Replace(shown.entry, descriptors[type]);
    shown.entry->SetNumber(GetPropertyLong(shown.property));
    // After a change of data type the stored unit may not be among the new choices. The entry then
    // shows a fallback, while the property stays as it is.
    if (!shown.entry->IsChoice())
        shown.entry->SetNumber(type == adtDouble ? number : 0);
}

void GraphObject::EnableAxis()
{
    GraphType const& type = TypeOf(attributes.As<GraphRecord>());
    bool const isAutomatic = Entry(Property::AutoScale).GetBoolean();
    auto const enable = [&](std::initializer_list<Property::Word> shown, bool isOn) {
        for (auto const attribute : shown)
            Entry(attribute).Enable(isOn);
    };
    // Comes before the enabling below, as it puts a new entry in place of the old one.
    ShowRoundToUnit();
    enable({ Property::RoundTo }, IsNumeric() && isAutomatic);
    // Relies on the order of the adt constants: only the types after adtDouble have a unit to
    // choose.
    enable({ Property::RoundToUnit }, IsNumeric() && isAutomatic && DataType() > adtDouble);
    enable({ Property::MinimumValue, Property::MaximumValue }, IsNumeric() && !isAutomatic);
    // Only the entries are emptied. The stored range remains and is shown again when the scale is
    // no longer automatic.
    if (!IsNumeric() || isAutomatic)
        for (auto const end : { Property::MinimumValue, Property::MaximumValue })
            Entry(end).SetValue({});
    enable({ Property::DataType }, axis != GraphAxis::series);
    enable({ Property::AutoScale, Property::ScaleType, Property::MajorDivisions, Property::MinorDivisions,
               Property::MinorTic, Property::MinorGridLine, Property::OriginLine },
        IsNumeric());
    enable({ Property::DropLines }, axis != GraphAxis::series && type.mark != Mark::bar);
    enable({ Property::Frame, Property::ShadeBackEdge }, type.look == Look::space);
}

void GraphObject::ShowText()
{
    constexpr int automatic = 4;
    // Relies on the order of GraphText: seriesTexts and all that follow it are aligned
    // automatically.
    bool const isAutomatic = text >= GraphText::seriesTexts;
    // Replaced before ShowPart, which fills the new entry.
    Replace(Find(Property::Alignment).entry,
        isAutomatic ? TextId::GraphAutoAlignmentEntry : TextId::GraphAlignmentEntry);
    ShowPart(Part::ofText);
    // Set after ShowPart, which has just put the stored alignment there.
    if (isAutomatic)
        Entry(Property::Alignment).SetNumber(automatic);
    Entry(Property::Alignment).Enable(!isAutomatic);
    Entry(Property::Escapement).Enable(text != GraphText::title && text != GraphText::legend);
}

bool GraphObject::HasAutoSize() const
{
    return GetPropertyLong(PropertyOf(Part::ofText, Property::AutoSize)) != 0;
}

int GraphObject::SeenTextSize() const // height of the font, below 0
{
    // An automatic size is worked out from the graph's present extent; the stored TextSize counts
    // only without it.
    return HasAutoSize() ? gsGraphAutoTextSize(attributes.As<GraphRecord>(), GetSize(), text)
                         : GetPropertyLong(PropertyOf(Part::ofText, Property::TextSize));
}

void GraphObject::ShowValue(ShownEntry const& shown)
{
    switch (shown.row->how) {
    case How::number:
        // Shows the data type in effect, so a default appears as the type that it stands for.
        return shown.entry->SetNumber(
            shown.row->attribute == Property::DataType ? DataType() : GetPropertyLong(shown.property));
    case How::flag:
        return shown.entry->SetBoolean(GetPropertyLong(shown.property) != 0);
    case How::size:
        // Font heights are negative here, but the developer sees points without a sign.
        shown.entry->SetNumber(std::abs(vmPixelsToPoints(SeenTextSize())));
        return shown.entry->Enable(!HasAutoSize());
    case How::range:
        return shown.entry->SetValue(RangeText(shown));
    default:
        return shown.entry->SetValue(GetPropertyText(shown.property));
    }
}

// On an axis of dates the ends are dates.
PropertyWord GraphObject::RangeProperty(ShownEntry const& shown) const
{
    // Relies on adtDateTime and the types after it being the ones with dates; numbers keep the
    // property that the entry is tied to.
    if (DataType() < adtDateTime)
        return shown.property;
    return PropertyOf(Part::ofAxis,
        shown.row->attribute == Property::MinimumValue ? Property::MinValDateTime : Property::MaxValDateTime);
}

// As it is typed: days without a time, and times without a day.
std::string GraphObject::RangeText(ShownEntry const& shown) const
{
    auto const stored = GetPropertyText(RangeProperty(shown));
    int const type = DataType();
    // Only pure days and pure times are shortened. Text that cannot be parsed is shown as it is
    // stored.
    auto const end = type == adtDate || type == adtTime ? vmParseDateTime(stored, DateTimeKind::DateAndTime)
                                                        : std::nullopt;
    return end ? vmFormatDateTime(*end, type == adtDate ? "yyyy-mm-dd" : "hh:mm:ss") : stored;
}

void GraphObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    // Choosing an axis or a text changes no property of the graph, only what the other entries
    // stand for.
    if (&entry == axes.get() || &entry == texts.get()) {
        int const chosen = entry.GetNumber().value_or(1);
        if (&entry == texts.get()) {
            text = static_cast<GraphText>(chosen);
            return ShowText();
        }
        axis = static_cast<GraphAxis>(chosen);
        return ShowAxis();
    }
    auto const shown
        = std::ranges::find(entries, &entry, [](ShownEntry const& each) { return each.entry.get(); });
    if (shown != entries.end())
        Store(*shown);
}

void GraphObject::Store(ShownEntry const& shown)
{
    PropertyEntry& entry = *shown.entry;
    std::string const typed = entry.GetValue();
    switch (shown.row->how) {
    case How::number:
        return SetPropertyLong(shown.property, entry.GetNumber().value_or(0));
    case How::flag: {
        // The flag and the values kept along with it are undone together.
        UndoGroup const step(GetUndoManager());
        // Has to come before the flag is stored: SeenTextSize gives the automatic size only while
        // AutoSize is still on.
        if (shown.row->attribute == Property::AutoSize && !entry.GetBoolean()) // the size that is seen stays
            SetPropertyLong(Find(Property::TextSize).property, SeenTextSize());
        // Also before the flag changes, while the record still describes the automatic scale.
        if (shown.row->attribute == Property::AutoScale && !entry.GetBoolean())
            KeepSeenRange();
        return SetPropertyLong(shown.property, entry.GetBoolean());
    }
    case How::size:
        // The reverse of ShowValue: the points typed become a negative height in pixels.
        return SetPropertyLong(shown.property, -vmPointsToPixels(entry.GetNumber().value_or(0)));
    case How::real:
        if (auto const number = NumberTyped(typed))
            return StoreNumber(shown, *number);
        return Refuse(shown, TextId::EntryInvalid);
    case How::range:
        return StoreRange(shown);
    default:
        return SetPropertyText(shown.property, typed);
    }
}

void GraphObject::StoreNumber(ShownEntry const& shown, double number)
{
    SetPropertyText(shown.property, vmFormatNumber(number, "[GENERAL]"));
    // Shows the number as it was stored in place of what was typed; an emptied entry becomes 0.
    ShowValue(shown);
}

void GraphObject::StoreRange(ShownEntry const& shown)
{
    bool const isMinimum = shown.row->attribute == Property::MinimumValue;
    // Turns either end into a number, so that one comparison serves all types. Dates and times
    // count in days: 06:00 is 0.25.
    auto const valueOf = [&](Property::Word end) -> std::optional<double> {
        std::string const typed = Entry(end).GetValue();
        if (DataType() < adtDateTime)
            return NumberTyped(typed);
        auto const kind = DataType() == adtTime ? DateTimeKind::Time
            : DataType() == adtDate             ? DateTimeKind::Date
                                                : DateTimeKind::DateAndTime;
        auto const date = vmParseDateTime(typed, kind);
        // From 18:00 to 00:00 would be 0.75 to 0 and be refused; with the end taken as 1 it is the
        // last quarter of the day. A minimum of 00:00 stays 0.
        if (date && kind == DateTimeKind::Time && end == Property::MaximumValue && DaysOf(*date) == 0)
            return 1; // the midnight after the last hour
        return date ? std::optional(DaysOf(*date)) : std::nullopt;
    };
    auto const from = valueOf(Property::MinimumValue), to = valueOf(Property::MaximumValue);
    // Both ends are checked, whichever was edited, and equal ends are refused. To move 0 to 10 up
    // to 20 to 30, the maximum has to be changed first, as 20 to 10 is no range.
    if (!from || !to || *from >= *to)
        return Refuse(shown, isMinimum ? TextId::GraphMinimumInvalid : TextId::GraphMaximumInvalid);
    if (DataType() != adtTime)
        return StoreEnd(shown, isMinimum ? *from : *to);
    UndoGroup const step(GetUndoManager()); // both belong to the same day
    StoreEnd(Find(Property::MinimumValue), *from);
    StoreEnd(Find(Property::MaximumValue), *to);
}

void GraphObject::StoreEnd(ShownEntry const& shown, double end)
{
    PropertyWord const property = RangeProperty(shown);
    // The same property means a plain number. Otherwise the days are turned back into a date and
    // stored in full, whatever shorter form the entry shows.
    if (property == shown.property)
        return StoreNumber(shown, end);
    SetPropertyText(property, vmFormatDateTime(DateOfDays(end), "yyyy-mm-dd hh:mm:ss.ffffff"));
}

// Where the developer has given none yet.
void GraphObject::KeepSeenRange()
{
    GraphRecord const record = SeenRecord();
    GraphAxisBlock const& block = record.Axis(axis);
    // A range counts as given only when its minimum lies below its maximum, so 0 and 0 count as
    // none.
    bool const isGiven = DataType() < adtDateTime ? block.minimum < block.maximum
                                                  : DaysOf(block.minimumDate) < DaysOf(block.maximumDate);
    auto const seen = gsGraphSeenRange(record, GetSize(), axis);
    // A range of the developer's own is not overwritten, and without a visible one there is
    // nothing to keep.
    if (isGiven || !seen)
        return;
    StoreEnd(Find(Property::MinimumValue), seen->from);
    StoreEnd(Find(Property::MaximumValue), seen->to);
}

void GraphObject::Refuse(ShownEntry const& shown, TextId why)
{
    // Put together while the entry still holds what was typed, as ShowValue below puts the stored
    // value back.
    std::string told = FormatText(LoadString(TextId::EntryInvalid), shown.entry->GetValue());
    // A more specific reason follows the general sentence as a paragraph of its own.
    if (why != TextId::EntryInvalid)
        told += "\n\n" + LoadString(why);
    sysShowMessageBox(*host.services.GetService<Environment>(), attributes.window,
        LoadString(TextId::GraphName), MB_ICONEXCLAMATION, why, told);
    ShowValue(shown);
    shown.entry->Focus();
    KeepSelected(host.surfaceWindow, GetClassRef());
}

void GraphObject::OnCommand(PropertyEntry& entry)
{
    VisualControl::OnCommand(entry);
    // Entry needs the entries to be filled, which they are not when several objects are shown.
    if (entries.empty())
        return;
    if (&entry == &Entry(Property::DisplayExpression)) {
        std::string const known(KnownName(attributes.As<GraphRecord>(), text));
        auto const chosen
            = gsExpressionDialog(attributes.window, "Graph Expression", entry.GetValue(), { known });
        // A cancelled dialog leaves the expression alone.
        if (chosen)
            entry.SetValue(*chosen);
    }
    if (&entry != &Entry(Property::Format))
        return;
    // Labels of an axis take the formats of that axis's data type, pie texts those of numbers, and
    // the remaining texts those of text.
    int const type = text == GraphText::valuesTexts ? DataTypeOf(GraphAxis::values)
        : text == GraphText::categoryTexts          ? DataTypeOf(GraphAxis::category)
        : text == GraphText::pie                    ? adtDouble
                                                    : adtText;
    FormatGroup const group = type == adtDateTime ? FormatGroup::datesAndTimes
        : type == adtDate                         ? FormatGroup::dates
        : type == adtTime                         ? FormatGroup::times
        : type == adtText                         ? FormatGroup::texts
                                                  : FormatGroup::numbers;
    // Filled anew at each command, since the chosen text or the data type of its axis may have
    // changed since the last one.
    entry.ClearChoices();
    for (std::string_view const format : gspGetFormats(group))
        entry.AddChoice(format);
}

void GraphObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    PropertyWord const property = variable.GetProperty();
    if (property == Property::Title && attributes.window && !IsMainObject())
        FitWidthToTitle();
    // The entries may outlast the list that showed them; the first one tells for all whether they
    // are still listed.
    if (entries.empty() || !entries.front().entry->IsListed())
        return;
    if (property == Property::GraphType)
        return FollowType();
    if (property == Property::Width || property == Property::Height)
        return ShowValue(Find(Property::TextSize)); // it follows the graph
    for (ShownEntry const& shown : entries) {
        // An entry for an end of the range answers to two properties: the one it is tied to and,
        // on an axis of dates, the one that holds the date.
        if (shown.property != property && (shown.row->how != How::range || RangeProperty(shown) != property))
            continue;
        ShowValue(shown);
        // Either of these decides which other entries are enabled and what they offer, so the
        // whole axis is shown again.
        if (shown.row->attribute == Property::AutoScale || shown.row->attribute == Property::DataType)
            ShowAxis();
        else if (shown.row->attribute == Property::AutoSize)
            ShowValue(Find(Property::TextSize));
        // No other entry needs a look once the one for this property is found.
        return;
    }
}

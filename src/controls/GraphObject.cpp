#include "controls/GraphObject.h"

#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/graph/Graph.h"
#include "platform/graph/GraphTypes.h"
#include "platform/runtime/controls/UsualFormats.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/values/Formats.h"
#include "resources/TextIds.h"

namespace {

constexpr std::string_view axisPrefixes[] = { "Series.", "Category.", "Values." };
constexpr std::string_view textPrefixes[]
    = { "", "TitleDispAttr.", "Series.LabelDispAttr.", "Category.LabelDispAttr.", "Values.LabelDispAttr.",
          "Series.DispAttr.", "Category.DispAttr.", "Values.DispAttr.", "LegendDispAttr.", "PieDispAttr." };

int PointsOf(int height) { return std::abs(MulDiv(height, 72, 96)); }
int HeightOf(int points) { return -MulDiv(points, 96, 72); }

}

GraphObject::EntryRow const GraphObject::rows[] = {
    { "Axis", TextId::GraphAxisEntry, How::number, Part::chooser },
    { "Label", TextId::GraphLabelEntry, How::text, Part::ofAxis },
    { "AutoScale", TextId::GraphAutoScaleEntry, How::flag, Part::ofAxis },
    { "DataType", TextId::GraphDataTypeEntry, How::number, Part::ofAxis },
    { "RoundTo", TextId::GraphRoundToEntry, How::real, Part::ofAxis },
    { "RoundToUnit", TextId::GraphRoundToUnitEntry, How::number, Part::ofAxis },
    { "MinimumValue", TextId::GraphMinimumEntry, How::range, Part::ofAxis },
    { "MaximumValue", TextId::GraphMaximumEntry, How::range, Part::ofAxis },
    { "ScaleType", TextId::GraphScaleTypeEntry, How::number, Part::ofAxis },
    { "MajorDivisions", TextId::GraphMajorDivisionsEntry, How::number, Part::ofAxis },
    { "MajorTic", TextId::GraphMajorTicEntry, How::number, Part::ofAxis },
    { "MajorGridLine", TextId::GraphMajorGridLineEntry, How::number, Part::ofAxis },
    { "DropLines", TextId::GraphDropLinesEntry, How::number, Part::ofAxis },
    { "DisplayEveryNLabels", TextId::GraphEveryLabelEntry, How::number, Part::ofAxis },
    { "ShadeBackEdge", TextId::GraphShadeBackEdgeEntry, How::flag, Part::ofAxis },
    { "MinorDivisions", TextId::GraphMinorDivisionsEntry, How::number, Part::ofAxis },
    { "MinorTic", TextId::GraphMinorTicEntry, How::number, Part::ofAxis },
    { "MinorGridLine", TextId::GraphMinorGridLineEntry, How::number, Part::ofAxis },
    { "PrimaryLine", TextId::GraphPrimaryLineEntry, How::number, Part::ofAxis },
    { "SecondaryLine", TextId::GraphSecondaryLineEntry, How::number, Part::ofAxis },
    { "OriginLine", TextId::GraphOriginLineEntry, How::number, Part::ofAxis },
    { "Frame", TextId::GraphFrameEntry, How::number, Part::ofAxis },
    { "TextObject", TextId::GraphTextObjectEntry, How::number, Part::chooser },
    { "FaceName", TextId::GraphFaceNameEntry, How::text, Part::ofText },
    { "TextSize", TextId::GraphTextSizeEntry, How::size, Part::ofText },
    { "Weight", TextId::GraphBoldEntry, How::text, Part::ofText },
    { "Italic", TextId::GraphItalicEntry, How::flag, Part::ofText },
    { "UnderLine", TextId::GraphUnderLineEntry, How::flag, Part::ofText },
    { "TextObjectTextColor", TextId::GraphTextColorEntry, How::text, Part::ofText, "TextColor" },
    { "TextObjectBackColor", TextId::GraphBackColorEntry, How::text, Part::ofText, "BackColor" },
    { "Escapement", TextId::GraphEscapementEntry, How::text, Part::ofText },
    { "FontCharSet", TextId::GraphCharSetEntry, How::number, Part::ofText },
    { "FontPitch", TextId::GraphPitchEntry, How::number, Part::ofText },
    { "FontFamily", TextId::GraphFamilyEntry, How::number, Part::ofText },
    { "Alignment", TextId::GraphAlignmentEntry, How::number, Part::ofText },
    { "DisplayExpression", TextId::GraphExpressionEntry, How::text, Part::ofText },
    { "AutoSize", TextId::GraphAutoSizeEntry, How::flag, Part::ofText },
    { "Format", TextId::GraphFormatEntry, How::text, Part::ofText },
};

bool GraphObject::IsScatter() const { return TypeOf(attributes.As<GraphRecord>()).mark == Mark::scatter; }

bool GraphObject::IsNumeric() const { return axis == 2 || (axis == 1 && IsScatter()); }

void GraphObject::GetProperties(PropertyList& shownIn, Shown shown)
{
    VisualControl::GetProperties(shownIn, shown);
    entries.clear();
    list = shown == Shown::alone ? &shownIn : nullptr;
    if (!list)
        return;
    for (EntryRow const& row : rows)
        entries.push_back({ &row, list->AddEntry(row.name, LoadString(row.descriptor)), noProperty });
    axis = text = 1;
    Entry("Axis").SetNumber(axis);
    Entry("TextObject").SetNumber(text);
    FollowType();
}

GraphObject::ShownEntry* GraphObject::Find(std::string_view name)
{
    return &*std::ranges::find(entries, name, [](ShownEntry const& each) { return each.row->name; });
}

PropertyEntry& GraphObject::Entry(std::string_view name) { return *Find(name)->entry; }

// An entry that offers other choices is another entry in the same place.
void GraphObject::Replace(std::string_view name, TextId descriptor)
{
    auto* const shown = Find(name);
    list->RemoveEntry(*shown->entry);
    shown->entry = list->AddEntry(name, LoadString(descriptor));
}

// What a type of graph does not have is grey or hidden.
void GraphObject::FollowType()
{
    int const number = attributes.As<GraphRecord>().graphType;
    GraphType const& type = TypeOf(attributes.As<GraphRecord>());
    bool const isPie = type.mark == Mark::pie, isSpace = gsGraphIs3D(number);
    auto const enable = [&](std::string_view name, bool isOn) {
        if (auto const entry = list->FindEntry(name))
            entry->Enable(isOn);
    };
    enable("Spacing", type.mark == Mark::bar || isSpace);
    enable("OverlapPercent",
        type.mark == Mark::bar && type.together == Together::beside && type.look == Look::flat);
    for (std::string_view const name : { "Rotation", "Elevation", "Perspective", "Depth" })
        enable(name, isSpace);

    list->ShowGroup(LoadString(TextId::GraphAxisGroup), !isPie);
    PropertyEntry& axes = Entry("Axis");
    axes.RemoveChoice("Series");
    if (isSpace)
        axes.AddChoice(LoadString(TextId::GraphSeriesChoice));
    if (!axes.IsChoice())
        axes.SetNumber(axis = 1);
    ShowAxis();

    Replace("TextObject", isPie ? TextId::PieTextObjectEntry : TextId::GraphTextObjectEntry);
    Entry("TextObject").SetNumber(text);
    if (!Entry("TextObject").IsChoice())
        Entry("TextObject").SetNumber(text = 1);
    ShowText();
}

void GraphObject::ShowPart(Part part, std::string_view prefix)
{
    for (ShownEntry& shown : entries) {
        if (shown.row->part != part)
            continue;
        shown.property = FindPropertyWord(std::string(prefix).append(shown.row->attribute));
        ShowValue(shown);
    }
}

void GraphObject::ShowAxis()
{
    PropertyEntry& dataType = Entry("DataType");
    std::string const textData = LoadString(TextId::GraphTextDataChoice);
    dataType.RemoveChoice(textData.substr(0, textData.find('\t')));
    if (!IsNumeric())
        dataType.AddChoice(textData);
    ShowPart(Part::ofAxis, axisPrefixes[axis]);
    EnableAxis();
}

int GraphObject::DataType() const
{
    int const chosen = GetPropertyLong(FindPropertyWord(std::string(axisPrefixes[axis]) + "DataType"));
    return chosen != adtDefault ? chosen : IsNumeric() ? adtDouble : adtText;
}

void GraphObject::ShowRoundToUnit()
{
    static constexpr TextId descriptors[] = { TextId::GraphRoundToUnitEntry, TextId::GraphRoundToUnitEntry,
        TextId::GraphRoundToNumberEntry, TextId::GraphRoundToDateTimeEntry, TextId::GraphRoundToDateEntry,
        TextId::GraphRoundToTimeEntry };
    constexpr int number = 8;
    int const type = DataType();
    Replace("RoundToUnit", descriptors[type]);
    ShownEntry const& shown = *Find("RoundToUnit");
    shown.entry->SetNumber(GetPropertyLong(shown.property));
    if (!shown.entry->IsChoice())
        shown.entry->SetNumber(type == adtDouble ? number : 0);
}

void GraphObject::EnableAxis()
{
    GraphType const& type = TypeOf(attributes.As<GraphRecord>());
    bool const isAutomatic = Entry("AutoScale").GetBoolean();
    auto const enable = [&](std::initializer_list<std::string_view> names, bool isOn) {
        for (std::string_view const name : names)
            Entry(name).Enable(isOn);
    };
    ShowRoundToUnit();
    enable({ "RoundTo" }, IsNumeric() && isAutomatic);
    enable({ "RoundToUnit" }, IsNumeric() && isAutomatic && DataType() > adtDouble);
    enable({ "MinimumValue", "MaximumValue" }, IsNumeric() && !isAutomatic);
    if (!IsNumeric() || isAutomatic)
        for (std::string_view const name : { "MinimumValue", "MaximumValue" })
            Entry(name).SetValue({});
    enable({ "DataType" }, axis != 0);
    enable({ "AutoScale", "ScaleType", "MajorDivisions", "MinorDivisions", "MinorTic", "MinorGridLine",
               "OriginLine" },
        IsNumeric());
    enable({ "DropLines" }, axis != 0 && type.mark != Mark::bar);
    enable({ "Frame", "ShadeBackEdge" }, type.look == Look::space);
}

void GraphObject::ShowText()
{
    constexpr int title = 1, firstAutomatic = 5, legend = 8, automatic = 4;
    bool const isAutomatic = text >= firstAutomatic;
    Replace("Alignment", isAutomatic ? TextId::GraphAutoAlignmentEntry : TextId::GraphAlignmentEntry);
    ShowPart(Part::ofText, textPrefixes[text]);
    if (isAutomatic)
        Entry("Alignment").SetNumber(automatic);
    Entry("Alignment").Enable(!isAutomatic);
    Entry("Escapement").Enable(text != title && text != legend);
}

bool GraphObject::HasAutoSize() const
{
    return GetPropertyLong(FindPropertyWord(std::string(textPrefixes[text]) + "AutoSize")) != 0;
}

int GraphObject::SeenTextSize() const // height of the font, below 0
{
    Size const size { attributes.width, attributes.height };
    return HasAutoSize()
        ? gsGraphAutoTextSize(attributes.As<GraphRecord>(), size, static_cast<GraphText>(text))
        : GetPropertyLong(FindPropertyWord(std::string(textPrefixes[text]) + "TextSize"));
}

void GraphObject::ShowValue(ShownEntry const& shown)
{
    switch (shown.row->how) {
    case How::number:
        return shown.entry->SetNumber(
            shown.row->name == "DataType" ? DataType() : GetPropertyLong(shown.property));
    case How::flag:
        return shown.entry->SetBoolean(GetPropertyLong(shown.property) != 0);
    case How::size:
        shown.entry->SetNumber(PointsOf(SeenTextSize()));
        return shown.entry->Enable(!HasAutoSize());
    case How::range:
        return shown.entry->SetValue(GetPropertyText(RangeProperty(shown)));
    default:
        return shown.entry->SetValue(GetPropertyText(shown.property));
    }
}

// On an axis of dates the ends are dates.
PropertyWord GraphObject::RangeProperty(ShownEntry const& shown) const
{
    if (DataType() < adtDateTime)
        return shown.property;
    return FindPropertyWord(std::string(axisPrefixes[axis])
        + (shown.row->attribute == "MinimumValue" ? "MinValDateTime" : "MaxValDateTime"));
}

void GraphObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    auto const shown
        = std::ranges::find(entries, &entry, [](ShownEntry const& each) { return each.entry.get(); });
    if (shown == entries.end())
        return;
    if (shown->row->part == Part::chooser) {
        bool const isAxis = shown->row->name == "Axis";
        (isAxis ? axis : text) = entry.GetNumber().value_or(1);
        return isAxis ? ShowAxis() : ShowText();
    }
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
        UndoGroup const step(GetUndoManager());
        if (shown.row->name == "AutoSize" && !entry.GetBoolean()) // the size that is seen stays
            SetPropertyLong(Find("TextSize")->property, SeenTextSize());
        return SetPropertyLong(shown.property, entry.GetBoolean());
    }
    case How::size:
        return SetPropertyLong(shown.property, HeightOf(entry.GetNumber().value_or(0)));
    case How::real:
        return ParseDouble(typed).whole ? SetPropertyText(shown.property, typed)
                                        : Refuse(shown, TextId::GraphEntryInvalid);
    case How::range:
        return StoreRange(shown);
    default:
        return SetPropertyText(shown.property, typed);
    }
}

void GraphObject::StoreRange(ShownEntry const& shown)
{
    bool const isMinimum = shown.row->name == "MinimumValue";
    auto const valueOf = [&](std::string_view name) -> std::optional<double> {
        std::string const typed = Entry(name).GetValue();
        if (DataType() < adtDateTime) {
            auto const number = ParseDouble(typed);
            return number.whole ? std::optional(number.value) : std::nullopt;
        }
        auto const kind = DataType() == adtTime ? DateTimeKind::Time
            : DataType() == adtDate             ? DateTimeKind::Date
                                                : DateTimeKind::DateAndTime;
        auto const date = vmParseDateTime(typed, kind);
        return date ? std::optional(DaysOf(*date)) : std::nullopt;
    };
    auto const from = valueOf("MinimumValue"), to = valueOf("MaximumValue");
    if (!from || !to || *from >= *to)
        return Refuse(shown, isMinimum ? TextId::GraphMinimumInvalid : TextId::GraphMaximumInvalid);
    PropertyWord const property = RangeProperty(shown);
    if (property == shown.property)
        return SetPropertyText(property, shown.entry->GetValue());
    SetPropertyText(
        property, vmFormatDateTime(DateOfDays(isMinimum ? *from : *to), "yyyy-mm-dd hh:mm:ss.ffffff"));
}

void GraphObject::Refuse(ShownEntry const& shown, TextId why)
{
    sysMessageBox(*host.services.GetService<Environment>(), attributes.window, LoadString(TextId::GraphName),
        MB_ICONEXCLAMATION, why, shown.entry->GetValue());
    ShowValue(shown);
    shown.entry->Focus();
}

void GraphObject::OnCommand(PropertyEntry& entry)
{
    VisualControl::OnCommand(entry);
    if (entries.empty())
        return;
    if (&entry == &Entry("DisplayExpression")) {
        auto const chosen = gsExpressionDialog(attributes.window, "Graph Expression", entry.GetValue(),
            { "title", "series", "category", "value" });
        if (chosen)
            entry.SetValue(*chosen);
    }
    if (&entry != &Entry("Format"))
        return;
    constexpr int values = 7, categories = 6;
    int const type = text == values ? GetPropertyLong(FindPropertyWord("Values.DataType"))
        : text == categories        ? GetPropertyLong(FindPropertyWord("Category.DataType"))
                                    : adtText;
    FormatGroup const group = type == adtDateTime ? FormatGroup::datesAndTimes
        : type == adtDate                         ? FormatGroup::dates
        : type == adtTime                         ? FormatGroup::times
        : type == adtText && text != values       ? FormatGroup::texts
                                                  : FormatGroup::numbers;
    entry.ClearChoices();
    for (std::string_view const format : gspGetFormats(group))
        entry.AddChoice(format);
}

void GraphObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    if (entries.empty() || !entries.front().entry->IsListed())
        return;
    PropertyWord const property = variable.GetProperty();
    if (property == Property::GraphType)
        return FollowType();
    for (ShownEntry const& shown : entries) {
        if (shown.row->part == Part::chooser
            || (shown.property != property
                && (shown.row->how != How::range || RangeProperty(shown) != property)))
            continue;
        ShowValue(shown);
        if (shown.row->name == "AutoScale" || shown.row->name == "DataType")
            ShowAxis();
        else if (shown.row->name == "AutoSize")
            ShowValue(*Find("TextSize"));
        return;
    }
}

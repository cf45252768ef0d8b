/*
 * Fills the property list for a column and keeps it in step as properties change. GetProperties
 * collects the entries; for a column shown alone it also adds the style name and the check box
 * codes and fills the choices. An edit arrives in SetProperty, which writes properties, and
 * OnPropertyChanged refreshes the entries that depend on them. The table styleRows decides which
 * entries an edit style has a use for. Throughout, a set styleName means that the column was
 * listed alone, and entries is a copy that has to be taken again once entries were added.
 */
#include "controls/ColumnObject.h"

#include "controls/ClassChoices.h"
#include "controls/ControlHost.h"
#include "controls/GridsheetColumns.h"
#include "controls/KeepSelected.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/database/SqlExpression.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/properties/PropertyTable.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/UsualEditStyles.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/values/CodeTable.h"
#include "platform/windows/Resources.h"

#include <algorithm>

namespace {

constexpr unsigned edit = 1, list = 2, checkBox = 4, radio = 8, gridsheet = 16,
                   masked = 32; // as in EditStyle

using Condition = bool (*)(ControlObject const& column);
constexpr Condition usesCodeTable
    = [](auto const& column) { return column.GetPropertyLong(Property::UseCodeTable) != 0; };
constexpr Condition isTyped
    = [](auto const& column) { return column.GetPropertyLong(Property::AllowEdit) != 0; };
constexpr Condition hasGridsheet
    = [](auto const& column) { return !column.GetPropertyText(Property::DataObject).empty(); };
constexpr Condition hasRange = [](auto const& column) {
    return column.GetPropertyLong(Property::MaskDataType) != static_cast<int>(MaskType::string);
};

struct StyleRow {
    std::string_view entry;
    unsigned styles; // that have it
    Condition condition = nullptr; // only then
};
// An entry may have several rows and is of use as soon as one of them fits. With edit style 1,
// DisplayData fails the row for list | radio (10 & 1 is 0) but meets the one for edit | masked (33
// & 1 is 1), so there usesCodeTable decides.
constexpr StyleRow styleRows[] = {
    { "Text", checkBox },
    { "ThreeState", checkBox },
    { "LeftText", checkBox | radio },
    { "Password", edit },
    { "ValidateCode", edit, usesCodeTable },
    { "Limit", edit | list },
    { "Limit", gridsheet, isTyped },
    { "TextCase", edit | list },
    { "TextCase", gridsheet, isTyped },
    { "AutoHScroll", edit | list },
    { "AutoHScroll", gridsheet, isTyped },
    { "DisplayOnly", edit | masked },
    { "UseCodeTable", edit | masked },
    { "DisplayData", list | radio },
    { "DisplayData", edit | masked, usesCodeTable },
    { "AllowEdit", list | gridsheet },
    { "ShowList", list | gridsheet },
    { "DataObject", gridsheet },
    { "DisplayColumn", gridsheet, hasGridsheet },
    { "DataColumn", gridsheet, hasGridsheet },
    { "Mask", masked },
    { "AutoSkip", masked },
    { "Spin", masked },
    { "Increment", masked, hasRange },
    { "Min", masked, hasRange },
    { "Max", masked, hasRange },
};

// The order counts: expressions[i] is the entry for checked[i].
constexpr PropertyWord checked[] = { Property::Validation, Property::ValidationMsg };

std::string CaptionOf(PropertyWord property)
{
    return LoadString(
        property == Property::Validation ? TextId::ValidationCaption : TextId::ValidationMsgCaption);
}

// What a style begins with that has no mask yet, by kind of data from 1 on.
constexpr std::string_view firstMasks[] = { "XXXXXXXXXXXXXXXXXXXX", "###,###.00", "mm/dd/yy", "hh:mm:ss:fff",
    "mm/dd/yy hh:mm:ss:fff", "###,###.00" };

}

PropertyEntry* ColumnObject::Entry(std::string_view name) const
{
    auto const found
        = std::ranges::find_if(entries, [&](auto const& entry) { return entry->Name() == name; });
    return found == entries.end() ? nullptr : found->get();
}

void ColumnObject::GetProperties(PropertyList& shownIn, Shown shown)
{
    FieldObject::GetProperties(shownIn, shown);
    entries = shownIn.Entries();
    // Reset before the early return below, because other methods take a set styleName as the sign
    // that this column is shown alone.
    styleName = nullptr;
    std::ranges::fill(codes, nullptr);
    mask.GetProperties(shownIn, shown);
    format.GetProperties(shownIn, shown);
    ListExpressions(shownIn, shown);
    if (shown != Shown::alone) {
        // Entries are only hidden here. Showing one could bring back what another of the columns
        // has no use for.
        for (auto const& row : styleRows)
            if (auto* const entry = Entry(row.entry); entry && !HasUseFor(row.entry))
                entry->Show(false);
        return;
    }
    constexpr TextId texts[] = { TextId::OnEntry, TextId::OffEntry, TextId::OtherStateEntry };
    constexpr std::string_view names[] = { "Checkbox.on", "Checkbox.off", "Checkbox.other" };
    for (std::size_t i = 0; i < std::size(codes); ++i)
        codes[i] = shownIn.AddEntry(names[i], LoadString(texts[i]));
    styleName = shownIn.AddEntry("Edit.Name", LoadString(TextId::StyleNameEntry));
    OfferClasses(shownIn, "DataObject", GetRuntime(), SystemType::GridsheetObject,
        vmGetEntryName(GetRuntime(), host.entry));
    // Taken again because entries have been added and removed since the first copy, and the calls
    // below find theirs by name through Entry.
    entries = shownIn.Entries();
    OfferStyles();
    OfferColumns();
    OfferFormats();
    ShowCodes();
    ShowStyle();
}

void ColumnObject::SetProperty(PropertyEntry& entry)
{
    FieldObject::SetProperty(entry);
    mask.SetProperty(entry);
    // An expression is checked before it is stored, so it goes its own way and ends here.
    if (std::ranges::find(expressions, &entry, &Ref<PropertyEntry>::get) != std::end(expressions))
        return TakeExpression(entry);
    if (&entry == styleName.get())
        ApplyStyle(entry.GetValue());
    else if (std::ranges::any_of(codes, [&](auto const& each) { return each.get() == &entry; }))
        SetCodes();
}

void ColumnObject::OnCommand(PropertyEntry& entry)
{
    auto const property = FindPropertyWord(entry.Name());
    // The dialog opens only for a column shown alone; other commands are left to FieldObject.
    if (!styleName || (property != Property::Validation && property != Property::ValidationMsg))
        return FieldObject::OnCommand(entry);
    if (auto const text = gsExpressionDialog(
            host.surfaceWindow, CaptionOf(property), GetPropertyText(property), ColumnNames(), true))
        SetPropertyText(property, *text);
}

void ColumnObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    FieldObject::OnPropertyChanged(variable);
    auto const property = variable.GetProperty();
    mask.OnPropertyChanged(property);
    if (property == Property::EditStyle)
        StartEditStyle();
    // Has to come before OfferFormats below, which overwrites columnType with the type of the new
    // column. FollowColumn needs the former type to see whether the kind of data has changed.
    if (property == Property::Column && styleName) // somebody has chosen it
        FollowColumn();
    for (std::size_t i = 0; i < std::size(checked); ++i)
        if (property == checked[i] && expressions[i])
            expressions[i]->SetValue(GetPropertyText(property));
    // Until GetProperties has run there are no entries to refresh.
    if (entries.empty())
        return;
    if (styleName)
        styleName->SetValue({}); // so that it can be chosen again
    switch (property) {
    case Property::Column:
    case Property::Format:
    case Property::MaskDataType:
        if (styleName) // shown alone
            OfferFormats();
        break;
    case Property::DisplayData:
        ShowCodes();
        break;
    // The Gridsheet supplies the choices of DisplayColumn and DataColumn and, by being named or
    // not, decides whether they are shown. Hence both steps.
    case Property::DataObject:
        OfferColumns();
        [[fallthrough]];
    case Property::EditStyle:
    case Property::UseCodeTable:
    case Property::AllowEdit:
    case Property::ThreeState:
    case Property::Spin:
        ShowStyle();
        break;
    default:
        break;
    }
}

// Expressions: one that has no value would let every value pass. Each column has its own.

void ColumnObject::ListExpressions(PropertyList& shownIn, Shown shown)
{
    // The entry already listed under this name is taken out in either case. Only a column shown
    // alone gets a new one, kept in expressions so that SetProperty can recognize it by its
    // address.
    for (std::size_t i = 0; i < std::size(checked); ++i) {
        expressions[i] = nullptr;
        auto const& row = *FindProperty(GetTypeCode(), checked[i]);
        if (auto const listed = shownIn.FindEntry(row.name))
            shownIn.RemoveEntry(*listed);
        if (shown != Shown::alone)
            continue;
        expressions[i] = shownIn.AddEntry(row.name, DescriptorOf(row));
        expressions[i]->SetValue(GetPropertyText(checked[i]));
    }
}

std::vector<std::string> ColumnObject::ColumnNames() const
{
    return ColumnNamesOf(*host.services.GetService<Environment>(), *parent->parent);
}

void ColumnObject::TakeExpression(PropertyEntry& entry)
{
    auto const property = FindPropertyWord(entry.Name());
    auto const typed = entry.GetValue();
    // An empty text isn't checked: it removes the expression.
    auto const refusal = typed.empty() ? std::string() : WhyNoExpression(typed, ColumnNames());
    if (refusal.empty())
        return SetPropertyText(property, typed);
    sysMessageBox(*host.services.GetService<Environment>(), host.surfaceWindow, CaptionOf(property),
        MB_ICONEXCLAMATION, TextId::ExpressionRefused, refusal);
    // The property was not touched, so it still holds the last accepted text, which replaces the
    // refused one.
    entry.SetValue(GetPropertyText(property));
    entry.Focus();
    KeepSelected(host.surfaceWindow, GetClassRef());
}

// Edit styles

bool ColumnObject::HasUseFor(std::string_view entry) const
{
    // The edit style is a single bit, tested against the set in each row: masked is 32, and edit |
    // masked is 33, so 33 & 32 fits. A style of 0 fits no row.
    auto const style = static_cast<unsigned>(GetPropertyLong(Property::EditStyle));
    return std::ranges::any_of(styleRows, [&](StyleRow const& row) {
        return row.entry == entry && row.styles & style && (!row.condition || row.condition(*this));
    });
}

// Of several columns what all of them can use.
void ColumnObject::ShowStyle()
{
    // This column comes first and is skipped in the loop so that it isn't listed twice. Selected
    // objects that are not columns have no say in what is shown.
    std::vector<ColumnObject const*> shown { this };
    for (auto const* const object : host.ObjectsInPropertyList())
        if (auto const* const column = dynamic_cast<ColumnObject const*>(object); column && column != this)
            shown.push_back(column);
    for (auto const& row : styleRows)
        if (auto* const entry = Entry(row.entry))
            entry->Show(
                std::ranges::all_of(shown, [&](auto const* column) { return column->HasUseFor(row.entry); }));
    auto const style = static_cast<unsigned>(GetPropertyLong(Property::EditStyle));
    // The codes have no row in styleRows, so they are shown or hidden here. The third, codes[2],
    // also needs ThreeState.
    for (auto const& code : codes)
        if (code)
            code->Show(style == checkBox && (code != codes[2] || GetPropertyLong(Property::ThreeState)));
    EnableMaskSwitches();
}

// A code table takes the place of a range. Fields without a mask have two of the entries, too.
void ColumnObject::EnableMaskSwitches()
{
    // With Spin and a code table, Min, Max and Increment are disabled while UseCodeTable stays
    // enabled, so that the table can be given up again. A masked column without Spin has both
    // groups disabled; in another edit style UseCodeTable and DisplayOnly stay enabled without
    // Spin.
    bool const spins = GetPropertyLong(Property::Spin),
               hasCodeTable = GetPropertyLong(Property::UseCodeTable),
               isMasked = GetPropertyLong(Property::EditStyle) == static_cast<int>(masked);
    for (auto const* const name : { "Min", "Max", "Increment" })
        if (auto* const entry = Entry(name))
            entry->Enable(spins && !hasCodeTable);
    for (auto const* const name : { "UseCodeTable", "DisplayOnly" })
        if (auto* const entry = Entry(name))
            entry->Enable(spins || !isMasked);
}

void ColumnObject::StartEditStyle()
{
    // A mask that is already there is kept. FollowColumn relies on this and empties the mask
    // before it calls.
    if (GetPropertyLong(Property::EditStyle) != static_cast<int>(masked)
        || !GetPropertyText(Property::Mask).empty())
        return;
    // Kinds of data count from 1, the array from 0: kind 2 takes index 1, "###,###.00". Kind 0
    // wraps round to the largest std::size_t, fails the test below and sets no mask.
    auto const type = static_cast<std::size_t>(GetPropertyLong(Property::MaskDataType)) - 1;
    if (type < std::size(firstMasks))
        SetPropertyText(Property::Mask, firstMasks[type]);
}

// Else no text could be typed where a number was before. What somebody has chosen for texts, such as days,
// stays for other texts, too, and when the SELECT gives the column another name.
void ColumnObject::FollowColumn()
{
    // While undo replays, selected stays empty and the method returns below, so it adds no changes
    // of its own to those being replayed.
    auto const* const undo = GetUndoManager();
    auto const selected = parent && !(undo && undo->IsReplaying())
        ? ColumnsOf(*host.services.GetService<Environment>(), *parent->parent)
        : std::nullopt;
    auto const* const column = selected ? FindColumn(*selected, GetPropertyText(Property::Column)) : nullptr;
    // Nothing is changed for a column that isn't found or has no type, when the type is the one
    // last shown, or when the mask already has that kind of data.
    if (!column || column->type.empty() || columnType == DataTypeOf(*column)
        || static_cast<int>(DataTypeOf(*column)) == GetPropertyLong(Property::MaskDataType))
        return;
    FitToType(*this, *column);
    // The old mask belongs to the former kind of data. It must be emptied first, or StartEditStyle
    // would leave it in place.
    SetPropertyText(Property::Mask, {});
    StartEditStyle();
}

void ColumnObject::OfferStyles()
{
    // Needs styleName, which GetProperties makes just before. Only styles for the present kind of
    // data are offered, the same test that ApplyStyle makes.
    styleName->ClearChoices();
    for (auto const& style : gspGetEditStyles())
        if (static_cast<int>(style.type) == GetPropertyLong(Property::MaskDataType))
            styleName->AddChoice(style.name);
}

void ColumnObject::ApplyStyle(std::string const& name)
{
    for (auto const& style : gspGetEditStyles()) {
        // The name alone is not enough: a style of this name for another kind of data is passed
        // over.
        if (style.name != name || static_cast<int>(style.type) != GetPropertyLong(Property::MaskDataType))
            continue;
        // Lives to the end of the block and so spans all values of the style.
        UndoGroup const step(GetUndoManager(), LoadString(TextId::PropertyChangeStep));
        for (auto const& [property, text] : style.values)
            SetPropertyText(property, text);
        // OnPropertyChanged empties this entry, so the name is put back only after the last value
        // is set.
        styleName->SetValue(name);
    }
}

// The values of a check box, in the order of its code table.

void ColumnObject::ShowCodes()
{
    auto const table = ReadCodeTable(GetPropertyText(Property::DisplayData));
    // A table with fewer rows than codes leaves the rest empty: with two rows, the entry for the
    // third state shows nothing.
    for (std::size_t i = 0; i < std::size(codes); ++i)
        if (codes[i])
            codes[i]->SetValue(i < table.size() ? table[i].value : "");
}

void ColumnObject::SetCodes()
{
    // The table is read first so that whatever a row holds besides its value is kept. SetProperty
    // calls this only when one of the codes was edited, and GetProperties makes all three
    // together, so none is null here.
    auto table = ReadCodeTable(GetPropertyText(Property::DisplayData));
    bool const hasThird = GetPropertyLong(Property::ThreeState);
    // Rows beyond the states in use are lost: without ThreeState a table of three rows is cut to
    // two. Missing rows are added empty and get their values below.
    table.resize(hasThird ? 3 : 2);
    for (std::size_t i = 0; i < table.size(); ++i)
        table[i].value = codes[i]->GetValue();
    SetPropertyText(Property::DisplayData, WriteCodeTable(table));
}

// Choices

void ColumnObject::OfferAnew()
{
    if (styleName && styleName->IsListed()) // the property list shows this column alone
        OfferColumns();
}

void ColumnObject::OfferColumns()
{
    auto& environment = *host.services.GetService<Environment>();
    // Clears the choices before it adds new ones, so repeated calls don't pile them up. An entry
    // that isn't in the list is passed over.
    auto const offer = [&](std::string_view name, std::vector<SelectedColumn> const& columns) {
        auto* const entry = Entry(name);
        if (!entry)
            return;
        entry->ClearChoices();
        for (auto const& column : columns)
            entry->AddChoice(column.name);
    };
    // When the columns of its own SELECT can't be had, the choices of Column stay as they are.
    if (auto const own = parent ? ColumnsOf(environment, *parent->parent) : std::nullopt)
        offer("Column", own->columns);
    auto& shown = attributes.As<GridsheetFieldExtension>();
    shown.choicesOf.clear(); // another painter may have saved its Gridsheet with other columns
    FindNamedObjects();
    std::string reason;
    auto const connection = FindConnection(environment);
    auto const rows = connection ? vmSelectedColumns(*connection,
                          WithComputed(*connection, shown.choicesSelect, shown.choicesComputed), reason)
                                 : std::nullopt;
    // Unlike Column above, these two are emptied when there is no connection or no result, so that
    // no columns of an earlier Gridsheet remain on offer.
    for (auto const* const name : { "DisplayColumn", "DataColumn" })
        offer(name, rows ? rows->columns : std::vector<SelectedColumn>());
}

void ColumnObject::OfferFormats()
{
    constexpr FormatGroup groups[] = { FormatGroup::texts, FormatGroup::numbers, FormatGroup::dates,
        FormatGroup::times, FormatGroup::datesAndTimes, FormatGroup::numbers }; // by kind of data from 1 on
    auto const selected
        = parent ? ColumnsOf(*host.services.GetService<Environment>(), *parent->parent) : std::nullopt;
    auto const* const column = selected ? FindColumn(*selected, GetPropertyText(Property::Column)) : nullptr;
    // Kind 3 takes index 2, dates. Kind 0 wraps round to a huge number and ends at texts below.
    auto const type = static_cast<std::size_t>(GetPropertyLong(Property::MaskDataType)) - 1;
    bool const isKnown = column && !column->type.empty();
    // Kept for FollowColumn, which compares the next column with it. An unknown column leaves the
    // last known type in place.
    if (isKnown)
        columnType = DataTypeOf(*column);
    // The type of the column itself goes first; the kind of data of the mask serves only when that
    // type isn't known.
    format.Show(isKnown                ? FormatsOf(KindOfColumn(column->type))
            : type < std::size(groups) ? groups[type]
                                       : FormatGroup::texts);
}

/*
 * Keeps the entries in the order they were added and derives from them the lines to be drawn.
 * Changes only mark the lines stale and tell the watcher; the next call of Lines() sorts and
 * rebuilds them. Hidden groups and folded lines are kept by name, apart from the entries, so they
 * also apply to entries added later.
 */
#include "platform/development/properties/EntryTable.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/properties/PropertyTable.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <utility>

static constexpr std::string_view nothingFolded = "0"; // names no group

// Entries

Ref<PropertyEntry> EntryTable::AddEntry(std::string_view name, std::string_view descriptor)
{
    return Add(name, EntryDescriptor(std::string(descriptor)), {});
}

Ref<PropertyEntry> EntryTable::AddProperty(
    Runtime& runtime, Ref<ITypeSymbol> of, std::string_view name, std::string_view descriptor)
{
    auto const* const row = FindProperty(vmGetSystemType(runtime, of->GetTypeRef()), name);
    // The caller's pairs come first and so override those of the property, as the first of two
    // equal keys counts. Null when the type has no such property.
    return row
        ? Add(row->name, EntryDescriptor(std::string(descriptor) + '\t' + DescriptorOf(*row), &runtime),
            std::make_shared<ShownObjects>(ShownObjects { { std::move(of) } }))
        : nullptr;
}

Ref<ListedEntry> EntryTable::Add(
    std::string_view name, EntryDescriptor const& descriptor, Ref<ShownObjects const> objects)
{
    // The divider is an entry of its own with the same group and order. It is added first, and the
    // stable sort in Lines() keeps it above its entry.
    if (descriptor.Has("Divider"))
        entries.push_back(std::make_shared<ListedEntry>(*this, std::string(name) + "_divider",
            EntryDescriptor(FormatText("Style=Divider\tGroup=%s\tOrder=%s\tLabel=%s", descriptor.Get("Group"),
                descriptor.Get("Order"), descriptor.Get("Divider")))));
    entries.push_back(std::make_shared<ListedEntry>(*this, name, descriptor, std::move(objects)));
    TellRearranged();
    return entries.back();
}

void EntryTable::AddProperties(Ref<ShownObjects const> const& objects, Runtime& runtime)
{
    for (auto const* row : objects->CommonProperties(runtime))
        Add(row->name, EntryDescriptor(DescriptorOf(*row), &runtime), objects);
}

std::set<Ref<ITypeSymbol>> EntryTable::Symbols() const
{
    std::set<Ref<ITypeSymbol>> found;
    ShownObjects const* last = nullptr; // entries in a row mostly share theirs
    // Skips objects that were just handled; the set would drop the duplicates anyway, so this only
    // saves work.
    for (auto const& entry : entries)
        if (auto const* const objects = entry->Objects(); objects && std::exchange(last, objects) != objects)
            found.insert(objects->symbols.begin(), objects->symbols.end());
    return found;
}

void EntryTable::RemoveEntry(PropertyEntry& removed)
{
    auto const found = std::ranges::find(
        entries, &removed, [](auto const& entry) -> PropertyEntry* { return entry.get(); });
    if (found == entries.end())
        return;
    (*found)->Leave();
    entries.erase(found);
    TellRearranged();
}

// Entries are shared and may outlive the table through references handed out, so each has to leave
// it first.
EntryTable::~EntryTable()
{
    for (auto const& entry : entries)
        entry->Leave();
}

// What is folded stays so, and the next entries with the same names come up folded; hidden groups
// are forgotten.
void EntryTable::Clear()
{
    for (auto const& entry : entries)
        entry->Leave();
    entries.clear();
    hiddenGroups.clear();
    TellRearranged();
}

Ref<ListedEntry> EntryTable::Find(std::string_view name) const
{
    auto const found
        = std::ranges::find_if(entries, [&](auto const& entry) { return SameName(entry->name, name); });
    return found == entries.end() ? nullptr : *found;
}

void EntryTable::TellValueOf(PropertyWord property)
{
    // Only the first entry of the property is told. Entries without a property all carry
    // noProperty, which must not match.
    for (auto const& entry : entries)
        if (entry->property == property && property != noProperty)
            return TellChanged(*entry, EntryChange::value);
}

void EntryTable::TellChanged(ListedEntry& entry, EntryChange change)
{
    // A new value can change the number of rows, so the lines have to be built again.
    if (entry.Editor().AsGrid())
        return TellRearranged();
    watcher.OnEntryChanged(entry, change);
}

void EntryTable::TellRearranged()
{
    // The watcher is told once, then not again until Lines() has been called, so many changes in a
    // row cost one rebuild.
    if (!std::exchange(areLinesStale, true))
        watcher.OnRearranged();
}

// Lines

int EntryTable::Line::Columns() const
{
    return row < 0 ? 1 : static_cast<int>(entry->Editor().AsGrid()->columns.size());
}

void EntryTable::ShowGroup(std::string_view name, bool on)
{
    if (on)
        hiddenGroups.erase(std::string(name));
    else
        hiddenGroups.emplace(name);
    TellRearranged();
}

// The name of the group is compared before the order, so that entries of one group with the same
// place stand together; Lines() starts a heading wherever the name changes.
static bool StandsBefore(ListedEntry const* a, ListedEntry const* b)
{
    if (a->groupPlace != b->groupPlace)
        return a->groupPlace < b->groupPlace;
    int const byName = CompareNames(a->group, b->group);
    return byName ? byName < 0 : a->order < b->order;
}

int EntryTable::WidestLabel() const
{
    int widest = 0;
    for (auto const& entry : entries)
        if (!entry->isDivider && !entry->Editor().IsButton())
            widest = std::max(widest, GetTextExtentPoint(GetStockFont(DEFAULT_GUI_FONT), entry->label).width);
    return widest;
}

// Lines point into the entries and own nothing. Fetch them again after a rearrangement instead of
// keeping copies, which may point to an entry that is gone.
std::vector<EntryTable::Line> const& EntryTable::Lines()
{
    if (!std::exchange(areLinesStale, false))
        return lines;
    std::vector<ListedEntry*> shown;
    for (auto const& entry : entries)
        if (entry->IsShown() && !hiddenGroups.contains(entry->group))
            shown.push_back(entry.get());
    std::ranges::stable_sort(shown, StandsBefore);

    lines.clear();
    for (auto* const entry : shown) {
        if (lines.empty() || !SameName(lines.back().group, entry->group))
            lines.push_back({ .group = entry->group });
        // The heading stays when its group is folded, or nothing would be left to open it with.
        if (!IsFolded({ .group = entry->group }))
            AddLinesOf(*entry);
    }
    return lines;
}

void EntryTable::AddLinesOf(ListedEntry& entry)
{
    Line const own { .group = entry.group, .entry = &entry };
    lines.push_back(own);
    auto const* const grid = entry.Editor().AsGrid();
    if (!grid || IsFolded(own))
        return;
    // Three rows give four lines, the last one empty for a new row, but just three where rows can
    // only be ordered.
    auto const rows = static_cast<int>(entry.GetRows().size()) + (grid->canOnlyBeOrdered ? 0 : 1);
    for (int row = 0; row < rows; ++row)
        lines.push_back({ .group = entry.group, .entry = &entry, .row = row });
}

// Folding

static std::string FoldedName(EntryTable::Line const& line)
{
    // A heading is kept as "Font", a grid in that group as "Font/Sizes", so both fold
    // independently.
    return std::string(line.group) + (line.entry ? '/' + line.entry->name : "");
}

bool EntryTable::IsFolded(Line const& line) const { return folded.contains(FoldedName(line)); }

void EntryTable::Fold(Line const& line, bool on)
{
    if (on)
        folded.insert(FoldedName(line));
    else
        folded.erase(FoldedName(line));
    TellRearranged();
}

std::string EntryTable::FoldedLines() const
{
    std::string text;
    for (auto const& name : folded)
        text += (text.empty() ? "" : "|") + name;
    return text.empty() ? std::string(nothingFolded) : text;
}

void EntryTable::SetFoldedLines(std::string_view text)
{
    folded.clear();
    // Borrows the list reading of descriptors, which parts names at the same "|" that
    // FoldedLines() writes.
    for (auto const& name : EntryDescriptor("Folded=" + std::string(text)).GetList("Folded"))
        folded.insert(name);
    TellRearranged();
}

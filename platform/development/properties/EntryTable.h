#pragma once

#include "platform/CodePage.h"
#include "platform/development/properties/ListedEntry.h"

#include <set>

// The entries of the property list and the lines in which they stand: group by group, each with a heading
// that folds it away, and the rows of an open grid below its entry.
class EntryTable final : public PropertyList {
public:
    struct Line {
        std::string_view group;
        ListedEntry* entry = nullptr; // null: the heading of the group
        int row = -1; // of a grid; behind the last one stands an empty row for what is added

        int Columns() const;
        bool CanFold() const { return !entry || (row < 0 && entry->Editor().AsGrid()); }
    };

    class Watcher {
    public:
        virtual void OnEntryChanged(ListedEntry&, EntryChange) = 0;
        virtual void OnRearranged() = 0; // the lines are not the same
        virtual void OnFocusAsked(ListedEntry&) = 0;

    protected:
        ~Watcher() = default;
    };

    explicit EntryTable(Watcher& list)
        : watcher(list)
    {
    }
    EntryTable(EntryTable const&) = delete;
    EntryTable& operator=(EntryTable const&) = delete;
    ~EntryTable();

    Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view descriptor) override;
    Ref<PropertyEntry> AddProperty(
        Runtime&, Ref<ITypeSymbol> of, std::string_view name, std::string_view descriptor) override;
    void RemoveEntry(PropertyEntry&) override;
    Ref<PropertyEntry> FindEntry(std::string_view name) override { return Find(name); }
    std::vector<Ref<PropertyEntry>> Entries() override { return { entries.begin(), entries.end() }; }
    void ShowGroup(std::string_view name, bool) override;

    void Clear();
    void AddProperties(Ref<ShownObjects const> const&, Runtime&);
    std::set<Ref<ITypeSymbol>> Symbols() const; // of all objects that have entries
    Ref<ListedEntry> Find(std::string_view name) const;
    void TellValueOf(PropertyWord);

    std::vector<Line> const& Lines();
    int WidestLabel() const; // in pixels, whatever is folded
    bool IsFolded(Line const&) const;
    void Fold(Line const&, bool);
    std::string FoldedLines() const; // as a layout text keeps them
    void SetFoldedLines(std::string_view);

    // For the entries
    void TellChanged(ListedEntry&, EntryChange);
    void TellRearranged();
    void AskFocus(ListedEntry& entry) { watcher.OnFocusAsked(entry); }

private:
    using Names = std::set<std::string, NameOrder>;

    Ref<ListedEntry> Add(std::string_view name, EntryDescriptor const&, Ref<ShownObjects const>);
    void AddLinesOf(ListedEntry&);

    Watcher& watcher;
    std::vector<Ref<ListedEntry>> entries; // in the order in which they were added
    Names hiddenGroups, folded;
    std::vector<Line> lines;
    bool areLinesStale = false;
};

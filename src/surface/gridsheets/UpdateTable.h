#pragma once

#include "controls/GridsheetColumns.h"

#include <unordered_set>

class ControlObject;
class PainterRecord;

std::vector<ControlObject*> ColumnFieldsOf(ControlObject const& gridsheet); // of all its bands

// The table to which the changes of a painted Gridsheet go. Its columns can be typed in, those of other
// tables cannot. It is looked at before something changes: what the developer has protected stays protected.
class UpdateTable {
public:
    UpdateTable(PainterRecord const&, ControlObject& gridsheet);

    std::optional<SelectedColumns> selected; // that the SELECT gives; none: it cannot be read
    std::string failure; // why the tables cannot be read; empty: they are

    bool Takes(SelectedColumn const&) const; // what somebody types. Bytes can only be emptied

    // False: it lacks its key, and nothing has changed.
    bool Set(std::string_view table);
    // Takes over another SELECT. The table stays as long as it is among its tables; else it is the first one
    // that has its whole key among the columns. False: nothing can be stored now, and could before.
    bool Follow(SelectedColumns const& present);

    // Why no changes can go to a table, after the system's text for it. Without a name: to the first one.
    std::string Describe(TextId refusal, std::string_view table = {}) const;

private:
    std::string Name() const;
    void Use(Table const*);

    ControlObject& gridsheet;
    std::vector<Table> tables;
    std::unordered_set<ControlObject const*> typed; // fields that could be stored
};

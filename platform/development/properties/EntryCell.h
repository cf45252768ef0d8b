#pragma once

#include "platform/development/properties/ListedEntry.h"

// One value in the list: that of an entry, or one in the grid of an entry.
struct EntryCell {
    Ref<ListedEntry> entry; // null: none
    int row = -1, column = 0; // of the grid; a row behind the last one is new

    ValueEditor const& Editor() const;
    bool IsPulledWhole() const; // it lies in a row that can only be put elsewhere
    std::optional<std::string> Value() const; // none when the objects differ in it
    std::string Shown() const; // as it is read; empty when the objects differ

    // The value of the entry once the cell has this one, its row is gone, or stands elsewhere. None when that
    // cannot be.
    std::string EntryValueWith(std::string const& value) const;
    std::optional<std::string> EntryValueWithoutRow() const;
    std::optional<std::string> EntryValueWithRowAt(int place) const;

    friend bool operator==(EntryCell const&, EntryCell const&) = default;
};

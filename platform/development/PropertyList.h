#pragma once

#include "platform/Ref.h"

#include <string>
#include <string_view>

// The property list as painters and their objects see it while it shows them. It has an entry for each
// variable of the shown class; they grey some of these and add others.

class PropertyEntry {
public:
    virtual ~PropertyEntry() = default;

    virtual std::string Name() const = 0;
    virtual void Show(bool) = 0;
    virtual void Enable(bool) = 0; // false: can only be read
    virtual void Focus() = 0;

    virtual void SetValue(std::string_view) = 0;
    virtual std::string GetValue() const = 0;
};

class PropertyList {
public:
    // The descriptor says where the entry stands and how it is edited: pairs of key=value, parted by tabs.
    // Null when there is no place for it.
    virtual Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view descriptor) = 0;
    virtual Ref<PropertyEntry> FindEntry(std::string_view name) = 0; // null when there is none

protected:
    ~PropertyList() = default;
};

// Is told what the developer does to added entries.
class PropertySink {
public:
    virtual void OnEntryChanged(PropertyEntry&) = 0;
    virtual void OnEntryButton(PropertyEntry&) = 0;

protected:
    ~PropertySink() = default;
};

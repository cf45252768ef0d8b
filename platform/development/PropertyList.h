#pragma once

#include "platform/Ref.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ITypeSymbol;
class Runtime;

// The property list as painters and their objects see it while it shows them. It has an entry for each
// property of the shown objects; they hide and grey some of these and add others. What they change is drawn
// once, when the queue is empty.

// An entry stays valid while somebody holds it, also when the list shows something else.
class PropertyEntry {
public:
    using Rows = std::vector<std::vector<std::string>>; // the cells of a grid

    virtual ~PropertyEntry() = default;

    virtual std::string Name() const = 0;
    virtual bool IsListed() const = 0; // false: its list shows it no more
    virtual void Show(bool) = 0;
    virtual void Enable(bool) = 0; // false: can only be read
    virtual void Focus() = 0;

    // The value as the developer sees it. Setting it only shows it: neither object nor sink hears of it.
    virtual void SetValue(std::string_view) = 0;
    virtual std::string GetValue() const = 0; // of a choice its value, else its text
    virtual void SetRows(Rows) = 0;
    virtual Rows GetRows() const = 0;

    void SetNumber(int number) { SetValue(std::to_string(number)); }
    virtual std::optional<int> GetNumber() const = 0; // none: the value says no number
    virtual void SetBoolean(bool) = 0;
    virtual bool GetBoolean() const = 0;

    // Choices: one as "text" or "text TAB value", or a whole menu as a descriptor, "Items=a|b TAB
    // Values=1|2".
    virtual void AddChoice(std::string_view) = 0;
    // For a field with a menu: these are asked for when it opens, since they may be thousands. Each is a
    // whole value.
    virtual void OfferWhenOpened(std::function<std::vector<std::string>()>) = 0;
    virtual void RemoveChoice(std::string_view text) = 0;
    virtual void ClearChoices() = 0;
    virtual bool IsChoice() const = 0; // the value is one of them
};

class PropertyList {
public:
    // The descriptor says where the entry stands and how it is edited: pairs of key=value, parted by tabs.
    virtual Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view descriptor) = 0;
    // A property of another object. Who changes it changes that one, and the painter is not asked.
    virtual Ref<PropertyEntry> AddProperty(
        Runtime&, Ref<ITypeSymbol> of, std::string_view name, std::string_view descriptor)
        = 0;
    virtual void RemoveEntry(PropertyEntry&) = 0;
    virtual Ref<PropertyEntry> FindEntry(std::string_view name) = 0; // null when there is none
    virtual std::vector<Ref<PropertyEntry>> Entries() = 0;
    virtual void ShowGroup(std::string_view name, bool) = 0;

protected:
    ~PropertyList() = default;
};

// Is told what the developer does to added entries. Meanwhile it may change, add and remove entries.
class PropertySink {
public:
    virtual ~PropertySink() = default;

    // The entry has another value. To refuse it, set the former one and call Focus.
    virtual void OnEntryChanged(PropertyEntry&) = 0;
    // The button of a command, of a text with a dialog, or of a text whose choices may have to be filled in.
    // A value that is set meanwhile counts as entered: OnEntryChanged follows.
    virtual void OnEntryButton(PropertyEntry&) = 0;
};

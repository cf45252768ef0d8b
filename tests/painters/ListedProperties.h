/*
 * Takes the place of the property list window in tests: an object fills it, and a test reads or
 * changes the entries in memory. Building a list adds an entry for each property of the object's
 * type that has a group, loaded with its present text, and then lets the object adjust the list in
 * GetProperties. Value, visibility, enabling and choices are kept per entry. What has no meaning
 * without a window, such as focus and rows, does nothing.
 */
#pragma once

#include "controls/ControlObject.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/PropertyList.h"

#include <algorithm>

class ListedProperty final : public PropertyEntry {
public:
    explicit ListedProperty(std::string_view entry)
        : name(entry)
    {
    }
    std::string Name() const override { return name; }
    bool IsListed() const override { return true; }
    void Show(bool show) override { isShown = show; }
    void SetValue(std::string_view text) override { value = text; }
    std::string GetValue() const override { return value; }
    void Enable(bool enable) override { isEnabled = enable; }
    void Focus() override { }
    void SetRows(Rows) override { }
    Rows GetRows() const override { return {}; }
    std::optional<int> GetNumber() const override { return {}; }
    void SetBoolean(bool) override { }
    bool GetBoolean() const override { return false; }
    void AddChoice(std::string_view choice) override { choices.emplace_back(choice); }
    void OfferWhenOpened(std::function<std::vector<std::string>()>) override { }
    void RemoveChoice(std::string_view) override { }
    void ClearChoices() override { choices.clear(); }
    // Only a value equal to a stored choice counts, so the answer is false while no choices have
    // been added.
    bool IsChoice() const override { return std::ranges::find(choices, value) != choices.end(); }

    std::string const name;
    std::string value;
    bool isShown = true, isEnabled = true;
    std::vector<std::string> choices;
};

// Has the entries of an object, and tells which are seen.
class ListedProperties final : public PropertyList {
public:
    explicit ListedProperties(ControlObject& object, ControlObject::Shown shown = ControlObject::Shown::alone)
        : type(object.GetTypeCode())
    {
        // The entries must be there before GetProperties runs, since ShowGroup, which may be
        // called from it, looks each one up by name.
        for (auto const* const property : PropertiesOf(type))
            if (property && !property->group.empty())
                AddEntry(property->name, {})->SetValue(object.GetPropertyText(property->word));
        object.GetProperties(*this, shown);
    }

    Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view) override
    {
        entries.push_back(std::make_shared<ListedProperty>(name));
        return entries.back();
    }
    Ref<PropertyEntry> AddProperty(
        Runtime&, Ref<ITypeSymbol>, std::string_view name, std::string_view descriptor) override
    {
        return AddEntry(name, descriptor);
    }
    void RemoveEntry(PropertyEntry&) override { }
    Ref<PropertyEntry> FindEntry(std::string_view name) override
    {
        // Where two entries have the same name, the first one added is found.
        auto const found = std::ranges::find(entries, name, [](auto const& entry) { return entry->name; });
        return found == entries.end() ? nullptr : *found;
    }
    std::vector<Ref<PropertyEntry>> Entries() override { return { entries.begin(), entries.end() }; }
    void ShowGroup(std::string_view name, bool show) override
    {
        // The name must not be empty: properties without a group got no entry in the constructor,
        // and FindEntry gives null for them.
        for (auto const* const property : PropertiesOf(type))
            if (property && property->group == name)
                FindEntry(property->name)->Show(show);
    }

    // For names that are listed only, as the result of FindEntry is dereferenced. The cast holds
    // because AddEntry makes nothing but ListedProperty.
    ListedProperty& Entry(std::string_view name) { return static_cast<ListedProperty&>(*FindEntry(name)); }

    // Keeps the order of the names asked for and puts a space behind each: of "a", "b" and "c"
    // with "b" hidden or not listed, "a c " is left.
    std::string ShownOf(std::initializer_list<char const*> names)
    {
        std::string shown;
        for (auto const* const name : names)
            if (auto const entry = FindEntry(name); entry && static_cast<ListedProperty&>(*entry).isShown)
                shown.append(name).append(" ");
        return shown;
    }

private:
    TypeCode const type;
    std::vector<std::shared_ptr<ListedProperty>> entries;
};

#pragma once

#include "platform/development/PropertyList.h"
#include "platform/development/properties/GridEditor.h"
#include "platform/development/properties/ShownObjects.h"

class EntryTable;

enum class EntryChange { value, editing }; // editing: its choices, or whether it is grey

// An entry of the property list: a property of the shown objects, or one that a painter has added.
class ListedEntry final
    : public PropertyEntry
    , public std::enable_shared_from_this<ListedEntry> {
public:
    ListedEntry(EntryTable&, std::string_view name, EntryDescriptor const&, Ref<ShownObjects const> = {});

    std::string Name() const override { return name; }
    bool IsListed() const override { return table != nullptr; }
    void Show(bool) override;
    void Enable(bool) override;
    void Focus() override;

    void SetValue(std::string_view) override; // a property always shows what the objects have
    std::string GetValue() const override { return GetCommonValue().value_or(""); }
    void SetRows(Rows) override;
    Rows GetRows() const override;
    std::optional<int> GetNumber() const override;
    void SetBoolean(bool on) override { SetValue(editor->ValueOf(on)); }
    bool GetBoolean() const override { return editor->IsOn(GetValue()); }

    void AddChoice(std::string_view) override;
    void OfferWhenOpened(std::function<std::vector<std::string>()>) override;
    void RemoveChoice(std::string_view text) override;
    void ClearChoices() override;
    bool IsChoice() const override;

    std::optional<std::string> GetCommonValue() const; // none when the objects differ in it
    ShownObjects const* Objects() const { return objects.get(); } // null when it was added

    ValueEditor const& Editor() const { return *editor; }
    bool IsShown() const { return shown; }
    bool IsEnabled() const { return enabled; }
    void Leave() { table = nullptr; } // the list shows it no more

    std::string const name, group, label, help;
    int const groupPlace, order;
    bool const isDivider; // a caption above the next entry
    PropertyWord const property;

private:
    void TellTable(EntryChange);

    EntryTable* table;
    std::unique_ptr<ValueEditor> const editor;
    Ref<ShownObjects const> const objects;
    std::string value;
    bool shown = true, enabled = true;
};

#include "painters/PaintedKinds.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/PropertyWords.h"
#include "surface/AddControl.h"
#include "surface/UserObjectPlacing.h"
#include "tests/painters/PaintedWindow.h"

namespace {

class ListedProperty final : public PropertyEntry {
public:
    explicit ListedProperty(std::string_view entry)
        : name(entry)
    {
    }
    std::string Name() const override { return name; }
    void Show(bool show) override { isShown = show; }
    void SetValue(std::string_view text) override { value = text; }
    std::string GetValue() const override { return value; }
    void Enable(bool) override { }
    void Focus() override { }
    void SetRows(Rows) override { }
    Rows GetRows() const override { return {}; }
    std::optional<int> GetNumber() const override { return {}; }
    void SetBoolean(bool) override { }
    bool GetBoolean() const override { return false; }
    void AddChoice(std::string_view) override { }
    void RemoveChoice(std::string_view) override { }
    void ClearChoices() override { }
    bool IsChoice() const override { return false; }

    std::string const name;
    std::string value;
    bool isShown = true;
};

// Has the entries of a user object, and tells which are seen.
class ListedProperties final : public PropertyList {
public:
    explicit ListedProperties(ControlObject& object)
    {
        for (auto const* const property : PropertiesOf(SystemType::UserObject))
            if (property && !property->group.empty())
                AddEntry(property->name, {});
        object.GetProperties(*this, ControlObject::Shown::alone);
    }

    Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view) override
    {
        entries.push_back(std::make_shared<ListedProperty>(name));
        return entries.back();
    }
    void RemoveEntry(PropertyEntry&) override { }
    Ref<PropertyEntry> FindEntry(std::string_view name) override
    {
        auto const found = std::ranges::find(entries, name, [](auto const& entry) { return entry->name; });
        return found == entries.end() ? nullptr : *found;
    }
    std::vector<Ref<PropertyEntry>> Entries() override { return { entries.begin(), entries.end() }; }
    void ShowGroup(std::string_view name, bool show) override
    {
        for (auto const* const property : PropertiesOf(SystemType::UserObject))
            if (property && property->group == name)
                FindEntry(property->name)->Show(show);
    }

    std::string ShownOf(std::initializer_list<char const*> names)
    {
        std::string shown;
        for (auto const* const name : names)
            if (auto const entry = FindEntry(name); entry && static_cast<ListedProperty&>(*entry).isShown)
                shown.append(name).append(" ");
        return shown;
    }

private:
    std::vector<std::shared_ptr<ListedProperty>> entries;
};

class UserObjectEntries : public PaintedWindow { };

TEST_F(UserObjectEntries, FitWhatTheObjectIsUsedFor)
{
    auto& placed
        = *AddControl(record, { systemClass(SystemType::UserObject), *record.mainObject, Point { 10, 10 } });
    auto& tab = Place(SystemType::Tab, { 200, 50 });
    auto& page = *InsertTabPage(record, tab);
    auto const shownOf = [](ControlObject& object) {
        return ListedProperties(object).ShownOf(
            { "Text", "TabText", "TabTextColor", "X", "Border", "HScrollBar", "ClassName", "Style" });
    };
    EXPECT_EQ(shownOf(placed), "X Border HScrollBar ");
    EXPECT_EQ(shownOf(page), "TabText TabTextColor ");
    ListedProperties list(placed);
    placed.SetPropertyLong(Property::ObjectType, 1);
    EXPECT_EQ(list.ShownOf({ "ClassName", "LibraryName", "Style" }), "ClassName LibraryName Style ");
    EXPECT_EQ(shownOf(placed), "Text X Border HScrollBar ClassName Style ");

    ListedProperties pageList(page);
    auto const text = pageList.FindEntry("TabText");
    text->SetValue("Address");
    page.SetProperty(*text);
    EXPECT_EQ(page.GetPropertyText(Property::Text), "Address");
}

}

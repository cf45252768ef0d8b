#include "platform/development/PropertyList.h"
#include "tests/controls/TestPainter.h"

namespace {

// What objects use of an entry.
struct Entry : PropertyEntry {
    std::string Name() const override { return name; }
    void Show(bool) override { }
    void Enable(bool on) override { enabled = on; }
    void Focus() override { ++focused; }
    void SetValue(std::string_view text) override { value = text; }
    std::string GetValue() const override { return value; }
    void SetRows(Rows) override { }
    Rows GetRows() const override { return {}; }
    std::optional<int> GetNumber() const override { return {}; }
    void SetBoolean(bool) override { }
    bool GetBoolean() const override { return false; }
    void AddChoice(std::string_view) override { }
    void RemoveChoice(std::string_view) override { }
    void ClearChoices() override { }
    bool IsChoice() const override { return false; }

    std::string name, value;
    bool enabled = true;
    int focused = 0;
};

// A property list with the entries that every control has, and those that the shown object adds.
struct List : PropertyList {
    explicit List(ControlObject& object, ControlObject::Shown shown = ControlObject::Shown::alone)
        : control(object)
    {
        AddEntry("X", "Group=Position\t");
        control.GetProperties(*this, shown);
    }
    Ref<PropertyEntry> AddEntry(std::string_view name, std::string_view descriptor) override
    {
        EXPECT_TRUE(descriptor.starts_with("Group=")) << descriptor;
        entries.push_back(std::make_shared<Entry>());
        entries.back()->name = name;
        return entries.back();
    }
    void RemoveEntry(PropertyEntry&) override { }
    Ref<PropertyEntry> FindEntry(std::string_view name) override
    {
        auto const found = std::ranges::find(entries, name, &Entry::name);
        return found == entries.end() ? nullptr : *found;
    }
    std::vector<Ref<PropertyEntry>> Entries() override { return { entries.begin(), entries.end() }; }
    void ShowGroup(std::string_view, bool) override { }

    Entry& operator[](std::string_view name) { return static_cast<Entry&>(*FindEntry(name)); }
    void Type(std::string_view name, std::string_view text)
    {
        (*this)[name].value = text;
        control.SetProperty((*this)[name]);
    }

    ControlObject& control;
    std::vector<Ref<Entry>> entries;
};

}

TEST(PropertyEntries, RenameTheControl)
{
    TestPainter painter;
    auto& control = painter.Place(SystemType::ListBox);
    List list(control);
    EXPECT_EQ(list["Name"].value, "c_1");

    list.Type("Name", "lb_fruit");
    EXPECT_EQ(control.GetName(), "lb_fruit");
    EXPECT_EQ(vmGetClassName(*painter.runtime, control.GetClassRef()), "lb_fruit");
    EXPECT_EQ(control.GetAttributes().name, "lb_fruit");

    painter.refusedName = "2 much";
    list.Type("Name", "2 much");
    EXPECT_EQ(list["Name"].value, "lb_fruit");
    EXPECT_EQ(list["Name"].focused, 1);

    list.Type("Name", "LB_Fruit");
    EXPECT_EQ(list["Name"].value, "lb_fruit") << "another case is the same name";

    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(control.GetName(), "c_1");
    EXPECT_EQ(list["Name"].value, "c_1");
    EXPECT_EQ(painter.SavedBlock(control.GetClassRef()), control.GetAttributes());
    EXPECT_FALSE(painter.Undo().CanUndo());
}

TEST(PropertyEntries, OfInheritedControlsNameTheAncestor)
{
    TestPainter painter(R"(forward
global type w_base from window
end type
type cb_ok from commandbutton within w_base
end type
end forward
global type w_base from window
cb_ok cb_ok
end type
global w_base w_base
on w_base.create
this.cb_ok=create cb_ok
this.Control[]={this.cb_ok}
end on
type cb_ok from commandbutton within w_base
integer X = 40
end type
)");
    auto& control = painter.Open(vmFindObject(*painter.runtime, painter.entry, "cb_ok"));
    EXPECT_TRUE(control.IsInherited());
    List list(control);
    EXPECT_EQ(list["Name"].value, "w_base::cb_ok");
    EXPECT_FALSE(list["Name"].enabled);
    EXPECT_TRUE(list["X"].enabled);
}

TEST(PropertyEntries, ShowTheAcceleratorAsACharacter)
{
    TestPainter painter;
    auto& control = painter.Place(SystemType::SingleLineEdit);
    List list(control);
    EXPECT_EQ(list["Accelerator"].value, "");
    list.Type("Accelerator", "\xE4");
    EXPECT_EQ(control.GetPropertyLong(Property::Accelerator), 0xE4);
    control.SetPropertyLong(Property::Accelerator, 'q');
    EXPECT_EQ(list["Accelerator"].value, "q");
    list.Type("Accelerator", "");
    EXPECT_EQ(control.GetPropertyLong(Property::Accelerator), 0);
}

TEST(PropertyEntries, OfOneObjectAreMissingWhileSeveralAreShown)
{
    TestPainter painter;
    auto& control = painter.Place(SystemType::SingleLineEdit);
    List first(control);
    List const several(control, ControlObject::Shown::withOthers);
    EXPECT_EQ(several.entries.size(), 1u);
    control.SetPropertyLong(Property::Accelerator, 'q');
    first.Type("Name", "sle_1");
    EXPECT_EQ(first["Accelerator"].value, "") << "its list is gone";
    EXPECT_EQ(control.GetName(), "c_1");
}

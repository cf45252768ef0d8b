#pragma once

#include "controls/VisualControl.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/GraphRecord.h"

// A graph. Its property list shows one axis and one text at a time, whose attributes are properties of the
// graph.
class GraphObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;
    void OnCommand(PropertyEntry&) override;

private:
    enum class How : std::uint8_t { text, number, flag, real, size, range };
    enum class Part : std::uint8_t { ofAxis, ofText };
    struct EntryRow {
        Property::Word attribute;
        TextId descriptor;
        How how;
        Part part;
        std::string_view name = PropertyName(attribute);
    };
    static EntryRow const rows[];
    struct ShownEntry {
        EntryRow const* row;
        Ref<PropertyEntry> entry;
        PropertyWord property; // of the axis or text that is shown
    };

    void OnPropertyChanged(IVariableSymbol const&) override;

    ShownEntry& Find(Property::Word attribute);
    PropertyEntry& Entry(Property::Word attribute) { return *Find(attribute).entry; }
    void Replace(Ref<PropertyEntry>&, TextId descriptor);

    GraphRecord SeenRecord() const;
    Size GetSize() const { return { attributes.width, attributes.height }; }
    void FitWidthToTitle();
    void FollowType();
    void ShowPart(Part);
    void ShowAxis();
    void ShowRoundToUnit();
    void EnableAxis();
    void ShowText();
    void ShowValue(ShownEntry const&);

    void Store(ShownEntry const&);
    void StoreNumber(ShownEntry const&, double);
    void StoreRange(ShownEntry const&);
    void StoreEnd(ShownEntry const&, double);
    void KeepSeenRange();
    void Refuse(ShownEntry const&, TextId why);

    bool IsScatter() const;
    bool IsNumeric(GraphAxis) const; // the axis has values, not names
    bool IsNumeric() const { return IsNumeric(axis); }
    int DataTypeOf(GraphAxis) const;
    int DataType() const { return DataTypeOf(axis); }
    bool HasAutoSize() const; // the text that is shown
    int SeenTextSize() const;
    PropertyWord PropertyOf(Part, Property::Word attribute) const; // of the axis or text that is shown
    PropertyWord RangeProperty(ShownEntry const&) const;
    std::string RangeText(ShownEntry const&) const;

    PropertyList* list = nullptr; // there as long as it lists the entries
    Ref<PropertyEntry> axes, texts; // choose the one that is shown
    std::vector<ShownEntry> entries;
    // What the list shows of the graph, also the next time: a save fills it anew.
    GraphAxis axis = GraphAxis::category;
    GraphText text = GraphText::title;
};

#pragma once

#include "controls/FieldObject.h"
#include "controls/FormatEntries.h"
#include "controls/MaskEntries.h"
#include "platform/values/InputMask.h"
#include "resources/TextIds.h"

// A column of the SELECT in a Gridsheet. Its property list shows what belongs to its edit style.
class ColumnObject final : public FieldObject {
public:
    using FieldObject::FieldObject;

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;
    void OnCommand(PropertyEntry&) override;
    void OfferAnew(); // a Gridsheet was saved

private:
    void OnPropertyChanged(IVariableSymbol const&) override;

    bool HasUseFor(std::string_view entry) const; // with its edit style
    void ShowStyle();
    void EnableMaskSwitches();
    void ShowCodes();
    void SetCodes();
    void OfferStyles();
    void OfferColumns(); // those of its own SELECT and of the Gridsheet that drops down
    void OfferFormats();
    void ApplyStyle(std::string const& name);
    void StartEditStyle();
    void FollowColumn();
    void ListExpressions(PropertyList&, Shown);
    void TakeExpression(PropertyEntry&);
    std::vector<std::string> ColumnNames() const;
    PropertyEntry* Entry(std::string_view name) const; // null while the property list shows something else

    std::vector<Ref<PropertyEntry>> entries;
    Ref<PropertyEntry> styleName, codes[3]; // of a check box: for on, off and the third state
    Ref<PropertyEntry> expressions[2];
    std::optional<MaskType> columnType; // of its column when the property list showed it last
    MaskEntries mask { *this, host, TextId::SpinMinEntry, TextId::SpinMaxEntry };
    FormatEntries format { *this };
};

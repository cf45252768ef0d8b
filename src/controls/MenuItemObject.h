#pragma once

#include "controls/NameProperty.h"
#include "platform/runtime/controls/MenuShortcut.h"

// A menu, or an item of one.
class MenuItemObject final : public ControlObject {
public:
    using ControlObject::ControlObject;

    std::string GetLabel() const;
    std::string GetShortcutText() const;
    void SetLabel(std::string_view);
    void SetShortcut(int keys); // as MenuShortcut has them
    void SetItemType(TypeCode); // SystemType::Menu or MenuCascade; its class follows with the next save

    bool IsNameFixed() const override;
    std::optional<std::string> MakeName(std::string_view typed) override;
    void LetNameFollowText() { isNameLocked = false; } // until the developer locks it or types one
    bool DoesNameFollowText() const { return !isNameLocked && GetName() != typedName; }

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

private:
    void OnPropertyChanged(IVariableSymbol const&) override;
    void OnTypeNameChanged(ITypeSymbol const&) override;
    void FollowText();
    std::string TextWith(std::string_view label, int keys) const;
    void ShowValues();

    bool isNameLocked = true;
    std::string typedName;
    NameProperty nameProperty { *this };
    struct {
        Ref<PropertyEntry> lockName, label, key, alt, ctrl, shift, type;
    } entries; // while the property list shows it
};

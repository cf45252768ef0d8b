/*
 * Keeps label, shortcut, name and type of a menu item in step with each other and with the
 * property list. SetProperty sends an entry to its setter, and OnPropertyChanged brings a changed
 * property into the attributes, from which the label is read. A new text can then rename the item
 * through FollowText, unless its name is locked or was typed by the developer. ShowValues writes
 * the result back to the entries, which are kept only while the item is shown alone.
 */
#include "controls/MenuItemObject.h"

#include "controls/ControlHost.h"
#include "controls/ControlRenameUnit.h"
#include "controls/MenuItemNames.h"
#include "controls/SetterUnit.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "symbols/ValueTexts.h"

namespace {

constexpr char cascadeWord[] = "MenuCascade", plainWord[] = "Menu"; // as the property list offers them

}

// Text

std::string MenuItemObject::GetLabel() const
{
    return std::string(MenuShortcut::LabelOf(GetAttributes().text));
}

std::string MenuItemObject::GetShortcutText() const
{
    // What follows the last tab is the shortcut: a text of "Save", a tab and "Ctrl+S" gives
    // "Ctrl+S".
    auto const shown = MenuShortcut::ShownText(GetAttributes().text, GetPropertyLong(Property::Shortcut));
    auto const tab = shown.rfind('\t');
    return tab == shown.npos ? std::string() : shown.substr(tab + 1);
}

// An inherited item whose label is the ancestor's has the ancestor's text: another label there arrives here.
std::string MenuItemObject::TextWith(std::string_view label, int keys) const
{
    auto const inherited = IsInherited()
        ? GetSymbol().GetAncestorType()->FindVariable(Property::Text)->GetValueText()
        : std::string();
    // Held keys alone make no shortcut: 0x100 has nothing under keyMask, while 0x153 is Ctrl with
    // the key 0x53.
    bool const hasKeys = keys & MenuShortcut::keyMask && !label.empty();
    // When the ancestor's text names keys and this item has none, the bare label is used instead,
    // or the text would still carry that shortcut.
    if (IsInherited() && label == MenuShortcut::LabelOf(inherited) && (hasKeys || inherited == label))
        return inherited;
    return hasKeys ? MenuShortcut::ShownText(label, keys) : std::string(label);
}

void MenuItemObject::SetLabel(std::string_view label)
{
    if (label != GetLabel())
        SetPropertyText(Property::Text, TextWith(label, GetPropertyLong(Property::Shortcut)));
}

void MenuItemObject::SetShortcut(int keys)
{
    // Both properties go into one step, so that a single Undo takes back text and keys together.
    UndoGroup const step(GetUndoManager(), LoadString(TextId::PropertyChangeStep));
    SetPropertyText(Property::Text, TextWith(GetLabel(), keys));
    SetPropertyLong(Property::Shortcut, keys);
}

// Name

bool MenuItemObject::IsNameFixed() const
{
    return isNameLocked || IsMainObject() || ControlObject::IsNameFixed();
}

std::optional<std::string> MenuItemObject::MakeName(std::string_view typed)
{
    auto name = MenuItemNames(*host.services.GetService<Environment>(), host.entry)
                    .Ask(typed, GetClassRef(), GetLabel());
    // DoesNameFollowText compares this with the present name: once the item is called what was
    // typed, a new label no longer renames it. When no name comes of it, the former one stays.
    typedName = name.value_or(typedName);
    return name;
}

void MenuItemObject::FollowText()
{
    auto const* const undo = GetUndoManager();
    // Without a manager that accepts steps the name stays, as the renaming is to be a step.
    if (!DoesNameFollowText() || !undo || !undo->IsAccepting())
        return;
    MenuItemNames const names(*host.services.GetService<Environment>(), host.entry);
    auto const label = GetLabel();
    bool const isSeparator = label == "-"; // there are many, and nobody calls them by name
    auto const wanted = names.FromLabel(label);
    auto const chosen
        = isSeparator ? names.FindFree(wanted, GetClassRef()) : names.Ask(wanted, GetClassRef(), label);
    if (chosen && *chosen != GetName())
        std::ignore = RenameAsStep(*this, *chosen);
}

void MenuItemObject::OnTypeNameChanged(ITypeSymbol const& type)
{
    ControlObject::OnTypeNameChanged(type);
    nameProperty.ShowValue();
}

// Properties

void MenuItemObject::SetItemType(TypeCode type)
{
    auto const former = std::exchange(attributes.typeCode, type);
    if (former == type)
        return;
    // The step is given this same method with both types, so that undoing also calls SetModified
    // and refreshes the entries.
    if (auto* const undo = GetUndoManager(); undo && undo->IsAccepting())
        undo->Add(std::make_shared<SetterUnit<MenuItemObject, TypeCode>>(
            *this, &MenuItemObject::SetItemType, former, type));
    host.SetModified();
    ShowValues();
}

void MenuItemObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    auto const word = variable.GetProperty();
    auto const* const property = FindProperty(GetTypeCode(), word);
    if (!property)
        return;
    // The attributes come first, because FollowText and ShowValues take the label from them.
    ApplyProperty(attributes, word, PropertyValue(*property, variable.GetValueText()));
    if (word == Property::Text)
        FollowText();
    if (word == Property::ShiftToRight && parent)
        host.OrderItems(*parent);
    ShowValues();
    if (auto* const hub = host.services.GetService<NotificationHub>())
        hub->Notify(NotifyCode::MenuItemChanged, MenuItemChange { this, variable.GetName() });
}

void MenuItemObject::GetProperties(PropertyList& list, Shown shown)
{
    // Dropped first: when the item is shown with others they stay empty, and ShowValues does
    // nothing.
    entries = {};
    // The main object keeps only its name: what is there already is hidden, and that entry is
    // added afterwards.
    if (IsMainObject())
        for (auto const& entry : list.Entries())
            entry->Show(false);
    nameProperty.GetProperties(list, shown);
    if (IsMainObject() || shown == Shown::withOthers)
        return;
    auto const add
        = [&](char const* key, TextId descriptor) { return list.AddEntry(key, LoadString(descriptor)); };
    // The order has to be that of the members in the header, since they are filled by position.
    entries = { add("lockname", TextId::LockNameEntry), add("textlabel", TextId::LabelEntry),
        add("shortcutkey", TextId::ShortcutKeyEntry), add("shortcutalt", TextId::ShortcutAltEntry),
        add("shortcutctrl", TextId::ShortcutCtrlEntry), add("shortcutshift", TextId::ShortcutShiftEntry),
        add("objecttype", TextId::MenuItemTypeEntry) };
    bool const isInherited = IsInherited();
    entries.lockName->Enable(!isInherited);
    entries.type->Enable(!isInherited);
    // An item with others below it can't be given a shortcut here.
    for (auto const& entry : { entries.key, entries.alt, entries.ctrl, entries.shift })
        entry->Enable(GetChildren().empty());
    ShowValues();
}

void MenuItemObject::ShowValues()
{
    if (!entries.label)
        return;
    int const keys = GetPropertyLong(Property::Shortcut);
    entries.lockName->SetBoolean(isNameLocked);
    entries.label->SetValue(GetLabel());
    entries.key->SetNumber(keys & MenuShortcut::keyMask);
    entries.alt->SetBoolean(keys & MenuShortcut::alt);
    entries.ctrl->SetBoolean(keys & MenuShortcut::ctrl);
    entries.shift->SetBoolean(keys & MenuShortcut::shift);
    entries.type->SetValue(GetTypeCode() == SystemType::MenuCascade ? cascadeWord : plainWord);
}

void MenuItemObject::SetProperty(PropertyEntry& entry)
{
    nameProperty.SetProperty(entry);
    int const keys = GetPropertyLong(Property::Shortcut);
    // With 0x153, ticking Shift gives 0x553 and clearing Ctrl gives 0x53.
    auto const withHeld = [&](int key) { return entry.GetBoolean() ? keys | key : keys & ~key; };
    if (&entry == entries.lockName.get()) {
        isNameLocked = entry.GetBoolean();
        // Forgotten, so that after unlocking the name follows the text even if it was typed
        // before.
        typedName.clear();
        nameProperty.ShowValue();
    } else if (&entry == entries.label.get())
        SetLabel(entry.GetValue());
    else if (&entry == entries.key.get())
        SetShortcut((keys & ~MenuShortcut::keyMask) | entry.GetNumber().value_or(0));
    else if (&entry == entries.alt.get())
        SetShortcut(withHeld(MenuShortcut::alt));
    else if (&entry == entries.ctrl.get())
        SetShortcut(withHeld(MenuShortcut::ctrl));
    else if (&entry == entries.shift.get())
        SetShortcut(withHeld(MenuShortcut::shift));
    else if (&entry == entries.type.get())
        SetItemType(entry.GetValue() == cascadeWord ? SystemType::MenuCascade : SystemType::Menu);
}

/*
 * Decides whether an object may bear a name. FindFault looks for a reason against it, and Accept
 * shows that reason and turns it into yes or no. Renaming and naming a new object share both; they
 * differ in which holder of the name is let through. A refused renaming also sees to it that the
 * object stays selected.
 */
#include "painted/ObjectNames.h"

#include "KVUDO90.h"
#include "controls/KeepSelected.h"
#include "foundation/HeldObject.h"
#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "resources/TextIds.h"

namespace {

// An object named like its own class would hide it from every script.
bool IsClassName(Runtime& runtime, ControlObject const& object, std::string_view name)
{
    // Without such an ancestor there is no class name to collide with, and the answer is false.
    auto const ancestor = vmUserAncestor(runtime, object.GetClassRef());
    return ancestor && SameName(vmGetClassName(runtime, ancestor), name);
}

// The menu's would be hidden from the script that creates it.
bool IsMenuName(PainterRecord const& painter, std::string_view name)
{
    return painter.mainObject && SameName(painter.mainObject->GetPropertyText(Property::MenuName), name);
}

// What is wrong with the name.
std::optional<TextId> FindFault(
    PainterRecord const& painter, EntryId entry, ClassRef renamed, std::string_view name)
{
    auto& runtime = painter.environment.runtime;
    auto const isClassOf = [&](ControlObject const& object) { return IsClassName(runtime, object, name); };
    // The name is compared with the classes of all objects here, not just of the one being
    // renamed. This comes before the search for duplicates, so a name with both faults is called
    // invalid.
    if (!libIsUsableName(name) || std::ranges::any_of(painter.controlList, isClassOf)
        || std::ranges::any_of(painter.nonVisualObjects, [&](auto const& each) { return isClassOf(*each); }))
        return TextId::InvalidName;
    if (IsMenuName(painter, name))
        return TextId::DuplicateName;
    // An object that finds itself under the name may keep it. For a new object the reference is
    // empty, so whoever holds the name makes it a duplicate.
    auto const holder = vmFindObject(runtime, entry, name); // a control or whatever else
    return holder && holder != renamed ? std::optional(TextId::DuplicateName) : std::nullopt;
}

bool Accept(PainterRecord const& painter, std::optional<TextId> fault, std::string_view name)
{
    if (fault)
        ShowMessageBox(painter, MB_ICONEXCLAMATION, *fault, name);
    return !fault;
}

}

bool KVWS_DlgVerObjectNameCallBack(char const* name, PainterRecord& painter)
{
    // The current object is meant, else the painted one. With neither, or without a name, the
    // answer is false and no message appears.
    auto* const named = painter.currentObject ? painter.currentObject : painter.mainObject;
    return named && name && painter.VerifyObjectName(*named, name);
}

bool PainterRecord::VerifyObjectName(ControlObject& renamed, std::string_view newName)
{
    // The painter may be closed while the message box is open. Holding its window object allows
    // the question below whether the window is still there, before the selection is touched.
    HeldObject const held(painterWindow);
    auto const ref = renamed.GetClassRef();
    if (Accept(*this, FindFault(*this, ref.entry, ref, newName), newName))
        return true;
    if (held.HasWindow() && selectionList.Contains(renamed))
        KeepSelected(surfaceWindow, ref);
    return false;
}

bool VerifyNewName(
    PainterRecord const& painter, EntryId entry, std::string_view name, std::string_view typeName)
{
    return Accept(painter,
        SameName(name, typeName) ? std::optional(TextId::InvalidName) : FindFault(painter, entry, {}, name),
        name);
}

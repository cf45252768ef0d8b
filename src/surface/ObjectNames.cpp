/*
 * Decides whether an object may take a new name and tells the developer when it may not. The
 * dialog callback picks the object, VerifyObjectName asks FindFault, and whatever fault comes back
 * becomes the text of a message box. The name itself is not set here: callers get true or false.
 */
#include "KVUDO90.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/Captions.h"

namespace {

// An object named like its own class would hide it from every script.
bool IsClassName(Runtime& runtime, ControlObject const& object, std::string_view name)
{
    // An object without a user ancestor has no class name to hide and passes.
    auto const ancestor = vmUserAncestor(runtime, object.GetClassRef());
    return ancestor && sameName(vmGetClassName(runtime, ancestor), name);
}

// The menu's would be hidden from the script that creates it.
bool IsMenuName(PainterRecord const& painter, std::string_view name)
{
    return painter.mainObject && sameName(painter.mainObject->GetPropertyText(Property::MenuName), name);
}

// What is wrong with the name.
std::optional<TextId> FindFault(
    PainterRecord const& painter, ControlObject const& renamed, std::string_view name)
{
    auto& runtime = painter.environment.runtime;
    auto const isClassOf = [&](ControlObject const& object) { return IsClassName(runtime, object, name); };
    // The name is held against the classes of all the controls and non-visual objects, not just
    // that of the renamed one, since it could hide any of them.
    if (!libIsUsableName(name) || std::ranges::any_of(painter.controlList, isClassOf)
        || std::ranges::any_of(painter.nonVisualObjects, [&](auto const& each) { return isClassOf(*each); }))
        return TextId::InvalidName;
    if (IsMenuName(painter, name))
        return TextId::DuplicateName;
    auto const renamedClass = renamed.GetClassRef();
    auto const holder = vmFindObject(runtime, renamedClass.entry, name); // a control or whatever else
    // Finding the renamed object itself is no clash, so its present name passes.
    return holder && holder != renamedClass ? std::optional(TextId::DuplicateName) : std::nullopt;
}

}

bool KVWS_DlgVerObjectNameCallBack(char const* name, PainterRecord& painter)
{
    // Without a current object it is the painted object that gets the name. With neither, the
    // answer is false and no message appears.
    auto* const named = painter.currentObject ? painter.currentObject : painter.mainObject;
    return named && painter.VerifyObjectName(*named, name);
}

bool PainterRecord::VerifyObjectName(ControlObject& renamed, std::string_view newName)
{
    auto const fault = FindFault(*this, renamed, newName);
    if (fault)
        sysMessageBox(environment, frameWindow, GetKindName(*this), MB_ICONEXCLAMATION, *fault, newName);
    return !fault;
}

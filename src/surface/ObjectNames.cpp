#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/Captions.h"

namespace {

// A control named like its own class would hide it from every script.
bool IsClassName(Runtime& runtime, ControlObject const& control, std::string_view name)
{
    auto const ancestor = vmUserAncestor(runtime, control.GetClassRef());
    return ancestor && sameName(vmGetClassName(runtime, ancestor), name);
}

// What is wrong with the name.
std::optional<TextId> FindFault(
    PainterRecord const& painter, ControlObject const& renamed, std::string_view name)
{
    if (!libIsUsableName(name))
        return TextId::InvalidName;
    for (auto const& control : painter.controlList) {
        if (&control != &renamed && control.IsDeclaredHere() && sameName(control.GetName(), name))
            return TextId::DuplicateName;
        if (IsClassName(painter.environment.runtime, control, name))
            return TextId::InvalidName;
    }
    return {};
}

}

bool PainterRecord::VerifyObjectName(ControlObject& renamed, std::string_view newName)
{
    auto const fault = FindFault(*this, renamed, newName);
    if (fault)
        sysMessageBox(environment, frameWindow, GetKindName(*this), MB_ICONEXCLAMATION, *fault, newName);
    return !fault;
}

#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "surface/Captions.h"

namespace {

constexpr int isInvalid = 50366, isDuplicate = 50329;

// A control named like its own class would hide it from every script.
bool IsClassName(Runtime& runtime, ControlObject const& control, std::string_view name)
{
    auto const ancestor = vmUserAncestor(runtime, control.GetClassRef());
    return ancestor && sameName(vmGetClassName(runtime, ancestor), name);
}

// The text that says what is wrong with the name; 0: nothing.
int FindFault(PainterRecord const& painter, ControlObject const& renamed, std::string_view name)
{
    if (!libIsUsableName(name))
        return isInvalid;
    for (auto const& control : painter.controlList) {
        if (&control != &renamed && control.IsDeclaredHere() && sameName(control.GetName(), name))
            return isDuplicate;
        if (IsClassName(painter.environment.runtime, control, name))
            return isInvalid;
    }
    return 0;
}

}

bool PainterRecord::VerifyObjectName(ControlObject& renamed, std::string_view newName)
{
    int const fault = FindFault(*this, renamed, newName);
    if (fault)
        sysMessageBox(environment, frameWindow, GetKindName(*this), MB_ICONEXCLAMATION, fault, newName);
    return !fault;
}

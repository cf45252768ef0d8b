/*
 * Collects the window classes of the controls: each ControlClass object adds its own address to
 * one shared list when it is constructed, and ControlClasses later turns that list into records to
 * register.
 */
#include "platform/windows/controls/ControlClasses.h"

#include "platform/windows/Input.h"

namespace {

// Inside a function, because the controls' files may be initialised before this one.
std::vector<ControlClass const*>& KnownClasses()
{
    static std::vector<ControlClass const*> classes;
    return classes;
}

}

ControlClass::ControlClass(
    std::string_view className, WNDPROC windowProcedure, unsigned classStyle, int cursorId)
    : name(className)
    , procedure(windowProcedure)
    , style(classStyle)
    , cursor(cursorId)
{
    // Only the address is kept, so the object must outlive every call of ControlClasses.
    KnownClasses().push_back(this);
}

std::vector<WindowClass> ControlClasses()
{
    std::vector<WindowClass> classes;
    for (auto const* known : KnownClasses())
        classes.push_back({ .name = std::string(known->name),
            .procedure = known->procedure,
            .style = known->style | CS_GLOBALCLASS,
            .icon = {},
            .cursor = LoadCursor(known->cursor),
            .background = {} });
    return classes;
}

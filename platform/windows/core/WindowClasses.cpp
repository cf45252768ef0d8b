/*
 * Keeps the window classes by name in a map that starts out with the desktop, the MDI client and
 * the controls. The map and the window records share ownership of a class, so one that is
 * unregistered lives on while a record still refers to it. UnregisterClass searches the tree of
 * windows below the desktop and refuses while one that is not being destroyed uses the class.
 */
#include "platform/windows/core/WindowClasses.h"

#include "platform/CodePage.h"
#include "platform/Log.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/core/MdiClient.h"

#include <map>

namespace {

using Classes = std::map<std::string, Ref<WindowClass>, NameOrder>;

Classes BuiltInClasses()
{
    Classes classes;
    // A later class of the same name replaces an earlier one here, whereas RegisterClass refuses
    // it.
    auto const add
        = [&](WindowClass const& added) { classes[added.name] = std::make_shared<WindowClass>(added); };
    add({ .name = "Desktop", .procedure = DefWindowProc, .background = GetSysColorBrush(COLOR_BACKGROUND) });
    add(MdiClientClass());
    for (WindowClass const& control : ControlClasses())
        add(control);
    return classes;
}

Classes& TheClasses()
{
    // Filled at the first call and not at program start, so it does not depend on the order in
    // which static objects are set up.
    static Classes classes = BuiltInClasses();
    return classes;
}

// One that is being destroyed does not count: who hears its last message may unregister the class.
bool HasWindows(WindowRecord const& parent, WindowClass const& windowClass)
{
    // Compares the class objects themselves, not their names. Below a window that is being
    // destroyed it does not search at all.
    for (WindowRecord const* child = parent.firstChild; child; child = child->below)
        if (!child->dying && (child->windowClass.get() == &windowClass || HasWindows(*child, windowClass)))
            return true;
    return false;
}

}

Ref<WindowClass> FindWindowClass(std::string_view name)
{
    auto const found = TheClasses().find(name);
    return found == TheClasses().end() ? nullptr : found->second;
}

bool RegisterClass(WindowClass const& definition)
{
    bool const valid = !definition.name.empty() && definition.procedure;
    // An invalid definition does not reach try_emplace. For a name that exists, that leaves the
    // registered class untouched and reports false.
    if (!valid
        || !TheClasses().try_emplace(definition.name, std::make_shared<WindowClass>(definition)).second) {
        LogLine(
            "RegisterClass: \"" + definition.name + (valid ? "\" exists" : "\" lacks a name or procedure"));
        return false;
    }
    return true;
}

bool UnregisterClass(std::string_view name)
{
    auto const found = FindWindowClass(name);
    if (!found || HasWindows(DesktopRecord(), *found)) {
        LogLine(
            "UnregisterClass: \"" + std::string(name) + (found ? "\" still has windows" : "\" is unknown"));
        return false;
    }
    TheClasses().erase(TheClasses().find(name));
    return true;
}

std::optional<WindowClass> GetClassInfo(std::string_view name)
{
    auto const found = FindWindowClass(name);
    // A copy: changing it has no effect on the registered class.
    return found ? std::optional(*found) : std::nullopt;
}

std::string GetClassName(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetClassName");
    // Taken from the record and not from the map, so it also works after the class has been
    // unregistered.
    return record ? record->windowClass->name : std::string();
}

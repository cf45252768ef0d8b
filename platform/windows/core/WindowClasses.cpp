#include "platform/windows/core/WindowClasses.h"

#include <map>

#include "platform/Log.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Drawing.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/core/MdiClient.h"

namespace {

using Classes = std::map<std::string, RegisteredClass, NameOrder>;

Classes BuiltInClasses()
{
    Classes classes;
    auto const add = [&](WindowClass const& added) { classes[added.name].definition = added; };
    add({ .name = "Desktop", .procedure = DefWindowProc, .background = GetSysColorBrush(COLOR_BACKGROUND) });
    add(MdiClientClass());
    for (WindowClass const& control : ControlClasses())
        add(control);
    return classes;
}

Classes& TheClasses()
{
    static Classes classes = BuiltInClasses();
    return classes;
}

// Hands over the value of the window's class that the index names.
template<class Visit>
std::intptr_t WithClassValue(Window window, char const* caller, int index, Visit visit)
{
    WindowRecord* const record = RecordOf(window, caller);
    if (!record)
        return 0;
    WindowClass& definition = record->windowClass->definition;
    switch (index) {
    case GCL_HBRBACKGROUND:
        return visit(definition.background);
    case GCL_HCURSOR:
        return visit(definition.cursor);
    case GCL_HICON:
        return visit(definition.icon);
    case GCL_STYLE:
        return visit(definition.style);
    }
    LogLine(std::string(caller) + ": no value " + std::to_string(index));
    return 0;
}

}

RegisteredClass* FindWindowClass(std::string_view name)
{
    auto const found = TheClasses().find(name);
    return found == TheClasses().end() ? nullptr : &found->second;
}

bool RegisterClass(WindowClass const& definition)
{
    bool const valid = !definition.name.empty() && definition.procedure;
    if (!valid || !TheClasses().try_emplace(definition.name, RegisteredClass { definition }).second) {
        LogLine(
            "RegisterClass: \"" + definition.name + (valid ? "\" exists" : "\" lacks a name or procedure"));
        return false;
    }
    return true;
}

bool UnregisterClass(std::string_view name)
{
    RegisteredClass const* const found = FindWindowClass(name);
    if (!found || found->windows > 0) {
        LogLine(
            "UnregisterClass: \"" + std::string(name) + (found ? "\" still has windows" : "\" is unknown"));
        return false;
    }
    TheClasses().erase(TheClasses().find(name));
    return true;
}

std::optional<WindowClass> GetClassInfo(std::string_view name)
{
    RegisteredClass const* const found = FindWindowClass(name);
    return found ? std::optional(found->definition) : std::nullopt;
}

std::string GetClassName(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetClassName");
    return record ? record->windowClass->definition.name : std::string();
}

std::intptr_t GetClassLong(Window window, int index)
{
    return WithClassValue(
        window, "GetClassLong", index, [](auto const& value) { return Parameter(value).value; });
}

std::intptr_t SetClassLong(Window window, int index, Parameter next)
{
    return WithClassValue(window, "SetClassLong", index,
        [&]<class Value>(Value& value) { return Parameter(std::exchange(value, Value(next.value))).value; });
}

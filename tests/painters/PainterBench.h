#pragma once

#include "KVUDO90.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/StartedPainters.h"

// The window itself or one in it; none when there is none.
inline Window FindWindowOfClass(Window within, std::string_view name)
{
    if (GetClassName(within) == name)
        return within;
    Window found;
    for (Window child = GetWindow(within, GW_CHILD); child && !found; child = GetWindow(child, GW_HWNDNEXT))
        found = FindWindowOfClass(child, name);
    return found;
}

// The shell with the painters library, as a person has it before the first painter is open.
class PainterBench : public Bench {
public:
    PainterBench()
    {
        environment.services.RegisterService<Settings>(settings);
        mainWindow.openPainter = [this](PainterOpenRequest const& request) {
            if (request.objectKind == ObjectKind::Window)
                KVWS_Create(0, PainterKind::Window, 0, &request, environment);
            if (request.objectKind == ObjectKind::Form)
                KVWS_Create(0, PainterKind::Form, 0, &request, environment);
            if (request.objectKind == ObjectKind::Menu)
                KVWS_Create(0, PainterKind::Menu, 0, &request, environment);
            if (request.objectKind == ObjectKind::Gridsheet)
                KVWS_Create(0, PainterKind::Gridsheet, 0, &request, environment);
            if (request.objectKind == ObjectKind::UserObject)
                KVWS_Create(0, PainterKind::UserObject, 0, &request, environment);
        };
        Run();
    }

    void EndDesktop() // and the program learns it when nobody can answer any more
    {
        SetFront(nullptr);
        mainWindow.KeepUnsaved();
        SetFront(this);
    }

    StartedPainters const library;
    Runtime runtime;
    Settings settings { {} };
    Environment environment { runtime };
    MainWindow mainWindow { environment };
};

#include "foundation/StartAndStop.h"

#include "KVUDO90.h"
#include "foundation/CheckMark.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"
#include "resources/PainterResources.h"

namespace {

int hosts = 0, uses = 0; // of this process

void ProcessAttach()
{
    AddResources(painterResources);
    MeasureCheckMark();
    RegisterClass({ .name = surfaceClass,
        .procedure = KVWS_SurfaceProc,
        .style = CS_DBLCLKS,
        .background = GetSysColorBrush(COLOR_WINDOW) });
}

void ProcessDetach()
{
    UnregisterClass(surfaceClass);
    RemoveResources(painterResources);
}

}

bool PaintersMain(int reason)
{
    bool const isLast = reason == PROCESS_DETACH && hosts == 1;
    if ((reason == PROCESS_DETACH && hosts == 0) || (isLast && uses > 0))
        return false;
    if (reason == PROCESS_ATTACH && ++hosts == 1)
        ProcessAttach();
    else if (reason == PROCESS_DETACH && --hosts == 0)
        ProcessDetach();
    return true;
}

LibraryUse::LibraryUse() { ++uses; }
LibraryUse::~LibraryUse() { --uses; }

bool IsLibraryStarted() { return hosts > 0; }

void WEP(int) { }

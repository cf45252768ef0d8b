#include "KVUDO90.h"
#include "foundation/CheckMark.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"
#include "resources/PainterResources.h"

namespace {

constexpr char surfaceClass[] = "kvwssurface90";
constexpr char painterClass[] = "kvwspainter90";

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
    for (char const* const name : { painterClass, surfaceClass }) {
        if (GetClassInfo(name)) // the first painter registers its class
            UnregisterClass(name);
    }
    RemoveResources(painterResources);
}

}

bool PaintersMain(int reason)
{
    if (reason == PROCESS_ATTACH)
        ProcessAttach();
    else if (reason == PROCESS_DETACH)
        ProcessDetach();
    return true;
}

void WEP(int) { }

#include "surface/CopyControls.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "surface/ClipStore.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/StackingOrder.h"

namespace {

std::vector<CopiedEvent> CopyEvents(Runtime& runtime, ClassRef ref)
{
    std::vector<CopiedEvent> copies;
    if (!vmClassHasScripts(runtime, ref) && vmGetDeclaredEvents(runtime, ref).empty())
        return copies; // as most controls: the list is long
    for (auto const& event : vmGetEventList(runtime, ref)) {
        if (event.id == createEvent || event.id == destroyEvent)
            continue;
        if (auto text = vmGetScriptText(runtime, ref, event.id); text || event.declaredBy == ref)
            copies.push_back({ vmGetScriptPrototype(runtime, ref, event.id), std::move(text) });
    }
    return copies;
}

CopiedControl Copy(Runtime& runtime, ControlObject const& control)
{
    auto const ref = control.GetClassRef();
    CopiedControl copy { control.GetName(), vmGetAncestorClass(runtime, ref), PlaceOf(control).TopLeft(),
        IsGround(control), control.GetSymbol().GetChangedValues(), CopyEvents(runtime, ref) };
    for (auto const& child : control.GetChildren())
        if (child->IsDeclaredHere())
            copy.children.push_back(Copy(runtime, *child));
    return copy;
}

// What lies in a selected container is copied with it.
void CopySelected(PainterRecord const& painter, ControlObject const& container, ControlClip& clip)
{
    for (auto const& child : container.GetChildren()) {
        if (!painter.selectionList.Contains(*child)) {
            CopySelected(painter, *child, clip);
            continue;
        }
        clip.holdsTabPages = (clip.controls.empty() || clip.holdsTabPages) && child->IsTabPage();
        clip.controls.push_back(Copy(painter.environment.runtime, *child));
    }
}

}

bool CopySelection(PainterRecord const& painter)
{
    ControlClip clip;
    CopySelected(painter, *painter.mainObject, clip);
    return ClipStore::Put(painter.painterWindow, controlsClip, std::move(clip));
}

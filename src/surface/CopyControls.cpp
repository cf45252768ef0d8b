#include "surface/CopyControls.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "surface/ClipStore.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/StackingOrder.h"
#include "symbols/SymbolAttributeServer.h"

namespace {

// The control's class and those of its ancestors from which it is inherited, the nearest first.
std::vector<Ref<ClassTypeSymbol>> ClassesOf(ControlObject const& control)
{
    std::vector<Ref<ClassTypeSymbol>> classes;
    auto const origin = OriginOfCopy(control);
    for (auto type = control.GetSymbol().shared_from_this(); type && type->GetTypeRef() != origin;
         type = type->GetAncestorType())
        classes.push_back(type);
    return classes;
}

std::vector<CopiedEvent> CopyEvents(Runtime& runtime, ControlObject const& control)
{
    std::vector<ClassRef> declaring;
    for (auto const& type : ClassesOf(control))
        if (auto const ref = type->GetTypeRef();
            vmClassHasScripts(runtime, ref) || !vmGetDeclaredEvents(runtime, ref).empty())
            declaring.push_back(ref);
    std::vector<CopiedEvent> copies;
    if (declaring.empty())
        return copies; // as most controls: the list is long
    for (auto const& event : vmGetEventList(runtime, control.GetClassRef())) {
        if (event.id == createEvent || event.id == destroyEvent)
            continue;
        std::optional<std::string> text;
        for (auto ref = declaring.begin(); !text && ref != declaring.end(); ++ref)
            text = vmGetScriptText(runtime, *ref, event.id);
        if (text || std::ranges::find(declaring, event.declaredBy) != declaring.end())
            copies.push_back(
                { vmGetScriptPrototype(runtime, control.GetClassRef(), event.id), std::move(text) });
    }
    return copies;
}

CopiedControl Copy(Runtime& runtime, ControlObject const& control)
{
    CopiedControl copy { control.GetName(), OriginOfCopy(control), PlaceOf(control).TopLeft(),
        IsGround(control), ValuesOfCopy(control), CopyEvents(runtime, control) };
    for (auto const& child : control.GetChildren())
        if (child->IsDeclaredHere())
            copy.children.push_back(Copy(runtime, *child));
    return copy;
}

// What lies in a selected container is copied with it.
void CopySelected(PainterRecord const& painter, ControlObject const& container, ControlClip& clip)
{
    for (auto const& child : container.GetChildren()) {
        if (child->LacksAncestor())
            continue; // nobody knows what to make anew
        if (!painter.selectionList.Contains(*child)) {
            CopySelected(painter, *child, clip);
            continue;
        }
        clip.holdsTabPages = (clip.controls.empty() || clip.holdsTabPages) && child->IsTabPage();
        clip.controls.push_back(Copy(painter.environment.runtime, *child));
    }
}

}

ClassRef OriginOfCopy(ControlObject const& control)
{
    auto const& symbol = control.GetSymbol();
    return vmGetUnnestedAncestor(symbol.GetServer()->GetRuntime(), symbol.GetTypeRef());
}

PropertyValues ValuesOfCopy(ControlObject const& control)
{
    PropertyValues values;
    for (auto const& type : ClassesOf(control))
        for (auto const& [property, text] : type->GetChangedValues())
            if (!values.Find(*property))
                values.Set(*property, text);
    return values;
}

bool CopySelection(PainterRecord const& painter)
{
    ControlClip clip;
    CopySelected(painter, *painter.mainObject, clip);
    return ClipStore::Put(painter.painterWindow, controlsClip, std::move(clip));
}

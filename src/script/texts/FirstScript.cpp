/*
 * Finds the script to show first for an object. The kind is first turned into one that the object
 * can have, PlaceOf then settles whose script it is, and a script is chosen last, in the object
 * that PlaceOf gave.
 */
#include "script/texts/FirstScript.h"

#include "platform/CodePage.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "resources/PlacedControls.h"

#include <algorithm>

// One that is written, the one that suits the control, or the first there is.
static ScriptId ChooseScript(Runtime& runtime, ClassRef object, bool isEvent)
{
    auto ids = isEvent ? vmGetScriptIds(runtime, object) : vmGetFunctionTable(runtime, object);
    // These two are not chosen even when they alone have a text.
    std::erase_if(ids, [](ScriptId id) { return id == createEvent || id == destroyEvent; });
    auto found = std::ranges::find_if(ids, [&](ScriptId id) { return vmScriptExists(runtime, object, id); });
    // Functions get no substitute: with none written, the answer is noScript.
    if (found == ids.end() && isEvent) {
        auto const* const control = PlacedControls::Find(vmGetSystemType(runtime, object));
        found = std::ranges::find_if(ids, [&](ScriptId id) {
            return control && SameName(vmGetScriptName(runtime, object, id), control->firstEvent);
        });
        // In an empty list begin() is end(), so the answer is still noScript.
        if (found == ids.end())
            found = ids.begin();
    }
    return found == ids.end() ? noScript : *found;
}

ScriptPlace FindFirstScript(Runtime& runtime, ClassRef object, CodeKind kind, ScriptId script)
{
    bool const isFunction = IsFunctionObject(runtime, object);
    if (isFunction && kind == CodeKind::event) // it has none
        kind = CodeKind::function;
    else if (isFunction && kind == CodeKind::instanceVariables)
        kind = CodeKind::globalVariables;
    auto place = PlaceOf(runtime, object, kind, script);
    if (script == noScript && !IsDeclaration(kind))
        place.script = ChooseScript(runtime, place.object, kind == CodeKind::event);
    return place;
}

/*
 * Works out which object holds a script or declaration, and which ancestors have it too. PlaceOf
 * turns an object and a kind into the place where that text lies, and ListDeclarations uses it to
 * test what an object holds itself. OwnerOf sends global texts to the application, and the walks
 * through the ancestors end at the first system class.
 */
#include "platform/editor/ScriptPlace.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"

bool IsFunctionObject(Runtime& runtime, ClassRef object)
{
    return object && vmGetSystemType(runtime, object) == SystemType::FunctionObject;
}

ScriptPlace PlaceOf(Runtime& runtime, ClassRef object, CodeKind kind, ScriptId script)
{
    bool const isApplication = object && vmGetSystemType(runtime, object) == SystemType::Application;
    if (isApplication && kind == CodeKind::localExternals) // its own ones are global
        kind = CodeKind::globalExternals;
    if (kind != CodeKind::event)
        for (auto outer = vmGetEnclosingClass(runtime, object); outer;
             outer = vmGetEnclosingClass(runtime, object))
            object = outer;
    return { object, script, kind };
}

std::vector<ScriptPlace> ListDeclarations(Environment const& environment, ClassRef object)
{
    bool const isFunction = IsFunctionObject(environment.runtime, object);
    std::vector<ScriptPlace> places;
    // A declaration counts only if PlaceOf gives it back unchanged: an enclosed object is led to
    // its outer one and so has none, and an application loses its local externals to the global
    // ones.
    for (auto const& [kind, name] : allDeclarations)
        if (ScriptPlace const place { object, noScript, kind };
            PlaceOf(environment.runtime, object, kind) == place && OwnerOf(environment, place)
            && (IsGlobal(kind) || !isFunction))
            places.push_back(place);
    return places;
}

ClassRef OwnerOf(Environment const& environment, ScriptPlace const& place)
{
    bool const isApplication = vmGetSystemType(environment.runtime, place.object) == SystemType::Application;
    return IsGlobal(place.kind) && !isApplication ? environment.applicationObject : place.object;
}

bool HasScriptAbove(Runtime& runtime, ClassRef object, ScriptId id)
{
    for (auto above = vmGetAncestorClass(runtime, object); above && !above.isSystem();
         above = vmGetAncestorClass(runtime, above))
        if (vmScriptExists(runtime, above, id))
            return true;
    return false;
}

std::vector<ClassRef> FindScriptLevels(Runtime& runtime, ScriptPlace const& place)
{
    // The object itself comes first without a check. An ancestor lacking the script is skipped,
    // but the walk goes on above it.
    std::vector<ClassRef> levels { place.object };
    if (IsGlobal(place.kind))
        return levels;
    for (auto above = vmGetAncestorClass(runtime, place.object); above && !above.isSystem();
         above = vmGetAncestorClass(runtime, above))
        if (IsDeclaration(place.kind) || vmScriptExists(runtime, above, place.script))
            levels.push_back(above);
    return levels;
}

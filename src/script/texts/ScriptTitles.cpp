/*
 * Puts together the names and titles under which scripts and declarations are shown. Declarations
 * take theirs from fixed tables, scripts from their prototype and owner. Names that count as never
 * chosen are replaced by the untitled text, so titles should take object names from GetShownName.
 */
#include "script/texts/ScriptTitles.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "script/texts/ScriptKinds.h"

#include <algorithm>

namespace {

// Whose script it is, for a descendant also from where it comes.
std::string OwnerText(Runtime& runtime, ClassRef object)
{
    auto const name = GetShownName(runtime, object);
    if (!vmIsInheritedClass(runtime, object) && !vmIsInheritedMember(runtime, object))
        return name;
    // An inherited control is shown with the object it belongs to, as in "w_main::cb_1"; an
    // inherited object that nothing encloses is shown with the name of its ancestor.
    if (vmGetEnclosingClass(runtime, object))
        return GetShownName(runtime, PlaceOf(runtime, object, CodeKind::function).object) + "::" + name;
    return FormatText(LoadString(TextId::ScriptOwnerInherits), name,
        vmGetClassName(runtime, vmGetAncestorClass(runtime, object)));
}

}

std::string GetShownName(Runtime& runtime, ClassRef object)
{
    auto const name = vmGetClassName(runtime, object);
    // An application is shown by its name even if that looks like a default one.
    bool const isUntitled = vmGetSystemType(runtime, object) != SystemType::Application
        && IsDefaultObjectName(runtime, object, name);
    return isUntitled ? LoadString(TextId::UntitledScript) : name;
}

bool IsDefaultObjectName(Runtime& runtime, ClassRef object, std::string_view name)
{
    auto const type = vmGetSystemType(runtime, object);
    // The letter must suit the type: "w12" is a default name for a window, but not for a menu,
    // which needs an m. What is neither takes u.
    char const first = type == SystemType::Window ? 'w' : type == SystemType::Menu ? 'm' : 'u';
    return IsUntitledName(name) && name.starts_with(first);
}

std::string GetScriptName(Runtime& runtime, ScriptPlace const& place)
{
    // A kind that is not among the declarations is a script, whose name the runtime knows.
    auto const declaration = std::ranges::find(allDeclarations, place.kind, &Declaration::kind);
    return declaration == std::end(allDeclarations) ? vmGetScriptName(runtime, place.object, place.script)
                                                    : std::string(declaration->name);
}

std::string GetScriptTitle(Runtime& runtime, ScriptPlace const& place)
{
    // Comes first, since a declaration has no prototype to ask for.
    if (IsDeclaration(place.kind))
        return LoadString(KindOf(place).title);
    auto const prototype = vmGetScriptPrototype(runtime, place.object, place.script);
    // The whole prototype already tells parameters and result; the owner is not named.
    if (place.kind == CodeKind::function)
        return LoadString(TextId::FunctionTitle) + FormatWholePrototype(prototype);
    // An event without a result has an empty return type, which is shown as "(None)".
    return FormatText(LoadString(TextId::ScriptTitle), prototype.name, OwnerText(runtime, place.object),
        prototype.returnType.empty() ? "(None)" : prototype.returnType);
}

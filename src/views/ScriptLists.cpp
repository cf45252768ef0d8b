/*
 * Collects the rows of two lists, an object's events and its functions, and supplies the copying,
 * pasting and removing of single scripts. Each list is a constant record of codes and function
 * pointers that goes to CreateMemberListView, and the two share everything except their codes,
 * texts and the function that collects the rows. A row carries the object and the script id, and
 * copying and removing work from these two alone. A copied script travels as a ScriptDefinition
 * inside std::any, so CopyScript and PasteScript have to agree on that type.
 */
#include "views/ScriptLists.h"

#include "platform/development/Environment.h"
#include "platform/development/ViewCodes.h"
#include "platform/editor/ScriptPlace.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/source/ScriptParts.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "surface/clipboard/ClipStore.h"
#include "symbols/ScriptChanges.h"
#include "views/MemberListView.h"

namespace {

// Where the script of an event or function stands, as the pictures show it.
enum ScriptPlaces { nowhere = noImage, inObject = 0, inBoth = 1, inAncestor = 2 };

// The result doubles as the picture number of the row: 0 for the object only, 1 for both, 2 for an
// ancestor only, and noImage when there is no script.
ScriptPlaces FindPlaces(bool isInObject, bool isInAncestor)
{
    return !isInAncestor ? isInObject ? inObject : nowhere : isInObject ? inBoth : inAncestor;
}

std::vector<MemberRow> ListEvents(Runtime& runtime, ClassRef object)
{
    std::vector<MemberRow> rows;
    for (auto const& event : vmGetEventList(runtime, object)) {
        // These two never become rows, whether they have a script or not.
        if (event.id == createEvent || event.id == destroyEvent)
            continue;
        auto const prototype = vmGetScriptPrototype(runtime, object, event.id);
        // The ancestors are searched only if the prototype is inherited.
        auto const places = FindPlaces(vmScriptExists(runtime, object, event.id),
            prototype.inherited && HasScriptAbove(runtime, object, event.id));
        // isInherited tells here who declared the event, not who scripted it. An ancestor's event
        // stays inherited even when the object has a script for it.
        rows.push_back({ .object = object,
            .script = event.id,
            .text
            = FormatWholePrototype(prototype) + (event.eventId.empty() ? "" : " [" + event.eventId + ']'),
            .picture = places,
            .isInherited = event.declaredBy != object,
            .isUnscripted = places == nowhere });
    }
    return rows;
}

bool HasBody(Runtime& runtime, ClassRef object, ScriptId id)
{
    // A missing text and a body of nothing but white space both count as no body.
    auto const text = vmGetScriptText(runtime, object, id);
    return text && SplitScript(*text).body.find_first_not_of(" \t\r\n") != std::string_view::npos;
}

// A function that the object overrides without a body counts as inherited.
std::vector<MemberRow> ListFunctions(Runtime& runtime, ClassRef object)
{
    std::vector<MemberRow> rows;
    for (auto const id : vmGetFunctionTable(runtime, object)) {
        auto const prototype = vmGetScriptPrototype(runtime, object, id);
        // A private function is listed for the object that declares it, but not for its
        // descendants.
        if (!prototype.listed || (prototype.inherited && prototype.access == Access::Private))
            continue;
        auto const ancestor = vmGetAncestorClass(runtime, object);
        bool const isOverridden = ancestor && vmClassHasScript(runtime, ancestor, id);
        bool const hasBody = HasBody(runtime, object, id);
        // An override without a body, above which a script exists, gives FindPlaces(false, true):
        // picture 2, and isInherited is true below.
        auto const places = FindPlaces(hasBody, isOverridden && HasScriptAbove(runtime, object, id));
        rows.push_back({ .object = object,
            .script = id,
            .text = FormatWholePrototype(prototype),
            .picture = places,
            .isInherited = isOverridden && !hasBody,
            .isUnscripted = places == nowhere });
    }
    return rows;
}

// What is inherited is copied from the class that has it.
std::any CopyScript(ServiceRegistry& services, MemberRow const& row)
{
    auto& runtime = services.GetService<Environment>()->runtime;
    // The search starts at the object itself, so its own script wins over an ancestor's. It ends
    // at the first system class or where there is no ancestor.
    for (auto owner = row.object; owner && !owner.isSystem(); owner = vmGetAncestorClass(runtime, owner))
        if (auto definition = ReadDefinition(runtime, owner, row.script))
            return *std::move(definition);
    // No class on the way had a definition, so the copy holds the prototype alone.
    return ScriptDefinition { .prototype = vmGetScriptPrototype(runtime, row.object, row.script) };
}

bool PasteScript(ServiceRegistry& services, ClassRef object, std::any const& copy)
{
    // The cast throws std::bad_any_cast if the copy holds any other type.
    auto const& definition = std::any_cast<ScriptDefinition const&>(copy);
    auto& runtime = services.GetService<Environment>()->runtime;
    return AddScript(services, object, WithPrototype(runtime, object, definition, definition.prototype))
        != noScript;
}

bool RemoveScript(ServiceRegistry& services, MemberRow const& row)
{
    // Even for an inherited script the row names the listed object, so the deletion is asked of
    // that object and not of the ancestor.
    return DeleteScript(services, row.object, row.script);
}

// Used by both lists. The order of the pictures has to match the numbers in ScriptPlaces.
constexpr char pictures[] = "ScriptPlaces";
constexpr Size pictureSize { 13, 13 };

constexpr MemberKind events { .view = { .code = ViewCode::eventList, .title = TextId::EventListTitle },
    .menu = MenuId::EventList,
    .code = CodeKind::event,
    .receiver = ViewCode::script,
    .declarer = ViewCode::prototype,
    .clip = eventClip,
    .alreadyThere = TextId::EventNameTwice,
    .pictures = pictures,
    .pictureSize = pictureSize,
    .followsSelection = true,
    .list = ListEvents,
    .copy = CopyScript,
    .paste = PasteScript,
    .remove = RemoveScript };

// Its own clip keeps copied functions apart from copied events, although both hold a
// ScriptDefinition.
constexpr MemberKind functions { .view
    = { .code = ViewCode::functionList, .title = TextId::FunctionListTitle },
    .menu = MenuId::FunctionList,
    .code = CodeKind::function,
    .receiver = ViewCode::script,
    .declarer = ViewCode::prototype,
    .clip = functionClip,
    .alreadyThere = TextId::FunctionInObject,
    .pictures = pictures,
    .pictureSize = pictureSize,
    .followsSelection = false,
    .list = ListFunctions,
    .copy = CopyScript,
    .paste = PasteScript,
    .remove = RemoveScript };

}

Ref<View> CreateEventListView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return CreateMemberListView(events, services, frame, parent);
}

Ref<View> CreateFunctionListView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return CreateMemberListView(functions, services, frame, parent);
}

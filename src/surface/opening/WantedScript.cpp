#include "surface/opening/WantedScript.h"

#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/ScriptCommand.h"
#include "painted/SelectionChange.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/ViewCodes.h"
#include "platform/editor/ScriptPlace.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

// Finds what the names in a request mean in the object that a painter holds.
class WantedScript {
public:
    WantedScript(PainterRecord& holder, PainterOpenRequest const& asked)
        : painter(holder)
        , runtime(holder.environment.runtime)
        , request(asked)
    {
    }

    void Show();

private:
    using Location = std::optional<ScriptLocation>;

    std::string const* Find(char const* key) const
    {
        auto const found = request.attached.find(key);
        return found == request.attached.end() ? nullptr : &found->second;
    }
    Location Miss(TextId text, std::string const& name) const
    {
        ShowMessageBox(painter, MB_ICONEXCLAMATION, text, name);
        return {};
    }

    Location FindFunction(std::string const& prototype) const;
    Location FindEvent(std::string const& name) const;
    Location FindStructure(std::string const& name) const;
    Location FindDeclaration(std::string const& name) const;

    PainterRecord& painter;
    Runtime& runtime;
    PainterOpenRequest const& request;
};

void WantedScript::Show()
{
    struct Key {
        char const* name;
        Location (WantedScript::*find)(std::string const&) const;
    };
    static constexpr Key keys[] = {
        { "functionproto", &WantedScript::FindFunction },
        { "function", &WantedScript::FindFunction },
        { "event", &WantedScript::FindEvent },
        { "structure", &WantedScript::FindStructure },
        { "view", &WantedScript::FindDeclaration },
    };
    auto const key = std::ranges::find_if(keys, [&](Key const& each) { return Find(each.name); });
    if (key == std::end(keys) || !painter.entry)
        return;
    auto location = (this->*key->find)(*Find(key->name));
    if (!location)
        return;
    if (auto const* const level = Find("level"))
        for (auto above = ParseInteger(*level).value; above > 0; --above)
            location->ancestor
                = vmGetAncestorClass(runtime, location->ancestor ? location->ancestor : location->object);
    auto* const item = painter.Find(location->object);
    if (item && DescendsFrom(painter.kind.type, SystemType::Menu))
        SelectOnly(painter, *item); // or the script of another one would take its place
    OpenScript(painter, *location);
    if (auto const* const line = Find("line"); line && location->kind != CodeKind::structure)
        painter.TellViews(NotifyCode::GoToLine, static_cast<int>(ParseInteger(*line).value) - 1);
}

// The whole prototype tells functions of one name apart; the name alone will do.
WantedScript::Location WantedScript::FindFunction(std::string const& prototype) const
{
    auto const object = painter.entry.Object();
    std::string_view wanted = prototype;
    if (wanted.ends_with(returnsNothing))
        wanted.remove_suffix(returnsNothing.size());
    auto name = wanted.substr(0, wanted.find('('));
    name = name.substr(0, name.find_last_not_of(' ') + 1);

    auto const ids = vmGetFunctionTable(runtime, object);
    auto const find = [&](auto isWanted) { return std::ranges::find_if(ids, isWanted); };
    auto found = find([&](ScriptId id) {
        return SameName(libFormatPrototype(vmGetScriptPrototype(runtime, object, id)), wanted);
    });
    if (found == ids.end())
        found = find([&](ScriptId id) { return SameName(vmGetScriptName(runtime, object, id), name); });
    if (found == ids.end())
        return Miss(TextId::FunctionNotFound, prototype);
    return ScriptLocation {
        .object = object, .script = *found, .kind = CodeKind::function, .viewCode = ViewCode::script
    };
}

WantedScript::Location WantedScript::FindEvent(std::string const& name) const
{
    auto const* const control = Find("control");
    auto const object = control ? vmFindObject(runtime, painter.entry, *control) : painter.entry.Object();
    if (!object)
        return Miss(TextId::ControlNotFound, *control);
    for (auto const& event : vmGetEventList(runtime, object))
        if (SameName(event.name, name))
            return ScriptLocation { .object = object, .script = event.id, .viewCode = ViewCode::script };
    return Miss(TextId::EventNotFound, name);
}

WantedScript::Location WantedScript::FindStructure(std::string const& name) const
{
    auto const structure = vmFindObject(runtime, painter.entry, name);
    if (!structure)
        return Miss(TextId::StructureNotFound, name);
    if (vmGetSystemType(runtime, structure) != SystemType::Structure)
        return Miss(TextId::NotAStructure, name);
    return ScriptLocation {
        .object = structure, .kind = CodeKind::structure, .viewCode = ViewCode::structure
    };
}

WantedScript::Location WantedScript::FindDeclaration(std::string const& name) const
{
    auto const found = std::ranges::find_if(
        allDeclarations, [&](Declaration const& each) { return SameName(each.name, name); });
    if (found == std::end(allDeclarations) && !SameName(name, "INSTANCE"))
        return {};
    return ScriptLocation { .object = painter.entry.Object(),
        .kind = found == std::end(allDeclarations) ? CodeKind::instanceVariables : found->kind,
        .viewCode = ViewCode::script };
}

}

void ShowWantedScript(PainterRecord& painter, PainterOpenRequest const& request)
{
    WantedScript(painter, request).Show();
}

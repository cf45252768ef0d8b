#include "script/texts/ShownScript.h"

#include "platform/CodePage.h"
#include "platform/compiler/NamesAt.h"
#include "platform/development/Environment.h"
#include "platform/editor/Editor.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/TokenReader.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "script/texts/DefaultEvents.h"

#include <algorithm>

namespace {

bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == std::string_view::npos; }

}

ShownScript::ShownScript(Environment& shell, Editor& where)
    : environment(shell)
    , runtime(shell.runtime)
    , editor(where)
{
}

void ShownScript::Load(ScriptPlace const& wanted, ClassRef above)
{
    place = wanted;
    ancestor = above;
    isNew = false;
    prototype.clear();
    auto const parent = vmGetAncestorClass(runtime, place.object);
    ancestorKnowsIt = IsOpen() && place.kind == CodeKind::event && parent && !parent.isSystem()
        && vmClassHasScript(runtime, parent, place.script);
    extendsAncestor = ancestorKnowsIt;
    std::string body;
    if (IsOpen()) {
        if (!IsDeclaration(place.kind))
            Redeclare(place.script);
        auto const owner = ancestor ? ancestor : OwnerOf(environment, place);
        if (auto const text = KindOf(place).read(runtime, owner, place.script); !text.empty())
            body = TakeAncestorCall(SplitScript(text).body);
    }
    editor.SetText(body);
    editor.EnableEditing(IsOpen());
    editor.SetReadOnly(static_cast<bool>(ancestor));
    opened = stored = std::move(body);
    if (ancestor)
        return;
    ExtendWhenEmpty();
    if (IsOpen() && place.kind == CodeKind::event
        && vmEventPrototypeChanged(runtime, place.object, place.script)) {
        editor.SetModified(true);
        sysShowMessage(environment, TextId::PrototypeHasChanged, MessageSource::otherView,
            vmGetScriptName(runtime, place.object, place.script));
    }
}

void ShownScript::StartNew(ScriptPlace const& wanted, std::string_view text)
{
    Load({ wanted.object, noScript, wanted.kind });
    isNew = true;
    editor.SetText(text);
    editor.EnableEditing(true);
    editor.SetModified(!text.empty());
}

// "call super::clicked;" at its beginning is no part of what the developer wrote. Any other call is.
std::string_view ShownScript::TakeAncestorCall(std::string_view body)
{
    extendsAncestor = false;
    TokenReader reader(body);
    if (!ancestorKnowsIt || !reader.TakeName("call"))
        return body;
    auto const name = vmGetScriptName(runtime, place.object, place.script);
    auto const parent = vmGetAncestorClass(runtime, ancestor ? ancestor : place.object);
    bool const isAncestor = reader.TakeName("super") || reader.TakeName(vmGetClassName(runtime, parent));
    if (!isAncestor || !reader.Take(':') || !reader.Take(':') || !reader.TakeName(name)
        || !reader.IsSign(';'))
        return body;
    extendsAncestor = true;
    return body.substr(reader.Place() + 1);
}

void ShownScript::ExtendAncestor(bool on)
{
    extendsAncestor = on;
    editor.SetModified(true);
}

void ShownScript::ExtendWhenEmpty()
{
    if (extendsAncestor || !ancestorKnowsIt || editor.HasText())
        return;
    extendsAncestor = true;
    sysShowMessage(environment, TextId::AncestorIsExtended, MessageSource::otherView);
}

std::string ShownScript::AncestorCall() const
{
    return extendsAncestor ? "call super::" + vmGetScriptName(runtime, place.object, place.script) + ';'
                           : std::string();
}

std::string ShownScript::Source() const
{
    return WrapScript(environment, place, AncestorCall() + editor.GetText());
}

std::vector<KnownName> ShownScript::NamesAt(std::size_t at) const
{
    if (!IsOpen())
        return {};
    auto const source = Source();
    auto const begin = SplitScript(source).header.size() + AncestorCall().size();
    return cmpNamesAt(environment.compiler, OwnerOf(environment, place), source, begin + at);
}

bool ShownScript::Compile(std::vector<CompilerMessage>& messages) const
{
    messages.clear();
    if (IsBlank(editor.GetText()))
        return true;
    auto& compiler = environment.compiler;
    bool const isGood = cmpCompileScript(compiler, OwnerOf(environment, place), Source());
    messages = compiler.Messages();
    cmpEndCompile(compiler);
    return isGood;
}

bool ShownScript::Store()
{
    if (!StoreScript(environment, place, IsBlank(editor.GetText()) ? "" : Source()))
        return false;
    stored = editor.GetText();
    editor.SetModified(false);
    return true;
}

bool ShownScript::IsOutdated() const
{
    return IsOpen() && IsGlobal(place.kind) && !editor.IsModified()
        && SplitScript(KindOf(place).read(runtime, OwnerOf(environment, place), place.script)).body != stored;
}

// A declaration takes along the text that was stored with it. What stands in the editor counts.
void ShownScript::Redeclare(ScriptId id)
{
    place.script = id;
    isNew = false;
    prototype = libFormatPrototype(vmGetScriptPrototype(runtime, place.object, id));
    stored = SplitScript(KindOf(place).read(runtime, place.object, id)).body;
    if (editor.GetText() != stored)
        editor.SetModified(true);
}

void ShownScript::MoveTo(ClassRef object)
{
    place.object = object;
    if (prototype.empty())
        return;
    auto const ids = place.kind == CodeKind::event ? vmGetScriptIds(runtime, object)
                                                   : vmGetFunctionTable(runtime, object);
    auto const same = std::ranges::find_if(ids, [&](ScriptId id) {
        return sameName(libFormatPrototype(vmGetScriptPrototype(runtime, object, id)), prototype);
    });
    if (same == ids.end())
        Load(DefaultScript({ object, noScript, place.kind }));
    else
        place.script = *same;
}

ScriptPlace ShownScript::DefaultScript(ScriptPlace const& wanted) const
{
    auto const object = wanted.object;
    if (wanted.script != noScript || IsDeclaration(wanted.kind))
        return wanted;
    auto const ids = wanted.kind == CodeKind::event ? vmGetScriptIds(runtime, object)
                                                    : vmGetFunctionTable(runtime, object);
    auto found = std::ranges::find_if(ids, [&](ScriptId id) {
        return id != createEvent && id != destroyEvent && vmScriptExists(runtime, object, id);
    });
    if (found == ids.end() && wanted.kind == CodeKind::event)
        found = std::ranges::find_if(ids, [&](ScriptId id) {
            return sameName(
                vmGetScriptName(runtime, object, id), DefaultEventOf(vmGetSystemType(runtime, object)));
        });
    return { object, found == ids.end() ? noScript : *found, wanted.kind };
}

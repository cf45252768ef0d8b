/*
 * Carries one script between the runtime and an editor. Load reads the stored text, cuts off the
 * header and a leading call of the ancestor's script, and remembers that call as a flag. Source
 * goes the other way and puts header, editor text and last line together for Compile and Store.
 * The methods work on the place set by the last Load or MoveTo, so a script has to be loaded
 * before it is compiled or stored.
 */
#include "script/ShownScript.h"

#include "platform/development/Environment.h"
#include "platform/editor/Editor.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/ScriptParts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/TokenReader.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/CodePage.h"
#include "resources/TextIds.h"
#include "script/DefaultEvents.h"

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

void ShownScript::Load(ScriptPlace const& wanted)
{
    // Goes first: IsOpen, KindOf and TakeAncestorCall below read the place.
    place = wanted;
    prototype.clear();
    auto const ancestor = vmGetAncestorClass(runtime, place.object);
    ancestorKnowsIt
        = IsOpen() && ancestor && !ancestor.isSystem() && vmClassHasScript(runtime, ancestor, place.script);
    // Holds for a script without stored text. If there is one, TakeAncestorCall decides anew.
    extendsAncestor = ancestorKnowsIt;
    std::string body;
    if (IsOpen()) {
        prototype = libFormatPrototype(vmGetScriptPrototype(runtime, place.object, place.script));
        if (auto const text = KindOf(place).read(runtime, place))
            body = TakeAncestorCall(SplitScript(*text).body);
    }
    editor.SetText(body);
    opened = stored = std::move(body);
    editor.EnableEditing(IsOpen());
    // Asks the editor for its text, so it has to follow SetText.
    ExtendWhenEmpty();
    if (IsOpen() && vmEventPrototypeChanged(runtime, place.object, place.script)) {
        editor.SetModified(true);
        sysShowMessage(environment, TextId::PrototypeHasChanged, MessageSource::otherView,
            vmGetScriptName(runtime, place.object, place.script));
    }
}

// "call super::clicked;" at its beginning is no part of what the developer wrote. Any other call is.
std::string_view ShownScript::TakeAncestorCall(std::string_view body)
{
    // Stays false at the early returns, where the body is handed back whole.
    extendsAncestor = false;
    auto const name = vmGetScriptName(runtime, place.object, place.script);
    auto const ancestor = vmGetAncestorClass(runtime, place.object);
    TokenReader reader(body);
    if (!ancestorKnowsIt || !reader.TakeName("call"))
        return body;
    bool const isAncestor = reader.TakeName("super") || reader.TakeName(vmGetClassName(runtime, ancestor));
    if (!isAncestor || !reader.Take(':') || !reader.Take(':') || !reader.TakeName(name)
        || !reader.IsSign(';'))
        return body;
    // In "call super::clicked;Beep(1)" the reader stops at the ';' at 19, and the body goes on at
    // 20 with "Beep(1)".
    extendsAncestor = true;
    return body.substr(reader.Place() + 1);
}

void ShownScript::ExtendWhenEmpty()
{
    if (extendsAncestor || !ancestorKnowsIt || editor.HasText())
        return;
    extendsAncestor = true;
    sysShowMessage(environment, TextId::AncestorIsExtended, MessageSource::otherView);
}

std::string ShownScript::Source() const
{
    // The header is told whether to extend, because the call is not in the editor's text.
    auto const& kind = KindOf(place);
    return kind.header(runtime, place, extendsAncestor)
        .append(editor.GetText())
        .append("\r\n")
        .append(kind.lastLine)
        .append("\r\n");
}

bool ShownScript::Compile(std::vector<CompilerMessage>& messages) const
{
    messages.clear();
    if (IsBlank(editor.GetText()))
        return true;
    auto& compiler = environment.compiler;
    bool const isGood = cmpCompileScript(compiler, place.object, Source());
    messages = compiler.Messages();
    cmpEndCompile(compiler);
    return isGood;
}

void ShownScript::Store()
{
    // A blank text removes the script instead of storing an empty one. OpenedText keeps the text
    // of the last Load.
    if (IsBlank(editor.GetText()))
        KindOf(place).remove(runtime, place);
    else
        KindOf(place).store(runtime, place, Source());
    stored = editor.GetText();
    editor.SetModified(false);
}

void ShownScript::MoveTo(ClassRef object)
{
    place.object = object;
    if (!IsOpen())
        return;
    // The script is looked up by its prototype in the new object. If it is found, the editor keeps
    // its text; otherwise the object is loaded without a script.
    auto const ids = vmGetScriptIds(runtime, object);
    auto const same = std::ranges::find_if(ids, [&](ScriptId id) {
        return sameName(libFormatPrototype(vmGetScriptPrototype(runtime, object, id)), prototype);
    });
    if (same == ids.end())
        Load({ object });
    else
        place.script = *same;
}

ScriptPlace ShownScript::DefaultScript(ClassRef object) const
{
    auto const events = vmGetEventList(runtime, object);
    // The first two events are passed over. With a single event the minimum is 1, so the search
    // range is empty and the result is noScript.
    auto const own = events.begin() + std::min<std::ptrdiff_t>(std::ssize(events), 2);
    auto found = std::find_if(own, events.end(),
        [&](EventEntry const& event) { return vmScriptExists(runtime, object, event.id); });
    if (found == events.end())
        found = std::find_if(own, events.end(), [&](EventEntry const& event) {
            return sameName(event.name, DefaultEventOf(vmGetSystemType(runtime, object)));
        });
    return { object, found == events.end() ? noScript : found->id };
}

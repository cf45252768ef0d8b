/*
 * Keeps one script between the runtime and the editor. The editor holds the body alone; the call
 * of the ancestor's script is a flag, and Source puts call, body and frame together for compiling
 * and storing. Load sets the place and the state that the other methods read, so it has to come
 * first. `stored` is the text last read from the runtime or accepted, against which later changes
 * by others are found.
 */
#include "script/texts/ShownScript.h"

#include "platform/compiler/NamesAt.h"
#include "platform/development/Environment.h"
#include "platform/editor/Editor.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/Scripts.h"
#include "platform/source/ScriptParts.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "script/texts/JoinDeclarations.h"

#include <algorithm>

namespace {

// A text of blanks alone counts as no script: Compile passes it and Store writes it as empty.
bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == std::string_view::npos; }

}

ShownScript::ShownScript(Environment& shell, Editor& where)
    : environment(shell)
    , runtime(shell.runtime)
    , editor(where)
{
}

// With an ancestor given, its text is shown and cannot be edited; without one, it is the object's
// own.
void ShownScript::Load(ScriptPlace const& wanted, ClassRef above)
{
    place = wanted;
    lost = {};
    ancestor = above;
    isNew = false;
    auto const parent = vmGetAncestorClass(runtime, place.object);
    // Ancestors that belong to the system do not count. Both flags have to be set before
    // ReadStored, which uses them.
    ancestorKnowsIt = IsOpen() && place.kind == CodeKind::event && parent && !parent.isSystem()
        && vmClassHasScript(runtime, parent, place.script);
    ancestorHasText = ancestorKnowsIt && HasScriptAbove(runtime, place.object, place.script);
    auto read = IsOpen() ? ReadStored(ancestor ? ancestor : OwnerOf(environment, place)) : ReadText();
    extendsAncestor = read.extendsAncestor;
    editor.SetText(read.body);
    editor.EnableEditing(IsOpen());
    editor.SetReadOnly(static_cast<bool>(ancestor));
    // Moved from last, when the editor already has the body.
    opened = stored = std::move(read);
    if (!ancestor)
        ExtendWhenEmpty();
}

bool ShownScript::IsOutdated() const
{
    return IsOpen() && !ancestor && place.kind == CodeKind::event
        && vmEventPrototypeChanged(runtime, place.object, place.script);
}

void ShownScript::RenewOutdated()
{
    if (!IsOutdated())
        return;
    // Nothing was typed, yet the text counts as changed, since its stored header no longer fits
    // the prototype.
    editor.SetModified(true);
    sysShowMessage(
        environment, TextId::PrototypeHasChanged, vmGetScriptName(runtime, place.object, place.script));
}

void ShownScript::StartNew(ScriptPlace const& wanted, std::string_view text)
{
    // Load clears isNew and fills the editor, so the flag and the text can only be set after it.
    Load({ wanted.object, noScript, wanted.kind });
    isNew = true;
    editor.SetText(text);
    editor.EnableEditing(true);
    editor.SetModified(!text.empty());
}

void ShownScript::TakeUp(WaitingText const& text)
{
    // Global declarations may have changed while the text waited, so both versions are joined,
    // with `former` as their base. Other texts replace what Load has shown.
    editor.SetText(IsGlobal(place.kind) ? JoinDeclarations(text.text, text.former, stored.body) : text.text);
    // A text that no class holds yet must still count as changed.
    editor.SetModified(!text.stored || text.isForUndo);
    extendsAncestor = text.extendsAncestor;
}

WaitingText ShownScript::Typed() const
{
    // The stored body goes along as `former`, which TakeUp later needs to tell the lines of others
    // from those typed here.
    return {
        .place = place, .text = editor.GetText(), .extendsAncestor = extendsAncestor, .former = stored.body
    };
}

std::optional<WaitingText> ShownScript::UnlikeStored() const
{
    if (!IsOpen() || isNew || ancestor)
        return {};
    auto const owner = OwnerOf(environment, place);
    // Compared with what the runtime has now, not with `stored`. If both bodies are empty, a
    // different flag alone is no difference.
    if (auto const read = ReadStored(owner);
        read.body == editor.GetText() && (read.extendsAncestor == extendsAncestor || read.body.empty()))
        return {};
    auto text = Typed();
    text.stored = KindOf(place).read(runtime, owner, place.script);
    return text;
}

ShownScript::ReadText ShownScript::ReadStored(ClassRef owner) const
{
    auto const text = KindOf(place).read(runtime, owner, place.script);
    // Without a text the script extends its ancestor exactly when there is one to extend.
    if (text.empty())
        return { {}, ancestorHasText };
    auto const body = SplitScript(text).body;
    auto const parent = vmGetAncestorClass(runtime, ancestor ? ancestor : place.object);
    auto const added = BehindAncestorCall(
        body, vmGetClassName(runtime, parent), vmGetScriptName(runtime, place.object, place.script));
    // An orphan is read like the others: its text may be pasted where the ancestor's is called already.
    bool const canExtend = ancestorKnowsIt || vmIsOrphan(runtime, place.object, place.script);
    // The bodies are views into the local text, so they are copied. If the call may not be folded
    // into the flag, it stays visible in the body.
    return canExtend && added ? ReadText { std::string(*added), true } : ReadText { std::string(body) };
}

void ShownScript::ExtendAncestor(bool on)
{
    extendsAncestor = on;
    // The flag is no part of the editor's text, so the editor must be told that something has
    // changed.
    editor.SetModified(true);
}

void ShownScript::ExtendWhenEmpty()
{
    // Left alone if it extends already, if there is nothing above, or if something is written.
    if (extendsAncestor || !ancestorHasText || editor.HasText())
        return;
    extendsAncestor = true;
    sysShowMessage(environment, TextId::AncestorIsExtended);
}

std::string ShownScript::AncestorCall() const
{
    // Gives "call super::clicked;" without a line end, so the first line typed stays on the same
    // line.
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
    // The position counts from the start of the editor's text. With a header of 25 characters and
    // the 20 of "call super::clicked;", position 3 becomes 48 in the source.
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
    // Fetched before the compile is ended.
    messages = compiler.Messages();
    cmpEndCompile(compiler);
    return isGood;
}

std::string ShownScript::Store()
{
    // On failure `stored` and the modified mark stay as they were, so the text still counts as not
    // stored.
    if (auto reason = StoreScript(environment, place, IsBlank(editor.GetText()) ? "" : Source());
        !reason.empty())
        return reason;
    // Read back rather than copied from the editor, so that FindReplacing compares like with like.
    stored = ReadStored(OwnerOf(environment, place));
    editor.SetModified(false);
    return {};
}

ClassRef ShownScript::Level(int steps) const
{
    auto const levels = FindScriptLevels(runtime, place);
    auto const now = std::ranges::find(levels, ancestor ? ancestor : place.object);
    // With three levels and the first one shown, a step of 1 gives the second, while -1 or 3 falls
    // outside and gives an empty reference.
    auto const wanted = now - levels.begin() + steps;
    return wanted >= 0 && wanted < std::ssize(levels) ? levels[static_cast<std::size_t>(wanted)] : ClassRef();
}

std::optional<ShownScript::ReadText> ShownScript::FindReplacing() const
{
    if (!IsOpen() || isNew || ancestor)
        return {};
    auto now = ReadStored(OwnerOf(environment, place));
    // A text that differs from `stored` was written by somebody else since. It is returned and not
    // taken over; AcceptReplacing does that.
    return now == stored ? std::nullopt : std::optional(std::move(now));
}

// The editor is not touched. From here on FindReplacing takes this text as known.
void ShownScript::AcceptReplacing(ReadText const& text) { opened = stored = text; }

// What somebody has typed counts, else the text that came with the declaration.
void ShownScript::Redeclare(ScriptId id)
{
    // Has to be asked before isNew is cleared. A new script counts as typed as soon as it has any
    // text.
    bool const isTyped = isNew ? editor.HasText() : editor.IsModified();
    place.script = id;
    isNew = false;
    stored = ReadStored(place.object);
    if (editor.GetText() == stored.body)
        return;
    // The typed text stays in the editor and is marked, as it differs from the stored one.
    if (isTyped)
        return editor.SetModified(true);
    extendsAncestor = stored.extendsAncestor;
    editor.SetText(stored.body);
    opened = stored;
}

void ShownScript::FollowSave(SaveNotice const& saved)
{
    saved.Follow(place.object);
    saved.Follow(lost.object);
    // What is in the editor after the save becomes the new opened state; an ancestor's text on
    // show does not.
    if (!ancestor)
        opened = { editor.GetText(), extendsAncestor };
}

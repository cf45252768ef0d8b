/*
 * Reads, frames and stores the texts of an object, by a table with one row for each kind of text.
 * WrapScript puts a typed body between a first and a last line, keeping the stored ones where they
 * still fit. StoreScript writes such a whole text into the class that owns it and, if that belongs
 * to another entry, saves it at once. The runtime holds the texts; nothing is cached here.
 */
#include "script/texts/ScriptKinds.h"

#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/development/ViewCodes.h"
#include "platform/libraries/Replacing.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/DeclarationReader.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/SavedDeclarations.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/WordMerge.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "resources/TextIds.h"
#include "symbols/ScriptDefinition.h"

#include <algorithm>

namespace {

// "on clicked" says as much as "event cb_1::clicked ( )": what it leaves out is declared elsewhere.
bool IsShortHeader(std::string_view stored, std::string_view written)
{
    ScriptPrototype named, wanted;
    // A header with a parenthesis or a colon already names parameters or an owner, so it is not
    // short.
    return stored.find_first_of("(:") == stored.npos && ReadScriptDeclaration(stored, named)
        && ReadScriptDeclaration(written, wanted) && SameName(named.name, wanted.name);
}

// The first and the last line stay as they are stored while they declare the same.
std::string WithFrame(std::string_view stored, std::string written, bool isFixed = false)
{
    // These are views into both strings. Once `written` changes, only the sizes in `next` may
    // still be used.
    auto const kept = SplitScript(stored), next = SplitScript(written);
    if (!kept.lastLine.empty() && (isFixed || IsShortHeader(kept.header, next.header))) {
        // The last line is replaced first, counted from the end; the header still starts at 0
        // afterwards.
        written.replace(written.size() - next.lastLine.size(), next.lastLine.size(), kept.lastLine);
        return written.replace(0, next.header.size(), kept.header);
    }
    constexpr std::string_view behindOwner = "::";
    auto const header = SplitScript(written).header;
    // The owner is left out if the stored header did without it, but a text stored for the first
    // time keeps it.
    if (auto const at = header.find(behindOwner);
        at != header.npos && !stored.empty() && SplitScript(stored).header.find(behindOwner) == stored.npos) {
        // In "event cb_1::clicked ( )" the colons are at 10 and the blank before them at 5, so 6
        // characters go from 6 on and "event clicked ( )" remains. Without a blank, npos + 1 wraps
        // to 0, the start of the header.
        auto const owner = header.rfind(' ', at) + 1;
        written.erase(owner, at + behindOwner.size() - owner);
    }
    return MergeFrame(stored, written, written);
}

bool IsEdited(Runtime& runtime, EntryId entry)
{
    // A claim on the entry that is not held for edits does not count.
    return std::ranges::any_of(
        runtime.claims, [&](HeldClaim const& held) { return held.edits && held.entry == entry; });
}

std::string ReadScript(Runtime& runtime, ClassRef owner, ScriptId id)
{
    // Empty stands for "no script" throughout the table, so a missing text is turned into it.
    return vmGetScriptText(runtime, owner, id).value_or("");
}

// Without a text the ancestor's function counts again. One that no ancestor has stays, and does nothing.
void WriteFunction(Runtime& runtime, ClassRef owner, ScriptId id, std::string_view text)
{
    // Only a function that the ancestor has can be removed. Otherwise an empty body is written
    // between the lines of the last text, so that the declaration survives.
    auto const ancestor = vmGetAncestorClass(runtime, owner);
    if (!text.empty())
        vmSetScriptSource(runtime, owner, id, text);
    else if (ancestor && vmClassHasScript(runtime, ancestor, id))
        vmRemoveFunctionScript(runtime, owner, id);
    else
        vmSetScriptSource(runtime, owner, id,
            WithFrame(vmGetLastScriptText(runtime, owner, id),
                WriteScript(
                    runtime, owner, ScriptForm::function, vmGetScriptPrototype(runtime, owner, id), "")));
}

// The scope is a template argument, so that each instance is a plain function that fits the table.
// The script id is there for the same reason.
template<VariableScope scope>
std::string ReadVariables(Runtime& runtime, ClassRef owner, ScriptId)
{
    return vmGetVariablesText(runtime, owner, scope);
}

template<VariableScope scope>
void WriteVariables(Runtime& runtime, ClassRef owner, ScriptId, std::string_view text)
{
    vmSetVariablesText(runtime, owner, scope, text);
}

// Another program may have saved the application since. Its painter asks about all else when it saves.
void FollowLibrary(Runtime& runtime, EntryId application, PieceKind piece)
{
    auto const newer = vmFindNewerText(runtime, application);
    // A mark equal to that of an empty text is treated like no newer text at all.
    if (!newer || *newer == MarkOf({}))
        return;
    // While the application is held for edits its class has to stay, and only the declarations of
    // this piece are followed.
    if (IsEdited(runtime, application))
        vmFollowDeclarations(runtime, application, piece);
    else
        vmDropEntryClass(runtime, application); // and it is read again
}

// Puts the look into the library before the read itself. A read of a global kind can therefore
// change the runtime, and StoreScript gets the newest text as its former one.
template<auto read, PieceKind piece>
std::string ReadGlobal(Runtime& runtime, ClassRef owner, ScriptId id)
{
    FollowLibrary(runtime, owner.entry, piece);
    return read(runtime, owner, id);
}

std::string ReadExternals(Runtime& runtime, ClassRef owner, ScriptId)
{
    return vmGetPrototypesText(runtime, owner);
}

void WriteExternals(Runtime& runtime, ClassRef owner, ScriptId, std::string_view text)
{
    vmSetPrototypesText(runtime, owner, text);
}

// In the order of CodeKind
constexpr ScriptKind kinds[] = {
    { ReadScript, vmSetScriptSource, ViewCode::eventList },
    { ReadScript, WriteFunction, ViewCode::functionList },
    { ReadGlobal<ReadVariables<VariableScope::global>, PieceKind::globalVariables>,
        WriteVariables<VariableScope::global>, nullptr, "global variables", "end variables",
        TextId::GlobalVariablesTitle },
    { ReadVariables<VariableScope::shared>, WriteVariables<VariableScope::shared>, nullptr,
        "shared variables", "end variables", TextId::SharedVariablesTitle },
    { ReadVariables<VariableScope::instance>, WriteVariables<VariableScope::instance>, nullptr,
        "type variables", "end variables", TextId::InstanceVariablesTitle },
    { ReadExternals, WriteExternals, nullptr, "type prototypes", "end prototypes",
        TextId::LocalExternalsTitle },
    { ReadGlobal<ReadExternals, PieceKind::prototypes>, WriteExternals, nullptr, "type prototypes",
        "end prototypes", TextId::GlobalExternalsTitle },
};

}

// The kind is the index, and nothing checks it: a new CodeKind needs its row at the same position.
ScriptKind const& KindOf(ScriptPlace const& place) { return kinds[static_cast<std::size_t>(place.kind)]; }

// A place without a script, such as a declaration, has not gone.
bool HasGone(Runtime& runtime, ScriptPlace const& place)
{
    return place.script != noScript && vmGetScriptName(runtime, place.object, place.script).empty();
}

static std::string WriteAnew(Runtime& runtime, ScriptPlace const& place, std::string_view body)
{
    auto const& kind = KindOf(place);
    // The body needs no line end of its own: "int i" becomes "shared variables", "int i" and "end
    // variables", each closed by a line end.
    if (IsDeclaration(place.kind))
        return std::string(kind.firstLine)
            .append("\r\n")
            .append(body)
            .append("\r\n")
            .append(kind.lastLine)
            .append("\r\n");
    return WriteScript(runtime, place.object,
        place.kind == CodeKind::event ? ScriptForm::event : ScriptForm::function,
        vmGetScriptPrototype(runtime, place.object, place.script), body);
}

std::string WrapScript(Environment& environment, ScriptPlace const& place, std::string_view body)
{
    auto& runtime = environment.runtime;
    auto const owner = OwnerOf(environment, place);
    // Only the text of an orphan tells how it is declared.
    bool const isOrphan = place.kind == CodeKind::event && vmIsOrphan(runtime, place.object, place.script);
    // The frame comes from what is stored, the body from the new text. For an orphan the stored
    // frame is kept whatever its header looks like.
    return WithFrame(IsDeclaration(place.kind) ? KindOf(place).read(runtime, owner, place.script)
                                               : vmGetLastScriptText(runtime, owner, place.script),
        WriteAnew(runtime, place, body), isOrphan);
}

// Global declarations are saved at once, since from here on all objects can use them. In the application's
// own painter they belong to what that saves.
std::string StoreScript(Environment& environment, ScriptPlace const& place, std::string_view text)
{
    auto& runtime = environment.runtime;
    auto const& kind = KindOf(place);
    auto const owner = OwnerOf(environment, place);
    bool const isOfOther = owner.entry != place.object.entry;
    // Read before the write, as it is needed to undo a failed save.
    auto const former = isOfOther ? kind.read(runtime, owner, place.script) : std::string();
    // The save below is given no text, only the entry and the piece, so the runtime must hold the
    // new one first.
    kind.write(runtime, owner, place.script, text);
    if (!isOfOther)
        return {};
    auto const piece
        = place.kind == CodeKind::globalVariables ? PieceKind::globalVariables : PieceKind::prototypes;
    if (auto reason = vmSaveDeclarations(runtime, owner.entry, piece); !reason.empty()) {
        // The runtime goes back to what it said before, and the caller learns the reason.
        kind.write(runtime, owner, place.script, former);
        return reason;
    }
    // Sent only after the save has succeeded; the early returns above skip it.
    sysNotifyShell(environment, PainterMessage::DeclarationsChanged, 1);
    return {};
}

/*
 * Holds typed texts in one list and decides when each may return to an editor, has to be stored,
 * or must follow its script. Texts come in through Keep and Paste, and leave through Take or when
 * their class is gone. Notifications drive the rest: before a save the script writer is given what
 * is stored nowhere, a deletion turns texts into ones for Undo, and a changed prototype gives them
 * the new script number. A script that Undo brings back is noted when its prototype is applied,
 * and the next Take uses up that note, so the notice has to come first.
 */
#include "script/texts/WaitingTexts.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "script/texts/ScriptKinds.h"
#include "script/texts/ScriptWriter.h"

#include <algorithm>

bool IsThere(Runtime& runtime, ClassRef object)
{
    auto const name = vmGetClassName(runtime, object);
    // A class without a name is gone; one whose name begins with the mark is deleted.
    return !name.empty() && !name.starts_with(deletedMark);
}

// A text without a script must have a declaration, which then serves as the prototype. For a
// declared script the prototype comes from the class, and what was typed differently goes along
// separately.
static TypedScript ForCopy(Runtime& runtime, WaitingText const& text)
{
    bool const isEvent = text.place.kind == CodeKind::event, isNew = text.place.script == noScript;
    return { isEvent ? ScriptForm::event : ScriptForm::function,
        isNew ? *text.declaration : vmGetScriptPrototype(runtime, text.place.object, text.place.script),
        isNew, text.text, text.extendsAncestor, isNew ? std::nullopt : text.declaration };
}

WaitingTexts& WaitingTexts::Of(ServiceRegistry& services)
{
    if (!services.GetService<WaitingTexts>()) {
        auto const texts = std::make_shared<WaitingTexts>(services);
        // One object is registered under both types, so that the clipboard's Copy and Paste work
        // on the same list as the editors.
        services.RegisterService<WaitingTexts>(texts);
        services.RegisterService<TypedScripts>(texts);
    }
    return *services.GetService<WaitingTexts>();
}

WaitingTexts::WaitingTexts(ServiceRegistry& services)
    : site(services)
{
    if (auto* const hub = site.GetService<NotificationHub>())
        hub->Advise(*this);
}

WaitingTexts::~WaitingTexts()
{
    if (auto* const hub = site.GetService<NotificationHub>())
        hub->Unadvise(*this);
}

void WaitingTexts::Keep(WaitingText text) { texts.push_back(std::move(text)); }

std::size_t WaitingTexts::PlaceOfStep() const
{
    auto const* const undo = site.GetService<UndoManager>();
    return undo ? undo->PlaceOfStep() : 0;
}

// Changes only the text that it is given and does not put it into the list. Since it gets a stored
// text and the mark for Undo, it no longer holds up a save.
void WaitingTexts::KeepForUndo(WaitingText& text) const
{
    text.isForUndo = true;
    text.deletingStep = PlaceOfStep();
    text.stored
        = vmGetLastScriptText(site.GetService<Environment>()->runtime, text.place.object, text.place.script);
}

// Searches from the newest to the oldest and removes only the text that it returns. Others of the
// same place stay in the list.
std::optional<WaitingText> WaitingTexts::Take(ScriptPlace const& place)
{
    auto& environment = *site.GetService<Environment>();
    // The note is cleared by whichever place is asked for first, so it cannot release a text for
    // Undo later on.
    bool const isBack = std::exchange(broughtBack, {}) == place;
    // What was typed for a text that has been mended since is out of date.
    auto const isCurrent = [&](WaitingText const& each) {
        if (!each.stored)
            return true;
        auto const now = KindOf(place).read(environment.runtime, OwnerOf(environment, place), place.script);
        // A script that has been brought back may still be empty; this does not make its text out
        // of date.
        return now == *each.stored || (each.isForUndo && now.empty());
    };
    // A text for Undo needs two things: its script has just been brought back, and the undo
    // manager stands at the step noted when it was deleted. Otherwise a new script in the same
    // place could receive the text of the deleted one.
    auto const found = std::find_if(texts.rbegin(), texts.rend(), [&](WaitingText const& each) {
        return each.place == place && isCurrent(each)
            && (!each.isForUndo || (isBack && each.deletingStep == PlaceOfStep()));
    });
    if (found == texts.rend())
        return {};
    auto text = std::move(*found);
    // The base of a reverse iterator lies one behind its element, hence the step: for the last
    // text, base() is end(), and after next it is the text itself.
    texts.erase(std::next(found).base());
    return text;
}

// Null: nothing holds up a save.
WaitingText const* WaitingTexts::FindUnstored(bool onlyGlobal) const
{
    auto& runtime = site.GetService<Environment>()->runtime;
    // Texts of deleted objects stay in the list but do not count here, so they cannot block a
    // save. The pointer returned leads into the list and holds only until that changes.
    auto const found = std::ranges::find_if(texts, [&](WaitingText const& each) {
        return !each.isForUndo && !each.stored && (!onlyGlobal || IsGlobal(each.place.kind))
            && IsThere(runtime, each.place.object);
    });
    return found == texts.end() ? nullptr : &*found;
}

Answer WaitingTexts::OnNotify(NotifyCode code, Notice notice)
{
    switch (code) {
    case NotifyCode::BeforeSave:
        // One text that cannot be stored is enough to refuse the save.
        return StoreBy(&ScriptWriter::StoreWaiting) ? Answer::none : Answer::refused;
    case NotifyCode::KeepUnfinished:
        // The result is dropped on purpose by the comma: unfinished texts do not stop whoever sent
        // this.
        return StoreBy(&ScriptWriter::KeepWaiting), Answer::none;
    case NotifyCode::AskUnstored:
        return FindUnstored() ? Answer::handled : Answer::none;
    case NotifyCode::AfterSave:
        for (auto& text : texts)
            notice.As<SaveNotice>().Follow(text.place.object);
        break;
    case NotifyCode::PrototypeApplied:
        FollowPrototype(notice.As<AppliedPrototype>());
        break;
    case NotifyCode::ScriptDeleted:
        LeaveDeleted(notice.As<ScriptLocation>());
        break;
    case NotifyCode::ClassesGone:
        // Even texts that are stored nowhere go, as their class can no longer take them.
        std::erase_if(texts, [&](WaitingText const& text) {
            auto const& gone = notice.As<std::vector<ClassRef>>();
            return std::ranges::find(gone, text.place.object) != gone.end();
        });
        break;
    default:
        break;
    }
    return Answer::none;
}

// Gives copies and leaves the list as it is. With noScript for the last argument all scripts of
// the object count; with a number, new ones are left out, since they have none.
std::vector<TypedScript> WaitingTexts::Copy(ClassRef object, ScriptId only) const
{
    std::vector<TypedScript> copies;
    auto const add = [&](WaitingText const& text) {
        if (text.place.object == object && (only == noScript || text.place.script == only)
            && !IsDeclaration(text.place.kind) && !text.isForUndo && !text.stored)
            copies.push_back(ForCopy(site.GetService<Environment>()->runtime, text));
    };
    std::ranges::for_each(texts, add);
    auto* const panes = site.GetService<LayoutManager>();
    auto const* const writer = panes ? WriterIn(panes->FindView(ViewCode::script)) : nullptr;
    // What is still being typed in the open editor is not in the list yet, but passes through the
    // same conditions.
    if (auto const typed = writer ? writer->Unstored() : std::nullopt)
        add(*typed);
    return copies;
}

// Pasted texts have neither a stored text nor the mark for Undo, so they count as unstored and are
// dealt with before the next save.
void WaitingTexts::Paste(ClassRef copy, std::vector<TypedScript> const& scripts)
{
    auto& runtime = site.GetService<Environment>()->runtime;
    // Numbers of the original mean nothing in the copy, so the script is looked up again: an event
    // by its name, a function by its prototype.
    auto const find = [&](TypedScript const& script) {
        if (script.form == ScriptForm::event)
            return FindEvent(runtime, copy, script.prototype.name);
        auto const found = vmFindFunction(runtime, copy, script.prototype);
        return found ? found->id : noScript;
    };
    for (auto const& script : scripts) {
        auto const kind = script.form == ScriptForm::event ? CodeKind::event : CodeKind::function;
        WaitingText text { { copy, script.isNew ? noScript : find(script), kind }, script.text,
            script.extendsAncestor };
        text.declaration = script.entered;
        // The copy may lack a script that the original had declared. Its text then becomes a new
        // one, which cannot do without a declaration.
        if (text.place.script == noScript && !text.declaration)
            text.declaration = script.prototype;
        Keep(std::move(text));
    }
}

void WaitingTexts::FollowPrototype(AppliedPrototype const& applied)
{
    // No previous number means that the script has just been declared. This matters only while
    // Undo or Redo is replaying, when Take may release the text kept at the deletion.
    if (applied.previous == noScript) {
        auto const* const undo = site.GetService<UndoManager>();
        bool const isFunction
            = vmIsFunction(site.GetService<Environment>()->runtime, applied.object, applied.script);
        if (undo && undo->IsReplaying())
            broughtBack
                = { applied.object, applied.script, isFunction ? CodeKind::function : CodeKind::event };
        return;
    }
    // If script 4 becomes 7, the texts waiting for 4 must move along, those for Undo included, or
    // Take would not find them under 7.
    for (auto& text : texts)
        if (text.place.object == applied.object && text.place.script == applied.previous)
            text.place.script = applied.script;
}

void WaitingTexts::LeaveDeleted(ScriptLocation const& deleted)
{
    auto const last
        = vmGetLastScriptText(site.GetService<Environment>()->runtime, deleted.object, deleted.script);
    // An unstored text passes because value_or puts the deleted text in its place.
    for (auto& text : texts)
        if (!text.isForUndo && text.place == ScriptPlace { deleted.object, deleted.script, deleted.kind }
            && text.stored.value_or(last) == last) // else it was out of date already
            KeepForUndo(text);
}

bool WaitingTexts::StoreGlobal() { return StoreBy(&ScriptWriter::StoreWaiting, true); }

// They may be right by now. The first that is not is shown.
bool WaitingTexts::StoreBy(bool (ScriptWriter::*store)(ScriptPlace const&), bool onlyGlobal)
{
    // Storing can change the list, so each round searches afresh. The count taken at the start
    // ends the loop even if a text comes back unstored.
    for (auto count = texts.size(); count > 0; --count) {
        auto const* const next = FindUnstored(onlyGlobal);
        auto* const panes = site.GetService<LayoutManager>();
        if (!next || !panes)
            break;
        auto* const open = panes->FindView(ViewCode::script);
        auto* const writer = WriterIn(open ? open : panes->ShowView(ViewCode::script));
        // The writer gets a copy of the place, because next points into the list, which may change
        // during the call.
        if (writer && !(writer->*store)(ScriptPlace(next->place)))
            return false;
    }
    return true;
}

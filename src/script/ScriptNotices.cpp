#include "script/ScriptView.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "script/ScriptOptions.h"
#include "script/texts/ScriptTitles.h"
#include "surface/menus/PaintedMenuItems.h"
#include "symbols/ScriptChangeUnit.h"

#include <algorithm>

// What the painter and the other views tell a script view.

Answer ScriptView::OnNotify(NotifyCode code, Notice notice)
{
    if (!shown)
        return ViewBase::OnNotify(code, notice);
    switch (code) {
    case NotifyCode::OpenScript:
        return OpenScript(notice.As<ScriptLocation>());
    case NotifyCode::StartNew:
        if (!prototype || notice.As<NewScript>().viewCode != ViewCode::prototype)
            return Answer::none;
        StartNew(notice.As<NewScript>().kind);
        return Answer::handled;
    case NotifyCode::StartDuplicate:
        if (!prototype || notice.As<std::string>() != ViewCode::prototype)
            return Answer::none;
        Duplicate();
        return Answer::handled;
    case NotifyCode::IsOpenElsewhere: {
        auto& location = notice.As<ScriptLocation>();
        if (!shown->IsOpen() || shown->IsNew() || shown->Ancestor()
            || shown->Place()
                != PlaceOf(environment.runtime, location.object, location.kind, location.script))
            return Answer::none;
        location.viewCode = GetViewCode();
        if (location.asksOnly)
            return Answer::handled;
        if (!location.quiet)
            sysShowMessage(environment, TextId::ScriptIsOpen, MessageSource::otherView);
        ActivateAndShow();
        return Answer::handled;
    }
    case NotifyCode::GoToLine:
        if (!IsCurrentScriptView())
            return Answer::none;
        editor->GoTo(static_cast<std::size_t>(std::max(notice.As<int>(), 0)));
        return Answer::handled;
    case NotifyCode::BeforeUndo:
        history.EndTyping();
        return prototype && prototype->TakeBack() ? Answer::refused : Answer::none;
    case NotifyCode::EndTyping:
        if (prototype)
            std::ignore = prototype->Commit();
        history.EndTyping();
        return Answer::none;
    case NotifyCode::OpenDropDown:
        if (!IsCurrentScriptView())
            return Answer::none;
        DropList(notice.As<int>() == CommandId::DropBarList1  ? SelectionBar::List::objects
                : notice.As<int>() == CommandId::DropBarList2 ? SelectionBar::List::scripts
                                                              : SelectionBar::List::levels);
        return Answer::handled;
    case NotifyCode::DescribeHeldObject:
        if (GetViewState().active && shown->IsOpen())
            DescribePlace(notice.As<PainterOpenRequest>());
        return Answer::none;
    case NotifyCode::CompletionOptionsChanged:
        completion->ReadSettings();
        return Answer::none;
    case NotifyCode::EditorSettingsChanged:
        ReadSettings();
        return Answer::none;
    case NotifyCode::MakeOptionsPage:
        return MakeOptionsPage(notice.As<OptionsPage>());
    case NotifyCode::AskObject:
        if (!GetViewState().active)
            return Answer::none;
        notice.As<ClassRef>() = shown->Place().object;
        return Answer::handled;
    case NotifyCode::LineMarkChanged:
        breakpoints->Follow(notice.As<LineMarkChange>());
        return Answer::none;
    case NotifyCode::PrototypeApplied:
        FollowPrototype(notice.As<AppliedPrototype>());
        return Answer::none;
    case NotifyCode::ScriptDeleted:
        LeaveDeleted(notice.As<ScriptLocation>());
        return Answer::none;
    case NotifyCode::NamesChanged:
    case NotifyCode::NonVisualsChanged:
        FollowObject();
        return Answer::none;
    case NotifyCode::SelectionShown:
        FollowMenuItem();
        return Answer::none;
    case NotifyCode::BeforeSave:
        return CommitForSave() ? Answer::none : Answer::refused;
    case NotifyCode::AfterSave:
        FollowSave(notice.As<SaveNotice>());
        return Answer::none;
    case NotifyCode::LayoutChanging:
        if (Commit())
            return Answer::none;
        sysShowMessage(environment, TextId::ScriptHoldsLayout, MessageSource::otherView);
        return Answer::refused;
    case NotifyCode::ViewActivated:
    case NotifyCode::CommitEdits:
        if (prototype)
            std::ignore = prototype->Commit();
        CommitQuietly();
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

// Declarations are for the script view that was used last, events and functions for the one that has all.
Answer ScriptView::OpenScript(ScriptLocation const& location)
{
    bool const isForThis
        = IsDeclaration(location.kind) ? IsCurrentScriptView() : shows == SelectionBar::Shows::everything;
    if (location.viewCode != ViewCode::script || location.kind == CodeKind::structure || !isForThis)
        return Answer::none;
    Open(FindPlace(location.object, location.kind, location.script), location.quiet);
    return Answer::handled;
}

bool ScriptView::Open(ScriptPlace const& place, bool isQuiet)
{
    ScriptLocation elsewhere { .object = place.object,
        .script = place.script,
        .kind = place.kind,
        .viewCode = ViewCode::script,
        .quiet = isQuiet };
    if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) == Answer::handled)
        return false;
    if (!CanOverride(place)) {
        sysShowMessage(environment, TextId::VariableListNotOverridden, MessageSource::otherView);
        return false;
    }
    if (!ShowScript(place))
        return false;
    if (!isQuiet) {
        ActivateAndShow();
        SetFocus(editor->GetWindow());
    }
    return true;
}

// A function with "..." can only be called.
bool ScriptView::CanOverride(ScriptPlace const& place) const
{
    auto const wanted = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    return place.kind != CodeKind::function || !wanted.inherited
        || std::ranges::count(wanted.arguments, Passing::variableList, &Argument::passing) == 0;
}

// For the object that the developer is busy with, wherever that is shown.
void ScriptView::StartNew(CodeKind kind)
{
    auto object = shown->Place().object;
    if (!GetViewState().active)
        Notify(NotifyCode::AskObject, &object);
    StartNewAt(PlaceOf(environment.runtime, object ? object : PaintedObject(), kind));
}

void ScriptView::StartNewAt(ScriptPlace const& place)
{
    if (place.object && Commit())
        StartDeclaring(place, { .returnType = place.kind == CodeKind::function ? "integer" : "" }, {});
}

void ScriptView::Duplicate()
{
    auto const place = shown->Place();
    if (place.script == noScript || !Commit())
        return;
    auto copy = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    copy.name.clear();
    copy.inherited = false;
    StartDeclaring(place, copy, std::string(editor->GetText()));
    prototype->FocusName();
}

void ScriptView::StartDeclaring(
    ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    ActivateAndShow();
    Declare(place, first, text);
    prototype->TakeFocus();
}

void ScriptView::Declare(ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    shown->StartNew(place, text);
    panes->ShowErrors(false);
    panes->ShowPrototype(true);
    ShowPlace();
    prototype->StartNew(place, first);
}

void ScriptView::DeleteShown()
{
    auto const place = shown->Place();
    CommitQuietly(); // so that Undo brings all of it back
    if (DeleteScript(site, place.object, place.script))
        StartNew(place.kind);
}

// What was typed before there was a script to type it in is a step of its own.
void ScriptView::OnDeclared(ScriptId id)
{
    shown->Redeclare(id);
    prototype->FollowDeclaration(id);
    history.EndTyping();
    if (editor->HasText())
        history.Add(shown->Place(),
            { { .inserted = editor->GetText() }, shown->ExtendsAncestor(), shown->ExtendsAncestor() },
            editor->GetText());
    breakpoints->Show(shown->Place().object, id);
    ShowPlace();
}

// So that the shell can come back to the same line.
void ScriptView::DescribePlace(PainterOpenRequest& request) const
{
    auto& runtime = environment.runtime;
    auto const place = shown->Place();
    request.attached["line"] = std::to_string(editor->GetCaretLine().line + 1);
    if (place.kind == CodeKind::instanceVariables)
        request.attached["view"] = "INSTANCE";
    if (place.kind == CodeKind::function)
        request.attached["function"]
            = libFormatPrototype(vmGetScriptPrototype(runtime, place.object, place.script));
    if (place.kind != CodeKind::event)
        return;
    request.attached["event"] = vmGetScriptName(runtime, place.object, place.script);
    if (place.object != PaintedObject())
        request.attached["control"] = vmGetClassName(runtime, place.object);
}

// Its object may have another name, or be deleted and come back: then the text is there again, right or
// wrong.
void ScriptView::FollowObject()
{
    if (shown->IsOpen() && !IsThere(environment.runtime, shown->Place().object)) {
        auto const typed = shown->IsNew() ? TypedNew() : shown->Typed();
        if (shown->IsNew() || editor->IsModified())
            waiting.Keep(typed);
        Load({});
        shown->NoteLost(typed.place);
    } else if (auto const lost = shown->Lost();
               !shown->IsOpen() && IsThere(environment.runtime, lost.object)) {
        Load(lost);
    } else {
        bar->Refresh();
        ShowTitle();
    }
}

// Who goes through the items of a menu sees their scripts, too. A text with a mistake stays.
void ScriptView::FollowMenuItem()
{
    auto const* const painter = site.GetService<PainterRecord>();
    auto const* const undo = site.GetService<UndoManager>();
    auto const place = shown->Place();
    if (place.kind != CodeKind::event || shown->IsNew() || !painter->mainObject
        || !DescendsFrom(painter->kind.type, SystemType::Menu) || (undo && undo->IsReplaying()))
        return;
    auto const item = CurrentMenuItem(*painter)->GetClassRef();
    if (item != place.object && CommitQuietly())
        ShowScript(FindPlace(item, CodeKind::event));
}

void ScriptView::FollowPrototype(AppliedPrototype const& applied)
{
    breakpoints->FollowPrototype(applied);
    auto const place = shown->Place();
    if (applied.object != place.object || IsDeclaration(place.kind))
        return;
    bool const isShown = place.script != noScript // one that had no text yet has its number already
        && (applied.previous == noScript ? applied.script : applied.previous) == place.script;
    if (!isShown)
        return bar->Refresh();
    shown->Redeclare(applied.script);
    if (prototype)
        prototype->FollowDeclaration(applied.script);
    ShowPlace();
}

void ScriptView::LeaveDeleted(ScriptLocation const& deleted)
{
    auto const place = shown->Place();
    if (deleted.object != place.object || IsDeclaration(place.kind))
        return;
    if (deleted.script != place.script)
        return bar->Refresh();
    if (editor->IsModified()) {
        auto typed = shown->Typed();
        typed.isForUndo = true;
        waiting.Keep(std::move(typed));
    }
    Load({ place.object, noScript, place.kind });
}

void ScriptView::ReadSettings()
{
    auto const before = std::exchange(settings, {});
    settings.Read(environment);
    if (settings.look != before.look)
        editor->SetLook(settings.look);
}

Answer ScriptView::MakeOptionsPage(OptionsPage& asked)
{
    auto* const painter = site.GetService<PainterRecord>();
    if (!IsCurrentScriptView() || !painter)
        return Answer::none;
    asked.made = &optionsPages[asked.page];
    *asked.made = MakeScriptPage(asked.page, *painter);
    return Answer::handled;
}

void ScriptView::FollowSave(SaveNotice const& saved)
{
    breakpoints->FollowSave(saved);
    shown->FollowSave(saved);
    saved.entry == saved.formerEntry ? ShowTitle() : ShowPlace();
}

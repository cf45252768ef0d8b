/*
 * Turns the notices that reach a script view into calls on its script, its desk and its painter.
 * OnNotify looks the code up in one table, a wrapper made by Do unpacks the record as the type the
 * handler names, and the handler answers. None means that the matter is not for this view or that
 * it has no objection, handled that it is done or true, refused that the view objects. The
 * handlers keep no state of their own; what they read and change belongs to the view, so the table
 * is used only once the view has its script.
 */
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
#include "script/ScriptView.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"
#include "surface/menus/PaintedMenuItems.h"

#include <algorithm>

// What the painter and the other views tell a script view. Each function takes the record that comes with its
// code; one that returns nothing only listens.
struct ScriptView::Notices {
    // Declarations are for the script view that was used last, events and functions for the one that has all.
    static Answer Open(ScriptView& view, ScriptLocation const& location)
    {
        // Two views can get the same notice, and this test leaves it to one. For a declaration the
        // current view acts, even if it also shows events. For an event or a function the view
        // that was used last does not matter, only whether it can show more than declarations.
        bool const isForThis
            = IsDeclaration(location.kind) ? view.IsCurrentScriptView() : !view.Desk().HasOnlyDeclarations();
        if (location.viewCode != ViewCode::script || location.kind == CodeKind::structure || !isForThis)
            return Answer::none;
        // A location without a script is narrowed to one by FindFirstScript before anything opens.
        // The quiet flag goes along, so a quiet notice opens the script without bringing the view
        // to the front.
        bool const isOpen = view.Open(
            FindFirstScript(view.environment.runtime, location.object, location.kind, location.script),
            location.quiet);
        // The ancestor's level can be opened only on top of the script itself, so it has to wait
        // until that is shown. If the opening was turned down, what stood there before stays
        // untouched.
        if (isOpen && location.ancestor)
            view.OpenLevel(location.ancestor);
        // Handled even if the view could not open the script: the notice was for this view, and
        // Open has already dealt with the reason.
        return Answer::handled;
    }

    static Answer StartNew(ScriptView& view, NewScript const& wanted)
    {
        if (view.Desk().HasOnlyDeclarations() || wanted.viewCode != ViewCode::prototype)
            return Answer::none;
        view.StartNew(wanted.kind, wanted.object);
        return Answer::handled;
    }

    static Answer StartDuplicate(ScriptView& view, std::string const& viewCode)
    {
        if (view.Desk().HasOnlyDeclarations() || viewCode != ViewCode::prototype)
            return Answer::none;
        view.Script().Duplicate();
        return Answer::handled;
    }

    static Answer IsOpenElsewhere(ScriptView& view, ScriptLocation& location)
    {
        auto const& shown = view.Script().Shown();
        // A script that was never stored, an ancestor's text or an empty view does not count as
        // open here, even at the same place. Otherwise the asker would be kept from opening the
        // developer's own text.
        if (!shown.IsOpen() || shown.IsNew() || shown.Ancestor()
            || shown.Place()
                != PlaceOf(view.environment.runtime, location.object, location.kind, location.script))
            return Answer::none;
        // The record is also the reply: the asker learns from it which view holds the script. It
        // is filled in before the test of asksOnly, so that a mere question gets this answer, too,
        // but moves no view and shows no message.
        location.viewCode = view.GetViewCode();
        if (location.asksOnly)
            return Answer::handled;
        view.ActivateAndShow();
        if (!location.quiet)
            sysShowMessage(view.environment, TextId::ScriptIsOpen);
        return Answer::handled;
    }

    static Answer GoToLine(ScriptView& view, int const& line)
    {
        if (!view.IsCurrentScriptView())
            return Answer::none;
        // A negative line has to become 0 before the cast, since -1 as a std::size_t would be the
        // largest number there is.
        view.GetEditor().GoTo(static_cast<std::size_t>(std::max(line, 0)));
        return Answer::handled;
    }

    static Answer BeforeUndo(ScriptView& view)
    {
        // Closes the run of typing first, so that what was typed up to now is a step of its own.
        // If a field then takes back its own change, the answer is refused and the undo goes no
        // further than that field.
        view.Script().history.EndTyping();
        return view.Script().TakeBackField() ? Answer::refused : Answer::none;
    }

    // Whoever is still typing there is asked when the fields are left.
    static void CommitPrototype(ScriptView& view)
    {
        if (auto const& prototype = view.Desk().prototype)
            std::ignore = prototype->Commit(!prototype->HasFocus());
    }

    static void EndTyping(ScriptView& view)
    {
        // The prototype goes first, as its commit may still change the script, and the history is
        // closed after that.
        CommitPrototype(view);
        view.Script().history.EndTyping();
    }

    static Answer OpenDropDown(ScriptView& view, int const& command)
    {
        if (!view.IsCurrentScriptView())
            return Answer::none;
        // Commands other than the first two lists fall through to the levels, so a further list
        // needs its own case here.
        view.DropList(command == CommandId::DropBarList1 ? SelectionBar::List::objects
                : command == CommandId::DropBarList2     ? SelectionBar::List::scripts
                                                         : SelectionBar::List::levels);
        return Answer::handled;
    }

    // So that the shell can come back to the same line.
    static void DescribePlace(ScriptView& view, PainterOpenRequest& request)
    {
        if (!view.GetViewState().active || !view.Script().Shown().IsOpen())
            return;
        auto& runtime = view.environment.runtime;
        auto const place = view.Script().Shown().Place();
        request.attached["line"] = std::to_string(view.GetEditor().GetCaretLine().line + 1);
        if (place.kind == CodeKind::instanceVariables)
            request.attached["view"] = "INSTANCE";
        // A function is described by its whole prototype, as its name alone would not tell
        // overloaded ones apart. An event needs only its name, below.
        if (place.kind == CodeKind::function)
            request.attached["function"]
                = FormatWholePrototype(vmGetScriptPrototype(runtime, place.object, place.script));
        if (place.kind != CodeKind::event)
            return;
        request.attached["event"] = vmGetScriptName(runtime, place.object, place.script);
        // Named only for a script of something within the painted object. If "control" is missing,
        // the event belongs to the painted object itself.
        if (place.object != view.PaintedObject())
            request.attached["control"] = vmGetClassName(runtime, place.object);
    }

    static void ReadCompletion(ScriptView& view) { view.completion->ReadSettings(); }
    static void ReadSettings(ScriptView& view) { view.ReadSettings(); }

    static Answer MakeOptionsPage(ScriptView& view, OptionsPage& asked)
    {
        auto* const painter = view.Painter();
        if (!view.IsCurrentScriptView() || !painter)
            return Answer::none;
        // The page is kept in the view and the asker gets only its address, so it stays valid
        // after this call. Asking again for the same number fills the same place anew.
        asked.made = &view.optionsPages[asked.page];
        *asked.made = MakeScriptPage(asked.page, *painter);
        return Answer::handled;
    }

    static Answer TellObject(ScriptView& view, ClassRef& object)
    {
        if (!view.GetViewState().active)
            return Answer::none;
        // Only the active view overwrites the object, so whoever asks must put in beforehand what
        // should stand if nobody answers. StartNew does so with the object of its own script.
        object = view.Script().Shown().Place().object;
        return Answer::handled;
    }

    static void FollowMark(ScriptView& view, LineMarkChange const& change)
    {
        view.Script().breakpoints.Follow(change);
    }
    static void FollowPrototype(ScriptView& view, AppliedPrototype const& applied)
    {
        view.Script().FollowPrototype(applied);
    }
    static void LeaveDeleted(ScriptView& view, ScriptLocation const& deleted)
    {
        view.Script().LeaveDeleted(deleted);
    }
    static void FollowObject(ScriptView& view) { view.Script().FollowObject(); }
    static void FollowSave(ScriptView& view, SaveNotice const& saved) { view.Script().FollowSave(saved); }

    // Who goes through the items of a menu sees their scripts, too. A text with a mistake stays, and so does
    // any other one while nobody chooses an item, as after a save.
    static void FollowMenuItem(ScriptView& view)
    {
        auto const* const painter = view.Painter();
        auto const* const undo = view.site.GetService<UndoManager>();
        auto const place = view.Script().Shown().Place();
        // Followed only from an event that is already stored, in the painter of a menu, and while
        // its selection is being followed. During a replay of undo steps nothing is committed or
        // switched, since a commit would come in between the steps being replayed.
        if (place.kind != CodeKind::event || view.Script().Shown().IsNew() || !painter->mainObject
            || !painter->selectionList.isFollowed || !DescendsFrom(painter->kind.type, SystemType::Menu)
            || (undo && undo->IsReplaying()))
            return;
        auto const item = CurrentMenuItem(*painter)->GetClassRef();
        // The selection may be shown again without having moved. The text is then left alone, not
        // committed and loaded anew.
        if (item == place.object)
            return;
        // The text must be committed before another takes its place. If that fails, the old script
        // stays and its first error is told, with a sentence that explains why the view did not
        // follow.
        if (view.Script().CommitQuietly())
            view.Script().ShowScript(FindFirstScript(view.environment.runtime, item, CodeKind::event));
        else
            view.Desk().errors.TellFirst(view.Script().Shown(),
                FormatText(
                    "The script of %s stays open. ", GetShownName(view.environment.runtime, place.object)));
    }

    static Answer BeforeSave(ScriptView& view)
    {
        return view.Script().CommitForSave() ? Answer::none : Answer::refused;
    }

    static void KeepUnfinished(ScriptView& view) { view.Script().KeepUnfinished(); }

    static Answer AskUnstored(ScriptView& view)
    {
        return view.Script().HoldsUnstored() ? Answer::handled : Answer::none;
    }

    static Answer BeforeLayout(ScriptView& view)
    {
        // Unlike the quiet commits, this one is followed by a message if it fails, because the
        // developer asked for a new layout and would otherwise see nothing happen.
        if (view.Script().Commit())
            return Answer::none;
        sysShowMessage(view.environment, TextId::ScriptHoldsLayout);
        return Answer::refused;
    }

    // Whoever keeps the former arguments is not through with the declaration.
    static Answer CommitEdits(ScriptView& view)
    {
        auto const& prototype = view.Desk().prototype;
        // A commit that merely fails does not refuse: HasDeclined must hold as well. The order
        // matters, since HasDeclined is asked about the commit just tried.
        bool const isDeclined = prototype && !prototype->Commit() && prototype->HasDeclined();
        // The result is dropped on purpose: a text with mistakes does not hold up whoever sent the
        // notice. Only the declined prototype decides the answer.
        view.Script().CommitQuietly();
        return isDeclined ? Answer::refused : Answer::none;
    }

    static void FollowReplay(ScriptView& view)
    {
        // Fields that are being typed in are left alone; the others are committed before the
        // script catches up with the replayed step.
        if (auto const& prototype = view.Desk().prototype; prototype && !prototype->HasFocus())
            std::ignore = prototype->Commit();
        view.Script().FollowReplay();
    }

    static Answer FollowActivation(ScriptView& view, std::string& activated)
    {
        CommitEdits(view);
        // A row in the table takes the place of the base class, so its own handling of the
        // activation has to be called here. Without this call it would be lost.
        return view.ViewBase::OnNotify(NotifyCode::ViewActivated, &activated);
    }
};

namespace {

// Result and Record are deduced from the handler's signature, so the handler alone says which
// record its code brings. For StartNew, Record is NewScript const and the notice is read as
// NewScript; a handler with the view alone leaves the pack empty and the notice unread. Nothing
// here compares this type with what the sender passed, so the two must agree.
template<auto function, class Result, class... Record>
Answer Call(Result (*)(ScriptView&, Record&...), ScriptView& view, Notice notice)
{
    if constexpr (std::is_void_v<Result>)
        return function(view, notice.As<std::remove_const_t<Record>>()...), Answer::none;
    else
        return function(view, notice.As<std::remove_const_t<Record>>()...);
}

// Gives handlers of different signatures the one shape that NoticeRow can hold. The function is
// passed twice: as the template argument to be called, and as a value from which its types are
// deduced.
template<auto function>
Answer Do(ScriptView& view, Notice notice)
{
    return Call<function>(function, view, notice);
}

struct NoticeRow {
    NotifyCode code;
    Answer (*act)(ScriptView&, Notice);
};

}

Answer ScriptView::OnNotify(NotifyCode code, Notice notice)
{
    // A new notice needs a handler above and a row here. Each code stands here once, as the search
    // stops at the first match, while one handler may serve two codes, as FollowObject does.
    static constexpr NoticeRow rows[] = {
        { NotifyCode::OpenScript, Do<Notices::Open> },
        { NotifyCode::StartNew, Do<Notices::StartNew> },
        { NotifyCode::StartDuplicate, Do<Notices::StartDuplicate> },
        { NotifyCode::IsOpenElsewhere, Do<Notices::IsOpenElsewhere> },
        { NotifyCode::GoToLine, Do<Notices::GoToLine> },
        { NotifyCode::BeforeUndo, Do<Notices::BeforeUndo> },
        { NotifyCode::EndTyping, Do<Notices::EndTyping> },
        { NotifyCode::OpenDropDown, Do<Notices::OpenDropDown> },
        { NotifyCode::DescribeHeldObject, Do<Notices::DescribePlace> },
        { NotifyCode::CompletionOptionsChanged, Do<Notices::ReadCompletion> },
        { NotifyCode::EditorSettingsChanged, Do<Notices::ReadSettings> },
        { NotifyCode::MakeOptionsPage, Do<Notices::MakeOptionsPage> },
        { NotifyCode::AskObject, Do<Notices::TellObject> },
        { NotifyCode::LineMarkChanged, Do<Notices::FollowMark> },
        { NotifyCode::PrototypeApplied, Do<Notices::FollowPrototype> },
        { NotifyCode::ScriptDeleted, Do<Notices::LeaveDeleted> },
        { NotifyCode::NamesChanged, Do<Notices::FollowObject> },
        { NotifyCode::NonVisualsChanged, Do<Notices::FollowObject> },
        { NotifyCode::SelectionShown, Do<Notices::FollowMenuItem> },
        { NotifyCode::BeforeSave, Do<Notices::BeforeSave> },
        { NotifyCode::KeepUnfinished, Do<Notices::KeepUnfinished> },
        { NotifyCode::AfterSave, Do<Notices::FollowSave> },
        { NotifyCode::LayoutChanging, Do<Notices::BeforeLayout> },
        { NotifyCode::ViewActivated, Do<Notices::FollowActivation> },
        { NotifyCode::CommitEdits, Do<Notices::CommitEdits> },
        { NotifyCode::StepReplayed, Do<Notices::FollowReplay> },
        { NotifyCode::AskUnstored, Do<Notices::AskUnstored> },
    };
    // Until OnCreate has made the script, the handlers have nothing to work on. The end of the
    // table then stands for "not found", and the base class answers, as it does for codes without
    // a row.
    auto const* const row = script ? std::ranges::find(rows, code, &NoticeRow::code) : std::end(rows);
    return row == std::end(rows) ? ViewBase::OnNotify(code, notice) : row->act(*this, notice);
}

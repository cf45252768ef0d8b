// How what stands in the fields of a prototype is declared.
#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/DependentTexts.h"
#include "resources/TextIds.h"
#include "script/prototypes/PrototypeView.h"
#include "symbols/PrototypeChecks.h"
#include "symbols/ScriptChanges.h"

#include <algorithm>

namespace {

// Name and bounds are compared as one text, the way they stand in one field.
bool IsSameArgument(Argument const& a, Argument const& b)
{
    return a.passing == b.passing && SameName(a.type, b.type)
        && SameName(a.name + a.bounds, b.name + b.bounds);
}

bool IsSame(std::vector<Argument> const& a, std::vector<Argument> const& b)
{
    return std::ranges::equal(a, b, IsSameArgument);
}

bool IsSame(ScriptPrototype const& a, ScriptPrototype const& b)
{
    // The exceptions are compared as the joined text that their field shows, so another order is a
    // change.
    return a.access == b.access && a.external == b.external && SameName(a.name, b.name)
        && SameName(a.returnType, b.returnType) && SameName(a.eventId, b.eventId)
        && SameName(JoinExceptions(a.throws), JoinExceptions(b.throws)) && IsSame(a.arguments, b.arguments);
}

}

bool PrototypeView::IsGlobal() const { return IsFunctionObject(environment.runtime, place.object); }

// It has the name of its entry, which Save As changes.
bool PrototypeView::IsStoredFunction() const
{
    return IsGlobal() && !isNew
        && SameName(declared.name, vmGetEntryName(environment.runtime, place.object.entry));
}

// What is declared

void PrototypeView::Show(ScriptPlace const& wanted)
{
    auto& runtime = environment.runtime;
    // The former prototype is needed below to tell whether this is still the same script and which
    // argument has gone.
    auto const former = std::exchange(declared, {});
    if (wanted != place)
        ForgetRefusal();
    // An answer about changed arguments holds for one place only, and so does a refusal.
    hasAsked = hasAsked && wanted == place;
    place = wanted;
    isNew = false;
    canChange = isOwn = false;
    if (place.script != noScript) {
        declared = vmGetScriptPrototype(runtime, place.object, place.script);
        isOwn = !declared.inherited;
        auto const ancestor = vmGetAncestorClass(runtime, place.object);
        // An inherited script is only shown. One of its own that the ancestor also has keeps its
        // prototype, since the ancestor determines it.
        canChange = isOwn && !(ancestor && vmClassHasScript(runtime, ancestor, place.script));
    }
    if (!window)
        return;
    // While Commit is at work, the news usually comes from the fields themselves. If they already
    // say what is declared, they only accept it, and neither caret nor selection is disturbed.
    bool const isEntered = isBusy && former.eventId == declared.eventId && IsSame(Read(), declared);
    if (!isEntered)
        return SameName(former.name, declared.name) ? FillAgain(former.arguments) : Fill(declared);
    for (auto* const field : FieldsInOrder())
        field->Accept();
}

// Undo may have taken an argument. What is typed on is meant for another one in its place, and renames
// nothing that is left.
void PrototypeView::FillAgain(std::vector<Argument> const& former)
{
    // Read before Fill, which overwrites the rows.
    auto row = rows.FocusedRow();
    auto type = row ? rows.TypeOf(*row).Text() : std::string();
    bool const hasName = row && !rows.NameOf(*row).Text().empty();
    Fill(declared);
    auto const& left = declared.arguments;
    // With more arguments than before, one has come back and there is nothing to make room for.
    if (!row || !canChangeArguments || former.size() < left.size())
        return;
    if (former.size() > left.size()) {
        // With a, b, c before and a, c left, the lists part at 1, and b gives the type. If the
        // last one has gone, they part at the end of the shorter list, which is still inside the
        // former one.
        auto const gone = std::ranges::mismatch(former, left, IsSameArgument).in1;
        row = static_cast<std::size_t>(gone - former.begin());
        type = gone->type;
    } else if (hasName) {
        // As many as before and the row had a name: Fill has put everything back. A row without
        // one was not declared, so it is lost in Fill and is inserted again below with its type.
        return;
    }
    Busy const busy(isBusy);
    // There may be fewer rows now than the one that had the keyboard.
    auto const next = std::min(*row, rows.Count());
    rows.Insert(next, type);
    PlaceFields();
    Follow(rows.NameOf(next));
}

void PrototypeView::FollowDeclaration(ScriptId id)
{
    place.script = id;
    // The script is set first, so Show finds the place unchanged and keeps the answer that was
    // given. It gets a copy because it assigns to place.
    Show(ScriptPlace(place));
}

void PrototypeView::StartNew(ScriptPlace const& wanted, ScriptPrototype const& first)
{
    place = wanted;
    place.script = noScript;
    declared = first;
    // Nobody calls a new script yet, so hasAsked starts as true and no question about its
    // arguments comes up.
    isNew = canChange = isOwn = hasAsked = true;
    if (window)
        Fill(first);
}

// A question between two fields would be answered by what is typed next.
void PrototypeView::CommitField()
{
    // Questions are allowed only once the keyboard has left the view.
    std::ignore = Commit(!HasFocus());
    if (isBusy)
        return;
    TellTyping();
    // It is not declared yet, but the rest can be wrong already.
    if (isNew && !rows.IsBegun() && At(name).Text().empty())
        if (auto const fault = CheckPrototype(Site(), Read()); fault && fault->part != PrototypePart::name)
            Refuse(*fault);
}

// True means that nothing is left to declare, also when there was nothing to do. False leaves the
// fields as an open change, except that a refused question puts the arguments back.
bool PrototypeView::Commit(bool mayAsk)
{
    if (isBusy || !isOwn || !window)
        return true;
    // A type without a name would be refused, though the name is about to be typed.
    if (!mayAsk && rows.IsBegun())
        return false;
    auto const next = Read();
    // A new one counts as nothing until it has a name, whatever the other fields say.
    bool const isNothing = isNew ? next.name.empty() : IsSame(next, declared);
    if (isNothing && refusal)
        ForgetRefusal();
    if (isNothing)
        return true;
    if (auto const* const undo = site.GetService<UndoManager>(); undo && undo->IsReplaying())
        return false; // no step would hold it
    // Declaring leads back to Show and to fields that lose the keyboard. Both look at this, and a
    // second Commit from there ends at once.
    Busy const busy(isBusy);
    hasDeclined = false;
    if (!Declare(next, mayAsk))
        return false;
    TellTyping();
    return true;
}

bool PrototypeView::Declare(ScriptPrototype const& next, bool mayAsk)
{
    auto where = Site();
    // Only a new event is looked up by its name. If its script is an orphan, that one becomes the
    // former script of the declaration.
    if (auto const known
        = isNew && IsEvent() ? FindEvent(environment.runtime, place.object, next.name) : noScript;
        vmIsOrphan(environment.runtime, place.object, known))
        where.former = known; // its text goes on with the new one
    // Before the question, so that nobody has to answer for a prototype that is refused anyway.
    if (auto const fault = CheckPrototype(where, next))
        return Refuse(*fault);
    // Left quietly for a later Commit that may ask.
    if (!mayAsk && MustAsk(next))
        return false;
    if (!MayChange(next))
        return PutArgumentsBack(), false;
    // Counted now, as declared can be replaced while the change is made.
    auto const known = declared.arguments.size();
    UndoGroup const step(site.GetService<UndoManager>()); // the text of a new one goes with it
    auto const id = DeclareScript(site, place.object, where.former, where.form, next);
    if (id == noScript)
        return Refuse({ TextId::ScriptNameInvalid });
    if (isNew)
        sink.OnDeclared(id);
    ForgetRefusal();
    // Only arguments that were added are looked at: from two to four these are rows 2 and 3. The
    // message comes after the declaration and does not take it back.
    for (auto row = known; row < next.arguments.size(); ++row)
        if (auto const hidden = FindHidden(where, next, row))
            sysShowMessage(environment, hidden->text, hidden->word);
    return true;
}

DeclarationSite PrototypeView::Site() const
{
    return { environment.runtime, place.object, IsEvent() ? ScriptForm::event : ScriptForm::function,
        place.script };
}

// Whoever calls it with other arguments than before is wrong from now on.
bool PrototypeView::MustAsk(ScriptPrototype const& next) const
{
    // Another name or return type alone raises no question.
    return !hasAsked && !IsSame(next.arguments, declared.arguments);
}

bool PrototypeView::MayChange(ScriptPrototype const& next)
{
    if (!MustAsk(next))
        return true;
    auto& runtime = environment.runtime;
    auto const question = IsEvent() ? TextId::EventArgumentsChange : TextId::FunctionArgumentsChange;
    auto const callers = IsStoredFunction()
        ? DescribeCallers(runtime, vmGetClassLibrary(runtime, place.object.entry), declared.name)
        : std::string();
    // Yes holds until another place is shown. After No the next change of the arguments asks
    // again.
    hasAsked = sysShowMessageBox(environment, window, LoadString(TextId::ScriptCaption),
                   MB_YESNO | MB_ICONQUESTION, question, LoadString(question) + callers)
        == IDYES;
    return hasAsked;
}

// The result is always false, so that Declare can return it directly.
bool PrototypeView::Refuse(PrototypeFault const& fault)
{
    refusal = fault;
    MessageBeep();
    reason.Tell(Describe(fault), viewWindow);
    return false;
}

void PrototypeView::TellMissingName(bool isMissing)
{
    reason.Tell(isMissing ? LoadString(TextId::PrototypeNeeded) : "", viewWindow);
}

void PrototypeView::ForgetRefusal()
{
    refusal.reset();
    reason.Withdraw();
}

DropEffect PrototypeView::DragOver(Drag const& drag)
{
    auto const* const entry = std::get_if<DraggedEntry>(&drag.item);
    // The entry is checked alone, without the exceptions that are already in the field.
    bool const isThrown = entry && At(throws).IsEnabled() && !CheckExceptions(Site(), { entry->name });
    return isThrown && drag.allowed & DropCopy ? DropCopy : DropNone;
}

void PrototypeView::Drop(Drag const& drag)
{
    auto names = SplitExceptions(At(throws).Text());
    // DragOver must have accepted the drag: any other kind of item would throw here.
    names.push_back(std::get<DraggedEntry>(drag.item).name);
    // Entered like typed text, so it differs from what is declared and Commit takes it up.
    At(throws).Enter(JoinExceptions(names));
    std::ignore = Commit();
}

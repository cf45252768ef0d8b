// The fields of a prototype: what they show, and what is typed there and not declared yet.
#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/source/ReservedWords.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "script/prototypes/PrototypeView.h"
#include "script/structures/TypeNames.h"

#include <algorithm>

namespace {

using Kind = PrototypeField::Kind;

// Stands in the fields for an empty return type or event id. ShownAs puts it there and TakenFrom
// takes it out again, so it does not get into a declared prototype.
constexpr char none[] = "(None)";
// Read turns a position in this list into an Access by a plain cast, and TextsOf goes the other
// way, so a new access level needs its name at the same place in both.
constexpr char const* accessNames[] = { "public", "private", "protected" }; // in the order of Access

// "(None)" goes in after the sorting, so it stays at the top whatever the ids are called.
std::vector<std::string> ListEventIds()
{
    std::vector<std::string> names;
    for (auto const& id : vmGetEventIds())
        names.emplace_back(id.name);
    std::ranges::sort(names, NameOrder());
    names.insert(names.begin(), none);
    return names;
}

std::string ShownAs(std::string const& text) { return text.empty() ? none : text; }

// Of all but the arguments, in the order of the parts
std::array<std::string, 6> TextsOf(ScriptPrototype const& prototype)
{
    // These six stand in the order of PrototypeView::Part, for Fill and Enter walk both by the
    // same index. The remainder keeps the index within the names: a value of 3 would show as
    // "public".
    return { accessNames[static_cast<std::size_t>(prototype.access) % std::size(accessNames)],
        ShownAs(prototype.returnType), prototype.name, JoinExceptions(prototype.throws),
        prototype.external ? PrototypeField::markIsSet : "", ShownAs(prototype.eventId) };
}

// The way back from ShownAs. A typed "void" also means that nothing is returned, so both spellings
// give an empty text.
std::string TakenFrom(std::string text)
{
    return SameName(text, none) || SameName(text, "void") ? std::string() : text;
}

}

// Most painters never show it.
bool PrototypeView::Create()
{
    // The fields need this window as their parent. When it cannot be made, no part exists, and
    // callers must not touch any of them.
    if (!CreateHeld(view.lock(), "CKVWS_PrototypeView", WS_CLIPSIBLINGS, viewWindow))
        return false;
    // FieldSink is a private base, so the conversion has to happen in a member. Inside make_unique
    // it would not compile.
    FieldSink& self = *this;
    auto const add = [&](Part part, Kind kind, TextId step, PrototypeField::Texts texts = {}) {
        parts[part] = std::make_unique<PrototypeField>(window, self, kind, step, std::move(texts));
    };
    add(accessLevel, Kind::choice, TextId::AccessChangeStep,
        [] { return std::vector<std::string>(std::begin(accessNames), std::end(accessNames)); });
    // The types are listed when somebody looks at them, so they follow the object that is shown
    // then.
    add(returnType, Kind::typedChoice, TextId::ReturnTypeChangeStep, [this] {
        auto types = ListOfferedTypes(environment.runtime, place.object.entry);
        types.emplace_back(none);
        return types;
    });
    add(name, Kind::text, TextId::ScriptNameChangeStep);
    add(throws, Kind::text, TextId::ExceptionChangeStep);
    add(external, Kind::mark, TextId::ExternalChangeStep);
    add(eventId, Kind::choice, TextId::EventIdChangeStep, ListEventIds);
    At(name).Limit(longestName);
    At(external).Label(LoadString(TextId::ExternalLabel));
    // Fill writes to all six parts, so it has to wait until the last of them is made.
    Fill(declared);
    if (auto* const drags = site.GetService<LibraryDragService>())
        drags->RegisterDropTarget(window, *this);
    return true;
}

// An event id brings its own arguments, and always gives a number.
ScriptPrototype PrototypeView::Read() const
{
    // Begins with what is declared, so whatever is not read from a field below keeps its value:
    // the access of an event, for instance, or the event id of a function.
    auto next = declared;
    if (!IsEvent())
        next.access = static_cast<Access>(
            std::ranges::find(accessNames, At(accessLevel).Text()) - std::begin(accessNames));
    next.name = At(name).Text();
    next.returnType = TakenFrom(At(returnType).Text());
    next.arguments = rows.Read();
    next.throws = SplitExceptions(At(throws).Text());
    if (!IsEvent())
        return next;
    next.external = !At(external).Text().empty();
    next.eventId = TakenFrom(At(eventId).Text());
    // Only a known id replaces what the fields say. With an unknown or empty one, the return type,
    // arguments and exceptions stay as they were typed.
    if (auto const* const id = vmFindEventId(next.eventId)) {
        next.returnType = "long";
        next.arguments.assign(id->arguments.begin(), id->arguments.end());
        next.throws.clear();
    }
    return next;
}

// Shows a prototype as the accepted state: SetText makes each text the one to which Escape leads
// back, whereas Enter leaves it as typed and not declared.
void PrototypeView::Fill(ScriptPrototype const& prototype)
{
    Busy const busy(isBusy);
    bool const isShown = isNew || place.script != noScript;
    auto const texts = TextsOf(prototype);
    for (std::size_t part = 0; part < texts.size(); ++part)
        parts[part]->SetText(texts[part]);
    // Comes after the loop, which would overwrite it. Without a script there is no declared type
    // to show.
    if (!isShown)
        At(returnType).SetText("integer");
    for (auto const part : { external, eventId })
        At(part).Show(IsEvent());
    // Needs the event id in its field already, since EnableFields reads it there to decide whether
    // the arguments can be changed.
    ShowArguments(prototype.arguments);
    TellTyping();
}

void PrototypeView::ShowArguments(std::vector<Argument> const& arguments)
{
    rows.Show(arguments);
    // Sets canChangeArguments, on which the next condition depends.
    EnableFields();
    if (isNew && arguments.empty() && canChangeArguments) // room for the first one
        rows.Insert(0);
    PlaceFields();
    if (isNew && GetFocus() == window) // which gets the keyboard from a row that goes
        FocusName();
}

// Can be called before the pane was ever shown, and makes the window then. Create fills the fields
// with the declared prototype first, so what is entered here differs from it and counts as typing.
void PrototypeView::Enter(ScriptPrototype const& typed)
{
    if (!window && !Create())
        return;
    Busy const busy(isBusy);
    auto const texts = TextsOf(typed);
    for (std::size_t part = 0; part < texts.size(); ++part)
        parts[part]->Enter(texts[part]);
    rows.Enter(typed.arguments);
    PlaceFields();
    TellTyping();
}

// A chosen event id fixes the return type, arguments and exceptions, so these are locked while it
// stands, but the name and the id itself stay open. It goes by the text in the field, declared or
// not, and must run again whenever that changes.
void PrototypeView::EnableFields()
{
    bool const hasEventId = IsEvent() && !TakenFrom(At(eventId).Text()).empty();
    canChangeArguments = canChange && !hasEventId;
    At(accessLevel).Enable(canChange && !IsEvent() && !IsGlobal());
    At(returnType).Enable(canChangeArguments);
    At(name).Enable(canChange && !IsStoredFunction());
    rows.Enable(canChangeArguments);
    At(throws).Enable(isOwn && !hasEventId);
    At(external).Enable(canChange);
    At(eventId).Enable(canChange);
}

// Its arguments are seen at once, also while the event cannot be declared.
void PrototypeView::ShowEventId()
{
    if (!IsEvent())
        return;
    Busy const busy(isBusy);
    // With "(None)" the id is empty, and the arguments that are shown stay for further editing.
    if (auto const next = Read(); !next.eventId.empty()) {
        At(returnType).Enter(next.returnType);
        rows.Show(next.arguments);
    }
    EnableFields();
    PlaceFields();
    TellTyping();
}

void PrototypeView::Restore(PrototypeField& field)
{
    // The id goes back first, because ShowArguments below enables the fields by it. The return
    // type and arguments had followed the id, so they must return with it.
    field.Restore();
    if (!IsEvent() || &field != &At(eventId))
        return;
    At(returnType).SetText(ShownAs(declared.returnType));
    ShowArguments(declared.arguments);
}

// Tells the sink only when the answer changes, so it can be called after every change. Fields that
// are disabled do not count.
void PrototypeView::TellTyping()
{
    auto const fields = FieldsInOrder();
    bool const now = std::ranges::any_of(fields, [](auto const* field) { return field->IsEntered(); });
    if (std::exchange(isTyping, now) != now)
        sink.OnPrototypeTyping();
}

void PrototypeView::AddArgument()
{
    {
        // Busy ends with this block, before Follow moves the keyboard. Otherwise OnFieldFocus
        // would keep the activation from the sink.
        Busy const busy(isBusy);
        rows.Insert(rows.Count());
        PlaceFields();
    }
    Follow(rows.FirstOf(rows.Count() - 1));
}

void PrototypeView::InsertArgument()
{
    // The new row takes the place of the focused one, which moves down. Without a focused row it
    // becomes the first.
    auto const row = rows.FocusedRow().value_or(0);
    {
        Busy const busy(isBusy);
        rows.Insert(row);
        PlaceFields();
    }
    Follow(rows.FirstOf(row));
}

void PrototypeView::DeleteArgument()
{
    auto const row = rows.FocusedRow();
    if (!row)
        return;
    {
        Busy const busy(isBusy);
        rows.Remove(*row);
        PlaceFields();
    }
    // The row that moved up gets the keyboard, or the new last one: of three rows, deleting row 2
    // leaves two, and min(2, 1) gives row 1. Without rows it goes to the name.
    Follow(rows.Count() > 0 ? rows.FirstOf(std::min(*row, rows.Count() - 1)) : At(name));
    std::ignore = Commit();
}

// The name of a new argument goes alone: were it declared, its type would go with it.
std::optional<TypedField> PrototypeView::TakeBack(bool mayDeclare)
{
    auto fields = FieldsInOrder();
    bool const isBegun = std::ranges::any_of(
        fields, [](auto const* field) { return field->HasFocus() && field->IsBegun(); });
    // When Commit succeeds for an existing script, the text has become a step of its own, and
    // there is nothing left to take back. A new one goes on, as do texts that were refused.
    if (isBusy || !isOwn || !HasFocus() || (mayDeclare && !isBegun && Commit(false) && !isNew))
        return {};
    fields = FieldsInOrder();
    std::erase_if(fields, [](auto const* field) { return !field->IsEntered(); });
    if (fields.empty())
        return {};
    // The focused field comes first, then the one typed in last, then the last in order. typedLast
    // is only compared and not followed, since its field may be gone.
    auto found = std::ranges::find_if(fields, &PrototypeField::HasFocus);
    if (found == fields.end())
        found = std::ranges::find(fields, typedLast);
    auto& field = found == fields.end() ? *fields.back() : **found;
    // Counted among all fields, also disabled ones, so that BringBack finds the same place: 0 to 5
    // are the parts, and 6 is the first field of the first row.
    auto const all = AllFields();
    auto const number = static_cast<std::size_t>(std::ranges::find(all, &field) - all.begin());
    // The text must be read before Restore drops it.
    TypedField typed { number, field.Text(), field.step };
    Busy const busy(isBusy);
    Restore(field);
    Follow(field);
    // Follow selects the whole text, so the old place in it can only be found again afterwards.
    field.GoBack();
    TellTyping();
    ForgetRefusal();
    return typed;
}

bool PrototypeView::BringBack(TypedField const& typed)
{
    if (!window)
        return false;
    Busy const busy(isBusy);
    // With six parts and no rows, a field of 6 asks for one new row.
    while (typed.field >= AllFields().size()) // its row went with an earlier step
        rows.Insert(rows.Count());
    auto& field = *AllFields()[typed.field];
    // Text that was entered meanwhile is not overwritten.
    if (!field.IsEnabled() || field.IsEntered())
        return false;
    field.Enter(typed.text);
    // Entering the id by code posts no choiceMade, so its arguments must be shown from here.
    if (&field == &At(eventId))
        ShowEventId();
    PlaceFields();
    Follow(field);
    field.GoBack();
    TellTyping();
    return true;
}

// All else stays as it is entered. An event id has its own arguments.
void PrototypeView::PutArgumentsBack()
{
    hasDeclined = true;
    // Before ShowArguments, which unlocks or locks the rows by this text.
    At(eventId).SetText(ShownAs(declared.eventId));
    ShowArguments(declared.arguments);
    TellTyping();
}

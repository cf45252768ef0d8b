/*
 * Turns changes of scripts into undo units and carries them out again in a view that shows the
 * text. Add records a change with hashes of the text before and after it, EndUnnamed a text that
 * was named or given up, and NoteTakenBack a field entry that can be redone but not undone. Undo
 * and Redo count on Show having run before them, since it moves the place to the object's present
 * entry and brings the script into the editor. Units keep a view code instead of a writer, and
 * look the writer up when they need it.
 */
#include "script/ScriptHistory.h"

#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "script/texts/ScriptKinds.h"
#include "script/texts/WaitingTexts.h"
#include "symbols/SymbolHost.h"

namespace {

// The hash stands for a whole text, so a unit can check that the editor holds the expected one
// without keeping a copy of it.
std::size_t TellApart(std::string_view text) { return std::hash<std::string_view>()(text); }

class ScriptUnit final : public MergeableUnit {
public:
    ScriptUnit(ServiceRegistry& services, char const* codeOfView, ScriptPlace const& changed,
        ScriptChange made, std::size_t before, std::size_t after)
        : site(services)
        , viewCode(codeOfView)
        , place(changed)
        , change(std::move(made))
        , textBefore(before)
        , textAfter(after)
    {
    }

    bool Show() override
    {
        place.object = InPaintedEntry(site, place.object);
        auto* const writer = FindWriter();
        // Without a writer, as when the script has gone, the answer is still true; Undo and Redo
        // then fail in Put.
        return !writer || writer->ShowScript(place);
    }
    bool Undo() override { return Put(change.text, textAfter, change.extendedAncestor); }
    bool Redo() override
    {
        // TakeBack puts removed in the place of inserted, so swapping the two makes it do the
        // change again: typing "ab" has inserted "ab" and removed nothing, and taking back the
        // swapped change writes "ab".
        return Put({ .place = change.text.place,
                       .removed = change.text.inserted,
                       .inserted = change.text.removed,
                       .selected = change.text.selected },
            textBefore, change.extendsAncestor);
    }
    std::string Description() const override { return LoadString(TextId::ScriptChangeStep); }

    bool IsSameAs(UndoUnit const& next) const override
    {
        // The next change joins when it carries on the typing in the same script. A unit of
        // another type gives null here and stays separate.
        auto const* const other = dynamic_cast<ScriptUnit const*>(&next);
        return other && other->change.text.goesOn && other->place == place;
    }
    bool MergeWith(UndoUnit& next) override
    {
        // The cast holds for a unit that IsSameAs has accepted.
        auto const& other = static_cast<ScriptUnit&>(next);
        if (!change.text.MergeWith(other.change.text))
            return false;
        // extendedAncestor and textBefore stay those of the first change, so one Undo goes back
        // over all that was merged.
        change.extendsAncestor = other.change.extendsAncestor;
        textAfter = other.textAfter;
        return true;
    }

private:
    // The view that shows the text already, or else the one in which it was changed. It is opened when there
    // is none.
    ScriptWriter* FindWriter() const
    {
        auto* const hub = site.GetService<NotificationHub>();
        auto* const panes = site.GetService<LayoutManager>();
        if (!hub || !panes || HasGone(site.GetService<Environment>()->runtime, place))
            return nullptr;
        ScriptLocation location { .object = place.object,
            .script = place.script,
            .kind = place.kind,
            .viewCode = viewCode,
            .quiet = true };
        // viewCode goes in as the view of the change and is read back afterwards, so that a view
        // which has the script open can put its own code there.
        hub->Notify(NotifyCode::IsOpenElsewhere, &location);
        return WriterIn(panes->ShowView(location.viewCode));
    }

    // False: the text is another one than the change has left. Another painter can have stored it.
    bool Put(TextChange const& back, std::size_t expected, bool extendsAncestor)
    {
        auto* const writer = FindWriter();
        if (!writer)
            return false;
        auto const fits = [&] { return TellApart(writer->GetEditor().GetText()) == expected; };
        bool isDone = fits();
        // A text that does not fit is separated and compared a second time. JoinAgain below
        // reverses the separation whether or not the step was done.
        bool const isSeparated = !isDone && writer->SeparateJoined();
        isDone |= isSeparated && fits();
        if (isDone) {
            // Read before TakeBack, which can move the selection.
            auto const selected = writer->GetEditor().GetSelection();
            // Where both texts are equal, as when just extendsAncestor was changed, the editor is
            // left alone.
            if (back.removed != back.inserted)
                writer->GetEditor().TakeBack(back);
            change.text.selected = selected; // the way back leads there
            writer->ExtendAncestor(extendsAncestor);
            SetFocus(writer->GetEditor().GetWindow()); // also from the fields above it
        }
        if (isSeparated)
            writer->JoinAgain();
        return isDone;
    }

    ServiceRegistry& site;
    char const* const viewCode;
    ScriptPlace place;
    ScriptChange change;
    std::size_t const textBefore; // told apart
    std::size_t textAfter;
};

// A text without a name that the developer has named, or given up.
class UnnamedTextUnit final : public UndoUnit {
public:
    UnnamedTextUnit(
        ServiceRegistry& services, char const* codeOfView, WaitingText typed, std::optional<ScriptPlace> next)
        : site(services)
        , viewCode(codeOfView)
        , text(std::move(typed))
        , named(std::move(next))
    {
    }

    bool Show() override
    {
        text.place.object = InPaintedEntry(site, text.place.object);
        if (named)
            named->object = text.place.object;
        auto* const writer = FindWriter();
        // isBack tells which side of the step is current: the named script until Undo, the unnamed
        // text after it.
        return writer && writer->ShowScript(named && !isBack ? *named : text.place);
    }
    bool Undo() override
    {
        FindWriter()->TakeUpNew(text);
        return isBack = true;
    }
    bool Redo() override
    {
        auto& writer = *FindWriter();
        // The text comes from the writer if it gives one up, otherwise from the waiting texts. If
        // neither has it, the one kept here serves.
        auto typed = writer.GiveUpNew();
        if (!typed)
            typed = WaitingTexts::Of(site).Take(text.place);
        text = std::move(typed).value_or(text); // how it is declared may have changed
        isBack = false;
        // An empty text is not written over what the named script holds.
        if (named && writer.ShowScript(*named) && !text.text.empty())
            writer.GetEditor().ChangeTo(text.text);
        return true;
    }
    std::string Description() const override { return LoadString(TextId::ScriptChangeStep); }

private:
    ScriptWriter* FindWriter() const
    {
        return WriterIn(site.GetService<LayoutManager>()->ShowView(viewCode));
    }

    ServiceRegistry& site;
    char const* const viewCode;
    WaitingText text;
    std::optional<ScriptPlace> named;
    bool isBack = false;
};

// Stands in the fields of a prototype, and was never declared.
class TypedFieldUnit final : public UndoUnit {
public:
    TypedFieldUnit(ServiceRegistry& services, ScriptPlace const& declared, TypedField entered)
        : site(services)
        , place(declared)
        , typed(std::move(entered))
    {
    }

    bool Show() override
    {
        place.object = InPaintedEntry(site, place.object);
        auto* const writer = FindWriter();
        return writer && writer->ShowScript(place);
    }
    bool Undo() override { return false; } // what is typed is no step
    bool Redo() override { return FindWriter()->TypeAgain(typed); }
    std::string Description() const override
    {
        return FormatText(LoadString(typed.step),
            LoadString(place.kind == CodeKind::event ? TextId::EventWord : TextId::FunctionWord));
    }

private:
    ScriptWriter* FindWriter() const
    {
        return WriterIn(site.GetService<LayoutManager>()->ShowView(ViewCode::script));
    }

    ServiceRegistry& site;
    ScriptPlace place;
    TypedField const typed;
};

}

void ScriptHistory::NoteTakenBack(ScriptPlace const& place, TypedField const& typed)
{
    if (auto* const undo = site.GetService<UndoManager>())
        undo->AddTakenBack(std::make_shared<TypedFieldUnit>(site, place, typed));
}

void ScriptHistory::EndUnnamed(WaitingText text, std::optional<ScriptPlace> named)
{
    // Comes before the test of the undo manager, so the next typing is a new step even if no unit
    // is added here.
    EndTyping();
    auto* const undo = site.GetService<UndoManager>();
    if (undo && undo->IsAccepting())
        undo->Add(std::make_shared<UnnamedTextUnit>(site, viewCode, std::move(text), std::move(named)));
}

void ScriptHistory::Add(ScriptPlace const& place, ScriptChange change, std::string const& text)
{
    auto* const undo = site.GetService<UndoManager>();
    if (!undo || !undo->IsAccepting())
        return;
    // After EndTyping, typing that goes on is marked as a new step too, which keeps IsSameAs from
    // merging it. This holds for one recorded change, then isEnded is cleared.
    change.text.goesOn = change.text.goesOn && !isEnded;
    isEnded = false;
    // Whoever types on has left the text as it was last: a long script is not put together anew at each
    // letter.
    auto const& made = change.text;
    // Otherwise the change is reversed on a copy: "abc", with "c" inserted at 2 and nothing
    // removed, gives "ab".
    std::size_t const before = made.goesOn
        ? lastText
        : TellApart(std::string(text).replace(made.place, made.inserted.size(), made.removed));
    lastText = TellApart(text);
    // made refers into change, so both hashes have to be taken before change is moved away.
    undo->Add(std::make_shared<ScriptUnit>(site, viewCode, place, std::move(change), before, lastText));
}

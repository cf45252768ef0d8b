#include "script/ScriptHistory.h"

#include "platform/development/NotificationHub.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "symbols/SymbolHost.h"

namespace {

class ScriptUnit : public MergeableUnit {
public:
    ScriptUnit(ServiceRegistry& services, char const* codeOfView, ScriptPlace const& changed)
        : place(changed)
        , site(services)
        , viewCode(codeOfView)
    {
    }

    bool Show() override
    {
        place.object = InPaintedEntry(site, place.object);
        auto* const writer = FindWriter();
        return !writer || writer->ShowScript(place);
    }
    std::string Description() const override { return LoadString(TextId::ScriptChangeStep); }
    bool IsSameAs(UndoUnit const&) const override { return false; }
    bool MergeWith(UndoUnit&) override { return false; }

protected:
    // The view that shows the text already, or else the one in which it was changed. It is opened when there
    // is none.
    ScriptWriter* FindWriter() const
    {
        auto* const hub = site.GetService<NotificationHub>();
        auto* const panes = site.GetService<LayoutManager>();
        if (!hub || !panes)
            return nullptr;
        ScriptLocation location { .object = place.object,
            .script = place.script,
            .kind = place.kind,
            .viewCode = viewCode,
            .quiet = true };
        hub->Notify(NotifyCode::IsOpenElsewhere, &location);
        return dynamic_cast<ScriptWriter*>(panes->ShowView(location.viewCode));
    }

    ScriptPlace place;

private:
    ServiceRegistry& site;
    char const* const viewCode;
};

class TypedTextUnit final : public ScriptUnit {
public:
    TypedTextUnit(
        ServiceRegistry& services, char const* codeOfView, ScriptPlace const& changed, TextChange made)
        : ScriptUnit(services, codeOfView, changed)
        , change(std::move(made))
    {
    }

    bool Undo() override { return TakeBack(change); }
    bool Redo() override { return TakeBack({ change.place, change.inserted, change.removed }); }

    bool IsSameAs(UndoUnit const& next) const override
    {
        auto const* const other = dynamic_cast<TypedTextUnit const*>(&next);
        return other && other->change.goesOn && other->place == place;
    }
    bool MergeWith(UndoUnit& next) override
    {
        return change.MergeWith(static_cast<TypedTextUnit&>(next).change);
    }

private:
    // False: what the change left is no longer there, since the developer gave the text up.
    bool TakeBack(TextChange const& made) const
    {
        auto* const writer = FindWriter();
        if (!writer)
            return false;
        auto& editor = writer->GetEditor();
        std::string_view const text = editor.GetText();
        if (made.place <= text.size() && text.substr(made.place).starts_with(made.inserted)) {
            editor.TakeBack(made);
            return true;
        }
        bool const isBlank = made.inserted.find_first_not_of(" \t\r\n") == std::string::npos;
        if (!text.empty() || !isBlank)
            return false;
        editor.Replace({}, made.removed); // a blank script is not kept
        return true;
    }

    TextChange change;
};

// Whether the ancestor's script comes first
class ExtendingUnit final : public ScriptUnit {
public:
    using ScriptUnit::ScriptUnit;

    bool Undo() override
    {
        auto* const writer = FindWriter();
        if (writer)
            writer->ToggleExtending();
        return writer;
    }
    bool Redo() override { return Undo(); }
};

}

void ScriptHistory::Add(ScriptPlace const& place, TextChange change)
{
    auto* const undo = site.GetService<UndoManager>();
    if (!undo || !undo->IsAccepting())
        return;
    change.goesOn = change.goesOn && !isEnded;
    isEnded = false;
    undo->Add(std::make_shared<TypedTextUnit>(site, viewCode, place, std::move(change)));
}

void ScriptHistory::AddExtending(ScriptPlace const& place)
{
    if (auto* const undo = site.GetService<UndoManager>())
        undo->Add(std::make_shared<ExtendingUnit>(site, viewCode, place));
}

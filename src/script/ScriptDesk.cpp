/*
 * Builds the windows around a script editor and divides the client area among them. The selection
 * bar takes its height first, then the panes split the rest between editor, prototype and errors.
 * Arrange runs again when the panes call back, when a layout string is set and when the prototype
 * comes or goes. Show passes a script's place on to bar and prototype.
 */
#include "script/ScriptDesk.h"

#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/windows/Painting.h"
#include "script/texts/ShownScript.h"

// The prototype must be declared before the panes: their constructor asks HasOnlyDeclarations,
// which reads it.
ScriptDesk::ScriptDesk(Ref<void> const& view, Window viewWindow, ServiceRegistry& site, Editor& text,
    ScriptContextSink& chooser, PrototypeSink& declarer, SelectionBar::Shows shows)
    : editor(text)
    , bar(view, viewWindow, *site.GetService<Environment>(), chooser, shows)
    , errors(view, viewWindow, *site.GetService<Environment>(), text)
    , prototype(shows == SelectionBar::Shows::everything
              ? std::make_unique<PrototypeView>(view, viewWindow, site, declarer)
              : nullptr)
    , panes(viewWindow, !HasOnlyDeclarations(), [this] { Arrange(); })
    , typingStop(view, viewWindow)
    , window(viewWindow)
{
}

void ScriptDesk::Arrange()
{
    auto const client = GetClientRect(window);
    if (client.IsEmpty())
        return;
    int const height
        = bar.Arrange({ client.left, client.top, client.right - panes.ButtonsWidth(), client.bottom });
    auto const& places = panes.Fit(height);
    editor.SetEditorRect(places.editor);
    if (prototype && !places.prototype.IsEmpty())
        prototype->Arrange(places.prototype);
    else if (prototype)
        prototype->Hide();
    if (panes.shares.areErrorsShown)
        errors.pane.Arrange(places.errors);
    else
        errors.pane.Hide();
}

void ScriptDesk::Paint()
{
    PaintStruct paint;
    panes.Paint(BeginPaint(window, paint));
    EndPaint(window, paint);
}

void ScriptDesk::Show(ShownScript const& shown)
{
    auto const place = shown.Place();
    bar.Show(place, shown.Ancestor());
    bool const hasPrototype = prototype && !IsDeclaration(place.kind);
    // For a declaration, or when Ancestor() is set, the prototype gets a place with nothing but
    // the object.
    if (prototype && shown.IsNew())
        prototype->FollowObject(place.object);
    else if (prototype)
        prototype->Show(hasPrototype && !shown.Ancestor() ? place : ScriptPlace { place.object });
    // exchange stores the new answer and hands back the old one, so the windows are arranged anew
    // just when the two differ.
    if (std::exchange(panes.hasPrototype, hasPrototype) != hasPrototype)
        Arrange();
}

std::string ScriptDesk::GetLayoutString() const
{
    // A copy, since the method is const. Whether labels show is known to the prototype, and counts
    // as true without one.
    auto shares = panes.shares;
    shares.areLabelsShown = !prototype || prototype->HasLabels();
    return shares.Write();
}

void ScriptDesk::SetLayoutString(std::string_view text)
{
    panes.shares.Read(text);
    if (prototype)
        prototype->ShowLabels(panes.shares.areLabelsShown);
    Arrange();
}

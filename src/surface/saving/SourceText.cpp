/*
 * Turns painted objects into source text and gives that text to the runtime. WriteSource lets the
 * painter's kind choose the writer; GenerateSource describes each entry as a tree of WrittenClass
 * and walks it with ObjectWriter, which asks SourcePieces for the texts and appends them to one
 * shared list. The order of that list matters, because HandOver passes the pieces on one by one in
 * the same order. CopySource can put the same texts into a file besides.
 */
#include "surface/saving/SourceText.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/system/Settings.h"
#include "surface/saving/GraphEvents.h"
#include "surface/saving/SourcePieces.h"
#include "surface/saving/StoredSize.h"

#include <fstream>

namespace {

// Holds references to the described object and the list, so both must outlive it. WriteObject uses
// it as a temporary, which keeps it within one call.
class ObjectWriter {
public:
    ObjectWriter(Runtime& classes, WrittenClass const& object, WrittenSource& written)
        : runtime(classes)
        , main(object)
        , pieces(classes, object)
        , source(written)
    {
    }

    void Write()
    {
        // The forward part names the declared types before any type text refers to them. The
        // contained objects follow the main one, each with its type first and then its events.
        Add(main, PieceKind::forward, pieces.Forward());
        Add(main, PieceKind::type, pieces.Type(main));
        if (main.type != SystemType::Application) // that has its own ones
            AddEvents(main);
        AddObjects(main);
    }

private:
    void Add(WrittenClass const& object, PieceKind kind, std::string text)
    {
        source.push_back({ object.symbol->GetTypeRef(), kind, std::move(text) });
    }

    void AddEvents(WrittenClass const& object)
    {
        // Graphs and tabs have create and destroy texts of their own form, so they must branch off
        // before the general pair is written.
        if (object.type == SystemType::Graph)
            return AddGraphEvents(object);
        if (object.type == SystemType::Tab)
            return AddTabEvents(object);
        Add(object, PieceKind::create, pieces.CreateEvent(object));
        Add(object, PieceKind::destroy, pieces.DestroyEvent(object));
    }

    void AddGraphEvents(WrittenClass const& graph)
    {
        // A graph with an inherited class gets a create piece but no destroy piece;
        // GraphCreateEvent is told which case it is.
        bool const isDescendant = vmIsInheritedClass(runtime, graph.symbol->GetTypeRef());
        Add(graph, PieceKind::create, GraphCreateEvent(graph, isDescendant));
        if (!isDescendant)
            Add(graph, PieceKind::destroy, GraphDestroyEvent(graph));
    }

    void AddTabEvents(WrittenClass const& tabOrPage)
    {
        // Both pieces are added even if their text is empty, as it is when nothing new lies in the
        // tab or page.
        Add(tabOrPage, PieceKind::create, pieces.TabCreateEvent(tabOrPage));
        Add(tabOrPage, PieceKind::destroy, pieces.TabDestroyEvent(tabOrPage));
    }

    void AddObjects(WrittenClass const& container)
    {
        // Goes depth first, controls before nonvisual objects. A button in a tab page thus comes
        // after the tab and its page, and before the tab's next page.
        for (auto const* const objects : { &container.controls, &container.nonVisualObjects })
            for (auto const& object : *objects) {
                Add(object, PieceKind::type, pieces.Type(object, container.name));
                AddOwnEvents(object, container);
                AddObjects(object);
            }
    }

    // What a control does when it is created is otherwise its kind's own matter, and stays as it is.
    void AddOwnEvents(WrittenClass const& object, WrittenClass const& container)
    {
        // The type piece has been added by now, and AddObjects still descends into the object;
        // just the events are left out.
        if (object.lacksAncestor)
            return;
        // The order of these tests decides. Graphs, and tabs or pages without a user ancestor, get
        // events even when they are inherited, so they must be asked for before isInherited ends
        // the matter. An ordinary inherited control therefore gets a type piece alone.
        if (object.type == SystemType::Graph)
            AddGraphEvents(object);
        else if (object.ordersControls && !vmUserAncestor(runtime, object.symbol->GetTypeRef()))
            AddTabEvents(object);
        else if (object.isInherited)
            return;
        else if (DescendsFrom(object.type, SystemType::NonVisualObject))
            AddEvents(object);
        else if (IsPlacedUserObject(object, container))
            Add(object, PieceKind::destroy, pieces.PlacedDestroyEvent(object));
    }

    bool IsPlacedUserObject(WrittenClass const& object, WrittenClass const& container) const
    {
        // A user object directly in a tab is a page and does not count here. The others need a
        // user ancestor and an ObjectType of exactly 0.
        return object.type == SystemType::UserObject && container.type != SystemType::Tab
            && vmUserAncestor(runtime, object.symbol->GetTypeRef())
            && object.symbol->FindVariable(Property::ObjectType)->GetInt() == 0;
    }

    Runtime& runtime;
    WrittenClass const& main;
    SourcePieces const pieces;
    WrittenSource& source;
};

bool HandOver(Runtime& runtime, WrittenPiece const& piece)
{
    // A forward text belongs to the whole entry, so just the entry of the class reference is
    // passed; the other kinds are set for a single class.
    switch (piece.kind) {
    case PieceKind::forward:
        return vmSetEntryForwardSource(runtime, piece.object.entry, piece.text);
    case PieceKind::create:
        return vmSetCreateSource(runtime, piece.object, piece.text);
    case PieceKind::destroy:
        return vmSetDestroySource(runtime, piece.object, piece.text);
    default:
        return vmSetObjectSource(runtime, piece.object, piece.text);
    }
}

}

void WriteObject(Runtime& runtime, WrittenClass const& main, WrittenSource& source)
{
    ObjectWriter(runtime, main, source).Write();
}

WrittenSource WriteSource(PainterRecord const& painter)
{
    // Must live until the writer has returned, since the texts take width and height from the
    // properties that it changes. Its destructor puts them back once the result exists.
    StoredSize const size(*painter.mainObject);
    return painter.kind.source.write(painter);
}

WrittenSource GenerateSource(PainterRecord const& painter)
{
    WrittenSource source;
    auto& runtime = painter.environment.runtime;
    // Gridsheets come first and the main object last. With two gridsheets of which one was
    // deleted, the list holds the pieces of the other, then those of the main object. The
    // description passed here is a temporary that lasts until WriteObject returns.
    for (auto const& gridsheet : painter.gridsheetEntries)
        if (auto const* const shown = painter.controlList.Find(gridsheet.Object())) // else it was deleted
            WriteObject(runtime, DescribeEntry(*shown), source);
    WriteObject(runtime, DescribePaintedObject(painter), source);
    return source;
}

bool HandOver(Runtime& runtime, WrittenSource const& source)
{
    // Stops at the first piece that is refused. If the third of five fails, the first two are
    // already set and the last two are never tried.
    return std::ranges::all_of(source, [&](auto const& piece) { return HandOver(runtime, piece); });
}

void CopySource(PainterRecord const& painter, WrittenSource const& source)
{
    auto const& [write, section, behindPiece] = painter.kind.source;
    // A kind without a section has no setting to ask for, so its path stays empty and nothing is
    // written.
    auto const path
        = section ? sysGetSettingString(painter.environment, section, "debug", "") : std::string();
    if (path.empty())
        return;
    // Binary mode keeps the line ends of the texts as they are. A file that is already there is
    // replaced.
    std::ofstream copy(path, std::ios::binary);
    for (auto const& piece : source)
        copy << piece.text << behindPiece;
}

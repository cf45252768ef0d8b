#include "surface/saving/SourceText.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/system/Settings.h"
#include "platform/values/Formats.h"
#include "surface/saving/GraphEvents.h"
#include "surface/saving/SourcePieces.h"
#include "surface/saving/StoredSize.h"

#include <fstream>

namespace {

class SourceText {
public:
    SourceText(Runtime& classes, WrittenClass const& object, std::ostream& stream)
        : runtime(classes)
        , main(object)
        , pieces(classes, object)
        , copy(stream)
    {
    }

    bool HandOver()
    {
        auto const forward = pieces.Forward();
        copy << forward;
        return vmSetEntryForwardSource(runtime, main.symbol->GetTypeRef().entry, forward)
            && Set(vmSetObjectSource, main, pieces.Type(main))
            && (main.type == SystemType::Application || HandOverEvents(main)) // that has its own ones
            && HandOverObjects(main);
    }

private:
    using Setter = bool(Runtime&, ClassRef, std::string_view);

    bool Set(Setter* set, WrittenClass const& object, std::string_view text)
    {
        copy << text;
        return set(runtime, object.symbol->GetTypeRef(), text);
    }

    bool HandOverEvents(WrittenClass const& object)
    {
        if (object.type == SystemType::Graph)
            return HandOverGraphEvents(object);
        if (object.type == SystemType::Tab)
            return HandOverTabEvents(object);
        return Set(vmSetCreateSource, object, pieces.CreateEvent(object))
            && Set(vmSetDestroySource, object, pieces.DestroyEvent(object));
    }

    bool HandOverGraphEvents(WrittenClass const& graph)
    {
        bool const isDescendant = vmIsInheritedClass(runtime, graph.symbol->GetTypeRef());
        return Set(vmSetCreateSource, graph, GraphCreateEvent(graph, isDescendant))
            && (isDescendant || Set(vmSetDestroySource, graph, GraphDestroyEvent(graph)));
    }

    bool HandOverTabEvents(WrittenClass const& tabOrPage)
    {
        return Set(vmSetCreateSource, tabOrPage, pieces.TabCreateEvent(tabOrPage))
            && Set(vmSetDestroySource, tabOrPage, pieces.TabDestroyEvent(tabOrPage));
    }

    bool HandOverObjects(WrittenClass const& container)
    {
        for (auto const* const objects : { &container.controls, &container.nonVisualObjects })
            for (auto const& object : *objects)
                if (!Set(vmSetObjectSource, object, pieces.Type(object, container.name))
                    || !HandOverOwnEvents(object, container) || !HandOverObjects(object))
                    return false;
        return true;
    }

    // What a control does when it is created is otherwise its kind's own matter, and stays as it is.
    bool HandOverOwnEvents(WrittenClass const& object, WrittenClass const& container)
    {
        if (object.lacksAncestor)
            return true;
        if (object.type == SystemType::Graph)
            return HandOverGraphEvents(object);
        if (object.ordersControls && !vmUserAncestor(runtime, object.symbol->GetTypeRef()))
            return HandOverTabEvents(object);
        if (object.isInherited)
            return true;
        if (DescendsFrom(object.type, SystemType::NonVisualObject))
            return HandOverEvents(object);
        if (IsPlacedUserObject(object, container))
            return Set(vmSetDestroySource, object, pieces.PlacedDestroyEvent(object));
        return true;
    }

    bool IsPlacedUserObject(WrittenClass const& object, WrittenClass const& container) const
    {
        return object.type == SystemType::UserObject && container.type != SystemType::Tab
            && vmUserAncestor(runtime, object.symbol->GetTypeRef())
            && object.symbol->FindVariable(Property::ObjectType)->GetInt() == 0;
    }

    Runtime& runtime;
    WrittenClass const& main;
    SourcePieces const pieces;
    std::ostream& copy;
};

}

bool HandOverSource(Runtime& runtime, WrittenClass const& main, std::ostream& copy)
{
    return SourceText(runtime, main, copy).HandOver();
}

bool GenerateSource(PainterRecord& painter)
{
    std::ofstream copy;
    if (auto const path = sysGetSettingString(painter.environment, "Window", "debug", ""); !path.empty())
        copy.open(path, std::ios::binary);
    auto& runtime = painter.environment.runtime;
    for (auto const& gridsheet : painter.gridsheetEntries)
        if (auto const* const shown = painter.controlList.Find(gridsheet.Object()); // null: it was deleted
            shown && !HandOverSource(runtime, DescribeEntry(*shown), copy))
            return false;
    return HandOverSource(runtime, DescribePaintedObject(painter), copy);
}

void NoteWrittenSource(PainterRecord& painter)
{
    SourceNotes const notes(painter.environment.runtime);
    StoredSize const size(*painter.mainObject);
    auto const write = painter.kind.steps.writeSource ? painter.kind.steps.writeSource : GenerateSource;
    std::ignore = write(painter);
}

/*
 * Stores the documents of an object's OLE controls in one entry beside it and writes into each
 * control where its document is. SetOleKeys numbers the documents and SaveOleData writes them;
 * both walk the same list from ControlsWithOwnData, so a number is the position in the entry.
 * Controls must not be added, removed or reordered between the two calls.
 */
#include "surface/saving/OleData.h"

#include "controls/OleControlObject.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"

namespace {

// In the order in which their data is written.
std::vector<OleControlObject*> ControlsWithOwnData(PainterRecord const& painter)
{
    std::vector<OleControlObject*> controls;
    for (auto& control : painter.controlList)
        if (auto* const ole = AsOleControl(&control); ole && ole->IsDeclaredHere() && !ole->IsInherited())
            controls.push_back(ole);
    return controls;
}

void Store(ControlObject const& control, PropertyWord property, std::string const& text)
{
    control.GetSymbol().StoreValueText(*FindProperty(control.GetTypeCode(), property), text);
}

}

void SetOleKeys(PainterRecord& painter)
{
    auto const key = painter.mainObject->GetName().append(painter.kind.dataExtension);
    // Just controls with a document use up a number: if the second of three is empty, they get 0,
    // 0 and 1. The empty key tells the second from the first.
    for (int index = 0; auto* const control : ControlsWithOwnData(painter)) {
        // Done before the document is asked for, so that hasData goes by the present state.
        control->TakeChanges();
        bool const hasData = control->GetDocument() != nullptr;
        Store(*control, Property::BinaryKey, hasData ? key : std::string());
        Store(*control, Property::BinaryIndex, std::to_string(hasData ? index++ : 0));
    }
}

bool SaveOleData(PainterRecord const& painter, Library& library)
{
    std::vector<OleValue> documents;
    for (auto const* const control : ControlsWithOwnData(painter))
        if (control->GetDocument())
            documents.push_back(control->GetDocument());
    auto const entry = vmGetEntryName(painter.environment.runtime, painter.entry) + ".bin";
    // Without documents an entry left from an earlier save is deleted; if there is none, that is a
    // success too.
    if (documents.empty())
        return !vmFindLibraryEntry(library, entry) || vmLibDeleteEntry(library, entry);
    return vmLibWriteEntry(library, entry, WriteOleEntry(documents));
}

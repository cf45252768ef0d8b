/*
 * Builds the tree of WrittenClass that the source writers walk. Describe follows the children of a
 * control recursively as long as they belong to the same entry, and DescribePaintedObject adds
 * what is not among those children: the client area of an MDI frame and the nonvisual objects.
 * These two are left out when they are inherited and the entry changes nothing in them.
 */
#include "surface/saving/WrittenClass.h"

#include "controls/WindowObject.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "symbols/SymbolAttributeServer.h"

namespace {

WrittenClass Describe(ControlObject const& object, bool isMain = false)
{
    auto const type = object.GetTypeCode();
    WrittenClass written { object.GetSymbol().shared_from_this(), object.GetName(), type, isMain,
        object.IsInherited(), object.LacksAncestor(),
        object.IsTabPage() || type == SystemType::Tab || type == SystemType::GridsheetBand };
    // A child from another entry is not declared here, so it is skipped together with everything
    // below it.
    for (auto const& control : object.GetChildren())
        if (control->GetClassRef().entry == object.GetClassRef().entry)
            written.controls.push_back(Describe(*control));
    return written;
}

// The client area of an MDI frame. It gets the colour that the window keeps for it.
std::optional<WrittenClass> DescribeMdiClient(PainterRecord const& painter)
{
    auto const* const window = dynamic_cast<WindowObject const*>(painter.mainObject);
    auto const client = window ? window->FindMdiClient() : ClassRef();
    if (!client)
        return {};
    auto const symbol = painter.services.GetService<SymbolAttributeServer>()->GetClassType(client);
    auto const colour = static_cast<int>(window->GetMdiClientColor());
    // Stored just when it differs, since storing marks the symbol as edited and IsWritten would
    // then keep an otherwise unchanged client area.
    if (symbol->FindVariable(Property::BackColor)->GetLong() != colour)
        symbol->StoreValueText(
            *FindProperty(SystemType::MdiClient, Property::BackColor), std::to_string(colour));
    return WrittenClass { symbol, symbol->GetName(), SystemType::MdiClient, false,
        vmIsInheritedMember(painter.environment.runtime, client) };
}

// What nobody places is written only when this entry has something to say of it.
bool IsWritten(Runtime& runtime, WrittenClass const& object)
{
    auto& symbol = *object.symbol;
    auto const& values = symbol.GetChangedValues();
    // The edited mark is asked for besides the values: setting a value back to the inherited one
    // leaves no changed value, yet the text must be written anew.
    return !object.isInherited || symbol.IsEdited() || values.begin() != values.end()
        || !vmGetDeclaredEvents(runtime, symbol.GetTypeRef()).empty();
}

}

WrittenClass DescribeEntry(ControlObject const& main) { return Describe(main, true); }

WrittenClass DescribePaintedObject(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    auto main = DescribeEntry(*painter.mainObject);
    // The colour is brought up to date inside DescribeMdiClient, so IsWritten must come after it
    // to see the change.
    if (auto client = DescribeMdiClient(painter); client && IsWritten(runtime, *client))
        main.controls.insert(main.controls.begin(), std::move(*client));
    for (auto const& object : painter.nonVisualObjects)
        if (auto written = Describe(*object); IsWritten(runtime, written))
            main.nonVisualObjects.push_back(std::move(written));
    return main;
}

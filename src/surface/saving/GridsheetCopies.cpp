/*
 * Gives an object its own copies of gridsheets that its controls merely show. CopyShownGridsheets
 * goes through the controls, picks a name for each gridsheet concerned and returns its stored text
 * under that name, without touching the controls. ShowGridsheet later turns the controls from the
 * former name to the new one. Both go by ChosenFor, so a control that inherits its gridsheet is
 * left alone.
 */
#include "surface/saving/GridsheetCopies.h"

#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/source/TokenScanner.h"
#include "surface/gridsheets/GridsheetNames.h"

#include <algorithm>

namespace {

// Empty for a control of another type, which callers must tell from a real name.
std::string ShownBy(ControlObject const& control)
{
    return control.GetTypeCode() == SystemType::Gridsheet ? control.GetPropertyText(Property::DataObject)
                                                          : std::string();
}

// An inherited control shows what its ancestor says.
std::string ChosenFor(ControlObject const& control)
{
    auto const& dataObject = *FindProperty(SystemType::Gridsheet, Property::DataObject);
    return control.GetTypeCode() == SystemType::Gridsheet
            && control.GetSymbol().GetChangedValues().Find(dataObject)
        ? ShownBy(control)
        : std::string();
}

// Replaces whole name tokens and copies what lies between them unchanged, so with the former name
// "d_a" a "d_ab" stays. In "type d_a from" the token runs from 5 to 8: "type " is copied, the new
// name follows, and copying goes on at 8.
std::string WithName(std::string_view source, std::string_view former, std::string_view name)
{
    std::string text;
    std::size_t taken = 0;
    TokenScanner scanner(source);
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
        if (token.kind == TokenKind::name
            && SameName(source.substr(token.begin, token.end - token.begin), former)) {
            text.append(source.substr(taken, token.begin - taken)).append(name);
            taken = token.end;
        }
    // What follows the last match; without a match this is the whole source.
    return text.append(source.substr(taken));
}

// Empty when the library can't be opened or the entry can't be read; the caller then makes no
// copy.
std::string ReadStored(Runtime& runtime, ClassRef gridsheet)
{
    auto const library = vmOpenLibrary(vmGetClassLibrary(runtime, gridsheet.entry), LibraryAccess::Read);
    auto const file = vmGetEntryName(runtime, gridsheet.entry) + RowOf(EntryKind::gridsheet).extension;
    return library ? vmLibReadEntry(*library, file).value_or("") : std::string();
}

}

std::vector<GridsheetCopy> CopyShownGridsheets(
    PainterRecord const& painter, EntryId former, GridsheetNames& names, std::string const& library)
{
    auto& runtime = painter.environment.runtime;
    std::vector<GridsheetCopy> copies;
    for (auto const& control : painter.controlList) {
        auto const shown = ChosenFor(control);
        auto const isIt = [&](std::string const& name) { return SameName(name, shown); };
        // Gridsheets that are among the painter's own entries are not copied from the library.
        bool const isEdited = std::ranges::any_of(
            painter.gridsheetEntries, [&](EntryId entry) { return isIt(vmGetEntryName(runtime, entry)); });
        // Two controls that show the same gridsheet share one copy.
        if (!IsGridsheetOfForm(shown) || isEdited
            || std::ranges::any_of(copies, isIt, &GridsheetCopy::former))
            continue;
        auto const stored = vmLoadNamedClass(runtime, former, shown, SystemType::GridsheetObject);
        auto const name = names.Of(shown);
        // Nothing is to be done when the name stays and the gridsheet lies in the target library
        // already. The same name in another library still gives a copy.
        if (isIt(name) && IsSameLibrary(library, vmGetClassLibrary(runtime, stored.entry)))
            continue;
        if (auto const text = ReadStored(runtime, stored); !text.empty())
            copies.push_back({ shown, name, WithName(text, shown, name) });
    }
    return copies;
}

void ShowGridsheet(PainterRecord& painter, std::string const& former, std::string const& name)
{
    // Lives to the end of the function, so that it covers each change made in the loop.
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    for (auto& control : painter.controlList)
        if (!former.empty() && SameName(ChosenFor(control), former))
            control.SetPropertyText(Property::DataObject, name);
}

// Goes by ShownBy and not by ChosenFor: a gridsheet that a control shows by inheritance counts as
// well.
bool ShowsGridsheet(PainterRecord const& painter, std::string_view name)
{
    return std::ranges::any_of(
        painter.controlList, [&](auto const& control) { return SameName(ShownBy(control), name); });
}

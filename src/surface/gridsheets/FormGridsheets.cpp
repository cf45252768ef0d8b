/*
 * Brings the Gridsheets of a form into its painter, fits their sizes and lets them go again.
 * Opening turns the name in a control into an EditedEntry, which holds the claim, and a design
 * object under the control. The first lies in painter.gridsheetEntries, the second in
 * painter.controlList, and they must come and go together. OpenGridsheets does this for a form,
 * LoadGridsheet for one control on demand, and LetGridsheetGo reverses it. Fitting and renaming
 * are not recorded for undo.
 */
#include "surface/gridsheets/FormGridsheets.h"

#include "controls/GridRules.h"
#include "painted/DesignObjects.h"
#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/PainterOpenRequest.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/GridsheetNames.h"
#include "symbols/SymbolAttributeServer.h"

using namespace GridsheetRole;

namespace {

class Opening {
public:
    Opening(PainterRecord& record, bool edits)
        : painter(record)
        , runtime(record.environment.runtime)
        , isStored(edits)
        , names(record, vmGetClassLibrary(runtime, record.entry), vmGetEntryName(runtime, record.entry))
    {
    }

    void Open(ControlObject& control)
    {
        auto const name = control.GetPropertyText(Property::DataObject);
        auto const stored = name.empty()
            ? ClassRef()
            : vmLoadNamedClass(runtime, painter.entry, name, SystemType::GridsheetObject);
        bool const isMissing = !name.empty() && !vmCreateDefaultInstance(runtime, stored);
        // Without a name a new class descends from the system class. A name whose class does not
        // load, or gives no default instance, counts as missing. Otherwise the stored class itself
        // is claimed, or becomes the ancestor of a new one.
        auto edited = isMissing  ? EditedEntry()
            : isStored && stored ? Claimed(stored)
                                 : Declare(stored ? stored : systemClass(SystemType::GridsheetObject));
        // A refused claim or a failed declaration ends here as well. The control then stays
        // without a Gridsheet.
        if (!edited) {
            ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::GridsheetMissing);
            return;
        }
        // Read before the move, because the object is still needed after it.
        auto const object = edited.Object();
        painter.gridsheetEntries.push_back(std::move(edited));
        auto& gridsheet = painter.controlList.Insert(CreateDesignObject(painter, object), control);
        AddMissingBands(painter, gridsheet);
    }

private:
    EditedEntry Claimed(ClassRef object)
    {
        // The claim moves into the EditedEntry and lives as long as that does. An empty one tells
        // Open and Declare of the refusal.
        auto claim = EntryClaim::Make(runtime, painter.claims, object.entry, Claim::edit);
        return claim ? EditedEntry(runtime, object, std::move(claim)) : EditedEntry();
    }

    EditedEntry Declare(ClassRef ancestor)
    {
        auto const name = names.Of({});
        auto const entry = vmCreateClassEntry(
            runtime, vmGetClassLibrary(runtime, painter.entry), name, SystemType::GridsheetObject);
        auto const object = entry ? vmCreateDerivedClass(runtime, entry, name, ancestor) : ClassRef();
        auto edited = object ? Claimed(object) : EditedEntry();
        // If the class or the claim fails, the new entry is dropped again, so that the library
        // keeps none that no control shows.
        if (!edited)
            vmDropEntryClass(runtime, entry);
        return edited;
    }

    PainterRecord& painter;
    // Must stand before names, whose initializer uses it: members are initialized in the order of
    // their declaration.
    Runtime& runtime;
    bool const isStored; // else it descends from those of its ancestor
    GridsheetNames names;
};

}

// Reads the controls from a default instance of the form's class, before anything is claimed, and
// returns the first name with an edit claim on it. If the form gives no instance, the block is
// empty and so is the result.
std::string FindOpenGridsheet(PainterRecord const& painter, PainterOpenRequest const& request)
{
    auto& runtime = painter.environment.runtime;
    auto const form = vmLoadEntryClass(runtime, request.library, request.entry, SystemType::Window);
    auto const instance = vmCreateDefaultInstance(runtime, form);
    auto const block = instance ? vmFillAttributes(runtime, instance) : AttributeBlock();
    for (auto const& control : block.children) {
        auto const* const own = std::get_if<GridsheetControlExtension>(&control.extension);
        if (!own || !RoleOf(control.name))
            continue;
        auto const shown
            = vmLoadNamedClass(runtime, form.entry, own->dataObject, SystemType::GridsheetObject);
        if (shown && vmIsOpen(runtime, painter.claims, shown.entry, Claim::edit))
            return own->dataObject;
    }
    return {};
}

bool OpenGridsheets(PainterRecord& painter, PainterOpenRequest const& request)
{
    // Any action other than edit gives each control a new class instead of the stored one.
    Opening opening(painter, request.action == PainterOpenRequest::edit);
    for (auto const& control : painter.mainObject->GetChildren())
        if (RoleOf(*control))
            opening.Open(*control);
    if (painter.isUntitled) // else the next save writes new names, which the stored text has not
        NameShownGridsheets(painter);
    return true;
}

bool LoadGridsheet(PainterRecord& painter, ControlObject& control)
{
    if (!RoleOf(control))
        return false;
    // For a control that has its Gridsheet already, nothing changes and the result is true.
    if (!GridsheetIn(control)) {
        UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
        Opening(painter, !painter.isUntitled).Open(control);
        NameShownGridsheets(painter);
        painter.InvalidatePaintedObject(control);
    }
    // Asked again, because Open may have failed.
    return GridsheetIn(control);
}

void LetGridsheetGo(PainterRecord& painter, ControlObject& control)
{
    auto* const gridsheet = GridsheetIn(control);
    if (!gridsheet)
        return;
    // Still needed when the design object is gone: for the types and for finding the EditedEntry.
    auto const entry = gridsheet->GetClassRef().entry;
    // Undo steps and the selection can refer to objects that are destroyed below, so both are
    // emptied first.
    painter.services.GetService<UndoManager>()->Clear();
    SelectionChange(painter).Clear();
    painter.Forget(*gridsheet);
    painter.controlList.Take(*gridsheet).reset();
    painter.services.GetService<SymbolAttributeServer>()->ForgetTypes(entry);
    // Destroys the EditedEntry and with it the claim, so this follows the last work on the entry.
    std::erase_if(painter.gridsheetEntries, [entry](EntryId each) { return each == entry; });
    painter.InvalidatePaintedObject(control);
}

// Leaves an equal value alone, so fitting what fits already sets no property.
static void Place(ControlObject& object, PropertyWord property, int value)
{
    if (object.GetPropertyLong(property) != value)
        object.SetPropertyLong(property, value);
}

// Without visible fields this is 0, and the height of the control decides in FitFreeForms.
static int BottomOfFields(ControlObject const& band)
{
    int bottom = 0;
    for (auto const& field : band.GetChildren())
        if (field->GetPropertyLong(Property::Visible))
            bottom = std::max(
                bottom, field->GetPropertyLong(Property::Y) + field->GetPropertyLong(Property::Height));
    return bottom;
}

void FitFreeForms(PainterRecord& painter)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    auto const& window = *painter.mainObject;
    for (auto const& control : window.GetChildren()) {
        auto* const gridsheet = RoleOf(*control) & freeForm ? GridsheetIn(*control) : nullptr;
        auto* const detail = gridsheet ? FindBand(*gridsheet, "detail") : nullptr;
        if (!detail)
            continue;
        if (FillsWindow(*control)) {
            int const width = window.GetPropertyLong(Property::Width),
                      height = window.GetPropertyLong(Property::Height);
            Place(*control, Property::X, 0);
            Place(*control, Property::Y, 0);
            Place(*control, Property::Width, width);
            Place(*control, Property::Height, height);
            Place(*detail, Property::Height, height);
        } else // fields that have no room are scrolled to
            Place(*detail, Property::Height,
                std::max(control->GetPropertyLong(Property::Height), BottomOfFields(*detail)));
    }
}

void FillViewWithGrid(PainterRecord& painter)
{
    auto* const control = FindByRole(painter, grid);
    auto const view = GetClientRect(painter.surfaceContainer);
    constexpr int least = 100; // the view may be closed, or the painter an icon
    // With a scroll bar of 17 pixels edge is 17 + 8 = 25, and a view below 125 pixels in either
    // direction changes nothing.
    int const bar = GetSystemMetrics(SM_CXVSCROLL), edge = bar + bar / 2;
    // The role is compared as a whole, where FitFreeForms tests a single bit: a grid with a
    // further role is left as it is.
    if (!control || RoleOf(*control) != grid || std::min(view.Width(), view.Height()) < least + edge)
        return;
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    auto& form = *painter.mainObject;
    auto const fill = [&](PropertyWord size, PropertyWord corner, int room) {
        auto const endOf = [&](ControlObject const& object) {
            return object.GetPropertyLong(corner) + object.GetPropertyLong(size);
        };
        // Must be known before the form is resized. A grid that reaches the end is left out of the
        // room below, or the form could never shrink.
        bool const isFilled = endOf(*control) >= form.GetPropertyLong(size); // else others lie behind its end
        for (auto const& other : form.GetChildren())
            if (other.get() != control || !isFilled)
                room = std::max(room, endOf(*other));
        // Say the form is 2000 wide, the grid reaches from 100 to 2000, the view has room for 1500
        // and a button ends at 1600. The form becomes 1600 and the grid 1600 - 100 = 1500 wide. A
        // grid that begins behind the new end keeps a size of 1.
        Place(form, size, room);
        if (isFilled)
            Place(*control, size, std::max(room - control->GetPropertyLong(corner), 1));
    };
    fill(Property::Width, Property::X, vmConvertUnits(view.Width() - edge, UnitCode::PixelsToUnitsAcross));
    fill(Property::Height, Property::Y, vmConvertUnits(view.Height() - edge, UnitCode::PixelsToUnitsDown));
}

void NameShownGridsheets(PainterRecord& painter)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    for (auto const& edited : painter.gridsheetEntries) {
        auto const* const gridsheet = painter.controlList.Find(edited.Object());
        if (!gridsheet)
            continue;
        // Read before the control is renamed, because copies can only be found by the former name.
        auto const former = gridsheet->parent->GetPropertyText(Property::DataObject),
                   present = vmGetEntryName(painter.environment.runtime, edited);
        gridsheet->parent->SetPropertyText(Property::DataObject, present);
        // An empty former name would match every control that names no Gridsheet.
        if (former.empty() || former == present)
            continue;
        // If f_order@1 has become f_bill@1, the other controls that still say f_order@1 follow.
        // One with a design object of its own gets its name in its own turn of the outer loop.
        for (auto& copy : painter.controlList) // that shows the same one
            if (copy.GetTypeCode() == SystemType::Gridsheet && !GridsheetIn(copy)
                && SameName(copy.GetPropertyText(Property::DataObject), former))
                copy.SetPropertyText(Property::DataObject, present);
    }
}

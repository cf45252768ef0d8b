/*
 * Makes new or copied controls and brings them into the painter as one step to undo. The undo
 * group lasts as long as the NewControls object. Each Add declares a class, prepares its object
 * while nothing is recorded, then inserts it as a recorded change and shows it. What needs all the
 * controls together, such as the tab order of copies, the columns and the news for the views,
 * waits for the destructor.
 */
#include "surface/adding/AddControl.h"

#include "KVUDO90.h"
#include "controls/GridRules.h"
#include "controls/OleControlObject.h"
#include "painted/Captions.h"
#include "painted/DesignObjects.h"
#include "painted/MessageBoxes.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/runtime/Classes.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/PlaceObjects.h"

static void Place(ControlObject& control, Point at)
{
    Rect const place = PlaceOf(control);
    // Shifted by the difference, so the size stays: from 30, 40 to 100, 60 is a shift of 70, 20.
    SetPlace(control, place.Offset(at - place.TopLeft()), Placing::move);
}

// A window has one button for Return and one for Escape: those that were there first.
static void LeaveKeysToOthers(PainterRecord const& painter, ControlObject& copy)
{
    for (auto const word : { Property::Cancel, Property::Default }) {
        auto const has = [word](ControlObject const& object) {
            auto const* const property = FindProperty(object.GetTypeCode(), word);
            return property && object.GetSymbol().GetValueText(*property) == "true";
        };
        // The copy must not be in controlList yet, or it would find itself there and always lose
        // the key.
        if (has(copy) && std::ranges::any_of(painter.controlList, has))
            copy.SetPropertyLong(word, false);
    }
}

NewControls::NewControls(PainterRecord& record)
    : painter(record)
    , undo(record.services.GetService<UndoManager>())
    , step(undo, record.kind.AddStep())
    , names(record)
    , tabOrder(record.selectionList)
{
}

NewControls::~NewControls()
{
    // Members are destroyed after this body, so the undo group is still open and these changes
    // belong to the same step.
    tabOrder.AssignCopies();
    for (auto* const container : containers)
        ArrangeColumns(*container);
    painter.TellViews(NotifyCode::NamesChanged);
    painter.TellViews(NotifyCode::SelectionShown);
}

ClassRef DeclareClass(
    PainterRecord const& painter, std::string_view name, ClassRef ancestor, ClassRef container)
{
    auto& runtime = painter.environment.runtime;
    auto const entry = container.entry;
    auto* const undo = painter.services.GetService<UndoManager>();
    // Forgetting steps lets go of the deleted objects that their units own. It goes on until there
    // is room or no step is left. Where the entry holds nothing deleted, the history is spared, as
    // losing it would gain nothing.
    if (vmIsFull(runtime, entry) && vmHoldsDeleted(runtime, entry))
        while (vmIsFull(runtime, entry) && undo->ForgetSome()) { }
    return vmCreateNestedClass(runtime, entry, name, ancestor, container);
}

bool TellNotMade(PainterRecord const& painter, EntryId entry, ClassRef ancestor)
{
    auto& runtime = painter.environment.runtime;
    bool const isFull = vmIsFull(runtime, entry);
    ShowMessageBox(painter, MB_ICONHAND, isFull ? TextId::ObjectIsFull : TextId::CreateFailed,
        isFull ? GetTitle(painter) : vmGetClassName(runtime, ancestor));
    return isFull;
}

std::unique_ptr<ControlObject> NewControls::Declare(NewControl const& wanted)
{
    auto& runtime = painter.environment.runtime;
    auto const container = wanted.container.GetClassRef();
    bool const isTabPage = wanted.container.GetTypeCode() == SystemType::Tab;
    // A name that was asked for wins; otherwise pages of a tab and other controls have their own
    // default names.
    auto const name = !wanted.name.empty() ? wanted.name
        : isTabPage                        ? names.OfTabPage(container.entry)
                    : names.OfControl(vmGetSystemType(runtime, wanted.ancestor), container.entry);
    auto const ref = DeclareClass(painter, name, wanted.ancestor, container);
    auto object = ref ? CreateDesignObject(painter, ref) : nullptr;
    if (!object) {
        // The class may have been declared although its object failed, so it is taken back.
        vmDeleteClass(runtime, ref);
        // One message stands for all that were still to come.
        isFull = TellNotMade(painter, container.entry, wanted.ancestor);
    }
    return object;
}

ControlObject* NewControls::Add(NewControl const& wanted)
{
    if (isFull)
        return nullptr;
    std::unique_ptr<ControlObject> created;
    {
        // What is set in this block is part of the new control and goes with it on Undo. The block
        // has to end before InsertNewControl, or the addition itself would go unrecorded.
        UndoSuspension const suspension(undo);
        created = Declare(wanted);
        if (!created)
            return nullptr;
        // A copy takes the values of its original and a control of a system class the defaults;
        // one of a developer's class is left with what it inherits.
        if (wanted.values) {
            created->GetSymbol().SetValues(*wanted.values);
            if (FindProperty(created->GetTypeCode(), Property::Cancel)) // no item of a menu
                LeaveKeysToOthers(painter, *created);
        } else if (!wanted.ancestor.isDeveloper())
            created->InitDefaults();
        // After the values, so that it can override them.
        if (wanted.prepare)
            wanted.prepare(*created);
        if (auto* const ole = AsOleControl(created.get()); ole && !ole->HasDocumentOfAncestor())
            ole->ShowDocument(wanted.document);
        // Also after the values, which may bring the place of the original.
        if (wanted.place)
            Place(*created, *wanted.place);
        if (NeedsTopLayer(painter, *created, wanted.container))
            created->SetPropertyLong(Property::BringToTop, true);
    }
    // The call below moves from created, and its arguments are evaluated in no fixed order, so
    // findSuccessor gets this reference and not the pointer.
    auto& control = *created;
    InsertNewControl(
        painter, std::move(created), wanted.container, wanted.findSuccessor(control, wanted.container));
    containers.insert(&wanted.container);
    JoinGrid(control);
    // Copies wait for the destructor, which numbers them together; a new control gets its number
    // now.
    if (wanted.values)
        tabOrder.AddCopy(control);
    else
        tabOrder.Assign(control);
    ShowControl(painter, control);
    if (!control.IsTabPage() && !wanted.values)
        KVWS_SelectObject(painter, control);
    return &control;
}

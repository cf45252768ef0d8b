/*
 * Creates a control in two stages. First its class is declared and its properties and place are
 * set while undo is suspended, so that a failure leaves no step behind. Then it is inserted into
 * its container, given a tab order, shown and perhaps selected, all within one undo group, before
 * the views are told.
 */
#include "surface/AddControl.h"

#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/Units.h"
#include "platform/system/UserMessages.h"
#include "surface/Captions.h"
#include "surface/ControlAddDeleteUnit.h"
#include "surface/DefaultNames.h"
#include "surface/DesignObjects.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/PlaceObjects.h"
#include "surface/SelectionChange.h"
#include "surface/StackingOrder.h"
#include "surface/TabOrder.h"

namespace {

std::unique_ptr<ControlObject> Declare(PainterRecord& painter, NewControl const& wanted)
{
    auto& runtime = painter.environment.runtime;
    auto const type = vmGetSystemType(runtime, wanted.ancestor);
    bool const isTabPage = wanted.container.GetTypeCode() == SystemType::Tab;
    auto const name = !wanted.name.empty() ? wanted.name
        : isTabPage                        ? MakeTabPageName(painter)
                                           : MakeDefaultControlName(painter, type);
    // A name that was asked for goes first; otherwise tab pages and other controls have default
    // names of their own.
    auto const ref
        = vmCreateNestedClass(runtime, painter.entry, name, wanted.ancestor, wanted.container.GetClassRef());
    auto object = ref ? CreateDesignObject(painter, ref) : nullptr;
    if (!object) {
        // The class may exist although no design object could be made for it, so it must not stay
        // behind.
        vmDeleteClass(runtime, ref);
        sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter), MB_ICONHAND, 51523,
            vmGetClassName(runtime, wanted.ancestor));
    }
    return object;
}

// Moves without resizing: a control at (10, 10) that is wanted at (30, 40) is offset by (20, 30).
void Place(ControlObject& control, Point at)
{
    Rect const place = PlaceOf(control);
    SetPlace(control, place.Offset(at - place.TopLeft()), Placing::move);
}

}

ControlObject* AddControl(PainterRecord& painter, NewControl wanted)
{
    auto* const undo = painter.services.GetService<UndoManager>();
    std::unique_ptr<ControlObject> created;
    {
        UndoSuspension const suspension(undo);
        created = Declare(painter, wanted);
        if (!created)
            return nullptr;
        // A developer's class without a source gets no defaults here, which would cover the values
        // that it inherits.
        if (wanted.source)
            created->GetSymbol().CopyValuesFrom(wanted.source->GetSymbol());
        else if (!wanted.ancestor.isDeveloper())
            created->InitDefaults();
        // Comes after the copying, so that the wanted place wins over that of the source.
        if (wanted.place)
            Place(*created, *wanted.place);
    }
    // Taken before the pointer is moved away, since created can no longer be used after that.
    auto& control = *created;
    UndoGroup const step(undo, LoadString(51337));
    InsertNewControl(painter, std::move(created), wanted.container);
    AssignNewTabOrder(control);
    ShowControl(painter, control);
    // Tab pages and copies of a source leave the selection as it is.
    if (!control.IsTabPage() && !wanted.source)
        SelectionChange(painter).Add(control);
    painter.TellViews(NotifyCode::NamesChanged);
    painter.TellViews(NotifyCode::SelectionShown);
    return &control;
}

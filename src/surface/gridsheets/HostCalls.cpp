// What hosts do with the Gridsheet that a painter shows: each operation is one step to undo.

#include "KVUDO90.h"
#include "controls/ControlStyles.h"
#include "controls/GridRules.h"
#include "foundation/HeldObject.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/HostObjects.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/values/Units.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/CreateCommands.h"
#include "surface/arranging/PlaceObjects.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/arranging/TabOrder.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/PlaceField.h"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace {

// By which hosts know what lies in a Gridsheet.
constexpr TypeCode kinds[] = { SystemType::GridsheetPicture, SystemType::GridsheetColumn,
    SystemType::GridsheetCompute, SystemType::Oval, SystemType::Line, SystemType::Rectangle,
    SystemType::RoundRectangle, SystemType::GridsheetText, SystemType::GridsheetOther };

// One past the last index of the list, here 9. The search in KindOf ends there too, so a type that
// is not listed and an object that the painter does not have give hosts the same answer.
constexpr int noKind = static_cast<int>(std::size(kinds));

// The position in the list is itself the number that hosts receive, a column being 1 and a text 7.
// Whoever reorders the list or inserts a type in its middle changes those answers.
int KindOf(ControlObject const& object)
{
    return static_cast<int>(std::ranges::find(kinds, object.GetTypeCode()) - std::begin(kinds));
}

bool IsPicture(ControlObject const& object) { return object.GetTypeCode() == SystemType::GridsheetPicture; }

// More than any surface has room for.
constexpr int farthest = std::numeric_limits<std::int16_t>::max();

// Each edge is limited by itself, so that adding an origin afterwards stays far from the end of an
// int. A left edge of 100000 becomes 32767, and a rectangle that reaches beyond the limit gets
// smaller.
Rect Held(Rect place)
{
    auto const held = [](int edge) { return std::clamp(edge, -farthest, farthest); };
    return { held(place.left), held(place.top), held(place.right), held(place.bottom) };
}

// Hosts name it, or the control of a form that shows it.
ControlObject& GridsheetOf(ControlObject& named)
{
    auto* const shown = GridsheetIn(named);
    return shown ? *shown : named;
}

// The frame of the property calls below. An object that the painter does not have is passed over
// in silence, without an empty step to undo. The step stays open until this function returns, so
// whatever the given function sets is undone together.
void Change(PainterRecord& painter, ControlObject const& object, auto const& change)
{
    if (!HasObject(painter, object))
        return;
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    change();
}

}

// The new position counts from the origin of the object's parent, while PlaceObjects is given it
// with that origin added. The old place cancels out: from 10,20 to 50,60 in a band that begins at
// 0,100 the offset is 40,140, and the object ends at 50,160. IsPlacedOn has to come first, because
// the parent is dereferenced afterwards.
void PF_FormGSObjMove(PainterRecord& painter, ControlObject& object, int x, int y)
{
    if (!IsPlacedOn(painter, object))
        return;
    Rect const place = PlaceOf(object);
    // Held works on rectangles, so the point goes in as an empty one and comes back as its corner.
    Point const wanted = Held({ x, y, x, y }).TopLeft();
    PlaceObjects(painter,
        { { &object, place.Offset(wanted - place.TopLeft() + OriginOf(painter, *object.parent)) } },
        Placing::move);
}

void PF_FormGSObjResize(PainterRecord& painter, ControlObject& object, Rect const& place)
{
    // The rectangle is relative to the parent as well; it is limited before the origin is added,
    // not after.
    if (IsPlacedOn(painter, object))
        PlaceObjects(
            painter, { { &object, Held(place).Offset(OriginOf(painter, *object.parent)) } }, Placing::size);
}

void PF_FormGSObjSetColor(PainterRecord& painter, ControlObject& object, Colour text, Colour back)
{
    // Both colours are set within one Change, so one undo takes back the pair.
    Change(painter, object, [&] {
        SetColour(object, &ColourPair::text, text);
        SetColour(object, &ColourPair::back, back);
    });
}

void PF_FormGSSetColor(PainterRecord& painter, ControlObject& gridsheet, Colour colour)
{
    // The painter is asked about the object that the host named, but the colour goes to the
    // Gridsheet that is found in it.
    Change(painter, gridsheet,
        [&] { GridsheetOf(gridsheet).SetPropertyLong(Property::BackColor, static_cast<int>(colour)); });
}

void PF_FormGSObjSetAlignment(PainterRecord& painter, ControlObject& object, int alignment)
{
    Change(painter, object, [&] { object.SetPropertyLong(Property::Alignment, alignment); });
}

void PF_FormGSObjSetBorder(PainterRecord& painter, ControlObject& object, int border)
{
    // The number is checked before it becomes a Border; one outside the range changes nothing and
    // opens no step.
    if (border >= 0 && border <= static_cast<int>(Border::raised))
        Change(painter, object, [&] { SetBorder(object, static_cast<Border>(border)); });
}

void PF_FormGSObjSetText(PainterRecord& painter, ControlObject& object, char const* text)
{
    // A null text empties the property, as no string may be made from a null pointer.
    Change(painter, object, [&] { object.SetPropertyText(Property::Text, text ? text : ""); });
}

void PF_FormGSObjSetFont(PainterRecord& painter, ControlObject& object, LogFont const& font)
{
    Change(painter, object, [&] {
        SetFont(object, font);
        // The strike-out is written as a property of its own beside SetFont, in the same step.
        object.SetPropertyLong(Property::StrikeOut, font.strikeOut);
    });
}

void PF_FormGSObjSetFill(PainterRecord& painter, ControlObject& object, int pattern, Colour colour)
{
    Change(painter, object, [&] {
        object.SetPropertyLong(Property::FillPattern, pattern);
        object.SetPropertyLong(Property::FillColor, static_cast<int>(colour));
    });
}

void PF_FormGSObjSetLineStyle(PainterRecord& painter, ControlObject& object, int style, int width)
{
    Change(painter, object, [&] {
        // The width arrives in pixels and is kept in units. It is converted by the vertical
        // measure, whichever way the line runs.
        object.SetPropertyLong(Property::LineThickness, vmConvertUnits(width, UnitCode::PixelsToUnitsDown));
        object.SetPropertyLong(Property::LineStyle, style);
    });
}

// Answers noKind for an object that the painter does not have, the kind of one that is no picture,
// and 1 once the name is set. In the first two cases nothing changes. A null file empties the
// name.
int PF_FormGSObjSetPicture(PainterRecord& painter, ControlObject& object, char const* file)
{
    if (!HasObject(painter, object))
        return noKind;
    if (!IsPicture(object))
        return KindOf(object);
    Change(painter, object, [&] { object.SetPropertyText(Property::PictureName, file ? file : ""); });
    return 1;
}

// Checks as PF_FormGSObjSetPicture does, but answers 0 after the change.
int PF_FormGSObjSetInvert(PainterRecord& painter, ControlObject& object, bool invert)
{
    if (!HasObject(painter, object))
        return noKind;
    if (!IsPicture(object))
        return KindOf(object);
    Change(painter, object, [&] { object.SetPropertyLong(Property::Invert, invert); });
    return 0;
}

int PF_FormGSObjGetEdit(
    PainterRecord& painter, ControlObject const& object, bool& overridesEdit, bool& isRequired)
{
    // Both are cleared before the object is looked for, so the caller can read them even when the
    // answer is 0 for an object that is not there.
    overridesEdit = isRequired = false;
    if (!HasObject(painter, object))
        return 0;
    overridesEdit = object.GetPropertyLong(Property::CriteriaEdit);
    isRequired = object.GetPropertyLong(Property::CriteriaEqual);
    return object.GetPropertyLong(Property::EditStyle);
}

void PF_FormGSObjDelete(PainterRecord& painter, ControlObject& object) { DeleteForHost(painter, object); }

void PF_FormGSControlCreate(PainterRecord& painter, unsigned, LPARAM place)
{
    auto const* const command = FindCreateCommand(painter.tool.command);
    auto* const gridsheet = painter.mainObject ? GridsheetAt(painter, PointOf(place)) : nullptr;
    // PlaceField decides for itself whether the tool stays chosen, hence the return. A tool that
    // creates nothing, or a press beside every Gridsheet, drops the tool and beeps.
    if (command && gridsheet)
        return PlaceField(painter, *gridsheet, *command, PointOf(place));
    painter.SetTool(CreateTool::none);
    MessageBeep();
}

void PF_FormGSBringToTop(PainterRecord& painter, ControlObject& object)
{
    if (IsPlacedOn(painter, object))
        MoveTo(painter, { &object }, Layer::front);
}

void PF_FormGSSendToBack(PainterRecord& painter, ControlObject& object)
{
    if (IsPlacedOn(painter, object))
        MoveTo(painter, { &object }, Layer::back);
}

void PF_FormGSSetPointer(PainterRecord& painter, ControlObject& gridsheet, char const* pointer)
{
    Change(painter, gridsheet,
        [&] { GridsheetOf(gridsheet).SetPropertyText(Property::Pointer, pointer ? pointer : ""); });
}

// Either a Gridsheet is painted by itself, and its main container is renumbered, or a form is, and
// each of its controls that shows a free-form Gridsheet has the fields of its detail band
// renumbered. Change is entered once around the loop, so a form with several of them still takes
// one undo.
void PF_FormGSSetTabOrder(PainterRecord& painter)
{
    if (!painter.mainObject)
        return;
    Change(painter, *painter.mainObject, [&] {
        if (IsPaintedGridsheet(painter.mainObject))
            return RenumberTabOrder(MainContainer(painter));
        for (auto const& control : painter.mainObject->GetChildren())
            if (auto* const gridsheet = GridsheetIn(*control);
                gridsheet && RoleOf(*control) & GridsheetRole::freeForm)
                RenumberTabOrder(*FindBand(*gridsheet, "detail"));
    });
}

void PF_FormDDEPoke(PainterRecord& painter, char const* select)
{
    auto* const gridsheet = GridsheetMeant(painter);
    if (!select || !*select || !gridsheet)
        return;
    HeldObject const held(painter.painterWindow); // it may ask
    // Read before the calls below: they may ask, and the window can be gone when they return.
    // Without a parent control the role is none, which leads to the free layout.
    unsigned const role = gridsheet->parent ? RoleOf(*gridsheet->parent) : unsigned { GridsheetRole::none };
    if (gridsheet->GetPropertyText(Property::Select).empty())
        LayOutFields(
            painter, *gridsheet, select, role & GridsheetRole::grid ? FieldLayout::grid : FieldLayout::free);
    else if (ChangeSelect(painter, *gridsheet, select) && held.HasWindow()
        && role & (GridsheetRole::master | GridsheetRole::detail)) // it may have other columns to join by
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::FormRelationship);
}

void KVWS_SurfaceInvalidateGSObj(PainterRecord& painter, ControlObject& object)
{
    // Nothing of the object changes here, so no step to undo is opened.
    if (!HasObject(painter, object))
        return;
    painter.InvalidatePaintedObject(object);
}

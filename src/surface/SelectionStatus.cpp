/*
 * Writes what the status line says about the selection and the chosen tool. ResetStatusLine fills
 * pane 1 with a name and pane 2 with a place, or, in a menu painter, with what holds for the
 * current item. SetTool reports the tool apart from that, through chosenTool. LayoutStatusPanes
 * sizes the panes and then has them filled again.
 */
#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/SurfaceScrolling.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/Commands.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/values/Formats.h"
#include "platform/values/Units.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/PaintedSurface.h"
#include "surface/menus/PaintedMenuItems.h"

namespace {

std::string DescribeName(Selection const& selection)
{
    auto const& nonVisual = selection.NonVisual();
    // Controls and non-visual objects are counted together: one of each makes 2 and is described
    // as a group. With exactly one, an empty non-visual list means that it is a control.
    switch (selection.Count() + nonVisual.size()) {
    case 0:
        return LoadString(TextId::NothingSelected);
    case 1:
        return FormatText(LoadString(TextId::NameOfSelected),
            ShownName((nonVisual.empty() ? selection.First() : nonVisual.front())->GetName()));
    default:
        return LoadString(TextId::GroupSelected);
    }
}

// A place that somebody has typed need be no whole pixel.
int InUnits(ControlObject const& object, PropertyWord word, int pixels, UnitCode toUnits, UnitCode toPixels)
{
    // Several unit values can fall on one pixel. If 10 and 11 both give pixel 3, a stored 11 is
    // still shown as 11 while the object lies there; converting pixel 3 back might show another
    // number. Once the pixel differs, as in a drag, the converted value is shown.
    int const typed = object.GetPropertyLong(word);
    return vmConvertUnits(typed, toPixels) == pixels ? typed : vmConvertUnits(pixels, toUnits);
}

std::string DescribePlace(PainterRecord const& painter)
{
    auto const& selection = painter.selectionList;
    // Only controls count here, so several of them, or non-visual objects alone, leave the pane
    // empty.
    if (selection.Count() != 1)
        return {};
    auto const& object = *selection.First();
    auto const* const drag = painter.tracking.Current();
    // During a drag the place being shown counts, so the numbers follow the pointer before the
    // object has moved.
    Rect const place = (drag ? drag->Shown() : std::nullopt).value_or(PlaceOf(object));
    auto const across = [&](PropertyWord word, int pixels) {
        return InUnits(object, word, pixels, UnitCode::PixelsToUnitsAcross, UnitCode::UnitsToPixelsAcross);
    };
    auto const down = [&](PropertyWord word, int pixels) {
        return InUnits(object, word, pixels, UnitCode::PixelsToUnitsDown, UnitCode::UnitsToPixelsDown);
    };
    // The corners of the rectangle are the two ends of a line, so it is told by these and not by
    // its size.
    if (IsLine(object))
        return FormatText("%i,%i - %i,%i", across(Property::BeginX, place.left),
            down(Property::BeginY, place.top), across(Property::EndX, place.right),
            down(Property::EndY, place.bottom));
    return FormatText("%i,%i %ix%i", across(Property::X, place.left), down(Property::Y, place.top),
        across(Property::Width, place.Width()), down(Property::Height, place.Height()));
}

}

void PaintedSurface::SetTool(int command)
{
    // Choosing the same tool again changes nothing, not even the document that belongs to it.
    if (std::exchange(tool.command, command) == command)
        return;
    tool.document = nullptr;
    toolCursor = LoadCursor(IDC_CROSS);
    if (tool.IsArmed())
        ::ShowLayout(*this);
    // An empty text takes away the hint of the former tool when none is armed now.
    chosenTool.Tell(
        tool.IsArmed() ? FormatText(LoadString(TextId::ArmedTool), Commands::HintOf(command)) : "",
        frameWindow);
}

void KVWS_UtilStatusReset(PainterRecord& painter) { painter.ResetStatusLine(); }

// Menu items have no place that could be told. What is inherited stays where it is.
static void ShowMenuItem(PainterRecord const& painter)
{
    auto const& item = *CurrentMenuItem(painter);
    bool const isInherited = item.IsInherited();
    auto const tell = [&](int pane, std::string const& text) {
        sysSetStatusText(painter.environment, painter.frameWindow, pane, text);
    };
    auto const name = item.IsMainObject() ? GetTitle(painter) : item.GetName();
    tell(1, isInherited ? name + " - " + LoadString(TextId::ItemIsInherited) : name);
    // An item of its own gets no remark. An inherited one always gets one, and CanInsertBefore
    // decides which.
    tell(2,
        !isInherited                ? ""
            : CanInsertBefore(item) ? LoadString(TextId::ItemCannotMove)
                                    : LoadString(TextId::ItemCannotInsert));
}

void PaintedSurface::ResetStatusLine()
{
    // The selection can hold the status back; nothing is written then.
    if (selectionList.PutOffStatus())
        return;
    if (mainObject && DescendsFrom(kind.type, SystemType::Menu))
        return ShowMenuItem(*this);
    bool const hasObjects = kind.views.Has(ViewCode::properties); // else nothing is ever selected
    sysSetStatusText(environment, frameWindow, 1, hasObjects ? DescribeName(selectionList) : "");
    sysSetStatusText(environment, frameWindow, 2, DescribePlace(*this));
}

void PaintedSurface::LayoutStatusPanes(int lineWidth)
{
    constexpr int panes = 3, edges = 6;
    // Each pane gets an eighth of the line after the edges: 806 gives (806 - 6) / 8 = 100, so
    // three panes of 100. A line of 10 gives 0, and then there are no panes at all.
    int const width = (lineWidth - edges) / 8;
    sysSetStatusPanes(environment, frameWindow, std::vector<int>(width > 0 ? panes : 0, width));
    ResetStatusLine();
}

/*
 * Writes the name and the place of the selection to two panes of the frame's status line.
 * LayoutStatusPanes sets the pane widths first and then calls ResetStatusLine, which fills them
 * from the selection.
 */
#include "platform/development/Environment.h"
#include "platform/runtime/Formats.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/runtime/Units.h"
#include "platform/system/PainterWindows.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Resources.h"
#include "surface/PainterRecord.h"

namespace {

std::string DescribeName(Selection const& selection)
{
    switch (selection.Count()) {
    case 0:
        return LoadString(50401);
    case 1:
        return formatText(LoadString(50400), selection.First()->GetName());
    default:
        return LoadString(50398);
    }
}

std::string DescribePlace(Selection const& selection)
{
    if (selection.Count() != 1)
        return {};
    auto const& block = selection.First()->GetAttributes(); // of a line: its two ends
    auto const across = [](int pixels) { return vmConvertUnits(pixels, UnitCode::PixelsToUnitsAcross); };
    auto const down = [](int pixels) { return vmConvertUnits(pixels, UnitCode::PixelsToUnitsDown); };
    // Only the format depends on the kind: the third and fourth numbers of a line are its other
    // end, so a dash joins them instead of an x.
    return formatText(block.typeCode == SystemType::Line ? "%i,%i - %i,%i" : "%i,%i %ix%i", across(block.x),
        down(block.y), across(block.width), down(block.height));
}

}

void PainterRecord::ResetStatusLine()
{
    if (statusSuppressed)
        return;
    sysSetStatusText(environment, frameWindow, 1, DescribeName(selectionList));
    sysSetStatusText(environment, frameWindow, 2, DescribePlace(selectionList));
}

void PainterRecord::LayoutStatusPanes(int lineWidth)
{
    constexpr int panes = 3, edges = 6;
    // 806 pixels give (806 - 6) / 8 = 100 for each pane. Below 14 the width is 0 and the vector is
    // empty.
    int const width = (lineWidth - edges) / 8;
    sysSetStatusPanes(environment, frameWindow, std::vector<int>(width > 0 ? panes : 0, width));
    ResetStatusLine();
}

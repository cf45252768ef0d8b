/*
 * Applies a text of changes to a running Gridsheet, and turns a described length into pixels.
 */
#include "form/GridsheetServices.h"

#include "platform/gridsheet/Grid.h"
#include "platform/runtime/Formats.h"
#include "platform/windows/Dialogs.h"
#include "platform/windows/Input.h"

void FormModify(Window gridsheet, std::string_view text)
{
    auto const refusal = gsModify(gridsheet, text);
    if (!refusal)
        return;
    // Two boxes, one after the other: first the reason, then the text that was refused.
    MessageBox(GetActiveWindow(), *refusal, "gsModify Error", MB_OK);
    MessageBox(GetActiveWindow(), text, "gsModify Syntax", MB_OK);
}

int AttributeToPixels(std::string_view described, UnitCode units)
{
    return vmConvertUnits(static_cast<int>(ParseInteger(described).value), units);
}

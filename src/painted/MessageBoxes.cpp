/*
 * Passes a text that is already filled in to the system's message box, with the painter's frame
 * window and kind name.
 */
#include "painted/MessageBoxes.h"

#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/system/UserMessages.h"

int ShowFilledMessageBox(PainterRecord const& painter, Style style, TextId textId, std::string const& text)
{
    return sysShowMessageBox(
        painter.environment, painter.frameWindow, GetKindName(painter), style, textId, text);
}

#pragma once

#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/Dialogs.h"

class PainterRecord;

// What a painter tells or asks, under the name of its kind. Gives the button's id.
int ShowFilledMessageBox(PainterRecord const&, Style, TextId, std::string const& text);

template<class... Arguments>
int ShowMessageBox(PainterRecord const& painter, Style style, TextId textId, Arguments const&... arguments)
{
    return ShowFilledMessageBox(painter, style, textId, FormatText(LoadString(textId), arguments...));
}

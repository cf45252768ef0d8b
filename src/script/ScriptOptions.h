#pragma once

#include "platform/dialogs/PropertyPage.h"

class PainterRecord;

// Pages of the options sheet, from 0: how scripts are typed, their colours, the messages about them.
PropertyPage MakeScriptPage(int number, PainterRecord&);

namespace ScriptOptions {
constexpr int typing = 6160, colours = 6161, messages = 6162;
constexpr int font = 7501, size = 7502, tabWidth = 7503, indentation = 7504, capitals = 7505;
constexpr int firstColour = 7511, firstMessage = 7521;
}

#pragma once

#include "surface/PainterRecord.h"

std::string GetKindName(PainterRecord const&); // "Window"

// Without a name the object is untitled.
void KVWS_UtilSetCaption(PainterRecord const&, std::string_view name = {}, std::string_view ancestor = {});

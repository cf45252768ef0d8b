#pragma once

#include "platform/development/panes/LayoutManager.h"

class PainterRecord;

// The view for a code, whichever floor it comes from. Null: there is none, or it did not open.
Ref<View> CreateView(std::string_view code, ServiceRegistry&, ViewFrame&, Window parent);
bool HasView(std::string_view code);
bool OffersView(PainterRecord const&, std::string_view code); // and its kind of object has a use for it

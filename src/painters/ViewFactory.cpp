/*
 * Turns the code of a view into an open view through one table that pairs codes with the functions
 * that make views. Creating a view, asking whether it exists and asking whether a painter offers
 * it share one lookup, so a code without a row is refused in the same way by the three.
 */
#include "painters/ViewFactory.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/PropertyViews.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "script/ScriptView.h"
#include "script/structures/StructureView.h"
#include "views/BarMenuView.h"
#include "views/ControlListView.h"
#include "views/NonVisualListView.h"
#include "views/ScriptLists.h"
#include "views/StructureList.h"
#include "views/TreeMenuView.h"
#include "views/WindowLayoutView.h"

#include <algorithm>

namespace {

struct ViewMaker {
    std::string_view code;
    Ref<View> (*make)(ServiceRegistry&, ViewFrame&, Window parent);
};
// A new view needs a row here and a function with the signature of ViewMaker. The search takes the
// first match, so a code that stood twice would reach its first row only.
constexpr ViewMaker makers[] = {
    { ViewCode::properties, devCreatePLView },
    { ViewCode::controlList, CreateControlListView },
    { ViewCode::eventList, CreateEventListView },
    { ViewCode::functionList, CreateFunctionListView },
    { ViewCode::layout, CreateWindowLayoutView },
    { ViewCode::nonVisualObjects, CreateNonVisualListView },
    { ViewCode::script, CreateScriptViewWSS },
    { ViewCode::structureList, CreateStructureListView },
    { ViewCode::declarations, CreateScriptViewWSV },
    { ViewCode::structure, CreateStructureView },
    { ViewCode::menuBar, CreateBarMenuView },
    { ViewCode::menuTree, CreateTreeMenuView },
};

ViewMaker const* FindMaker(std::string_view code)
{
    auto const found = std::ranges::find(makers, code, &ViewMaker::code);
    return found == std::end(makers) ? nullptr : found;
}

}

Ref<View> CreateView(std::string_view code, ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    auto const* const maker = FindMaker(code);
    return maker ? maker->make(services, frame, parent) : nullptr;
}

bool HasView(std::string_view code) { return FindMaker(code); }

// The kind may list a code that has no row in the table; such a view is not offered either.
bool OffersView(PainterRecord const& painter, std::string_view code)
{
    return HasView(code) && painter.kind.views.Has(code);
}

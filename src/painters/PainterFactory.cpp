#include "KVUDO90.h"
#include "painters/ApplicationPainter.h"
#include "painters/FormPainter.h"
#include "painters/FunctionPainter.h"
#include "painters/GridsheetPainter.h"
#include "painters/MenuPainter.h"
#include "painters/PaintedKinds.h"
#include "painters/UserObjectPainter.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

struct Kind {
    int number;
    Ref<PainterFrameBase> (*make)(Environment&, PainterStart);
};

template<class Painter>
Ref<PainterFrameBase> Make(Environment& environment, PainterStart start)
{
    return std::make_shared<Painter>(environment, std::move(start));
}

// All that differs stands in the kind's row.
template<PaintedKind const& kind>
Ref<PainterFrameBase> MakePlain(Environment& environment, PainterStart start)
{
    return std::make_shared<LayoutPainterBase>(environment, kind, std::move(start));
}

constexpr Kind kinds[] = {
    { PainterKind::Application, Make<ApplicationPainter> },
    { PainterKind::Window, MakePlain<windowKind> },
    { PainterKind::Menu, Make<MenuPainter> },
    { PainterKind::UserObject, Make<UserObjectPainter> },
    { PainterKind::Form, Make<FormPainter> },
    { PainterKind::Gridsheet, Make<GridsheetPainter> },
    { PainterKind::Function, Make<FunctionPainter> },
    { PainterKind::FunctionOfObject, Make<FunctionPainter> },
    { PainterKind::Structure, MakePlain<structureKind> },
    { PainterKind::StructureOfObject, MakePlain<structureKind> },
};

bool HasLibrary(PainterOpenRequest const& request, Environment& environment)
{
    if (request.library.empty() || vmFileExists(request.library)) // without one, all libraries are meant
        return true;
    sysMessageBox(environment, {}, LoadString(TextId::NoLibraryCaption), MB_ICONHAND, TextId::NoLibrary,
        request.library);
    return false;
}

}

Window KVWS_Create(
    int, int number, int shellArgument, PainterOpenRequest const* request, Environment& environment)
{
    auto const kind = std::ranges::find(kinds, number, &Kind::number);
    if (kind == std::end(kinds) || (request && !HasLibrary(*request, environment)))
        return {};
    PainterStart start { number, shellArgument };
    if (request)
        start.wanted = *request;
    return PainterFrameBase::Open(kind->make(environment, std::move(start)));
}

#include "painters/UserObjectPainter.h"

#include "painted/PaintedKind.h"
#include "painters/ExternalStyle.h"
#include "painters/PaintedKinds.h"
#include "painters/StandardTypes.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"

namespace {

constexpr char formKey[] = "udotype";

constexpr UserObjectForm forms[] = {
    { "cv", true, false },
    { "sv", true, true },
    { "ev", true, false },
    { "cnv", false, false },
    { "snv", false, true },
};

bool IsVisual(Environment const& environment, std::optional<PainterOpenRequest> const& wanted)
{
    if (!wanted)
        return true;
    if (wanted->action == PainterOpenRequest::create)
        return FormOf(*wanted).isVisual;
    auto& runtime = environment.runtime;
    auto const object = vmLoadEntryClass(runtime, wanted->library, wanted->entry, SystemType::UserObject);
    return !DescendsFrom(vmGetSystemType(runtime, object), SystemType::NonVisualObject);
}

}

UserObjectForm const& FormOf(PainterOpenRequest const& request)
{
    auto const named = request.attached.find(formKey);
    auto const form = named == request.attached.end()
        ? std::end(forms)
        : std::ranges::find(forms, named->second, &UserObjectForm::name);
    return form == std::end(forms) ? forms[0] : *form;
}

UserObjectPainter::UserObjectPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, IsVisual(shell, start.wanted) ? userObjectKind : classKind, start)
    , form(start.wanted                  ? FormOf(*start.wanted).name
              : record.kind.HasSurface() ? "cv"
                                         : "cnv")
{
}

bool UserObjectPainter::ShowObject(PainterOpenRequest request)
{
    if (request.action != PainterOpenRequest::create)
        return LayoutPainterBase::ShowObject(std::move(request));
    request.attached[formKey] = form;
    if (auto const& wanted = FormOf(request); wanted.isStandard) {
        auto const type = AskForStandardType(record, wanted.isVisual);
        if (!type)
            return CloseEmpty();
        request.type = *type;
    }
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    if (form == "ev")
        EditExternalStyle(record);
    if (record.mainObject->GetTypeCode() == SystemType::OleControl)
        PostMessage(window, WM_COMMAND, CommandId::OleInsert); // it asks for its document, as a placed one
    return true;
}

void UserObjectPainter::OnCommand(Command const& command)
{
    if (command.id != CommandId::UserObjectAttributes)
        return LayoutPainterBase::OnCommand(command);
    PostMessage(window, WM_COMMAND,
        record.kind.HasSurface() ? CommandId::ScriptEdit : CommandId::DeclareInstanceVariables);
}

bool MakeExternal(PainterRecord& painter, PainterOpenRequest const& request)
{
    if (request.action != PainterOpenRequest::create || FormOf(request).name != "ev")
        return true;
    auto& object = *painter.mainObject;
    object.SetPropertyLong(Property::ObjectType, 1);
    object.SetPropertyText(Property::Text, "");
    object.SetPropertyLong(
        Property::Width, vmConvertUnits(3 * GetSystemMetrics(SM_CXSIZE), UnitCode::PixelsToUnitsAcross));
    object.SetPropertyLong(
        Property::Height, vmConvertUnits(2 * GetSystemMetrics(SM_CYSIZE), UnitCode::PixelsToUnitsDown));
    return true;
}

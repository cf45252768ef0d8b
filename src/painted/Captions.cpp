#include "painted/Captions.h"

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Formats.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"

std::string GetKindName(PainterRecord const& painter)
{
    constexpr std::string_view placeOfName = "%s - ";
    return LoadString(painter.kind.texts.caption).substr(placeOfName.size());
}

std::string GetObjectName(PainterRecord const& painter)
{
    return painter.isUntitled ? std::string() : vmGetEntryName(painter.environment.runtime, painter.entry);
}

std::string GetTitle(PainterRecord const& painter)
{
    auto const name = GetObjectName(painter);
    return name.empty() ? LoadString(TextId::UntitledObject) : name;
}

// Some texts have room for the name alone.
std::string DescribeIsOpen(PaintedKind const& kind, std::string_view name)
{
    auto const text = LoadString(kind.texts.isOpenElsewhere);
    return text.find("%s") == text.rfind("%s") ? formatText(text, name)
                                               : formatText(text, LoadString(kind.texts.name), name);
}

static std::string GetAncestorName(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    return painter.mainObject
        ? vmGetClassName(runtime, vmUserAncestor(runtime, painter.mainObject->GetClassRef()))
        : std::string();
}

void KVWS_UtilSetCaption(PainterRecord const& painter)
{
    auto const describe = painter.kind.steps.describe;
    auto title = describe ? describe(painter) : GetTitle(painter);
    if (painter.modified)
        title += " *";
    if (auto const ancestor = GetAncestorName(painter); !ancestor.empty() && !painter.kind.isForm)
        title = formatText(LoadString(TextId::InheritedFrom), title, ancestor);
    auto const& texts = painter.kind.texts;
    bool const tellsLibrary = texts.storedCaption != TextId {} && !painter.isUntitled;
    auto const caption = formatText(LoadString(tellsLibrary ? texts.storedCaption : texts.caption), title,
        vmGetClassLibrary(painter.environment.runtime, painter.entry));
    if (caption == GetWindowText(painter.frameWindow))
        return;
    SetWindowText(painter.frameWindow, caption);
    PostMessage(painter.environment.mdiClient, WM_MDIREFRESHMENU, {}, {});
}

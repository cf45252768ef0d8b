/*
 * Composes the texts by which a painter names its kind, its object and the window it is in.
 * Nothing is kept here: each text is built anew from the painter and the resources, so
 * KVWS_UtilSetCaption has to be called again after the name, the library or the unsaved state has
 * changed. It wraps the title step by step, from the name outwards to the text of the kind.
 */
#include "painted/Captions.h"

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/development/CaptionText.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/values/Formats.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"

std::string GetKindName(PainterRecord const& painter)
{
    // The caption of each kind has to begin with exactly this text, because its length is cut off
    // unseen: "%s - Window" gives "Window".
    constexpr std::string_view placeOfName = "%s - ";
    return LoadString(painter.kind.texts.caption).substr(placeOfName.size());
}

std::string GetObjectName(PainterRecord const& painter)
{
    return painter.isUntitled ? std::string() : vmGetEntryName(painter.environment.runtime, painter.entry);
}

std::string GetObjectLibrary(PainterRecord const& painter)
{
    return painter.isUntitled ? std::string() : vmGetClassLibrary(painter.environment.runtime, painter.entry);
}

std::string GetTitle(PainterRecord const& painter)
{
    auto const name = GetObjectName(painter);
    return name.empty() ? ShownName(name) : name;
}

// Some texts have room for the name alone.
std::string DescribeIsOpen(PaintedKind const& kind, std::string_view name)
{
    // The first and last "%s" are the same when there is just one, and then the name fills it.
    // With two, the name of the kind goes first.
    auto const text = LoadString(kind.texts.isOpenElsewhere);
    return text.find("%s") == text.rfind("%s") ? FormatText(text, name)
                                               : FormatText(text, LoadString(kind.texts.name), name);
}

std::string DescribeRival(PainterRecord const& painter, std::string_view wanted, EntryId rival)
{
    // Without a rival the wanted name stands in for it, so the comparison below succeeds and
    // nothing is added to the message.
    auto const name = rival ? vmGetEntryTitle(painter.environment.runtime, rival) : std::string(wanted);
    return SameName(name, wanted) ? "" : "\n\n" + FormatText(LoadString(TextId::IsOpenThere), name);
}

static std::string GetAncestorName(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    // An empty result leaves the ancestor out of the caption. That is so for forms and while
    // nothing is painted.
    if (!painter.mainObject || painter.kind.isForm)
        return {};
    auto const object = painter.mainObject->GetClassRef();
    return vmGetClassName(runtime,
        painter.kind.namesSystemAncestor ? vmGetAncestorClass(runtime, object)
                                         : vmUserAncestor(runtime, object));
}

void KVWS_UtilSetCaption(PainterRecord const& painter)
{
    // A kind may describe its object in its own way; the others show the plain title.
    auto const describe = painter.kind.steps.describe;
    auto title = describe ? describe(painter) : GetTitle(painter);
    if (painter.HasUnsaved())
        title += " *";
    auto const* const host = painter.environment.services.GetService<CaptionText>();
    // Empty places get no parentheses, so an untitled object shows no library. An unsaved w_main
    // in the library app becomes "w_main * (app)", and the caption "%s - Window" makes that
    // "w_main * (app) - Window".
    for (auto const& place : { host ? host->GetText() : std::string(), GetObjectLibrary(painter) })
        if (!place.empty())
            title += " (" + place + ")";
    if (auto const ancestor = GetAncestorName(painter); !ancestor.empty())
        title = FormatText(LoadString(TextId::InheritedFrom), title, ancestor);
    auto const caption = FormatText(LoadString(painter.kind.texts.caption), title);
    // Leaves early when nothing has changed, which spares the window a new text and the menu a
    // refresh.
    if (caption == GetWindowText(painter.frameWindow))
        return;
    SetWindowText(painter.frameWindow, caption);
    // The window menu of the MDI frame lists the captions of its children, so it has to be
    // refreshed after the new text is set.
    PostMessage(painter.environment.mdiClient, WM_MDIREFRESHMENU, {}, {});
}

/*
 * Builds the caption of a painter's window from its kind, the object's name, a mark for changes
 * and the ancestor, and takes the name of the kind from the same format strings.
 */
#include "surface/Captions.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Formats.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"

namespace {

int CaptionFormat(KindCode kind)
{
    switch (kind) {
    case KindCode::userObject:
        return 50891;
    case KindCode::form:
        return 50337;
    case KindCode::application:
        return 51326;
    default:
        return 50901;
    }
}

}

std::string GetKindName(PainterRecord const& painter)
{
    constexpr std::string_view placeOfName = "%s - ";
    // Each format has to begin with these five characters: "%s - Window" gives "Window".
    return LoadString(CaptionFormat(painter.kindCode)).substr(placeOfName.size());
}

void KVWS_UtilSetCaption(PainterRecord const& painter, std::string_view name, std::string_view ancestor)
{
    auto title = name.empty() ? LoadString(50899) : std::string(name);
    // Added before the ancestor, so that the star stays next to the name.
    if (painter.modified)
        title += " *";
    if (!ancestor.empty() && painter.kindCode != KindCode::form)
        title = formatText(LoadString(50351), title, ancestor);
    auto const caption = formatText(LoadString(CaptionFormat(painter.kindCode)), title);
    // An unchanged caption spares the window and the menu a needless refresh.
    if (caption == GetWindowText(painter.frameWindow))
        return;
    SetWindowText(painter.frameWindow, caption);
    // The MDI client lists the window titles in its menu and has to read them again.
    PostMessage(painter.environment.mdiClient, WM_MDIREFRESHMENU, {}, {});
}

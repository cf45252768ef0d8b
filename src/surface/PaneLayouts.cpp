/*
 * Chooses, restores and stores the arrangement of a painter's panes. LayoutOf finds the setting
 * name and first layout for the painter's kind; the other two functions read and write the text
 * under that name, so that painters of one kind share it.
 */
#include "surface/PaneLayouts.h"

#include "platform/development/LayoutManager.h"
#include "platform/system/Settings.h"

namespace {

constexpr char section[] = "Layout\\Default";

constexpr char withSurface[] = "KVTV{0 KVTB{1 WSL{0 }WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }"
                               "WSV{0 40%40%20 33 33 0 2 1}0 }70 KVTB{1 KVPL{0 0}WSCL{0 }WSNC{0 }0 }30 }";
// The same as withSurface but for the panes WSL and WSCL, which it lacks.
constexpr char scriptsOnly[] = "KVTV{0 KVTB{1 WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }"
                               "WSV{0 40%40%20 33 33 0 2 1}0 }70 KVTB{1 KVPL{0 0}WSNC{0 }0 }30 }";

constexpr KeptLayout nonVisualUserObject { "UserObjectNV", scriptsOnly };
constexpr KeptLayout layouts[] = { // by kind code
    { "UserObject", withSurface }, { "Window", withSurface },
    { "Form", "KVTV{0 KVTR{0 WSL{0 }100 }70 KVPL{0 0}30 }" }, { "Application", scriptsOnly },
    { "Menu",
        "KVTV{0 KVTR{0 KVTV{0 WSTM{1 }30 WSBM{0 }70 }70 KVTB{1 WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }0 }"
        "30 }70 KVPL{1 0}30 }" }
};

}

KeptLayout const& LayoutOf(PainterRecord const& painter)
{
    // Asked before the table, because both sorts of user object have the same kind code.
    if (painter.kindCode == KindCode::userObject && !painter.userObjectVisual)
        return nonVisualUserObject;
    // The index is the distance from userObject, so the rows must follow the order of the
    // enumeration, without gaps. A new kind needs its row at the matching place.
    return layouts[static_cast<int>(painter.kindCode) - static_cast<int>(KindCode::userObject)];
}

void ApplyStoredLayout(Environment& environment, LayoutManager& panes, KeptLayout const& layout)
{
    panes.SetDefaultLayout(layout.atFirst);
    // The first layout also stands in when no text is stored yet.
    panes.ApplyLayout(sysGetSettingString(environment, section, layout.name, layout.atFirst));
}

void StoreLayout(Environment& environment, LayoutManager const& panes, KeptLayout const& layout)
{
    // An empty text would overwrite the layout stored earlier, so it is dropped.
    if (auto const text = panes.CurrentLayout(); !text.empty())
        sysSetSetting(environment, section, layout.name, text);
}

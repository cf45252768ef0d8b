/*
 * Gives a window its small title icon by name, and keeps the icons it made until its own end,
 * since a window goes on using its icon after WM_SETICON.
 */
#include "platform/running/TitleIcons.h"

#include "platform/CodePage.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/system/Application.h"
#include "platform/windows/CaptionParts.h"
#include "platform/windows/Windows.h"

#include <algorithm>

TitleIcons::~TitleIcons() { std::ranges::for_each(icons, DestroyIcon); }

void TitleIcons::Show(Window titled, std::string const& own)
{
    std::string const applicationIcon = "AppIcon!";
    auto const& name = SameName(own, applicationIcon) ? CurrentApplication(environment).icon : own;
    // The second name is the fallback when the first has no picture.
    for (auto const& wanted : { name, applicationIcon })
        if (auto const pixels = PixelsOf(vmFindPicture(environment.runtime, wanted))) {
            icons.push_back(CreateIcon(*pixels));
            SendMessage(titled, WM_SETICON, 0, icons.back());
            return;
        }
}

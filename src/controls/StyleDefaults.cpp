#include "controls/StyleDefaults.h"

#include "platform/system/ApplicationRecord.h"

StyleDefaults::StyleDefaults()
    : StyleDefaults(ApplicationRecord(), true)
{
}

StyleDefaults::StyleDefaults(ApplicationRecord const& application, bool default3D)
    : font(application.fonts[ApplicationRecord::text])
{
    ResetColours(application, default3D);
}

void StyleDefaults::ResetColours(ApplicationRecord const& application, bool default3D)
{
    ColourPair const common { application.backColor, application.textColor };
    ColourPair const raised { ButtonFaceColour, WindowTextColour };
    SetColours(
        ColourGroup::entries, default3D ? ColourPair { WindowBackgroundColour, WindowTextColour } : common);
    SetColours(ColourGroup::shapes, common);
    SetColours(ColourGroup::links, { 0, HyperlinkColour });
    SetColours(ColourGroup::labels, default3D ? raised : common);
    SetColours(ColourGroup::windows, default3D ? raised : common);
}

void StyleDefaults::SetColours(ColourGroup group, ColourPair chosen)
{
    auto const pairOf = [&](ColourGroup which) -> ColourPair& { return colours[static_cast<int>(which)]; };
    pairOf(group) = chosen;
    if (group == ColourGroup::labels || group == ColourGroup::links)
        pairOf(ColourGroup::labels).back = pairOf(ColourGroup::links).back = chosen.back;
}

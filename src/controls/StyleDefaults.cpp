#include "controls/StyleDefaults.h"

StyleDefaults::StyleDefaults(ApplicationStyle const& application, bool default3D)
    : font(application.font)
{
    ResetColours(application.colours, default3D);
}

void StyleDefaults::ResetColours(ColourPair common, bool default3D)
{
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

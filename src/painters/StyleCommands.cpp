#include "painters/CommandGroups.h"

#include "platform/development/CommandIds.h"
#include "surface/StyleChoices.h"

static constexpr CommandGroup::Handler handlers[] = {
    { CommandId::StyleText, [](PainterRecord& painter, int) { TakeStyleText(painter); } },
    { CommandId::AlignTextLeft, ChooseAlignment },
    { CommandId::AlignTextCenter, ChooseAlignment },
    { CommandId::AlignTextRight, ChooseAlignment },
    { CommandId::AutosizeHeight, ToggleAutoHeight },
    { CommandId::BorderNone, ChooseBorder },
    { CommandId::BorderUnderline, ChooseBorder },
    { CommandId::BorderBox, ChooseBorder },
    { CommandId::BorderShadowBox, ChooseBorder },
    { CommandId::BorderRaised, ChooseBorder },
    { CommandId::BorderLowered, ChooseBorder },
    { CommandId::BorderResize, ChooseBorder },
};

constexpr CommandGroup styleCommands { handlers }; // the style bar tells their states

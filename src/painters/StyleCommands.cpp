#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/system/OwnColourDialog.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/Windows.h"
#include "surface/StyleChoices.h"

static void MixColours(PainterRecord& painter, int)
{
    if (!OwnColours::Ask(painter.environment, painter.frameWindow))
        return;
    sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
    PostMessage(
        painter.painterWindow, WM_COMMAND, CommandId::AfterSelection); // the property list offers them
}

static constexpr CommandGroup::Handler handlers[] = {
    { CommandId::CustomColors, MixColours },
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

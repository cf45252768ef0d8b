#include "options/PainterOptions.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "script/completion/CompletionSettings.h"

namespace {

namespace Item {
enum {
    globalVariables = 7550,
    sharedVariables = 7549,
    localVariables = 7538,
    instanceVariables = 7539,
    properties = 7548,
    arguments = 7547,
    methods = 7542,
    afterPointOnly = 7544,
    memberProperties = 7551,
    memberVariables = 7540,
    memberMethods = 7545,
    argumentsAlone = 7552,
    localsAlone = 7541,
    instanceVariablesAlone = 7553,
    propertiesAlone = 7554,
    methodsAlone = 7555,
    statements = 7543,
    popup = 7546,
    delay = 51595
};
}

constexpr DialogItemResource completionPageItems[] = {
    { "Button", "Partial Name Resolution Include", -1, 6, 4, 114, 100, BS_GROUPBOX },
    { "Button", "&Global Variables", Item::globalVariables, 11, 16, 88, 10, DialogStyle::checkBox },
    { "Button", "&Shared Variables", Item::sharedVariables, 11, 28, 88, 10, DialogStyle::checkBox },
    { "Button", "&Local Variables", Item::localVariables, 11, 40, 88, 10, DialogStyle::checkBox },
    { "Button", "&Instance Variables", Item::instanceVariables, 11, 52, 88, 10, DialogStyle::checkBox },
    { "Button", "&Properties", Item::properties, 11, 64, 88, 10, DialogStyle::checkBox },
    { "Button", "A&rguments", Item::arguments, 11, 76, 88, 10, DialogStyle::checkBox },
    { "Button", "&Methods", Item::methods, 11, 88, 88, 10, DialogStyle::checkBox },
    { "Button", "After a Dot Include", -1, 124, 4, 94, 52, BS_GROUPBOX },
    { "Button", "Properties", Item::memberProperties, 129, 16, 86, 10, DialogStyle::checkBox },
    { "Button", "Instance Variables", Item::memberVariables, 129, 28, 86, 10, DialogStyle::checkBox },
    { "Button", "Methods", Item::memberMethods, 129, 40, 86, 10, DialogStyle::checkBox },
    { "Button", "When No Context Include", -1, 124, 60, 94, 76, BS_GROUPBOX },
    { "Button", "Arguments", Item::argumentsAlone, 129, 72, 86, 10, DialogStyle::checkBox },
    { "Button", "Local Variables", Item::localsAlone, 129, 84, 86, 10, DialogStyle::checkBox },
    { "Button", "Instance Variables", Item::instanceVariablesAlone, 129, 96, 86, 10, DialogStyle::checkBox },
    { "Button", "Properties", Item::propertiesAlone, 129, 108, 86, 10, DialogStyle::checkBox },
    { "Button", "Methods", Item::methodsAlone, 129, 120, 86, 10, DialogStyle::checkBox },
    { "Button", "Activate &Only After a Dot", Item::afterPointOnly, 11, 110, 94, 10, DialogStyle::checkBox },
    { "Button", "S&tatement Templates", Item::statements, 11, 122, 94, 10, DialogStyle::checkBox },
    { "Button", "A&utomatic Popup", Item::popup, 11, 134, 94, 10, DialogStyle::checkBox },
    { "Static", "&Delay (Milliseconds):", -1, 11, 152, 72, 8, SS_LEFT },
    { "Edit", "", Item::delay, 84, 150, 30, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
};

}

DialogResource const completionPage { 6221, "RevoRarade", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    completionPageItems };

namespace {

using Settings = CompletionSettings;

struct Box {
    int id;
    unsigned Settings::*setting;
    unsigned bits;
};
constexpr Box boxes[] = {
    { Item::globalVariables, &Settings::partial, Settings::globalVariables },
    { Item::sharedVariables, &Settings::partial, Settings::sharedVariables },
    { Item::localVariables, &Settings::partial, Settings::localVariables },
    { Item::instanceVariables, &Settings::partial, Settings::instanceVariables },
    { Item::properties, &Settings::partial, Settings::properties },
    { Item::arguments, &Settings::partial, Settings::arguments },
    { Item::methods, &Settings::partial, Settings::methods },
    { Item::afterPointOnly, &Settings::partial, Settings::afterPointOnly },
    { Item::memberProperties, &Settings::type, Settings::memberProperties },
    { Item::memberVariables, &Settings::type, Settings::memberVariables },
    { Item::memberMethods, &Settings::type, Settings::memberMethods },
    { Item::argumentsAlone, &Settings::type, Settings::argumentsAlone },
    { Item::localsAlone, &Settings::type, Settings::localsAlone },
    { Item::instanceVariablesAlone, &Settings::type, Settings::instanceVariablesAlone },
    { Item::propertiesAlone, &Settings::type, Settings::propertiesAlone },
    { Item::methodsAlone, &Settings::type, Settings::methodsAlone },
};

void Fill(Window page, PainterRecord& painter)
{
    Settings settings;
    settings.Read(painter.environment);
    for (auto const& box : boxes)
        CheckDlgButton(page, box.id, (settings.*box.setting & box.bits) != 0);
    CheckDlgButton(page, Item::statements, settings.offersStatements);
    CheckDlgButton(page, Item::popup, settings.opensByItself);
    SetDlgItemInt(page, Item::delay, settings.delay);
}

bool HasGoodDelay(Window page, PainterRecord& painter)
{
    constexpr int least = 1, most = 1500;
    return HasNumberBetween(page, painter, Item::delay, least, most, TextId::RevoRaradeDelayRange);
}

void Apply(Window page, PainterRecord& painter)
{
    Settings settings;
    for (auto const& box : boxes)
        settings.*box.setting |= IsDlgButtonChecked(page, box.id) ? box.bits : 0;
    settings.offersStatements = IsDlgButtonChecked(page, Item::statements);
    settings.opensByItself = IsDlgButtonChecked(page, Item::popup);
    settings.delay = *GetDlgItemInt(page, Item::delay);
    settings.Write(painter.environment);
    sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
}

}

std::intptr_t CompletionPageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::CompletionOptions, Fill, Apply, HasGoodDelay }.Receive(
        page, message, wParam, lParam);
}

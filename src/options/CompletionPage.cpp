#include "options/PainterOptions.h"

#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"
#include "script/completion/CompletionSettings.h"

namespace {

using Settings = CompletionSettings;

enum { statementBox = 7543, popupBox = 7546, delayField = 51595 };

struct Box {
    int id;
    unsigned Settings::*setting;
    unsigned bits;
};
constexpr Box boxes[] = {
    { 7550, &Settings::partial, Settings::globalVariables },
    { 7549, &Settings::partial, Settings::sharedVariables },
    { 7538, &Settings::partial, Settings::localVariables },
    { 7539, &Settings::partial, Settings::instanceVariables },
    { 7548, &Settings::partial, Settings::properties },
    { 7547, &Settings::partial, Settings::arguments },
    { 7542, &Settings::partial, Settings::methods },
    { 7544, &Settings::partial, Settings::afterPointOnly },
    { 7551, &Settings::type, Settings::memberProperties },
    { 7540, &Settings::type, Settings::memberVariables },
    { 7545, &Settings::type, Settings::memberMethods },
    { 7552, &Settings::type, Settings::argumentsAlone },
    { 7541, &Settings::type, Settings::localsAlone },
    { 7553, &Settings::type, Settings::instanceVariablesAlone },
    { 7554, &Settings::type, Settings::propertiesAlone },
    { 7555, &Settings::type, Settings::methodsAlone },
};

void Fill(Window page, PainterRecord& painter)
{
    Settings settings;
    settings.Read(painter.environment);
    for (auto const& box : boxes)
        CheckDlgButton(page, box.id, (settings.*box.setting & box.bits) != 0);
    CheckDlgButton(page, statementBox, settings.offersStatements);
    CheckDlgButton(page, popupBox, settings.opensByItself);
    SetDlgItemInt(page, delayField, settings.delay);
}

bool HasGoodDelay(Window page, PainterRecord& painter)
{
    constexpr int least = 1, most = 1500;
    auto const delay = GetDlgItemInt(page, delayField).value_or(0);
    if (delay >= least && delay <= most)
        return true;
    sysMessageBox(painter.environment, page, LoadString(TextId::RevoRarade), MB_ICONHAND,
        TextId::RevoRaradeDelayRange, least, most);
    return false;
}

bool Apply(Window page, PainterRecord& painter)
{
    if (!HasGoodDelay(page, painter))
        return false;
    Settings settings;
    for (auto const& box : boxes)
        settings.*box.setting |= IsDlgButtonChecked(page, box.id) ? box.bits : 0;
    settings.offersStatements = IsDlgButtonChecked(page, statementBox);
    settings.opensByItself = IsDlgButtonChecked(page, popupBox);
    settings.delay = *GetDlgItemInt(page, delayField);
    settings.Write(painter.environment);
    painter.TellViews(NotifyCode::CompletionOptionsChanged, nullptr);
    return true;
}

}

std::intptr_t CompletionPageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::CompletionOptions, Fill, Apply, HasGoodDelay }.Receive(
        page, message, wParam, lParam);
}

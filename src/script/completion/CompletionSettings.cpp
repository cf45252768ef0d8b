/*
 * Reads the completion options from the settings and writes them back, each under a key in one of
 * two sections. The kinds of names travel as two numbers made of bits. Reading takes them as they
 * are, while writing keeps the bits known here and adds those that other readers expect.
 */
#include "script/completion/CompletionSettings.h"

#include "platform/development/Environment.h"
#include "platform/system/Settings.h"

#include <string>

namespace {

// The first two choose every kind of name: 1887 is 0x75F, which is names with inPartial, and 26567
// is 0x67C7, which is members and alone with inType.
constexpr int usualPartial = 1887, usualType = 26567, usualDelay = 1000;

constexpr unsigned names = CompletionSettings::globalVariables | CompletionSettings::sharedVariables
    | CompletionSettings::localVariables | CompletionSettings::instanceVariables
    | CompletionSettings::properties | CompletionSettings::arguments | CompletionSettings::methods;
constexpr unsigned members = CompletionSettings::memberProperties | CompletionSettings::memberVariables
    | CompletionSettings::memberMethods;
constexpr unsigned alone = CompletionSettings::localsAlone | CompletionSettings::argumentsAlone
    | CompletionSettings::propertiesAlone | CompletionSettings::instanceVariablesAlone
    | CompletionSettings::methodsAlone;

// Other readers of the settings ask for these: some are always there, one when something is chosen.
constexpr unsigned inPartial = 0x400, inType = 0x6000, anyChosen = 0x8000;

}

void CompletionSettings::Read(Environment& environment)
{
    partial = static_cast<unsigned>(sysGetSettingInt(environment, "Window", "RevoRarade", usualPartial));
    type = static_cast<unsigned>(sysGetSettingInt(environment, "Window", "RevoRaradeType", usualType));
    opensByItself = sysGetSettingInt(environment, "kv", "AutoPopup", 0) != 0;
    offersStatements = sysGetSettingInt(environment, "kv", "StatementTemplates", 0) != 0;
    delay = sysGetSettingInt(environment, "kv", "RevoRaradeDelay", usualDelay);
}

void CompletionSettings::Write(Environment& environment) const
{
    // The usual 1887 is written as 34655, since names are among its bits and 0x8000 joins them.
    // With no name chosen, afterPointOnly alone gives 0x2400.
    auto const allPartial
        = (partial & (names | afterPointOnly)) | inPartial | (partial & names ? anyChosen : 0);
    // Only members count as chosen here: localsAlone by itself gives 0x6040.
    auto const allTypes = (type & (members | alone)) | inType | (type & members ? anyChosen : 0);
    auto const write = [&](char const* section, char const* key, auto value) {
        sysSetSetting(environment, section, key, std::to_string(value));
    };
    write("Window", "RevoRarade", allPartial);
    write("Window", "RevoRaradeType", allTypes);
    write("kv", "AutoPopup", int { opensByItself });
    write("kv", "StatementTemplates", int { offersStatements });
    // The usual delay gets no entry of its own as long as none is stored.
    if (delay != sysGetSettingInt(environment, "kv", "RevoRaradeDelay", usualDelay))
        write("kv", "RevoRaradeDelay", delay);
}

#include "script/completion/CompletionSettings.h"

#include "platform/development/Environment.h"
#include "platform/system/Settings.h"

#include <string>

namespace {

constexpr int usualPartial = 1887, usualType = 26567, usualDelay = 1000;

// Other readers of the settings ask for these: something of the group is chosen.
constexpr unsigned anyChosen = 0x8000, anyAlone = 0x4000;

constexpr unsigned When(bool condition, unsigned bits) { return condition ? bits : 0; }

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
    constexpr unsigned names = 0x35F, members = 0x7, alone = 0x7C0;
    auto const allPartial = (partial & (names | afterPointOnly)) | 0x400 | When(partial & names, anyChosen);
    auto const allTypes = (type & (members | alone)) | 0x6000 | When(type & members, anyChosen)
        | When(type & alone, anyAlone);
    auto const write = [&](char const* section, char const* key, auto value) {
        sysSetSetting(environment, section, key, std::to_string(value));
    };
    write("Window", "RevoRarade", allPartial);
    write("Window", "RevoRaradeType", allTypes);
    write("kv", "AutoPopup", int { opensByItself });
    write("kv", "StatementTemplates", int { offersStatements });
    if (delay != sysGetSettingInt(environment, "kv", "RevoRaradeDelay", usualDelay))
        write("kv", "RevoRaradeDelay", delay);
}

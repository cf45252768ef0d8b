/*
 * Reads what the developer chose for the script views into an EditorLook, with usual values where
 * nothing is stored, and passes two wishes about messages on to the compiler.
 */
#include "script/ScriptSettings.h"

#include "platform/development/Environment.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/FontFamilies.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/MessageList.h"
#include "platform/values/Units.h"

#include <algorithm>

static EditorLook ReadLook(Environment& environment)
{
    auto const read
        = [&](char const* key, int otherwise) { return sysGetSettingInt(environment, "kv", key, otherwise); };
    EditorLook look;
    auto const face = sysGetSettingString(environment, "kv", "ScriptFont", {});
    auto const fonts = ListFonts();
    // A face that is not installed leaves the font as EditorLook has it. The height comes after
    // this, since the assignment replaces the whole font.
    if (auto const chosen = std::ranges::find(fonts, face, &LogFont::face); chosen != fonts.end())
        look.font = *chosen;
    // Numbers out of range are pulled to the nearest limit: a stored size of 200 becomes 72
    // points, a tab width of 0 becomes 1.
    look.font.height = vmPointsToPixels(std::clamp(read("ScriptFontSize", usualScriptSize), 6, 72));
    look.tabWidth = std::clamp(read("ScriptTabWidth", usualTabWidth), 1, widestTab);
    look.keepsIndentation = read("ScriptIndentation", 1) != 0;
    // The look's own colour serves as the default. The mask keeps the three colour bytes and drops
    // the highest one.
    for (auto const& [key, colour] : colourSettings)
        look.colours.*colour
            = static_cast<Colour>(read(key, static_cast<int>(look.colours.*colour))) & RGB(255, 255, 255);
    return look;
}

void ScriptSettings::Read(Environment& environment)
{
    look = ReadLook(environment);
    environment.compiler.givesInformation = IsWanted(environment, MessageKind::information);
    environment.compiler.tellsObsolete = IsWanted(environment, MessageKind::obsolete);
}

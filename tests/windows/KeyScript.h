/*
 * Plays a script of typed text and keys on a bench, from front to back. Text up to the next brace
 * is typed, then the stroke in the braces is pressed with the shift, control or alt it names. Each
 * "{" needs its "}" with a key between them.
 */
#pragma once

#include "platform/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"

#include <algorithm>

// Types text, and keys in braces: "abc{home}{shift right}{control C}".
inline void Work(Bench& bench, std::string_view script)
{
    static constexpr std::pair<std::string_view, int> names[] = { { "left", VK_LEFT }, { "right", VK_RIGHT },
        { "up", VK_UP }, { "down", VK_DOWN }, { "home", VK_HOME }, { "end", VK_END }, { "pageup", VK_PRIOR },
        { "pagedown", VK_NEXT }, { "back", VK_BACK }, { "delete", VK_DELETE }, { "return", VK_RETURN },
        { "escape", VK_ESCAPE }, { "f2", VK_F2 }, { "f4", VK_F4 }, { "tab", VK_TAB } };
    while (!script.empty()) {
        // A plain find would also stop at a second byte of 0x7B, which code page 932 has.
        auto const brace = std::min(FindAtCharacter(script, "{"), script.size());
        bench.Type(script.substr(0, brace));
        script.remove_prefix(brace);
        if (script.empty())
            return;
        auto const end = script.find('}');
        auto stroke = script.substr(1, end - 1);
        script.remove_prefix(end + 1);
        unsigned held = Bench::none;
        // Each name is tried once in this order: "shift control left" works, "control shift left"
        // does not.
        for (auto const& [name, key] :
            { std::pair { "shift ", Bench::shift }, { "control ", Bench::control }, { "alt ", Bench::alt } })
            if (stroke.starts_with(name)) {
                held |= key;
                // The blank goes too, so "control  " leaves " ", the space bar.
                stroke.remove_prefix(std::string_view(name).size());
            }
        // For letters and digits the key code is the character itself, letters as capitals, hence
        // "{control C}".
        int virtualKey = stroke.front();
        for (auto const& [name, key] : names)
            if (name == stroke)
                virtualKey = key;
        bench.Key(virtualKey, held);
    }
}

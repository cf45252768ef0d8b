#include "platform/values/Colours.h"

#include "platform/CodePage.h"
#include "platform/drawing/Drawing.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace {

constexpr NamedColour namedColours[] = {
    { "Window Background", WindowBackgroundColour },
    { "Window Text", WindowTextColour },
    { "Button Face", ButtonFaceColour },
    { "MDI Background", MdiBackgroundColour },
    { "Hyperlink", HyperlinkColour },
    { "Black", RGB(0, 0, 0) },
    { "White", RGB(255, 255, 255) },
    { "Light Gray", RGB(192, 192, 192) },
    { "Dark Gray", RGB(128, 128, 128) },
    { "Red", RGB(255, 0, 0) },
    { "Dark Red", RGB(128, 0, 0) },
    { "Yellow", RGB(255, 255, 0) },
    { "Brown", RGB(128, 128, 0) },
    { "Green", RGB(0, 255, 0) },
    { "Dark Green", RGB(0, 128, 0) },
    { "Cyan", RGB(0, 255, 255) },
    { "Dark Cyan", RGB(0, 128, 128) },
    { "Blue", RGB(0, 0, 255) },
    { "Dark Blue", RGB(0, 0, 128) },
    { "Magenta", RGB(255, 0, 255) },
    { "Dark Magenta", RGB(128, 0, 128) },
};

// "255, 128, 0" or "255 128 0"
std::optional<Colour> ReadMixture(std::string_view text)
{
    std::array<int, 3> parts {};
    for (int& part : parts) {
        text.remove_prefix(std::min(text.find_first_not_of(", "), text.size()));
        auto const [end, error] = std::from_chars(text.data(), text.data() + text.size(), part);
        if (error != std::errc() || part < 0 || part > 255)
            return {};
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    }
    if (text.find_first_not_of(' ') != text.npos)
        return {};
    return RGB(parts[0], parts[1], parts[2]);
}

}

Colour vmColorToRGB(Colour colour)
{
    switch (colour) {
    case WindowTextColour:
        return GetSysColor(COLOR_WINDOWTEXT);
    case ButtonFaceColour:
        return GetSysColor(COLOR_BTNFACE);
    case HyperlinkColour:
        return RGB(0, 0, 255);
    case MdiBackgroundColour:
        return GetSysColor(COLOR_APPWORKSPACE);
    case WindowBackgroundColour:
        return GetSysColor(COLOR_WINDOW);
    default:
        return colour;
    }
}

std::span<NamedColour const> NamedColours() { return namedColours; }

std::string ColourText(Colour colour)
{
    auto const named = std::ranges::find(namedColours, colour, &NamedColour::colour);
    if (named != std::end(namedColours))
        return named->name;
    return colour > 0xFFFFFF
        ? std::to_string(colour)
        : FormatText("%d, %d, %d", GetRValue(colour), GetGValue(colour), GetBValue(colour));
}

std::optional<Colour> ReadColour(std::string_view text)
{
    auto const named = std::ranges::find_if(
        namedColours, [&](NamedColour const& each) { return SameName(each.name, text); });
    if (named != std::end(namedColours))
        return named->colour;
    if (auto const mixed = ReadMixture(text))
        return mixed;
    auto const number = ParseInteger(text);
    bool const isColour = number.whole && !text.empty() && number.value == static_cast<Colour>(number.value);
    return isColour ? std::optional(static_cast<Colour>(number.value)) : std::nullopt;
}

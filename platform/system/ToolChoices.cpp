/*
 * Answers which tool buttons drop down a list and builds the entries of that list. DropsDown,
 * ChoosesColour and ChoicesOf all look the button up in dropDowns, where an empty list of commands
 * marks a button for colours. ChoicesOf then fills the palette either from the fixed colours or
 * from the commands behind the button, in the order of the tables.
 */
#include "platform/system/ToolChoices.h"

#include <algorithm>
#include <span>

#include "platform/runtime/Colours.h"
#include "platform/system/ToolButton.h"

namespace {

constexpr int createTools[] = { 1386, 1392, 1406, 1388, 1408, 1420, 1474, 1436, 1476, 1394, 1398, 1404, 1410,
    1412, 1418, 1440, 1402, 1448, 1396, 1422, 1482, 1484, 1478, 1480, 1390, 1462, 1400, 1460, 1464, 1466,
    1446, 1424, 1432, 1442, 1426 };
constexpr int formTools[] = { 1386, 1420, 1742, 1738, 1436, 1398, 1404, 1410, 1412, 1392, 1406, 1430 };
constexpr int arrangements[] = { 1774, 1776, 1778, 1780, 1782, 1784, 1786, 1788, 1790, 1792, 1816 };
constexpr int borders[] = { 1760, 1762, 1764, 1766, 1768, 1770, 1772 };

struct DropDown {
    int button;
    std::span<int const> commands; // none: colours
};
constexpr DropDown dropDowns[] = { { 700, {} }, { 702, {} }, { 726, createTools }, { 728, borders },
    { 730, borders }, { 732, arrangements }, { 736, formTools } };

struct NamedColour {
    Colour colour;
    char const* name;
};
constexpr NamedColour colours[] = {
    { RGB(0, 0, 0), "Black" },
    { RGB(128, 0, 0), "Dark red" },
    { RGB(0, 128, 0), "Green" },
    { RGB(128, 128, 0), "Brown" },
    { RGB(0, 0, 128), "Dark blue" },
    { RGB(128, 0, 128), "Purple" },
    { RGB(0, 128, 128), "Dark cyan" },
    { RGB(128, 128, 128), "Dark grey" },
    { RGB(255, 255, 255), "White" },
    { RGB(255, 0, 0), "Red" },
    { RGB(0, 255, 0), "Light green" },
    { RGB(255, 255, 0), "Yellow" },
    { RGB(0, 0, 255), "Blue" },
    { RGB(255, 0, 255), "Pink" },
    { RGB(0, 255, 255), "Cyan" },
    { RGB(192, 192, 192), "Grey" },
    { WindowBackgroundColour, "Window background" },
    { WindowTextColour, "Window text" },
    { ButtonFaceColour, "Button face" },
};

// A 14 by 14 square that starts out black; rows and columns 1 to 12 are then filled, which leaves
// a black edge one pixel wide. The colour goes through vmColorToRGB because the table also holds
// colours such as WindowTextColour beside plain RGB values.
PixelBuffer ColourSquare(Colour colour)
{
    constexpr int size = 14;
    PixelBuffer picture({ size, size }, RGB(0, 0, 0));
    for (int y = 1; y < size - 1; ++y)
        std::fill_n(picture.Row(y) + 1, size - 2, PixelOf(vmColorToRGB(colour)));
    return picture;
}

DropDown const* FindDropDown(int command)
{
    auto const found = std::ranges::find(dropDowns, command, &DropDown::button);
    return found == std::end(dropDowns) ? nullptr : &*found;
}

}

bool DropsDown(int command) { return FindDropDown(command); }

bool ChoosesColour(int command)
{
    // A button that is not in the table gives false here, as does one with commands.
    DropDown const* const found = FindDropDown(command);
    return found && found->commands.empty();
}

std::vector<PaletteChoice> ChoicesOf(int button, Commands const& commands)
{
    std::vector<PaletteChoice> choices;
    // Asked first, since FindDropDown finds colour buttons too and their empty list would give no
    // choices.
    if (ChoosesColour(button)) {
        for (auto const& [colour, name] : colours)
            choices.push_back({ static_cast<int>(colour), ColourSquare(colour), name });
    } else if (DropDown const* const found = FindDropDown(button)) {
        for (int const command : found->commands)
            choices.push_back(
                { command, LoadToolPicture(command), Commands::HintOf(command), commands.GetState(command) });
    }
    return choices;
}

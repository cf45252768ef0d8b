/*
 * Answers what a tool button drops down. A table links such a button to a list of commands or,
 * with an empty list, to the offered colours. DropsDown and ChoicesOf both search it, so they
 * agree on which buttons have choices. ChoicesOf then turns each command or colour into a palette
 * entry with picture, name and hint.
 */
#include "platform/system/frame/ToolChoices.h"

#include "platform/development/CommandIds.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/values/Colours.h"
#include "platform/values/OwnColours.h"

#include <algorithm>
#include <span>

using namespace CommandId;

namespace {

constexpr int formTools[] = { ToolSelect, ToolStaticText, ToolColumn, ToolComputedField, ToolPicture,
    ToolLine, ToolOval, ToolRectangle, ToolRoundRectangle, ToolCommandButton, ToolPictureButton, ToolReport };
constexpr int arrangements[] = { AlignLeft, AlignCenterHorizontal, AlignRight, AlignTop, AlignCenterVertical,
    AlignBottom, SpaceHorizontal, SpaceVertical, SameWidth, SameHeight, SameSize };
constexpr int borders[]
    = { BorderNone, BorderUnderline, BorderBox, BorderShadowBox, BorderRaised, BorderLowered, BorderResize };

struct DropDown {
    int button;
    std::span<int const> commands; // none: colours
};
// An empty list has a meaning of its own: ChoicesOf answers it with colours. A button that is to
// offer commands needs at least one in its list.
constexpr DropDown dropDowns[] = { { StyleBackColor, {} }, { StyleTextColor, {} },
    { ControlTools, createTools }, { StyleBorder, borders }, { StyleBorderList, borders },
    { ArrangeTools, arrangements }, { FormTools, formTools } };

PixelBuffer ColourSquare(Colour colour)
{
    // Rows and columns 1 to 12 get the colour; 0 and 13 stay black and form a frame one pixel
    // wide.
    constexpr int size = 14;
    PixelBuffer picture({ size, size }, RGB(0, 0, 0));
    for (int y = 1; y < size - 1; ++y)
        std::fill_n(picture.Row(y) + 1, size - 2, PixelOf(vmColorToRGB(colour)));
    return picture;
}

// What the hint says without the words that it shares with the others: "Create Line control".
std::string ShortNameOf(int command)
{
    std::string const hint = Commands::HintOf(command);
    std::string_view name = hint;
    // The order counts: with "Create " first, "Create a Tab" would become "a Tab" and keep its
    // article, as "Create a " would no longer fit.
    for (std::string_view const start : { "Create a ", "Create ", "Place a ", "Set control to " })
        if (name.starts_with(start))
            name.remove_prefix(start.size());
    for (std::string_view const end : { " control", " Control", " to first selected", " as first selected" })
        if (name.ends_with(end))
            name.remove_suffix(end.size());
    std::string result(name);
    if (!result.empty() && result[0] >= 'a' && result[0] <= 'z')
        result[0] = static_cast<char>(result[0] - 'a' + 'A');
    return result;
}

DropDown const* FindDropDown(int command)
{
    auto const found = std::ranges::find(dropDowns, command, &DropDown::button);
    return found == std::end(dropDowns) ? nullptr : &*found;
}

}

PaletteChoice ChoiceOf(int command, Commands const& commands)
{
    return { command, LoadToolPicture(command), ShortNameOf(command), Commands::HintOf(command),
        commands.GetState(command) };
}

bool DropsDown(int command) { return FindDropDown(command); }

std::vector<PaletteChoice> ChoicesOf(int button, Commands const& commands)
{
    std::vector<PaletteChoice> choices;
    // A button that is not in the table ends up with no choices at all.
    DropDown const* const found = FindDropDown(button);
    if (found && found->commands.empty()) {
        // The colour value itself takes the place that holds the command number in the other
        // entries.
        for (auto const& [name, colour] : OfferedColours())
            choices.push_back(
                { static_cast<int>(colour), ColourSquare(colour), name, name, ButtonState::normal, false });
        choices.push_back(ChoiceOf(CustomColors, commands));
    } else if (found) {
        for (int const command : found->commands)
            choices.push_back(ChoiceOf(command, commands));
    }
    return choices;
}

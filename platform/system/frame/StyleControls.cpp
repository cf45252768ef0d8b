#include "platform/system/frame/StyleControls.h"

#include <algorithm>
#include <array>

#include "platform/development/CommandIds.h"
#include "platform/drawing/FontFamilies.h"
#include "platform/values/Colours.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Messages.h"

namespace {

constexpr int sizes[] = { 8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 26, 28, 36, 48, 72 };

constexpr int pointsToAnInch = 72, pixelsToAnInch = 96;
std::string PointsOf(LogFont const& font)
{
    return font.height ? std::to_string(MulDiv(std::abs(font.height), pointsToAnInch, pixelsToAnInch)) : "";
}

void FillBoxes(CommandBar const& bar)
{
    if (SendMessage(bar.BoxOf(CommandId::StyleFont), CB_GETCOUNT) > 0)
        return;
    for (auto const& font : ListFonts())
        SendMessage(bar.BoxOf(CommandId::StyleFont), CB_ADDSTRING, {}, font.face.c_str());
    for (int const size : sizes)
        SendMessage(bar.BoxOf(CommandId::StyleFontSize), CB_ADDSTRING, {}, std::to_string(size).c_str());
}

void ShowInBox(Window box, std::string const& text)
{
    if (GetWindowText(box) == text)
        return;
    auto found = SendMessage(box, CB_FINDSTRINGEXACT, -1, text.c_str());
    if (found == CB_ERR && !text.empty())
        found = SendMessage(box, CB_ADDSTRING, {}, text.c_str());
    SendMessage(box, CB_SETCURSEL, found);
}

// The lowest rows of the button's picture show the colour in a frame, or nothing when there is none.
PixelBuffer ColourPicture(int button, Colour colour)
{
    constexpr int rows = 4;
    bool const isEmpty = colour == TransparentColour;
    auto const frame = isEmpty ? transparentPixel : PixelOf(GetSysColor(COLOR_BTNSHADOW));
    auto const inside = isEmpty ? transparentPixel : PixelOf(vmColorToRGB(colour));
    PixelBuffer picture = LoadToolPicture(button);
    auto const [width, height] = picture.GetSize();
    for (int y = height - rows; y < height; ++y) {
        std::fill_n(picture.Row(y), width, frame);
        if (y > height - rows && y < height - 1)
            std::fill_n(picture.Row(y) + 1, width - 2, inside);
    }
    return picture;
}

}

void ShowStyle(CommandBar& bar, StyleValues const& style)
{
    if (bar.BoxOf(CommandId::StyleFont)) {
        FillBoxes(bar);
        ShowInBox(bar.BoxOf(CommandId::StyleFont), style.font.face);
        ShowInBox(bar.BoxOf(CommandId::StyleFontSize), PointsOf(style.font));
    }
    bar.SetPicture(CommandId::StyleBackColor, ColourPicture(CommandId::StyleBackColor, style.background));
    bar.SetPicture(CommandId::StyleTextColor, ColourPicture(CommandId::StyleTextColor, style.textColour));
    for (int const button : { CommandId::StyleBorder, CommandId::StyleBorderList })
        bar.SetPicture(button, LoadToolPicture(style.border));
}

std::optional<LogFont> ChangeFont(LogFont const& former, CommandBar const& bar, int command, int notification)
{
    LogFont font = former;
    switch (command) {
    case CommandId::StyleFont:
    case CommandId::StyleFontSize: {
        if (notification != CBN_SELCHANGE)
            return {};
        font.face = GetWindowText(bar.BoxOf(CommandId::StyleFont));
        font.height = -MulDiv(std::atoi(GetWindowText(bar.BoxOf(CommandId::StyleFontSize)).c_str()),
            pixelsToAnInch, pointsToAnInch);
        auto const fonts = ListFonts();
        if (auto const chosen = std::ranges::find(fonts, font.face, &LogFont::face); chosen != fonts.end())
            font.pitchAndFamily = chosen->pitchAndFamily;
        return font;
    }
    case CommandId::StyleBold:
    case CommandId::StyleBoldAlternate:
        font.weight = font.weight >= 600 ? 400 : 700;
        return font;
    case CommandId::StyleItalic:
    case CommandId::StyleItalicAlternate:
        font.italic = !font.italic;
        return font;
    case CommandId::StyleUnderline:
    case CommandId::StyleUnderlineAlternate:
        font.underline = !font.underline;
        return font;
    default:
        return {};
    }
}

void ShowFontButtons(Commands& commands, LogFont const& font)
{
    auto const show = [&](int command, bool isOn) {
        if (commands.GetState(command) != ButtonState::disabled)
            commands.SetState(command, isOn ? ButtonState::pressed : ButtonState::normal);
    };
    show(CommandId::StyleBold, font.weight >= 600);
    show(CommandId::StyleItalic, font.italic);
    show(CommandId::StyleUnderline, font.underline);
}

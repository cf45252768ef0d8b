/*
 * Translates between the style values of a painter and the controls of the style bar. ShowStyle
 * writes the values into boxes and button pictures; ChangeFont and TakeSize go the other way and
 * build a font from what was chosen or typed. The size box speaks of points while LogFont holds
 * pixels, so sizes are converted in both directions here.
 */
#include "platform/system/frame/StyleControls.h"

#include "platform/development/CommandIds.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/drawing/FontFamilies.h"
#include "platform/values/Colours.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Messages.h"

#include <algorithm>
#include <array>

namespace {

std::string PointsOf(LogFont const& font)
{
    // The height may be negative, which in a LogFont means character height, so its sign is
    // dropped. A height of 0 gives an empty text.
    return font.height ? std::to_string(vmPixelsToPoints(std::abs(font.height))) : "";
}

// The sizes of the property list.
ValueEditor const& SizeEditor()
{
    // Made at the first call and kept. The same editor fills the list and reads typed sizes, so
    // both follow the same rules.
    static auto const editor = MakeFontEditor(EntryDescriptor("FontProperty=TextSize"));
    return *editor;
}

void FillBoxes(CommandBar const& bar)
{
    ComboBox const faces(bar.BoxOf(CommandId::StyleFont)), sizes(bar.BoxOf(CommandId::StyleFontSize));
    // Entries in the face box mean that both boxes were filled before; fonts are then not listed
    // again.
    if (faces.Count() > 0)
        return;
    for (auto const& font : ListFonts())
        faces.Add(font.face);
    for (auto const& size : SizeEditor().choices)
        sizes.Add(size.text);
}

void ShowFace(ComboBox box, std::string const& face)
{
    if (GetWindowText(box) == face)
        return;
    if (face.empty())
        box.Select(box.Find(face));
    else
        box.SelectOrAdd(face);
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
    // In a picture 16 high these are rows 12 to 15: 12 and 15 are all frame, 13 and 14 have the
    // colour between two frame pixels. For the transparent colour both pixels are transparent,
    // which clears the rows.
    for (int y = height - rows; y < height; ++y) {
        std::fill_n(picture.Row(y), width, frame);
        if (y > height - rows && y < height - 1)
            std::fill_n(picture.Row(y) + 1, width - 2, inside);
    }
    return picture;
}

}

void ShowStyle(CommandBar& bar, StyleValues const& style, bool isTypingSize)
{
    if (bar.BoxOf(CommandId::StyleFont)) {
        FillBoxes(bar);
        ShowFace(ComboBox(bar.BoxOf(CommandId::StyleFont)), style.font.face);
        // While a size is being typed the box is left alone; otherwise a "1" on the way to "12"
        // could be overwritten.
        if (!isTypingSize)
            SetWindowText(bar.BoxOf(CommandId::StyleFontSize), PointsOf(style.font));
    }
    bar.SetPicture(CommandId::StyleBackColor, ColourPicture(CommandId::StyleBackColor, style.background));
    bar.SetPicture(CommandId::StyleTextColor, ColourPicture(CommandId::StyleTextColor, style.textColour));
    // Both border buttons show the picture of the chosen border, whose command number is also its
    // picture number.
    for (int const button : { CommandId::StyleBorder, CommandId::StyleBorderList })
        bar.SetPicture(button, LoadToolPicture(style.border));
}

std::string TakeSize(LogFont& font, std::string const& typed)
{
    // A refused text leaves the font as it was, and the reason is returned. An accepted size is
    // stored as a negative height: where 12 points are 16 pixels, it becomes -16.
    auto const size = SizeEditor().Read(typed);
    if (size.value)
        font.height = -vmPointsToPixels(std::atoi(size.value->c_str()));
    return size.refusal;
}

std::optional<LogFont> ChangeFont(LogFont const& former, CommandBar const& bar, int command, int notification)
{
    LogFont font = former;
    switch (command) {
    case CommandId::StyleFont:
    case CommandId::StyleFontSize: {
        // Only a choice from the list changes the font here; other notifications of the boxes give
        // no font.
        if (notification != CBN_SELCHANGE)
            return {};
        font.face = GetWindowText(bar.BoxOf(CommandId::StyleFont));
        // The size is read from the selected entry, since the field of an editable combo box can
        // still hold the former text during CBN_SELCHANGE.
        if (ComboBox const box(bar.BoxOf(CommandId::StyleFontSize)); command == CommandId::StyleFontSize)
            std::ignore = TakeSize(font, box.TextOf(box.Selected()));
        auto const fonts = ListFonts();
        // Pitch and family belong to the face, so they are taken along from the listed font. For a
        // face that is not listed the former ones stay.
        if (auto const chosen = std::ranges::find(fonts, font.face, &LogFont::face); chosen != fonts.end())
            font.pitchAndFamily = chosen->pitchAndFamily;
        return font;
    }
    case CommandId::StyleBold:
    case CommandId::StyleBoldAlternate:
        // From 600 on a weight counts as bold, as in ShowFontButtons: 600 turns into 400, and 500
        // into 700.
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
        // Pressed and normal would both enable a button, so a disabled one is not touched.
        if (commands.GetState(command) != ButtonState::disabled)
            commands.SetState(command, isOn ? ButtonState::pressed : ButtonState::normal);
    };
    show(CommandId::StyleBold, font.weight >= 600);
    show(CommandId::StyleItalic, font.italic);
    show(CommandId::StyleUnderline, font.underline);
}

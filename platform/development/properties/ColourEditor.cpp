/*
 * Turns a colour value, a decimal number kept as text, into a name or a written colour and back,
 * and paints a swatch of it. The factory fills the list of choices, which then serves both ways:
 * from value to name when shown, from name to value when read. What matches no choice goes through
 * the general colour notation.
 */
#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/values/Colours.h"
#include "platform/values/Formats.h"
#include "platform/values/OwnColours.h"
#include "platform/windows/Controls.h"

#include <algorithm>

namespace {

class ColourEditor final : public ValueEditor {
public:
    std::string Shown(std::string const& value) const override
    {
        // Compared as text, so a value finds its name only in the same decimal spelling that the
        // factory wrote.
        if (auto const found = std::ranges::find(choices, value, &Choice::value); found != choices.end())
            return found->text;
        auto const number = ParseInteger(value);
        // Text that is no whole number is shown unchanged.
        return number.whole ? ColourText(static_cast<Colour>(number.value)) : value;
    }
    Reading Read(std::string const& typed) const override
    {
        auto const named = std::ranges::find_if(
            choices, [&](Choice const& choice) { return SameName(choice.text, typed); });
        if (named != choices.end())
            return { named->value };
        if (auto const colour = ReadColour(typed))
            return { std::to_string(*colour) };
        return { {},
            FormatText(
                "\"%s\" is no color. Choose one, or type its red, green and blue: 255, 128, 0.", typed) };
    }

    Field GetField() const override { return { .className = "ComboBox", .style = CBS_DROPDOWN }; }

    int PictureWidth() const override { return 20; }
    void DrawPicture(
        DeviceContext& context, Rect place, std::optional<std::string> const& value) const override
    {
        // The objects differ in their colour, so the ground painted before stays bare.
        if (!value)
            return;
        Colour const colour = vmColorToRGB(static_cast<Colour>(ParseInteger(*value).value));
        bool const isTransparent = colour == TransparentColour;
        Brush const brush
            = isTransparent ? CreateHatchBrush(HS_DIAGCROSS, RGB(192, 192, 192)) : CreateSolidBrush(colour);
        FillRect(context, place, brush);
        // Made anew at each drawing, so it must be freed here; the brush of the frame belongs to
        // the system.
        DeleteObject(brush);
        FrameRect(context, place, GetSysColorBrush(COLOR_BTNSHADOW));
    }
};

}

std::unique_ptr<ValueEditor> MakeColourEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ColourEditor>();
    // Added first, so it heads the list and wins over a later choice with the same value.
    if (descriptor.IsTrue("ShowTransparent"))
        editor->choices.push_back({ "Transparent", std::to_string(TransparentColour) });
    for (auto const& named : OfferedColours())
        editor->choices.push_back({ named.name, std::to_string(named.colour) });
    return editor;
}

#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/values/Colours.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace {

struct NamedColour {
    std::string_view name;
    Colour colour;
};
constexpr NamedColour namedColours[] = {
    { "Window Background", WindowBackgroundColour },
    { "Window Text", WindowTextColour },
    { "Button Face", ButtonFaceColour },
    { "MDI Background", MdiBackgroundColour },
    { "Hyperlink", HyperlinkColour },
    { "Black", RGB(0, 0, 0) },
    { "White", RGB(255, 255, 255) },
    { "Light Grey", RGB(192, 192, 192) },
    { "Dark Grey", RGB(128, 128, 128) },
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

class ColourEditor final : public ValueEditor {
public:
    std::string Shown(std::string const& value) const override
    {
        auto const found = std::ranges::find(choices, value, &Choice::value);
        if (found != choices.end())
            return found->text;
        auto const number = ParseInteger(value);
        auto const colour = static_cast<Colour>(number.value);
        if (!number.whole || colour > 0xFFFFFF)
            return value;
        return formatText("%d, %d, %d", GetRValue(colour), GetGValue(colour), GetBValue(colour));
    }
    Reading Read(std::string const& typed) const override
    {
        auto const named = std::ranges::find_if(
            choices, [&](Choice const& choice) { return sameName(choice.text, typed); });
        if (named != choices.end())
            return { named->value };
        if (auto const mixed = ReadMixture(typed))
            return { std::to_string(*mixed) };
        if (auto const number = ParseInteger(typed); number.whole && number.value >= 0 && !typed.empty())
            return { std::to_string(static_cast<std::int32_t>(number.value)) };
        return { {},
            formatText(
                "\"%s\" is no colour. Choose one, or type its red, green and blue: 255, 128, 0.", typed) };
    }

    Field GetField() const override { return { .className = "ComboBox", .style = CBS_DROPDOWN }; }

    int PictureWidth() const override { return 20; }
    void DrawPicture(
        DeviceContext& context, Rect place, std::optional<std::string> const& value) const override
    {
        if (!value)
            return;
        Colour const colour = vmColorToRGB(static_cast<Colour>(ParseInteger(*value).value));
        bool const isTransparent = colour == TransparentColour;
        Brush const brush
            = isTransparent ? CreateHatchBrush(HS_DIAGCROSS, RGB(192, 192, 192)) : CreateSolidBrush(colour);
        FillRect(context, place, brush);
        DeleteObject(brush);
        FrameRect(context, place, GetSysColorBrush(COLOR_BTNSHADOW));
    }
};

}

std::unique_ptr<ValueEditor> MakeColourEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ColourEditor>();
    if (descriptor.IsTrue("ShowTransparent"))
        editor->choices.push_back({ "Transparent", std::to_string(TransparentColour) });
    for (auto const& named : namedColours)
        editor->choices.push_back({ std::string(named.name), std::to_string(named.colour) });
    return editor;
}

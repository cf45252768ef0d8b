/*
 * Chooses an editor for one part of a font. Face and size have editors of their own here; the
 * other parts are rewritten as ordinary descriptors and handed to MakeEditor, and an unknown part
 * is edited as a plain number.
 */
#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/drawing/FontFamilies.h"
#include "platform/values/Formats.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"

#include <algorithm>

namespace {

constexpr ValueEditor::Field openList { .className = "ComboBox", .style = CBS_DROPDOWN };

class FaceEditor final : public ValueEditor {
public:
    FaceEditor()
    {
        // Text and value are the same, so a face is stored as it is read.
        for (auto const& font : ListFonts())
            choices.push_back({ font.face, font.face });
    }
    Field GetField() const override { return { openList.className, openList.style, 31 }; }
};

// In points. Objects keep them below 0; what is above 0 there are units.
class SizeEditor final : public ValueEditor {
public:
    explicit SizeEditor(bool belowZero)
        : isNegative(belowZero)
    {
        // The texts are plain points, while the values already carry the sign in which they are
        // stored.
        for (int const size : { 8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 26, 28, 36, 48, 72 })
            choices.push_back({ std::to_string(size), ValueOfSize(size) });
    }
    std::string Shown(std::string const& value) const override
    {
        int const size = static_cast<int>(ParseInteger(value).value);
        // With sizes kept below 0, "-12" is shown as 12. Where no sign is used, the number is
        // taken as points whatever its sign.
        if (!isNegative || size <= 0)
            return std::to_string(std::abs(size));
        // A positive size among negative ones is in units, so it goes to pixels first and then to
        // points.
        return std::to_string(vmPixelsToPoints(vmConvertUnits(size, UnitCode::UnitsToPixelsDown)));
    }
    Reading Read(std::string const& typed) const override
    {
        auto const size = ParseInteger(typed);
        // Only positive sizes may be typed; the sign is added afterwards, so 12 becomes "-12"
        // where sizes are kept below 0.
        if (!size.whole || size.value < 1 || size.value > 999)
            return { {}, FormatText("\"%s\" is no size. Sizes go from 1 to 999 points.", typed) };
        return { ValueOfSize(static_cast<int>(size.value)) };
    }
    Field GetField() const override { return openList; }

private:
    std::string ValueOfSize(int size) const { return std::to_string(isNegative ? -size : size); }

    bool const isNegative;
};

}

std::unique_ptr<ValueEditor> MakeFontEditor(EntryDescriptor const& descriptor)
{
    auto const part = descriptor.Get("FontProperty");
    if (SameName(part, "FaceName"))
        return std::make_unique<FaceEditor>();
    if (SameName(part, "TextSize"))
        return std::make_unique<SizeEditor>(SameName(descriptor.Get("Extra"), "Negative"));

    struct Part {
        std::string_view name, descriptor;
    };
    // Bold is a switch over two weights: on stores 700, off stores 400.
    static constexpr Part others[] = {
        { "Weight", "Style=Boolean\ttrue=700\tfalse=400" },
        { "Italic", "Style=Boolean" },
        { "UnderLine", "Style=Boolean" },
        { "TextColor", "Style=Color" },
        { "BackColor", "Style=Color\tShowTransparent=true" },
        { "FontCharSet", "Style=Enum\tSystemType=FontCharSet" },
        { "FontPitch", "Style=Enum\tSystemType=FontPitch" },
        { "FontFamily", "Style=Enum\tSystemType=FontFamily" },
    };
    auto const found
        = std::ranges::find_if(others, [&](Part const& each) { return SameName(each.name, part); });
    // The new descriptor replaces the given one entirely: its other keys and its runtime do not
    // reach the editor.
    return MakeEditor(
        EntryDescriptor(found == std::end(others) ? "Style=Number" : std::string(found->descriptor)));
}

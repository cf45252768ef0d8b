#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/properties/ChoicePictures.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"

#include <algorithm>

namespace {

class ChoiceEditor final : public ValueEditor {
public:
    explicit ChoiceEditor(EntryDescriptor const& descriptor)
        : sorted(descriptor.IsTrue("Sort"))
    {
        for (auto const& number : descriptor.GetList("Images"))
            images.push_back(static_cast<int>(ParseInteger(number).value));
    }
    std::string Shown(std::string const& value) const override
    {
        auto const found = std::ranges::find_if(
            choices, [&](Choice const& choice) { return SameName(choice.value, value); });
        return found == choices.end() ? value : found->text;
    }
    Reading Read(std::string const& chosen) const override
    {
        auto const found = std::ranges::find(choices, chosen, &Choice::text);
        return { found == choices.end() ? chosen : found->value };
    }
    Field GetField() const override
    {
        return { .className = "ComboBox", .style = CBS_DROPDOWNLIST | (sorted ? Style { CBS_SORT } : 0) };
    }

    // Images: the number of a bitmap, the width of one picture in it, and a picture for each choice.
    int PictureWidth() const override { return images.size() > 2 ? images[1] : 0; }
    void DrawPicture(
        DeviceContext& context, Rect room, std::optional<std::string> const& value) const override
    {
        auto const choice
            = static_cast<std::size_t>(std::ranges::find(choices, value, &Choice::value) - choices.begin());
        if (choice + 2 >= images.size() || images[choice + 2] < 0)
            return;
        auto const& strip = PictureStrip(images[0]);
        Size const size { images[1], strip.GetSize().height };
        ::DrawPicture(context, RectAt(room.TopLeft(), size), strip,
            RectAt({ images[choice + 2] * size.width, 0 }, size));
    }

private:
    bool const sorted;
    std::vector<int> images;
};

}

std::unique_ptr<ValueEditor> MakeChoiceEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ChoiceEditor>(descriptor);
    editor->AddChoices(descriptor);
    return editor;
}

std::unique_ptr<ValueEditor> MakeEnumEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ChoiceEditor>(descriptor);
    bool const hasWords = SameName(descriptor.Get("DataType"), "string"); // else numbers
    for (auto const& word : EnumeratedWords(FindSystemType(descriptor.Get("SystemType"))))
        editor->choices.push_back(
            { std::string(word.label), hasWords ? std::string(word.word) : std::to_string(word.number) });
    return editor;
}

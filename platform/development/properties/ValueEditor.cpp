#include "platform/development/properties/ValueEditor.h"

#include "platform/CodePage.h"

#include <algorithm>

void ValueEditor::AddChoices(EntryDescriptor const& descriptor)
{
    auto const texts = descriptor.GetList("Items"), values = descriptor.GetList("Values");
    for (std::size_t i = 0; i < texts.size(); ++i)
        choices.push_back({ texts[i], i < values.size() ? values[i] : texts[i] });
}

// An editor that has not been named here is one for plain text.
std::unique_ptr<ValueEditor> MakeEditor(EntryDescriptor const& descriptor)
{
    static constexpr std::pair<std::string_view, EditorMaker*> makers[] = {
        { "StaticText", MakeFixedText },
        { "Number", MakeNumberEditor },
        { "Boolean", MakeSwitchEditor },
        { "SingleChoice", MakeChoiceEditor },
        { "Enum", MakeEnumEditor },
        { "Color", MakeColourEditor },
        { "Font", MakeFontEditor },
        { "Picture", MakePictureEditor },
        { "Pointer", MakePointerEditor },
        { "Grid", MakeGridEditor },
        { "Command", MakeCommandEditor },
    };
    auto const style = descriptor.Get("Style");
    auto const found
        = std::ranges::find_if(makers, [&](auto const& maker) { return SameName(maker.first, style); });
    return found == std::end(makers) ? MakeTextEditor(descriptor) : found->second(descriptor);
}

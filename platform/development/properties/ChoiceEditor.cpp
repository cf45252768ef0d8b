#include "platform/development/properties/ValueEditor.h"
#include "platform/runtime/Catalogue.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"

#include <algorithm>

namespace {

class ChoiceEditor final : public ValueEditor {
public:
    explicit ChoiceEditor(bool inAlphabeticalOrder)
        : sorted(inAlphabeticalOrder)
    {
    }
    std::string Shown(std::string const& value) const override
    {
        auto const found = std::ranges::find_if(
            choices, [&](Choice const& choice) { return sameName(choice.value, value); });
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

private:
    bool const sorted;
};

}

std::unique_ptr<ValueEditor> MakeChoiceEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ChoiceEditor>(descriptor.IsTrue("Sort"));
    editor->AddChoices(descriptor);
    return editor;
}

std::unique_ptr<ValueEditor> MakeEnumEditor(EntryDescriptor const& descriptor)
{
    auto editor = std::make_unique<ChoiceEditor>(false);
    bool const hasWords = sameName(descriptor.Get("DataType"), "string"); // else numbers
    for (auto const& word : EnumeratedWords(FindSystemType(descriptor.Get("SystemType"))))
        editor->choices.push_back(
            { std::string(word.label), hasWords ? std::string(word.word) : std::to_string(word.number) });
    return editor;
}

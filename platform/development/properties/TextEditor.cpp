#include "platform/development/properties/ValueEditor.h"
#include "platform/runtime/Formats.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"

namespace {

class TextEditor final : public ValueEditor {
public:
    TextEditor(Field edit, Button besideIt)
        : field(edit)
        , button(besideIt)
    {
    }
    Field GetField() const override { return field; }
    Reading Read(std::string const& typed) const override
    {
        if (isName && !typed.empty() && !libIsUsableName(typed))
            return { {}, formatText("\"%s\" cannot be the name of an object.", typed) };
        return { typed };
    }
    Button GetButton() const override { return choices.empty() ? button : Button::menu; }

    bool isName = false;

private:
    Field const field;
    Button const button;
};

ValueEditor::Button ButtonOf(std::string_view style)
{
    if (sameName(style, "EditDialog") || sameName(style, "KVObject"))
        return ValueEditor::Button::dialog;
    return sameName(style, "EditMenu") ? ValueEditor::Button::menu : ValueEditor::Button::none;
}

}

std::unique_ptr<ValueEditor> MakeTextEditor(EntryDescriptor const& descriptor)
{
    static constexpr std::pair<std::string_view, Style> options[]
        = { { "MultiLine", ES_MULTILINE }, { "Lower", ES_LOWERCASE }, { "ReadOnly", ES_READONLY } };
    ValueEditor::Field field { .className = "Edit",
        .style = ES_AUTOHSCROLL,
        .limit = static_cast<int>(descriptor.GetNumber("Max", 0)) };
    for (auto const& [key, style] : options)
        if (descriptor.IsTrue(key))
            field.style |= style;
    auto editor = std::make_unique<TextEditor>(field, ButtonOf(descriptor.Get("Style")));
    editor->AddChoices(descriptor);
    editor->isName = descriptor.IsTrue("Name");
    editor->choicesReplaceAll = sameName(descriptor.Get("ReplaceSel"), "false");
    return editor;
}

std::unique_ptr<ValueEditor> MakeFixedText(EntryDescriptor const&)
{
    return std::make_unique<TextEditor>(
        ValueEditor::Field { .className = "Edit", .style = ES_AUTOHSCROLL | ES_READONLY },
        ValueEditor::Button::none);
}

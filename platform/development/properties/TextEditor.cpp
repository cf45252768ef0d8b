#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"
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
            return { {}, FormatText("\"%s\" cannot be the name of an object.", typed) };
        return { typed };
    }
    Button GetButton() const override { return choices.empty() && !makeChoices ? button : Button::menu; }

    bool isName = false;

private:
    Field const field;
    Button const button;
};

// In a cell of a grid no key types a tab, since that key goes to the next cell: it is written "~t". So tildes
// before a tab or a "t" are doubled.
class CellTextEditor final : public ValueEditor {
public:
    explicit CellTextEditor(Field edit)
        : field(edit)
    {
    }
    Field GetField() const override { return field; }

    std::string Shown(std::string const& value) const override
    {
        return Rewritten(value, [](std::size_t tildes, std::string_view next) {
            bool const counts = next == "\t" || next == "t";
            return std::string(counts ? 2 * tildes : tildes, '~').append(next == "\t" ? "~t" : next);
        });
    }
    Reading Read(std::string const& typed) const override
    {
        return { Rewritten(typed, [](std::size_t tildes, std::string_view next) {
            bool const counts = next == "t", isTab = counts && tildes % 2 == 1;
            return std::string(counts ? tildes / 2 : tildes, '~').append(isTab ? "\t" : next);
        }) };
    }

private:
    // Takes the text apart behind every character that is no tilde.
    template<class Rewrite>
    static std::string Rewritten(std::string_view text, Rewrite rewrite)
    {
        std::string result;
        for (auto end = text.find_first_not_of('~'); end != text.npos; end = text.find_first_not_of('~')) {
            auto const next = text.substr(end, CharacterLength(text, end));
            result += rewrite(end, next);
            text.remove_prefix(end + next.size());
        }
        return result.append(text);
    }

    Field const field;
};

ValueEditor::Button ButtonOf(std::string_view style)
{
    if (SameName(style, "EditDialog") || SameName(style, "KVObject"))
        return ValueEditor::Button::dialog;
    return SameName(style, "EditMenu") ? ValueEditor::Button::menu : ValueEditor::Button::none;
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
    if (descriptor.IsTrue("InGrid"))
        return std::make_unique<CellTextEditor>(field);
    auto editor = std::make_unique<TextEditor>(field, ButtonOf(descriptor.Get("Style")));
    editor->AddChoices(descriptor);
    editor->isName = descriptor.IsTrue("Name");
    editor->choicesReplaceAll = SameName(descriptor.Get("ReplaceSel"), "false");
    return editor;
}

std::unique_ptr<ValueEditor> MakeFixedText(EntryDescriptor const&)
{
    return std::make_unique<TextEditor>(
        ValueEditor::Field { .className = "Edit", .style = ES_AUTOHSCROLL | ES_READONLY },
        ValueEditor::Button::none);
}

#pragma once

#include "platform/development/properties/EntryDescriptor.h"
#include "platform/windows/controls/CellContent.h"

#include <memory>

class GridEditor;

// How the values of an entry are shown, typed and chosen. A value is the text that variables and sinks have;
// its cell may show another one that reads better. None stands for objects that differ in it.
class ValueEditor : public CellContent {
public:
    struct Reading {
        std::optional<std::string> value;
        std::string refusal = {}; // why there is none
    };
    enum class Button { none, dialog, menu, whole }; // whole: the button is all there is

    virtual std::string Shown(std::string const& value) const { return value; }
    virtual Reading Read(std::string const& typed) const { return { typed }; }

    virtual Button GetButton() const { return Button::none; }
    bool IsButton() const { return GetButton() == Button::whole; } // which has the label on it
    // The answer to the editor's own dialog. None: it has none, or the developer changed his mind.
    virtual std::optional<std::string> Ask(Window, std::string const&) const { return {}; }

    // Of an editor for yes and no, which a click turns over.
    virtual bool IsSwitch() const { return false; }
    virtual bool IsOn(std::string const& value) const { return value == "true"; }
    virtual std::string ValueOf(bool on) const { return on ? "true" : "false"; }

    virtual GridEditor const* AsGrid() const { return nullptr; }

    void AddChoices(EntryDescriptor const&); // Items and Values
    std::function<std::vector<std::string>()> makeChoices; // further ones, when its menu opens
    bool choicesReplaceAll = false; // of a text with a menu: else what is selected in it
};

std::unique_ptr<ValueEditor> MakeEditor(EntryDescriptor const&); // by its Style

// The kinds, each in a file of its own.
using EditorMaker = std::unique_ptr<ValueEditor>(EntryDescriptor const&);
EditorMaker MakeTextEditor, MakeFixedText, MakeNumberEditor, MakeSwitchEditor, MakeChoiceEditor,
    MakeEnumEditor, MakeColourEditor, MakeFontEditor, MakePictureEditor, MakePointerEditor, MakeGridEditor,
    MakeCommandEditor;

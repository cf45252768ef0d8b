#include "surface/DefaultNames.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/system/Settings.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/PainterRecord.h"

#include <utility>

namespace {

// Other kinds have the name of their class, and "_".
constexpr std::pair<TypeCode, TextId> prefixTexts[] = {
    { SystemType::FunctionObject, TextId::FunctionObjectPrefix },
    { SystemType::UserObject, TextId::UserObjectPrefix },
    { SystemType::Gridsheet, TextId::GridsheetPrefix },
    { SystemType::Picture, TextId::PicturePrefix },
    { SystemType::StaticText, TextId::StaticTextPrefix },
    { SystemType::CheckBox, TextId::CheckBoxPrefix },
    { SystemType::CommandButton, TextId::CommandButtonPrefix },
    { SystemType::DropDownListBox, TextId::DropDownListBoxPrefix },
    { SystemType::DropDownPictureListBox, TextId::DropDownPictureListBoxPrefix },
    { SystemType::Graph, TextId::GraphPrefix },
    { SystemType::GroupBox, TextId::GroupBoxPrefix },
    { SystemType::HProgressBar, TextId::HProgressBarPrefix },
    { SystemType::HScrollBar, TextId::HScrollBarPrefix },
    { SystemType::HTrackBar, TextId::HTrackBarPrefix },
    { SystemType::Line, TextId::LinePrefix },
    { SystemType::ListBox, TextId::ListBoxPrefix },
    { SystemType::PictureListBox, TextId::PictureListBoxPrefix },
    { SystemType::ListView, TextId::ListViewPrefix },
    { SystemType::MultiLineEdit, TextId::MultiLineEditPrefix },
    { SystemType::Oval, TextId::OvalPrefix },
    { SystemType::OleControl, TextId::OleControlPrefix },
    { SystemType::OleCustomControl, TextId::OleControlPrefix },
    { SystemType::RadioButton, TextId::RadioButtonPrefix },
    { SystemType::Rectangle, TextId::RectanglePrefix },
    { SystemType::RichTextEdit, TextId::RichTextEditPrefix },
    { SystemType::RoundRectangle, TextId::RoundRectanglePrefix },
    { SystemType::SingleLineEdit, TextId::SingleLineEditPrefix },
    { SystemType::StaticHyperlink, TextId::StaticHyperlinkPrefix },
    { SystemType::Tab, TextId::TabPrefix },
    { SystemType::TreeView, TextId::TreeViewPrefix },
    { SystemType::VProgressBar, TextId::VProgressBarPrefix },
    { SystemType::VScrollBar, TextId::VScrollBarPrefix },
    { SystemType::VTrackBar, TextId::VTrackBarPrefix },
    { SystemType::EditMask, TextId::EditMaskPrefix },
    { SystemType::PictureButton, TextId::PictureButtonPrefix },
    { SystemType::PictureHyperlink, TextId::PictureHyperlinkPrefix },
};

std::string StandardPrefix(TypeCode type, std::string const& className)
{
    auto const found = std::ranges::find(prefixTexts, type, &std::pair<TypeCode, TextId>::first);
    return found == std::end(prefixTexts) ? className + "_" : LoadString(found->second);
}

}

std::string DefaultNames::Make(std::string const& key, std::string const& standardPrefix)
{
    auto& environment = painter.environment;
    auto prefix = sysGetSettingString(environment, "Window", key, "");
    if (!libIsUsableName(prefix + "1"))
        prefix = standardPrefix;
    for (int& number = lastNumbers[prefix];;)
        if (auto name = prefix + std::to_string(++number);
            !vmFindObject(environment.runtime, painter.entry, name))
            return name;
}

std::string DefaultNames::OfControl(TypeCode type)
{
    std::string const className(SystemTypeName(type));
    return Make(className, StandardPrefix(type, className));
}

std::string DefaultNames::OfTabPage()
{
    return Make(LoadString(TextId::TabPageName), LoadString(TextId::TabPagePrefix));
}

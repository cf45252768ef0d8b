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

#include <algorithm>

namespace {

constexpr NamePrefix prefixes[] = {
    { SystemType::CommandButton, TextId::CommandButtonPrefix },
    { SystemType::PictureButton, TextId::PictureButtonPrefix },
    { SystemType::CheckBox, TextId::CheckBoxPrefix },
    { SystemType::RadioButton, TextId::RadioButtonPrefix },
    { SystemType::StaticText, TextId::StaticTextPrefix },
    { SystemType::StaticHyperlink, TextId::StaticHyperlinkPrefix },
    { SystemType::Picture, TextId::PicturePrefix },
    { SystemType::PictureHyperlink, TextId::PictureHyperlinkPrefix },
    { SystemType::GridsheetText, TextId::StaticTextPrefix },
    { SystemType::GridsheetPicture, TextId::PicturePrefix },
    { SystemType::GridsheetColumn, TextId::ColumnPrefix },
    { SystemType::GridsheetCompute, TextId::ComputePrefix },
    { SystemType::GroupBox, TextId::GroupBoxPrefix },
    { SystemType::Line, TextId::LinePrefix },
    { SystemType::Oval, TextId::OvalPrefix },
    { SystemType::Rectangle, TextId::RectanglePrefix },
    { SystemType::RoundRectangle, TextId::RoundRectanglePrefix },
    { SystemType::SingleLineEdit, TextId::SingleLineEditPrefix },
    { SystemType::EditMask, TextId::EditMaskPrefix },
    { SystemType::MultiLineEdit, TextId::MultiLineEditPrefix },
    { SystemType::RichTextEdit, TextId::RichTextEditPrefix },
    { SystemType::HScrollBar, TextId::HScrollBarPrefix },
    { SystemType::VScrollBar, TextId::VScrollBarPrefix },
    { SystemType::HTrackBar, TextId::HTrackBarPrefix },
    { SystemType::VTrackBar, TextId::VTrackBarPrefix },
    { SystemType::HProgressBar, TextId::HProgressBarPrefix },
    { SystemType::VProgressBar, TextId::VProgressBarPrefix },
    { SystemType::DropDownListBox, TextId::DropDownListBoxPrefix },
    { SystemType::DropDownPictureListBox, TextId::DropDownPictureListBoxPrefix },
    { SystemType::ListBox, TextId::ListBoxPrefix },
    { SystemType::PictureListBox, TextId::PictureListBoxPrefix },
    { SystemType::ListView, TextId::ListViewPrefix },
    { SystemType::TreeView, TextId::TreeViewPrefix },
    { SystemType::Gridsheet, TextId::GridsheetPrefix },
    { SystemType::Graph, TextId::GraphPrefix },
    { SystemType::OleControl, TextId::OleControlPrefix },
    { SystemType::UserObject, TextId::UserObjectPrefix },
    { SystemType::Tab, TextId::TabPrefix },
    { SystemType::FunctionObject, TextId::FunctionObjectPrefix },
    { NamePrefix::tabPage, TextId::TabPagePrefix },
};

}

std::span<NamePrefix const> const namePrefixes = prefixes;

std::string NamePrefix::Key() const
{
    return type == tabPage ? LoadString(TextId::TabPageName) : std::string(SystemTypeName(type));
}

std::string DefaultNames::Make(std::string const& key, std::string const& standardPrefix, EntryId entry)
{
    auto& environment = painter.environment;
    auto prefix = sysGetSettingString(environment, "Window", key, "");
    if (!libIsUsableName(prefix + "1"))
        prefix = standardPrefix;
    for (int& number = lastNumbers[prefix];;)
        if (auto name = prefix + std::to_string(++number); !vmFindObject(environment.runtime, entry, name))
            return name;
}

std::string DefaultNames::OfControl(TypeCode type, EntryId entry)
{
    if (type == SystemType::OleCustomControl)
        type = SystemType::OleControl; // the developer knows one prefix for both
    auto const own = std::ranges::find(prefixes, type, &NamePrefix::type);
    if (own != std::end(prefixes))
        return Make(own->Key(), LoadString(own->standard), entry);
    std::string const className(SystemTypeName(type));
    return Make(className, className + "_", entry);
}

std::string DefaultNames::OfTabPage(EntryId entry)
{
    return Make(LoadString(TextId::TabPageName), LoadString(TextId::TabPagePrefix), entry);
}

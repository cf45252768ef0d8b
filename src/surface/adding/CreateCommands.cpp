#include "surface/adding/CreateCommands.h"

#include "platform/development/CommandIds.h"

#include <algorithm>

using namespace CommandId;

namespace {

constexpr CreateCommand commands[] = {
    { ToolCheckBox, SystemType::CheckBox },
    { ToolDropDownListBox, SystemType::DropDownListBox },
    { ToolCommandButton, SystemType::CommandButton },
    { ToolGroupBox, SystemType::GroupBox },
    { ToolHScrollBar, SystemType::HScrollBar },
    { ToolLine, SystemType::Line, SystemType::Line },
    { ToolListBox, SystemType::ListBox },
    { ToolMultiLineEdit, SystemType::MultiLineEdit },
    { ToolOval, SystemType::Oval, SystemType::Oval },
    { ToolPictureButton, SystemType::PictureButton },
    { ToolRadioButton, SystemType::RadioButton },
    { ToolRectangle, SystemType::Rectangle, SystemType::Rectangle },
    { ToolRoundRectangle, SystemType::RoundRectangle, SystemType::RoundRectangle },
    { ToolSingleLineEdit, SystemType::SingleLineEdit },
    { ToolStaticText, SystemType::StaticText, SystemType::GridsheetText },
    { ToolVScrollBar, SystemType::VScrollBar },
    { ToolGridsheet, SystemType::Gridsheet },
    { ToolUserObject, SystemType::UserObject },
    { ToolReport, SystemType::Gridsheet, 0, true },
    { ToolGraph, SystemType::Graph },
    { ToolPicture, SystemType::Picture, SystemType::GridsheetPicture },
    { ToolEditMask, SystemType::EditMask },
    { ToolOle, SystemType::OleControl },
    { ToolTab, SystemType::Tab },
    { ToolRichTextEdit, SystemType::RichTextEdit },
    { ToolPictureListBox, SystemType::PictureListBox },
    { ToolDropDownPictureListBox, SystemType::DropDownPictureListBox },
    { ToolListView, SystemType::ListView },
    { ToolTreeView, SystemType::TreeView },
    { ToolStaticHyperLink, SystemType::StaticHyperlink },
    { ToolPictureHyperLink, SystemType::PictureHyperlink },
    { ToolHProgressBar, SystemType::HProgressBar },
    { ToolVProgressBar, SystemType::VProgressBar },
    { ToolHTrackBar, SystemType::HTrackBar },
    { ToolVTrackBar, SystemType::VTrackBar },
    { ToolComputedField, 0, SystemType::GridsheetCompute },
    { ToolColumn, 0, SystemType::GridsheetColumn },
};

}

std::span<CreateCommand const> const createCommands = commands;

CreateCommand const* FindCreateCommand(int id)
{
    auto const found = std::ranges::lower_bound(commands, id, {}, &CreateCommand::id);
    return found != std::end(commands) && found->id == id ? found : nullptr;
}

#include "surface/CreateCommands.h"

#include <algorithm>

namespace {

constexpr CreateCommand commands[] = {
    { 1388, SystemType::CheckBox }, { 1390, SystemType::DropDownListBox },
    { 1392, SystemType::CommandButton }, { 1394, SystemType::GroupBox }, { 1396, SystemType::HScrollBar },
    { 1398, SystemType::Line }, { 1400, SystemType::ListBox }, { 1402, SystemType::MultiLineEdit },
    { 1404, SystemType::Oval }, { 1406, SystemType::PictureButton }, { 1408, SystemType::RadioButton },
    { 1410, SystemType::Rectangle }, { 1412, SystemType::RoundRectangle },
    { 1418, SystemType::SingleLineEdit }, { 1420, SystemType::StaticText }, { 1422, SystemType::VScrollBar },
    { 1424, SystemType::Gridsheet }, { 1426, SystemType::UserObject },
    { 1430, SystemType::Gridsheet, true }, // a report
    { 1432, SystemType::Graph }, { 1436, SystemType::Picture }, { 1440, SystemType::EditMask },
    { 1442, SystemType::OleControl }, { 1446, SystemType::Tab }, { 1448, SystemType::RichTextEdit },
    { 1460, SystemType::PictureListBox }, { 1462, SystemType::DropDownPictureListBox },
    { 1464, SystemType::ListView }, { 1466, SystemType::TreeView }, { 1474, SystemType::StaticHyperlink },
    { 1476, SystemType::PictureHyperlink }, { 1478, SystemType::HProgressBar },
    { 1480, SystemType::VProgressBar }, { 1482, SystemType::HTrackBar }, { 1484, SystemType::VTrackBar },
    { 1738, 0, true }, // computed field
    { 1742, 0, true }, // column
};

}

std::span<CreateCommand const> const createCommands = commands;

CreateCommand const* FindCreateCommand(int id)
{
    auto const found = std::ranges::lower_bound(commands, id, {}, &CreateCommand::id);
    return found != std::end(commands) && found->id == id ? found : nullptr;
}

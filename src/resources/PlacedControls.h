#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"

#include <algorithm>
#include <string_view>

// A kind of control as the developer places it.
struct PlacedControl {
    static constexpr TypeCode tabPage = 0;

    TypeCode type;
    int tool; // the command that places it; 0: none does
    std::string_view prefix; // of its names, unless the developer has chosen something else
    std::string_view label = {}; // of the field in which the prefix is changed; none: it cannot be changed
    int field = 0; // a free id for that field
    std::string_view firstEvent = {}; // that a developer most likely wants; empty: it has none
    bool isInTabOrder = false;
    TypeCode inGridsheet = 0; // what the tool places there instead; 0: nothing
};

namespace PlacedControls {

using namespace CommandId;

// In the order of the fields, which fill two pages of the options.
// clang-format off
constexpr PlacedControl all[] = {
    { SystemType::CommandButton, ToolCommandButton, "cb_", "CommandButton", 50257, "clicked", true },
    { SystemType::PictureButton, ToolPictureButton, "pb_", "PictureButton", 50275, "clicked", true },
    { SystemType::CheckBox, ToolCheckBox, "cbx_", "CheckBox", 50258, "clicked", true },
    { SystemType::RadioButton, ToolRadioButton, "rb_", "RadioButton", 50281, "clicked", true },
    { SystemType::StaticText, ToolStaticText, "st_", "StaticText", 50286, "clicked", false, SystemType::GridsheetText },
    { SystemType::StaticHyperlink, ToolStaticHyperLink, "shl_", "StaticHyperLink", 51352, "clicked", false },
    { SystemType::Picture, ToolPicture, "p_", "Picture", 50276, "clicked", false, SystemType::GridsheetPicture },
    { SystemType::PictureHyperlink, ToolPictureHyperLink, "phl_", "PictureHyperLink", 51353, "clicked", false },
    { SystemType::GroupBox, ToolGroupBox, "gb_", "GroupBox", 50265, "constructor", true },
    { SystemType::Line, ToolLine, "ln_", "Line", 50270, "", false, SystemType::Line },
    { SystemType::Oval, ToolOval, "ov_", "Oval", 50274, "", false, SystemType::Oval },
    { SystemType::Rectangle, ToolRectangle, "r_", "Rectangle", 50282, "", false, SystemType::Rectangle },
    { SystemType::RoundRectangle, ToolRoundRectangle, "rr_", "RoundRectangle", 50283, "", false, SystemType::RoundRectangle },
    { SystemType::SingleLineEdit, ToolSingleLineEdit, "sle_", "SingleLineEdit", 50285, "modified", true },
    { SystemType::EditMask, ToolEditMask, "em_", "EditMask", 50263, "modified", true },
    { SystemType::MultiLineEdit, ToolMultiLineEdit, "mle_", "MultiLineEdit", 50272, "modified", true },
    { SystemType::RichTextEdit, ToolRichTextEdit, "rte_", "RichTextEdit", 50284, "modified", true },
    { SystemType::HScrollBar, ToolHScrollBar, "hsb_", "HScrollBar", 50267, "moved", false },
    { SystemType::VScrollBar, ToolVScrollBar, "vsb_", "VScrollBar", 50291, "moved", false },
    { SystemType::HTrackBar, ToolHTrackBar, "htb_", "HTrackBar", 51356, "moved", true },
    { SystemType::VTrackBar, ToolVTrackBar, "vtb_", "VTrackBar", 51357, "moved", true },
    { SystemType::HProgressBar, ToolHProgressBar, "hpb_", "HProgressBar", 51354, "constructor", false },
    { SystemType::VProgressBar, ToolVProgressBar, "vpb_", "VProgressBar", 51355, "constructor", false },
    { SystemType::DropDownListBox, ToolDropDownListBox, "ddlb_", "DropDownListBox", 50259, "selectionchanged", true },
    { SystemType::DropDownPictureListBox, ToolDropDownPictureListBox, "ddplb_", "DropDown PictureListBox", 50260, "selectionchanged", true },
    { SystemType::ListBox, ToolListBox, "lb_", "ListBox", 50269, "selectionchanged", true },
    { SystemType::PictureListBox, ToolPictureListBox, "plb_", "PictureListBox", 50278, "selectionchanged", true },
    { SystemType::ListView, ToolListView, "lv_", "ListView", 50271, "selectionchanged", true },
    { SystemType::TreeView, ToolTreeView, "tv_", "TreeView", 50288, "selectionchanged", true },
    { SystemType::Gridsheet, ToolGridsheet, "gs_", "Gridsheet", 50262, "itemchanged", true },
    { SystemType::Graph, ToolGraph, "gr_", "Graph", 50266, "clicked", false },
    { SystemType::OleControl, ToolOle, "ole_", "OleControl", 50273, "doubleclicked", true },
    { SystemType::UserObject, ToolUserObject, "uo_", "UserObject", 50290, "constructor", true },
    { SystemType::Tab, ToolTab, "tab_", "Tab", 50287, "selectionchanged", true },
    { PlacedControl::tabPage, 0, "tabpage_", "TabPage", 50289 },
    { SystemType::FunctionObject, 0, "cc_" },
    { SystemType::GridsheetText, 0, "st_" },
    { SystemType::GridsheetPicture, 0, "p_" },
    { SystemType::GridsheetColumn, 0, "column_" },
    { SystemType::GridsheetCompute, 0, "compute_" },
};
// clang-format on
static_assert(std::ranges::none_of(all, [](auto& control) {
    return control.field != 0 && std::ranges::count(all, control.field, &PlacedControl::field) > 1;
}));
constexpr std::size_t onFirstPage = 18;
constexpr std::size_t onSecondPage
    = std::ranges::count_if(all, [](auto& control) { return control.field != 0; }) - onFirstPage;

constexpr PlacedControl const* Find(TypeCode type)
{
    if (type == SystemType::OleCustomControl)
        type = SystemType::OleControl; // the developer knows them as one
    auto const* const found = std::ranges::find(all, type, &PlacedControl::type);
    return found == std::end(all) ? nullptr : found;
}

}

#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "resources/TextIds.h"

#include <string_view>

// How the names of one kind of control begin, unless the developer has chosen something else.
struct NamePrefix {
    static constexpr TypeCode tabPage = 0;

    TypeCode type;
    TextId standard; // its number is also the id of the field in which it is changed
    std::string_view label = {}; // of that field; none: it cannot be changed
};

// In the order of the fields, which fill two pages of the options.
constexpr std::size_t prefixesOnFirstPage = 18, prefixesOnSecondPage = 17;
constexpr NamePrefix namePrefixes[] = {
    { SystemType::CommandButton, TextId::CommandButtonPrefix, "CommandButton" },
    { SystemType::PictureButton, TextId::PictureButtonPrefix, "PictureButton" },
    { SystemType::CheckBox, TextId::CheckBoxPrefix, "CheckBox" },
    { SystemType::RadioButton, TextId::RadioButtonPrefix, "RadioButton" },
    { SystemType::StaticText, TextId::StaticTextPrefix, "StaticText" },
    { SystemType::StaticHyperlink, TextId::StaticHyperlinkPrefix, "StaticHyperLink" },
    { SystemType::Picture, TextId::PicturePrefix, "Picture" },
    { SystemType::PictureHyperlink, TextId::PictureHyperlinkPrefix, "PictureHyperLink" },
    { SystemType::GroupBox, TextId::GroupBoxPrefix, "GroupBox" },
    { SystemType::Line, TextId::LinePrefix, "Line" },
    { SystemType::Oval, TextId::OvalPrefix, "Oval" },
    { SystemType::Rectangle, TextId::RectanglePrefix, "Rectangle" },
    { SystemType::RoundRectangle, TextId::RoundRectanglePrefix, "RoundRectangle" },
    { SystemType::SingleLineEdit, TextId::SingleLineEditPrefix, "SingleLineEdit" },
    { SystemType::EditMask, TextId::EditMaskPrefix, "EditMask" },
    { SystemType::MultiLineEdit, TextId::MultiLineEditPrefix, "MultiLineEdit" },
    { SystemType::RichTextEdit, TextId::RichTextEditPrefix, "RichTextEdit" },
    { SystemType::HScrollBar, TextId::HScrollBarPrefix, "HScrollBar" },
    { SystemType::VScrollBar, TextId::VScrollBarPrefix, "VScrollBar" },
    { SystemType::HTrackBar, TextId::HTrackBarPrefix, "HTrackBar" },
    { SystemType::VTrackBar, TextId::VTrackBarPrefix, "VTrackBar" },
    { SystemType::HProgressBar, TextId::HProgressBarPrefix, "HProgressBar" },
    { SystemType::VProgressBar, TextId::VProgressBarPrefix, "VProgressBar" },
    { SystemType::DropDownListBox, TextId::DropDownListBoxPrefix, "DropDownListBox" },
    { SystemType::DropDownPictureListBox, TextId::DropDownPictureListBoxPrefix, "DropDown PictureListBox" },
    { SystemType::ListBox, TextId::ListBoxPrefix, "ListBox" },
    { SystemType::PictureListBox, TextId::PictureListBoxPrefix, "PictureListBox" },
    { SystemType::ListView, TextId::ListViewPrefix, "ListView" },
    { SystemType::TreeView, TextId::TreeViewPrefix, "TreeView" },
    { SystemType::Gridsheet, TextId::GridsheetPrefix, "Gridsheet" },
    { SystemType::Graph, TextId::GraphPrefix, "Graph" },
    { SystemType::OleControl, TextId::OleControlPrefix, "OleControl" },
    { SystemType::UserObject, TextId::UserObjectPrefix, "UserObject" },
    { SystemType::Tab, TextId::TabPrefix, "Tab" },
    { NamePrefix::tabPage, TextId::TabPagePrefix, "tabpage" },
    { SystemType::FunctionObject, TextId::FunctionObjectPrefix },
    { SystemType::GridsheetText, TextId::StaticTextPrefix },
    { SystemType::GridsheetPicture, TextId::PicturePrefix },
    { SystemType::GridsheetColumn, TextId::ColumnPrefix },
    { SystemType::GridsheetCompute, TextId::ComputePrefix },
};

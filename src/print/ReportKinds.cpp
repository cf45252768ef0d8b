#include "print/ReportKinds.h"

#include <algorithm>

namespace {

constexpr std::string_view staticText
    = "4 5 6 7 8 2 23 10 24 9 20 1 21 22 26 26?27 26?29 25 F12 28 30",
    picture = "4 5 6 7 8 2 13 10 15 9 12 1 14 16 17 18", scrollBar = "4 5 6 7 8 14 15 16 2 10 13 9 12 1",
    multiLine = "4 5 6 7 8 33 2 24 27 28 10 26 29 30 34 25 9 21 1 22 23 31 32 36 35c F13 37",
    shape = "9 10 11 12 2 4 7 1 8 5 6";

constexpr ReportKind kinds[] = {
    { SystemType::Window, "Window",
        "4 5 6 7 26~ 27~ 28~ 29~ 2 8 9 9?10 11 13 14 15 16 17 18 18!19 20 21 23 24 25" },
    { SystemType::UserObject, "UserObject",
        "4 5 6 7 8 2 12 13 14 10 15 22 9 19 1 18 16 20 21 23~ 24~ 25~ 26~ 27~ 31" },
    { SystemType::Gridsheet, "Gridsheet",
        "4 5 6 7 8 2 12 10 15 9 1 13 13?14 16 17 18 19 20 21 21!22 23 24 25 26" },
    { SystemType::Picture, "Picture", picture },
    { SystemType::PictureHyperlink, "Picture", picture },
    { SystemType::StaticText, "StaticText", staticText },
    { SystemType::StaticHyperlink, "StaticText", staticText },
    { SystemType::CheckBox, "CheckBox", "4 5 6 7 8 2 23 10 21 22 24 9 20 1 25 26 27 28 28?29 30 F12" },
    { SystemType::CommandButton, "CommandButton", "4 5 6 7 8 2 21 10 22 1 9 20 23 24 F12" },
    { SystemType::DropDownListBox, "DropDownListBox",
        "4 5 6 7 8 33 2 24 31 32 10 26 27 28 29 30 25 9 21 1 35c 22 23 F13 36 34" },
    { SystemType::DropDownPictureListBox, "DropDownPictureListBox",
        "4 5 6 7 8 33 2 24 31 32 10 26 27 28 29 30 25 9 21 1 35c 22 23 F13 36 40 41 42 34 38 39" },
    { SystemType::Graph, "Graph",
        "4 5 6 7 8 2 13 10 9 12 1 16 17 18 33 19~ 20~ 23~ 24~ 25~ 21 14 14?32 15 30" },
    { SystemType::GroupBox, "GroupBox", "4 5 6 7 8 2 23 10 24 9 20 1 21 22 F12 25" },
    { SystemType::HScrollBar, "HScrollBar", scrollBar },
    { SystemType::VScrollBar, "VScrollBar", scrollBar },
    { SystemType::Line, "Line", "7 8 9 10 2 4 1 5 6" },
    { SystemType::ListBox, "ListBox", "4 5 6 7 8 2 23 25 26 10 35 24 27 28 29 9 20 1 21 22 31c F12 32 30" },
    { SystemType::PictureListBox, "PictureListBox",
        "4 5 6 7 8 2 23 25 26 10 35 24 27 28 29 9 20 1 21 22 31c F12 32 38 39 40 30 36 37" },
    { SystemType::ListView, "ListView",
        "4 5 6 7 8 2 24 10 63 64 25 9 21 1 22 23 26c F13 27 28 29 30 31 32 33 34 35 36 37 47 48 52 53 54 56 "
        "57 58 60 61 "
        "62 49 50 51 55 59" },
    { SystemType::MultiLineEdit, "MultilineEdit", multiLine },
    { SystemType::EditMask, "EditMask",
        "4 5 6 7 8 33 2 24 27 28 10 26 29 30 34 25 9 21 1 22 23 31 32 36 35c F13 37 41 42 45 47 43 44 48" },
    { SystemType::Oval, "Oval", shape },
    { SystemType::Rectangle, "Rectangle", shape },
    { SystemType::RoundRectangle, "RoundRectangle", "9 10 11 12 14 13 2 4 7 1 8 5 6" },
    { SystemType::OleControl, "OleControl", "4 5 6 7 8 2 14 10 15 9 18 1 17 16 19 20 23 24 26 27 28 29" },
    { SystemType::OleCustomControl, "OleCustomControl",
        "4 5 6 7 8 2 14 10 15 9 18 1 17 16 19 20 23 34 F26 24 25 35" },
    { SystemType::PictureButton, "PictureButton", "4 5 6 7 8 2 21 10 26 27 22 9 20 1 25 23 24 28 29 F12" },
    { SystemType::RadioButton, "RadioButton", "4 5 6 7 8 2 23 10 24 9 20 1 26 25 27 21 22 F12 28" },
    { SystemType::RichTextEdit, "RichTextEdit",
        "4 5 6 7 8 2 38 10 39 9 1 40c 41 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29 30 31 32 33 "
        "34 35 36" },
    { SystemType::SingleLineEdit, "SingleLineEdit",
        "4 5 6 7 8 30 2 24 10 27 26 25 9 21 1 22 23 29 28 32 31c F13 33" },
    { SystemType::Tab, "Tab",
        "4 5 6 7 8 2 12 10 9 22 1 23 F14 36 31 11 34 24 27 25 32 33 28 26 30 29 37 35" },
    { SystemType::TreeView, "TreeView",
        "4 5 6 7 8 2 24 10 25 50 51 9 21 1 22 23 26c F13 27 29 30 31 32 33 34 35 28 41 43 44 45 47 48 49 42 "
        "46" },
    { SystemType::GridsheetBand, "Band" },
    { SystemType::GridsheetText, "Text" },
    { SystemType::GridsheetColumn, "Column" },
    { SystemType::GridsheetCompute, "Computed Field" },
    { SystemType::GridsheetPicture, "Picture" },
};

// Readers of these reports know them so.
constexpr std::pair<std::string_view, std::string_view> printedNames[] = {
    { "LeftText", "LefText" },
    { "OverlapPercent", "OverLapPercent" },
    { "FontCharSet", "FontCharset" },
    { "AllowEdit", "Edit" },
    { "LayoutRTL", "LayoutRtL" },
    { "UnderLine", "Underline" },
    { "ShadeColor", "TextColor" },
};

}

ReportKind const* FindReportKind(TypeCode type)
{
    auto const found = std::ranges::find(kinds, type, &ReportKind::type);
    return found == std::end(kinds) ? nullptr : found;
}

std::string_view PrintedName(PropertyRow const& property)
{
    constexpr std::string_view prefix = "Init_"; // of rich text
    auto const found = std::ranges::find(
        printedNames, property.name, &std::pair<std::string_view, std::string_view>::first);
    if (found != std::end(printedNames))
        return found->second;
    bool const isReading = property.name == "RightToLeft"
        && (property.owner == SystemType::ListBox || property.owner == SystemType::PictureListBox
            || property.owner == SystemType::ListView || property.owner == SystemType::TreeView);
    return isReading                        ? "RtLReading"
        : property.name.starts_with(prefix) ? property.name.substr(prefix.size())
                                            : property.name;
}

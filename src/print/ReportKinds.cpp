/*
 * Holds what the reports know about types of objects: the name for the heading, the properties to
 * print and the names under which they appear. FindReportKind gives the row of a type, whose
 * property list goes to PrintProperties word by word, and PrintedName supplies the label when a
 * value is written. The tables are constant and are searched from the start. Labels affect the
 * output alone; rows and values are looked up under the catalogue's names, so a list must use
 * those.
 */
#include "print/ReportKinds.h"

#include <algorithm>

namespace {

// Lists that several types share. Their order is the order of the printed lines. The pieces of a
// literal are joined without a separator, so each piece but the last must end in a blank;
// otherwise two words merge into one that no catalogue row matches, and both lines vanish from the
// report. Font is not a single property but stands for the text size and the font fields after it.
// Border?BorderColor prints the colour only for a control with a border.
constexpr std::string_view staticText
    = "X Y Width Height TabOrder Visible Enabled DragAuto Text DragIcon Pointer Tag TextColor BackColor "
      "Border Border?BorderColor Border?BorderStyle Alignment Font FillPattern FocusRectangle",
    picture = "X Y Width Height TabOrder Visible Enabled DragAuto PictureName DragIcon Pointer Tag "
              "OriginalSize Invert Border BorderStyle",
    scrollBar = "X Y Width Height TabOrder MinPosition MaxPosition Position Visible DragAuto StdHeight "
                "DragIcon Pointer Tag",
    trackBar = "X Y Width Height TabOrder MinPosition MaxPosition Position TickFrequency PageSize LineSize "
               "SliderSize Visible DragAuto Slider TickMarks DragIcon Pointer Tag",
    progressBar = "X Y Width Height TabOrder MinPosition MaxPosition Position SetStep Visible DragAuto "
                  "SmoothScroll DragIcon Pointer Tag",
    multiLine = "X Y Width Height TabOrder Limit Visible Enabled HScrollBar VScrollBar DragAuto Border "
                "AutoHScroll AutoVScroll TabStop Text DragIcon Pointer Tag TextColor BackColor Alignment "
                "TextCase DisplayOnly Accelerator Font BorderStyle",
    shape = "X Y Width Height Visible LineColor FillColor Tag FillPattern LineStyle LineThickness";

// One row for each type, since the search stops at the first match. The name is what readers see
// and may be shared: a PictureHyperlink is headed Picture. Rows without a list, such as the
// gridsheet's bands and columns, have all their saved properties printed, and so has a type
// without a row, such as GridsheetObject. For a window that has a title bar and is resizable,
// TitleBar?Title prints the title and Resizable!Border leaves the border out, while UnitsPerLine~
// gives a line only when it is not 0.
constexpr ReportKind kinds[] = {
    { SystemType::Window, "Window",
        "X Y Width Height UnitsPerLine~ LinesPerPage~ UnitsPerColumn~ ColumnsPerPage~ Visible Enabled "
        "TitleBar TitleBar?Title MenuName ControlMenu MinBox MaxBox HScrollBar VScrollBar Resizable "
        "Resizable!Border WindowType WindowState BackColor Icon Pointer" },
    { SystemType::UserObject, "UserObject",
        "X Y Width Height TabOrder Visible Enabled HScrollBar VScrollBar DragAuto Border Text DragIcon "
        "Pointer Tag BackColor ObjectType ClassName LibraryName Style~ UnitsPerLine~ LinesPerPage~ "
        "UnitsPerColumn~ ColumnsPerPage~ PictureName" },
    { SystemType::Gridsheet, "Gridsheet",
        "X Y Width Height TabOrder Visible Enabled DragAuto DataObject DragIcon Tag TitleBar TitleBar?Title "
        "ControlMenu MinBox MaxBox HScrollBar VScrollBar Resizable Resizable!Border Icon HSplitScroll "
        "LiveScroll BorderStyle" },
    { SystemType::Picture, "Picture", picture },
    { SystemType::PictureHyperlink, "Picture", picture },
    { SystemType::StaticText, "StaticText", staticText },
    { SystemType::StaticHyperlink, "StaticText", staticText },
    { SystemType::CheckBox, "CheckBox",
        "X Y Width Height TabOrder Visible Enabled DragAuto TextColor BackColor Text DragIcon Pointer Tag "
        "Automatic Checked LeftText ThreeState ThreeState?ThirdState BorderStyle Font" },
    { SystemType::CommandButton, "CommandButton",
        "X Y Width Height TabOrder Visible Enabled DragAuto Text Tag DragIcon Pointer Cancel Default Font" },
    { SystemType::DropDownListBox, "DropDownListBox",
        "X Y Width Height TabOrder Limit Visible Enabled HScrollBar VScrollBar DragAuto AllowEdit "
        "AutoHScroll Border Sorted ShowList Text DragIcon Pointer Tag Accelerator TextColor BackColor Font "
        "BorderStyle Item" },
    { SystemType::DropDownPictureListBox, "DropDownPictureListBox",
        "X Y Width Height TabOrder Limit Visible Enabled HScrollBar VScrollBar DragAuto AllowEdit "
        "AutoHScroll Border Sorted ShowList Text DragIcon Pointer Tag Accelerator TextColor BackColor Font "
        "BorderStyle PictureWidth PictureHeight PictureMaskColor Item ItemPictureIndex PictureName" },
    { SystemType::Graph, "Graph",
        "X Y Width Height TabOrder Visible Enabled DragAuto DragIcon Pointer Tag TextColor BackColor "
        "ShadeColor FocusRectangle OverlapPercent~ Spacing~ Elevation~ Rotation~ Perspective~ Title Border "
        "Border?BorderStyle GraphType Legend" },
    { SystemType::GroupBox, "GroupBox",
        "X Y Width Height TabOrder Visible Enabled DragAuto Text DragIcon Pointer Tag TextColor BackColor "
        "Font BorderStyle" },
    { SystemType::HScrollBar, "HScrollBar", scrollBar },
    { SystemType::VScrollBar, "VScrollBar", scrollBar },
    { SystemType::HTrackBar, "HTrackBar", trackBar },
    { SystemType::VTrackBar, "VTrackBar", trackBar },
    { SystemType::HProgressBar, "HProgressBar", progressBar },
    { SystemType::VProgressBar, "VProgressBar", progressBar },
    { SystemType::Line, "Line", "BeginX BeginY EndX EndY Visible LineColor Tag LineStyle LineThickness" },
    { SystemType::ListBox, "ListBox",
        "X Y Width Height TabOrder Visible Enabled HScrollBar VScrollBar DragAuto RightToLeft Border Sorted "
        "MultiSelect TabStop DragIcon Pointer Tag TextColor BackColor Accelerator Font BorderStyle Item" },
    { SystemType::PictureListBox, "PictureListBox",
        "X Y Width Height TabOrder Visible Enabled HScrollBar VScrollBar DragAuto RightToLeft Border Sorted "
        "MultiSelect TabStop DragIcon Pointer Tag TextColor BackColor Accelerator Font BorderStyle "
        "PictureWidth PictureHeight PictureMaskColor Item ItemPictureIndex PictureName" },
    { SystemType::ListView, "ListView",
        "X Y Width Height TabOrder Visible Enabled DragAuto RightToLeft LayoutRTL Border DragIcon Pointer "
        "Tag TextColor BackColor Accelerator Font BorderStyle AutoArrange ButtonHeader DeleteItems "
        "EditLabels ExtendedSelect FixedLocations ShowHeader LabelWrap Scrolling HideSelection SortType View "
        "LargePictureWidth LargePictureHeight LargePictureMaskColor SmallPictureWidth SmallPictureHeight "
        "SmallPictureMaskColor StatePictureWidth StatePictureHeight StatePictureMaskColor Item "
        "ItemPictureIndex LargePictureName SmallPictureName StatePictureName" },
    { SystemType::MultiLineEdit, "MultilineEdit", multiLine },
    { SystemType::EditMask, "EditMask",
        "X Y Width Height TabOrder Limit Visible Enabled HScrollBar VScrollBar DragAuto Border AutoHScroll "
        "AutoVScroll TabStop Text DragIcon Pointer Tag TextColor BackColor Alignment TextCase DisplayOnly "
        "Accelerator Font BorderStyle MaskDataType Mask DisplayData MinMax AutoSkip Spin UseCodeTable" },
    { SystemType::Oval, "Oval", shape },
    { SystemType::Rectangle, "Rectangle", shape },
    { SystemType::RoundRectangle, "RoundRectangle",
        "X Y Width Height CornerWidth CornerHeight Visible LineColor FillColor Tag FillPattern LineStyle "
        "LineThickness" },
    { SystemType::OleControl, "OleControl",
        "X Y Width Height TabOrder Visible Enabled DragAuto Border DragIcon Pointer Tag BackColor "
        "BorderStyle FocusRectangle IsDragTarget DisplayName Resizable Activation DisplayType "
        "ContentsAllowed LinkUpdateOptions" },
    { SystemType::OleCustomControl, "OleCustomControl",
        "X Y Width Height TabOrder Visible Enabled DragAuto Border DragIcon Pointer Tag BackColor "
        "BorderStyle FocusRectangle IsDragTarget DisplayName TextColor Font Default Cancel Alignment" },
    { SystemType::PictureButton, "PictureButton",
        "X Y Width Height TabOrder Visible Enabled DragAuto PictureName DisabledName Text DragIcon Pointer "
        "Tag OriginalSize Cancel Default HTextAlign VTextAlign Font" },
    { SystemType::RadioButton, "RadioButton",
        "X Y Width Height TabOrder Visible Enabled DragAuto Text DragIcon Pointer Tag Automatic Checked "
        "LeftText TextColor BackColor Font BorderStyle" },
    { SystemType::RichTextEdit, "RichTextEdit",
        "X Y Width Height TabOrder Visible Enabled DragAuto Border DragIcon Tag Accelerator BorderStyle "
        "Pointer Init_HScrollBar Init_VScrollBar Init_BackColor Init_Modified Init_WordWrap "
        "Init_PicturesAsFrame Init_ReturnsVisible Init_SpacesVisible Init_TabsVisible "
        "Init_InputFieldBackColor Init_InputFieldsVisible Init_InputFieldNamesVisible Init_RulerBar "
        "Init_TabBar Init_ToolBar Init_HeaderFooter Init_PopMenu Init_UndoDepth Init_LeftMargin "
        "Init_TopMargin Init_RightMargin Init_BottomMargin Init_DocumentName Init_DisplayOnly" },
    { SystemType::SingleLineEdit, "SingleLineEdit",
        "X Y Width Height TabOrder Limit Visible Enabled DragAuto AutoHScroll Border Text DragIcon Pointer "
        "Tag TextColor BackColor TextCase Password DisplayOnly Accelerator Font BorderStyle" },
    { SystemType::Tab, "Tab",
        "X Y Width Height TabOrder Visible Enabled DragAuto DragIcon Pointer Tag BackColor Font Alignment "
        "BoldSelectedText BringToTop CreateOnDemand FixedWidth FocusOnButtonDown Multiline PerpendicularText "
        "PictureOnRight Flickhints RaggedRight ShowPicture ShowText SelectedTab TabPosition" },
    { SystemType::TreeView, "TreeView",
        "X Y Width Height TabOrder Visible Enabled DragAuto Border RightToLeft LayoutRTL DragIcon Pointer "
        "Tag TextColor BackColor Accelerator Font BorderStyle EditLabels DeleteItems HasButtons HasLines "
        "LinesAtRoot DisableDragDrop HideSelection Indent SortType PictureWidth PictureHeight "
        "PictureMaskColor StatePictureWidth StatePictureHeight StatePictureMaskColor PictureName "
        "StatePictureName" },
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

// Null means that the type has no row, which is not an error: callers then fall back to the system
// type's own name and to all saved properties. The row belongs to the constant table, so the
// pointer stays valid and must not be freed.
ReportKind const* FindReportKind(TypeCode type)
{
    auto const found = std::ranges::find(kinds, type, &ReportKind::type);
    return found == std::end(kinds) ? nullptr : found;
}

// The label of a property in the report. Fixed replacements come first and hold for all types,
// then two names that depend on the owner, then the prefix of rich text; what none of these
// touches keeps its catalogue name. The result is a view of a literal or of the row's own name, so
// nothing is copied here. It is no key for another search, since FindProperty expects the
// catalogue's name.
std::string_view PrintedName(PropertyRow const& property)
{
    constexpr std::string_view prefix = "Init_"; // of rich text
    // The comparison is by the whole name, so a replacement such as LayoutRtL for LayoutRTL does
    // not touch longer names that contain it.
    auto const found = std::ranges::find(
        printedNames, property.name, &std::pair<std::string_view, std::string_view>::first);
    // This return comes before the rules below, so a name in the table would escape them. An entry
    // for RightToLeft, for example, would replace it for all owners, including the four that get a
    // label of their own here.
    if (found != std::end(printedNames))
        return found->second;
    // For these four owners the property is printed as RtLReading; with another owner it stays
    // RightToLeft. What counts is the owner in the catalogue row and not the type of the object
    // being printed, so the row must name the control itself.
    bool const isReading = property.name == "RightToLeft"
        && (property.owner == SystemType::ListBox || property.owner == SystemType::PictureListBox
            || property.owner == SystemType::ListView || property.owner == SystemType::TreeView);
    // Both scroll bars share one property list with StdHeight in it. A vertical bar has its
    // standard size across, so its line is called StdWidth, while the horizontal bar keeps
    // StdHeight.
    bool const isAcross = property.name == "StdHeight" && property.owner == SystemType::VScrollBar;
    // At most one of the first two cases can apply, as they ask for different names. In the third
    // the five characters of the prefix are cut off: Init_WordWrap becomes WordWrap, and
    // Init_DisplayOnly gets the same label as the DisplayOnly of other edit controls.
    return isReading                        ? "RtLReading"
        : isAcross                          ? "StdWidth"
        : property.name.starts_with(prefix) ? property.name.substr(prefix.size())
                                            : property.name;
}

#pragma once

#include "platform/values/ClassIds.h"

#include <span>
#include <string_view>

// The properties that the program knows by name. They are the first words of the catalogue, so each of them
// is a PropertyWord. A point in a name is an underscore here.
namespace Property {
// clang-format off
enum Word : std::uint16_t {
    Tag, Visible, X, Y, Width, Height, TabOrder, TabSequence, DragIcon, DragIcon_Divider, DragAuto,
    BringToTop, TextSize, Weight, FontCharSet, FontPitch, FontFamily, FaceName, Italic, UnderLine,
    Pointer, TextColor, BackColor, Enabled, Text, BorderStyle, MenuName, WindowType, WindowState,
    ToolbarVisible, ToolbarAlignment, ToolbarX, ToolbarY, ToolbarWidth, ToolbarHeight, KeyboardIcon,
    LineColor, LineStyle, LineThickness, Automatic, Checked, LeftText, ThreeState, ThirdState,
    RightToLeft, LayoutRTL, Cancel, Default, OriginalSize, PictureName, Map3DColors, MaskColor,
    DisabledName, HTextAlign, VTextAlign, Alignment, Border, BorderColor, FillPattern, FocusRectangle,
    Invert, FillColor, BeginX, BeginY, EndX, EndY, CornerWidth, CornerHeight, AutoHScroll, Password,
    TextCase, Limit, Accelerator, DisplayOnly, HideSelection, HScrollBar, VScrollBar, AutoVScroll,
    TabStop, IgnoreDefaultButton, MaskDataType, Mask, AutoSkip, Spin, DisplayData, Increment, MinMax,
    UseCodeTable, StdHeight, MinPosition, MaxPosition, Position, Sorted, MultiSelect, Item,
    ExtendedSelect, DisableNoScroll, ItemPictureIndex, PictureWidth, PictureHeight, PictureMaskColor,
    AllowEdit, ShowList, AutoArrange, ButtonHeader, DeleteItems, EditLabels, FixedLocations, ShowHeader,
    LabelWrap, Scrolling, SortType, View, LargePictureName, LargePictureWidth, LargePictureHeight,
    LargePictureMaskColor, SmallPictureName, SmallPictureWidth, SmallPictureHeight, SmallPictureMaskColor,
    StatePictureName, StatePictureWidth, StatePictureHeight, StatePictureMaskColor, HasFocus, Selected,
    Bold, CutHighlighted, DropHighlighted, Expanded, ExpandedOnce, Children, ItemHandle, Level, Label,
    PictureIndex, SelectedPictureIndex, StatePictureIndex, OverlayPictureIndex, Data, Control, FixedWidth,
    Multiline, RaggedRight, FocusOnButtonDown, Flickhints, ShowText, ShowPicture, BoldSelectedText,
    PerpendicularText, PictureOnRight, CreateOnDemand, TabPosition, SelectedTab, Indent, HasButtons,
    HasLines, LinesAtRoot, DisableDragDrop, TitleBar, Title, DataObject, ControlMenu, Center, MinBox,
    MaxBox, Resizable, Icon, HSplitScroll, LiveScroll, Object, ObjectType, ClassName, LibraryName, Style,
    UnitsPerLine, LinesPerPage, UnitsPerColumn, ColumnsPerPage, TabTextColor, TabBackColor, FlickhintText,
    GraphType, ShadeColor, OverlapPercent, Spacing, TitleDispAttr, Elevation, Rotation, Perspective,
    Depth, Series, Category, Values, Legend, LegendDispAttr, SeriesSort, CategorySort, PieDispAttr,
    BinaryKey, BinaryIndex, Activation, DisplayType, ContentsAllowed, LinkUpdateOptions, SizeMode,
    Init_Pointer, Init_HScrollBar, Init_VScrollBar, Init_BackColor, Init_DisplayOnly, Init_Modified,
    Init_WordWrap, Init_PicturesAsFrame, Init_ReturnsVisible, Init_SpacesVisible, Init_TabsVisible,
    Init_InputFieldBackColor, Init_InputFieldsVisible, Init_InputFieldNamesVisible, Init_RulerBar,
    Init_TabBar, Init_ToolBar, Init_HeaderFooter, Init_PopMenu, Init_UndoDepth, Init_LeftMargin,
    Init_TopMargin, Init_RightMargin, Init_BottomMargin, Init_DocumentName, IMEMode, Shortcut,
    ParentWindow, MicroHelp, ToolbarItemVisible, ToolbarItemName, ToolbarItemDownName, ToolbarItemText,
    ToolbarItemBarIndex, ToolbarItemOrder, ToolbarItemSpace, ToolbarItemDown, ShiftToRight, MergeOption,
    MenuItemType, ProxyName, URL, SetStep, SmoothScroll, Vertical, TickMarks, TickFrequency, PageSize,
    LineSize, Slider, SliderSize, color, pen_color, background_color, font_height, font_weight,
    font_charset, font_pitch, font_family, font_face, font_italic, font_underline, font_strikethrough,
    disabledlook, Gridlines, Checkboxes, TrackSelect, HeaderDragDrop, FullRowSelect, OneClickActivate,
    TwoClickActivate, UnderlineCold, UnderlineHot, ClientEdge, PaletteWindow, ContextHelp, bitmapname,
    Protect, HideSnaked, Name, height_autosize, Edit_Name, EditStyle, Checkbox_3states, Checkbox_off,
    Checkbox_on, Checkbox_other, Checkbox_text, Checkbox_lefttext, Checkbox_scale, Checkbox_3D,
    Edit_CodeTable, Edit_ValidateCode, ddgs_AllowEdit, ddgs_AutoHScroll, ddgs_Case, ddgs_Limit, ddgs_Name,
    ddgs_DataColumn, ddgs_DisplayColumn, Editmask_Codetable, Editmask_Mask, Editmask_Spin,
    Editmask_SpinIncr, Editmask_SpinRange, Editmask_ReadOnly, Format, SampleFormat, Validation,
    ValidationMsg, Expression, X1, X2, Y1, Y2,
    Select, UpdateTable, LinkColumns, Grid, AutoHeight, StrikeOut, Expressions, Column, ValidateCode,
    DisplayColumn, DataColumn, Criteria, CriteriaEqual, CriteriaEdit, Kind, Attributes
};
// clang-format on
}

std::span<std::string_view const> PropertyWords(); // their texts, in the same order

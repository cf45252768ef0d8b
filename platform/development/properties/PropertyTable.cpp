#include "platform/development/properties/PropertyTable.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace {

struct Row {
    std::string_view name, help;
    std::string_view editor = {}; // keys of a descriptor, where the type does not say how it is edited
};

constexpr std::string_view colour = "Style=Color";
constexpr std::string_view maskColour = "Style=Color\tShowTransparent=true"; // then nothing is masked
constexpr std::string_view lines = "MultiLine=true";
constexpr std::string_view objectName = "Name=true";
constexpr std::string_view picture = "Style=Picture";
constexpr std::string_view pictures = "Styles=Picture\tHeaders=Picture"; // one, or a list of them

// clang-format off
constexpr Row rows[] = {
    { "Activation", "What the user does to start the server of the embedded object." },
    { "Alignment", "Where the text stands between the left and the right edge.", "Images=106|16|0|2|1" },
    { "AllowEdit", "The user can type a text, not only choose one from the list." },
    { "AppName", "The name of the application." },
    { "AutoArrange", "Icons move up and leave no gaps." },
    { "AutoHeight", "A row is as high as this text needs." },
    { "AutoHScroll", "The text scrolls sideways while the user types past the edge." },
    { "Automatic", "A click changes the mark. Without this, only scripts change it." },
    { "AutoSkip", "When the mask is full, the next control gets the focus." },
    { "AutoVScroll", "The text scrolls up while the user types past the last line." },
    { "BackColor", "The colour of the background.", colour },
    { "BeginX", "Distance of the line's beginning from the left edge." },
    { "BeginY", "Distance of the line's beginning from the upper edge." },
    { "BoldSelectedText", "The selected tab shows its text in bold letters." },
    { "Border", "Draws a border. Its look is that of BorderStyle." },
    { "BorderColor", "The colour of the border.", colour },
    { "BorderStyle", "The look of the border." },
    { "BringToTop", "Lies in front of the controls that it overlaps." },
    { "ButtonHeader", "Column headings are buttons that can be pressed." },
    { "Cancel", "The Escape key presses this button." },
    { "CategorySort", "The order of the categories along their axis." },
    { "Center", "Opens in the middle of the screen, whatever X and Y say." },
    { "Checkboxes", "Each entry has a check box." },
    { "Checked", "Has its mark when the window opens." },
    { "Class", "The class in which the error was raised." },
    { "ClassName", "The window class of an external user object." },
    { "ClientEdge", "A sunken edge inside the frame." },
    { "Column", "The column of the SELECT that is shown.", "Style=EditMenu\tReplaceSel=false" },
    { "ColumnsPerPage", "How many columns a click beside the horizontal thumb scrolls. 0: ten." },
    { "ContentsAllowed", "Whether the control takes embedded objects, linked ones, or both." },
    { "ContextHelp", "A question mark in the title bar asks for help on single controls." },
    { "ControlMenu", "A control menu at the left end of the title bar." },
    { "CornerHeight", "How far the rounding of the corners reaches down." },
    { "CornerWidth", "How far the rounding of the corners reaches across." },
    { "CreateOnDemand", "The controls of a page are created when it is first shown." },
    { "Criteria", "The user is asked for a value before rows are retrieved." },
    { "CriteriaEdit", "The value is typed in a plain field, whatever the edit style." },
    { "CriteriaEqual", "Only a value can be given, no comparison." },
    { "DataColumn", "The column whose value is stored.", "Style=EditMenu\tReplaceSel=false" },
    { "DataObject", "The Gridsheet that is shown.", objectName },
    { "Default", "The Enter key presses this button." },
    { "DeleteItems", "The user can delete entries with the Delete key." },
    { "Depth", "The depth of a three-dimensional graph, in per cent of its width." },
    { "disabledlook", "Looks disabled while it is enabled." },
    { "DisabledName", "The picture file that is shown while the button is disabled.", picture },
    { "DisableDragDrop", "The user cannot drag entries." },
    { "DisableNoScroll", "The scroll bar stays when there is nothing to scroll, and is greyed." },
    { "DisplayColumn", "The column that the list shows.", "Style=EditMenu\tReplaceSel=false" },
    { "DisplayData", "Texts and values that the spin arrows go through.", "Style=Grid\tValues=Codes\tHeaders=Text|Value" },
    { "DisplayName", "What messages and dialogs call the embedded object." },
    { "DisplayOnly", "The user can read and copy the text, but not change it." },
    { "DisplayType", "Shows the contents of the embedded object, or its icon." },
    { "DragAuto", "Pressing the mouse button on the control begins to drag it." },
    { "DragIcon", "The picture at the pointer while the control is dragged.", "Style=Picture\tDivider=Drag and Drop" },
    { "EditLabels", "The user can change the labels of entries." },
    { "EditStyle", "How a value is typed." },
    { "Elevation", "From how far above a three-dimensional graph is seen, in degrees." },
    { "Enabled", "The user can work with it. Otherwise it is grey and takes no clicks." },
    { "EndX", "Distance of the line's end from the left edge." },
    { "EndY", "Distance of the line's end from the upper edge." },
    { "Expression", "What the field shows: columns, texts and functions.", "Style=EditDialog" },
    { "ExtendedSelect", "The user selects several entries with Shift, Ctrl or by dragging." },
    { "FaceName", "The font.", "Style=Font\tFontProperty=FaceName" },
    { "FillColor", "The colour inside.", colour },
    { "FillPattern", "The pattern inside." },
    { "FixedLocations", "The user cannot move the icons." },
    { "FixedWidth", "All tabs are equally wide." },
    { "Flickhints", "A hint appears while the pointer rests on a tab." },
    { "FlickhintText", "The hint that appears while the pointer rests here." },
    { "FocusOnButtonDown", "A tab shows the focus rectangle when it is clicked." },
    { "FocusRectangle", "A dotted frame shows that the control has the focus." },
    { "FontCharSet", "The character set of the font." },
    { "FontFamily", "The kind of font that stands in where this one is not installed." },
    { "FontPitch", "Whether all characters are equally wide." },
    { "Format", "How values are shown.", "Style=EditMenu\tReplaceSel=false" },
    { "FullRowSelect", "Selecting an entry marks its whole row." },
    { "GraphType", "The kind of graph." },
    { "Gridlines", "Lines between the rows and the columns." },
    { "HasButtons", "Buttons in front of entries that can be expanded." },
    { "HasLines", "Lines connect an entry with those below it." },
    { "HeaderDragDrop", "The user can drag the columns into another order." },
    { "Height", "The height, in units of the window." },
    { "HideSelection", "The selection is shown only while the control has the focus." },
    { "HScrollBar", "A horizontal scroll bar." },
    { "HSplitScroll", "The user can split the Gridsheet into two parts that scroll separately." },
    { "HTextAlign", "Where the text stands across the picture." },
    { "Icon", "The icon of the minimised window.", picture },
    { "IgnoreDefaultButton", "The Enter key begins a new line and does not press the default button." },
    { "Increment", "How much a click on a spin arrow adds or takes away." },
    { "Indent", "How far entries are moved in below the one that they belong to. 0: as usual." },
    { "Init_BackColor", "The colour of the page.", colour },
    { "Init_BottomMargin", "The lower margin of the page." },
    { "Init_DisplayOnly", "The user can read the document, but not change it." },
    { "Init_DocumentName", "The name of the document, which print jobs bear." },
    { "Init_HeaderFooter", "Pages have a header and a footer." },
    { "Init_HScrollBar", "A horizontal scroll bar." },
    { "Init_InputFieldBackColor", "The background of input fields.", colour },
    { "Init_InputFieldNamesVisible", "Input fields show their names in place of their data." },
    { "Init_InputFieldsVisible", "Input fields are shown." },
    { "Init_LeftMargin", "The left margin of the page." },
    { "Init_Modified", "The document counts as changed from the beginning." },
    { "Init_PicturesAsFrame", "Pictures are shown as empty frames, which scroll faster." },
    { "Init_PopMenu", "A right click opens a menu." },
    { "Init_ReturnsVisible", "Shows where paragraphs end." },
    { "Init_RightMargin", "The right margin of the page." },
    { "Init_RulerBar", "A ruler above the text." },
    { "Init_SpacesVisible", "Shows blanks as dots." },
    { "Init_TabBar", "A bar with tab stops above the text." },
    { "Init_TabsVisible", "Shows tabs as arrows." },
    { "Init_ToolBar", "A tool bar above the text." },
    { "Init_TopMargin", "The upper margin of the page." },
    { "Init_UndoDepth", "How many changes the user can undo." },
    { "Init_VScrollBar", "A vertical scroll bar." },
    { "Init_WordWrap", "Lines break at the edge of the control." },
    { "Invert", "The picture is shown in inverse colours." },
    { "IsDragTarget", "Objects can be dropped on the control." },
    { "Italic", "Slanting letters." },
    { "Item", "The entries of the list.", "Headers=Text" },
    { "LabelWrap", "Long labels of icons take several lines." },
    { "LargePictureHeight", "The height of large pictures, in pixels." },
    { "LargePictureMaskColor", "The colour that is transparent in large pictures.", maskColour },
    { "LargePictureName", "The picture files of the view with large icons.", pictures },
    { "LargePictureWidth", "The width of large pictures, in pixels." },
    { "LayoutRTL", "The whole control is laid out from right to left." },
    { "LeftText", "The text stands to the left of the mark." },
    { "Legend", "Where the legend stands." },
    { "LibraryName", "The library file that registers the window class." },
    { "Limit", "How many characters the user can type. 0: as many as fit." },
    { "Line", "The line of the script in which the error was raised." },
    { "LineColor", "The colour of the line.", colour },
    { "LinesAtRoot", "Lines connect the entries of the first level." },
    { "LineSize", "How far an arrow key moves the slider." },
    { "LinesPerPage", "How many lines a click beside the vertical thumb scrolls. 0: ten." },
    { "LineStyle", "The pattern of the line. Patterns are one pixel thick.", "Images=102|24|0|1|2|3|4|-1" },
    { "LineThickness", "The thickness of the line, in units of the window." },
    { "LinkColumns", "Columns that a retrieve compares with its last arguments." },
    { "LinkUpdateOptions", "Whether a linked object is brought up to date by itself or by a script." },
    { "LiveScroll", "The rows follow while the thumb of the scroll bar is dragged." },
    { "Map3DColors", "Grey parts of the picture take the colours of buttons." },
    { "Mask", "What can be typed at each place. The arrow offers the characters of a mask.", "Style=EditMenu" },
    { "MaskColor", "The colour that is transparent in the picture.", maskColour },
    { "MaskDataType", "The type of data that is typed." },
    { "MaxBox", "A button in the title bar that maximises the window." },
    { "MaxPosition", "The highest position." },
    { "MenuItemType", "The kind of menu item." },
    { "MenuName", "The menu of the window.", objectName },
    { "MergeOption", "Where the item goes when the menu of an embedded object is merged with this one." },
    { "MicroHelp", "What the status line shows while the item is marked." },
    { "MinBox", "A button in the title bar that minimises the window." },
    { "MinPosition", "The lowest position." },
    { "Multiline", "The tabs take several rows when one is too short." },
    { "MultiSelect", "The user can select several entries, each by a click." },
    { "Number", "The number of the error." },
    { "ObjectName", "The object in which the error was raised." },
    { "ObjectType", "Drawn here, or a window class of a library file." },
    { "OneClickActivate", "A single click activates an entry." },
    { "OriginalSize", "As large as the picture file says." },
    { "OverlapPercent", "How much of a bar the next one covers, in per cent." },
    { "PageSize", "How far a click beside the slider moves it." },
    { "PaletteWindow", "A small title bar. The window stays in front of its parent." },
    { "Password", "Shows an asterisk in place of each character." },
    { "PerpendicularText", "The text stands across the tab." },
    { "Perspective", "How near a three-dimensional graph is seen, from 1 to 100." },
    { "PictureHeight", "The height of the pictures, in pixels." },
    { "PictureMaskColor", "The colour that is transparent in the pictures.", maskColour },
    { "PictureName", "The picture: one of the stock, or a file.", pictures },
    { "PictureOnRight", "The picture of a tab stands to the right of its text." },
    { "PictureWidth", "The width of the pictures, in pixels." },
    { "Pointer", "The mouse pointer over this object.", "Style=Pointer" },
    { "Position", "The position when the window opens." },
    { "RaggedRight", "Rows of tabs need not be equally long." },
    { "Resizable", "The user can pull the frame to another size." },
    { "RightToLeft", "Text is read from right to left." },
    { "Rotation", "From which side a three-dimensional graph is seen, in degrees." },
    { "RoutineName", "The script in which the error was raised." },
    { "Scrolling", "The list scrolls when not all entries have room." },
    { "Select", "The SELECT that gives the rows. Design > Form > SQL Select changes it." },
    { "SelectedTab", "The number of the page that is in front when the window opens." },
    { "SeriesSort", "The order of the series." },
    { "SetStep", "How far one step moves the bar." },
    { "ShadeColor", "The colour of the shaded sides.", colour },
    { "ShiftToRight", "The item goes to the right when a descendant adds items to the menu." },
    { "ShowHeader", "Headings above the columns." },
    { "ShowList", "The list is always open." },
    { "ShowPicture", "Tabs show their pictures." },
    { "ShowText", "Tabs show their texts." },
    { "SizeMode", "Whether the embedded object is stretched to the size of the control." },
    { "Slider", "The track has a slider that can be moved." },
    { "SliderSize", "The size of the slider. 0: as usual." },
    { "SmallPictureHeight", "The height of small pictures, in pixels." },
    { "SmallPictureMaskColor", "The colour that is transparent in small pictures.", maskColour },
    { "SmallPictureName", "The picture files of all views but the one with large icons.", pictures },
    { "SmallPictureWidth", "The width of small pictures, in pixels." },
    { "SmoothScroll", "The bar grows without steps." },
    { "Sorted", "The list keeps its entries in alphabetical order." },
    { "SortType", "The order of the entries." },
    { "Spacing", "The gap between categories, in per cent of a bar." },
    { "Spin", "Arrows at the right edge change the value." },
    { "StatePictureHeight", "The height of state pictures, in pixels." },
    { "StatePictureMaskColor", "The colour that is transparent in state pictures.", maskColour },
    { "StatePictureName", "The picture files in front of entries that show their state.", pictures },
    { "StatePictureWidth", "The width of state pictures, in pixels." },
    { "StdHeight", "As thick as scroll bars usually are." },
    { "Style", "The window style of an external user object, as a number." },
    { "TabBackColor", "The background of the tab.", colour },
    { "TabOrder", "The place at which the Tab key reaches the control. 0: never." },
    { "TabPosition", "The side on which the tabs stand." },
    { "TabStop", "The tab stops, in characters from the left edge.", "Headers=Position" },
    { "TabTextColor", "The colour of the text on the tab.", colour },
    { "Tag", "A text for your own use. The object does nothing with it." },
    { "Text", "The text that is shown. & marks the access key; Ctrl+Enter begins a new line.", lines },
    { "TextCase", "Whether typed letters become upper or lower case." },
    { "TextColor", "The colour of the text.", colour },
    { "TextSize", "The size of the font, in points.", "Style=Font\tFontProperty=TextSize\tExtra=Negative" },
    { "ThirdState", "Has the grey mark of the third state when the window opens." },
    { "ThreeState", "A click goes through three states: on, off and undecided." },
    { "TickFrequency", "The distance between two tick marks." },
    { "TickMarks", "The sides of the track that have tick marks." },
    { "Title", "The text in the title bar." },
    { "TitleBar", "A title bar, by which the user moves the window." },
    { "ToolbarAlignment", "The side of the window on which the tool bar stands." },
    { "ToolbarHeight", "The height of a floating tool bar." },
    { "ToolbarItemBarIndex", "The tool bar that the button stands in, from 1 to 16." },
    { "ToolbarItemDown", "The button looks pressed." },
    { "ToolbarItemDownName", "The picture of the pressed button.", picture },
    { "ToolbarItemName", "The picture of the button.", picture },
    { "ToolbarItemOrder", "The place of the button in its tool bar. 0: in the order of the menu." },
    { "ToolbarItemSpace", "The gap in front of the button." },
    { "ToolbarItemText", "The text of the button, a comma, and the hint that appears at the pointer." },
    { "ToolbarItemVisible", "The button is shown." },
    { "ToolbarVisible", "The tool bar is shown when the window opens." },
    { "ToolbarWidth", "The width of a floating tool bar." },
    { "ToolbarX", "Distance of a floating tool bar from the left edge." },
    { "ToolbarY", "Distance of a floating tool bar from the upper edge." },
    { "TrackSelect", "An entry is selected while the pointer rests on it." },
    { "TwoClickActivate", "A double click activates an entry." },
    { "UnderLine", "Underlined letters." },
    { "UnderlineCold", "Entries that a click activates are underlined." },
    { "UnderlineHot", "The entry under the pointer is underlined." },
    { "UnitsPerColumn", "The width of a column when scrolling. 0: a hundredth of the window." },
    { "UnitsPerLine", "The height of a line when scrolling. 0: a hundredth of the window." },
    { "UpdateTable", "The table to which changes go. Update Characteristics in the context menu changes it." },
    { "URL", "The address that a click opens." },
    { "UseCodeTable", "The spin arrows go through the texts of DisplayData." },
    { "ValidateCode", "Nothing but the texts of the code table can be typed." },
    { "Validation", "An expression that has to be true of a new value.", "Style=EditDialog" },
    { "ValidationMsg", "What is told when it is not: an expression, too.", "Style=EditDialog" },
    { "View", "Large icons, small icons, a list, or a table with columns." },
    { "Visible", "The user can see it." },
    { "VScrollBar", "A vertical scroll bar." },
    { "VTextAlign", "Where the text stands above or below the picture." },
    { "Weight", "Bold letters.", "Style=Font\tFontProperty=Weight" },
    { "Width", "The width, in units of the window." },
    { "WindowState", "Whether the window opens minimised, maximised, or as it was drawn." },
    { "WindowType", "How the window behaves towards others." },
    { "X", "Distance from the left edge, in units of the window.", "Divider=Place and Size" },
    { "Y", "Distance from the upper edge, in units of the window." },
};
// clang-format on

Row const& FindRow(PropertyRow const& property)
{
    static std::vector<Row const*> const byWord = [] {
        static constexpr Row unknown {};
        std::vector<Row const*> found(PropertyWordCount(), &unknown);
        for (auto const& row : rows)
            found[FindPropertyWord(row.name)] = &row;
        return found;
    }();
    return *byWord[FindPropertyWord(property.name)];
}

}

static std::string NumberKeys(std::int64_t least, std::int64_t most)
{
    return "Style=Number\tExtra=Min=" + std::to_string(least) + "\tMax=" + std::to_string(most);
}

template<class Integer>
static std::string NumberKeys()
{
    return NumberKeys(std::numeric_limits<Integer>::min(), std::numeric_limits<Integer>::max());
}

static std::string KeysOfType(TypeCode type)
{
    switch (type) {
    case SimpleType::Boolean:
        return "Style=Boolean";
    case SimpleType::Integer:
        return NumberKeys<std::int16_t>();
    case SimpleType::UnsignedInteger:
        return NumberKeys<std::uint16_t>();
    case SimpleType::Long:
        return NumberKeys<std::int32_t>();
    case SimpleType::UnsignedLong:
        return NumberKeys<std::uint32_t>();
    case SimpleType::Double:
        return "Style=Number\tDataType=double";
    case SimpleType::String:
        return "Style=EditText";
    default:
        return "Style=Enum\tDataType=string\tSystemType=" + std::string(SystemTypeName(type));
    }
}

int PlaceOfGroup(std::string_view name)
{
    static constexpr std::string_view groups[] = { "Form", "General", "TabPage", "Edit", "Mask", "Format",
        "Validation", "Items", "Page Order", "Range", "Document", "Graph", "Axis", "Text", "Appearance",
        "Font", "Pictures", "Position", "Scroll", "Toolbar" };
    auto const found = std::ranges::find_if(groups, [&](auto group) { return sameName(group, name); });
    return static_cast<int>(found - std::begin(groups));
}

std::string DescriptorOf(PropertyRow const& property)
{
    auto const& row = FindRow(property);
    bool const isNumber = property.type != SimpleType::String;
    std::string const type = row.editor == pictures && !property.isList ? std::string(picture)
        : !property.isList                                              ? KeysOfType(property.type)
        : isNumber                                                      ? "Style=Grid\tStyles=Number"
                                                                        : "Style=Grid\tStyles=EditText";
    return formatText("Group=%s\tOrder=%d\tLabel=%s\t%s\t%s\tHelp=%s", property.group, property.place,
        property.label, row.editor, type, row.help);
}

#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Fonts.h"
#include "platform/runtime/controls/ControlBorders.h"
#include "platform/runtime/controls/GraphRecord.h"
#include "platform/runtime/controls/PictureSet.h"
#include "platform/values/ClassIds.h"
#include "platform/values/CodeTable.h"
#include "platform/values/Colours.h"
#include "platform/values/InputMask.h"
#include "platform/values/Value.h"

#include <map>
#include <variant>
#include <vector>

class Instance;
class NamedPicture;
class OleObject;
class Runtime;

// What only some kinds of control have. Lengths are in pixels, enumerated values are their numbers.

struct WindowExtension {
    std::string menuName;
    int windowType = 0; // 0 main, 1 child, 2 popup, 3 response, 4 and 5 MDI frame
    int windowState = 0;
    bool titleBar = false, center = false;
    int unitsPerLine = 0, linesPerPage = 0, unitsPerColumn = 0, columnsPerPage = 0;
    bool toolbarVisible = false;
    int toolbarAlignment = 0, toolbarX = 0, toolbarY = 0, toolbarWidth = 0, toolbarHeight = 0;

    friend bool operator==(WindowExtension const&, WindowExtension const&) = default;
};

struct ButtonExtension {
    bool isCancel = false, isDefault = false;

    friend bool operator==(ButtonExtension const&, ButtonExtension const&) = default;
};

struct CheckBoxExtension { // also of the radio button, which has no third state
    bool checked = false, thirdState = false, automatic = false, threeState = false;

    friend bool operator==(CheckBoxExtension const&, CheckBoxExtension const&) = default;
};

struct StaticTextExtension { // also of the hyperlink
    int alignment = 0; // 0 left, 1 center, 2 right
    int fillPattern = 0;
    Colour borderColor = WindowTextColour;
    bool focusRectangle = false, disabledLook = false;
    std::string url;

    friend bool operator==(StaticTextExtension const&, StaticTextExtension const&) = default;
};

struct ShownPictures { // follow from the names
    Ref<NamedPicture> picture, disabledPicture; // null: without a name

    friend bool operator==(ShownPictures const&, ShownPictures const&) { return true; }
};

struct PictureExtension : ShownPictures { // also of the hyperlink and the button
    std::string pictureName, disabledName, flickhintText, url;
    bool originalSize = false, map3DColors = false, invert = false, focusRectangle = false;
    Colour maskColor = TransparentColour;
    bool isCancel = false, isDefault = false;

    friend bool operator==(PictureExtension const&, PictureExtension const&) = default;
};

struct EditExtension {
    int limit = 0; // 0: none
    bool displayOnly = false;
    std::vector<int> tabStops; // in quarters of a character
    InputMask mask; // of an edit mask

    friend bool operator==(EditExtension const&, EditExtension const&) = default;
};

struct RichTextEditExtension {
    std::string documentName;
    Colour inputFieldBackColor = WindowBackgroundColour;
    bool modified = false, displayOnly = false;
    bool picturesAsFrame = false, returnsVisible = false, spacesVisible = false, tabsVisible = false;
    bool inputFieldsVisible = false, inputFieldNamesVisible = false;
    bool rulerBar = false, tabBar = false, toolBar = false, headerFooter = false, popMenu = false;
    int undoDepth = 0;
    int leftMargin = 0, topMargin = 0, rightMargin = 0, bottomMargin = 0; // as the property holds them

    friend bool operator==(RichTextEditExtension const&, RichTextEditExtension const&) = default;
};

struct ListExtension { // also of the drop-down list
    std::vector<std::string> items;
    std::vector<int> tabStops; // in quarters of a character
    int limit = 0; // of the text that is typed; 0: none
    bool allowEdit = false, showList = false;
    bool dropsDown = false; // its list is closed
    std::vector<int> itemPictures; // a missing one is 0, no picture
    PictureSet pictures;

    friend bool operator==(ListExtension const&, ListExtension const&) = default;
};

struct ScrollBarExtension {
    int min = 0, max = 0, position = 0;

    friend bool operator==(ScrollBarExtension const&, ScrollBarExtension const&) = default;
};

struct TrackBarExtension {
    int min = 0, max = 0, position = 0;
    int tickFrequency = 0, pageSize = 0, lineSize = 0, sliderSize = 0;

    friend bool operator==(TrackBarExtension const&, TrackBarExtension const&) = default;
};

struct ProgressBarExtension {
    int min = 0, max = 0, position = 0, step = 0;

    friend bool operator==(ProgressBarExtension const&, ProgressBarExtension const&) = default;
};

struct ListViewExtension {
    std::vector<std::string> items;
    std::vector<int> itemPictures; // a missing one is 0, no picture
    PictureSet large, small, states;
    Style extendedStyle = 0;
    bool deleteItems = false, fixedLocations = false;

    friend bool operator==(ListViewExtension const&, ListViewExtension const&) = default;
};

struct TreeViewExtension {
    int indent = 0; // 0: the usual one
    PictureSet pictures, states;
    int sortType = 0;
    bool deleteItems = false;

    friend bool operator==(TreeViewExtension const&, TreeViewExtension const&) = default;
};

struct ShapeExtension { // a line has no filling, and only the round rectangle has corners
    int thickness = 1, lineStyle = 0;
    Colour lineColor = WindowTextColour;
    Colour fillColor = TransparentColour;
    int fillPattern = 0;
    int cornerHeight = 0, cornerWidth = 0;

    friend bool operator==(ShapeExtension const&, ShapeExtension const&) = default;
};

struct OleDocument { // is no property
    Ref<OleObject const> value; // null: nothing

    friend bool operator==(OleDocument const&, OleDocument const&) { return true; }
};

struct OleExtension {
    std::string binaryKey; // beside which object its data lies, and the place there
    int binaryIndex = 0;
    OleDocument document;
    int activation = 0; // 0 by script, 1 by a double click, 2 by the focus
    bool showsContents = false, isStretched = false, focusRectangle = false;
    int alignment = 0; // 0 left, 1 center, 2 right

    friend bool operator==(OleExtension const&, OleExtension const&) = default;
};

struct GridsheetExtension {
    std::string select, updateTable;
    std::vector<std::string> linkColumns;
    bool gridlines = false;
    bool isGrid = false; // its columns stand side by side under their headings
    // Of grids that are no Gridsheet of a library:
    std::string rowMarker; // column in which rows are selected and dragged
    std::string returnColumn; // to whose next cell Enter leads; empty: to the one below

    friend bool operator==(GridsheetExtension const&, GridsheetExtension const&) = default;
};

enum class EditStyle : std::uint8_t {
    edit = 1,
    dropDownList = 2,
    checkBox = 4,
    radioButtons = 8,
    dropDownGridsheet = 16,
    editMask = 32
};

struct ShownChoices { // follow from the data object
    std::string choicesOf, choicesSelect;
    std::vector<std::pair<std::string, std::string>> choicesComputed; // its computed fields: name, expression

    friend bool operator==(ShownChoices const&, ShownChoices const&) { return true; }
};

struct GridsheetFieldExtension : ShownChoices { // text, column and computed field
    int alignment = 0; // 0 left, 1 center, 2 right
    bool autoHeight = false;
    std::vector<std::string> expressions; // "Property=expression"
    std::string column, expression, format; // where the value comes from, and how it is shown

    // How a column is typed in, unless its tab order is 0.
    EditStyle editStyle = EditStyle::edit;
    std::vector<CodeEntry> codes;
    bool onlyCodes = false; // nothing else can be typed
    std::string validation, validationMessage;
    std::string dataObject, displayColumn, dataColumn; // of a drop-down Gridsheet
    std::map<std::uint16_t, Value> control; // by PropertyWord: the other properties of the control

    friend bool operator==(GridsheetFieldExtension const&, GridsheetFieldExtension const&) = default;
};

struct AttributeBlock;

struct ShownGridsheet { // follows from the data object
    Ref<AttributeBlock const>
        shown; // of the kind gridsheetobject; without bands when there is no such object

    friend bool operator==(ShownGridsheet const&, ShownGridsheet const&) { return true; }
};

struct GridsheetControlExtension : ShownGridsheet {
    std::string dataObject, icon;

    friend bool operator==(GridsheetControlExtension const&, GridsheetControlExtension const&) = default;
};

struct UserObjectExtension {
    bool isExternal = false; // a window of another library's class
    std::string className, libraryName;
    std::int64_t windowStyle = 0;
    int unitsPerLine = 0, linesPerPage = 0, unitsPerColumn = 0, columnsPerPage = 0;
    // As a page of a tab
    Colour tabTextColor = WindowTextColour, tabBackColor = ButtonFaceColour;
    std::string pictureName, flickhintText;
    Colour pictureMaskColor = TransparentColour;

    friend bool operator==(UserObjectExtension const&, UserObjectExtension const&) = default;
};

struct TabExtension {
    unsigned look = 0; // TabLook bits
    int selectedTab = 1; // counted from 1
    bool createOnDemand = false;

    friend bool operator==(TabExtension const&, TabExtension const&) = default;
};

constexpr int lastToolBar = 16; // of a menu; the first one is 1
struct MenuItemExtension {
    bool checked = false, isDefault = false, shiftToRight = false;
    int shortcut = 0; // as MenuShortcut has it
    std::string microHelp; // explains it in the status line
    std::string toolbarPicture, toolbarText; // without a picture it has no button
    int toolbarBar = 1, toolbarOrder = 0, toolbarSpace = 0;
    bool toolbarVisible = true, toolbarDown = false;

    friend bool operator==(MenuItemExtension const&, MenuItemExtension const&) = default;
};

using ControlExtension = std::variant<std::monostate, WindowExtension, ButtonExtension, CheckBoxExtension,
    StaticTextExtension, PictureExtension, EditExtension, RichTextEditExtension, ListExtension,
    ScrollBarExtension, TrackBarExtension, ProgressBarExtension, ListViewExtension, TreeViewExtension,
    OleExtension, ShapeExtension, GraphRecord, GridsheetExtension, GridsheetFieldExtension,
    GridsheetControlExtension, UserObjectExtension, TabExtension, MenuItemExtension>;

// Where a control comes from and what stands for it on the screen; says nothing about its properties.
struct ControlOrigin {
    Runtime* runtime = nullptr; // null for a block that no class has filled
    Ref<Instance> classInfo;
    Window window;
    bool isRunning = false; // not in a painter, which shows samples of what scripts will bring

    friend bool operator==(ControlOrigin const&, ControlOrigin const&) { return true; }
};

// The properties of a control as its window needs them. Blocks are equal when their controls look and work
// alike. A copy shares nothing but the instance and the window with its original.
struct AttributeBlock : ControlOrigin {
    TypeCode typeCode = 0;
    std::string name;
    Style style = 0, exStyle = 0;
    int x = 0, y = 0, width = 0, height = 0; // in pixels; a line's begin and end point
    int tabOrder = 0;
    std::uint32_t accelerator = 0; // the character
    bool dragAuto = false, bringToTop = false;
    Colour backColor = ButtonFaceColour, textColor = WindowTextColour;
    std::string tag, text, pointerName, dragIconName;
    LogFont font; // its height in points, negative; -1 without a face is the system font

    Border borderStyle = Border::none; // the one that is shown, by the three properties that follow
    Border chosenBorder = Border::none; // "BorderStyle", kept while there is no border
    bool hasBorder = true, resizable = false;

    ControlExtension extension;
    bool sizeComputed = false;
    std::vector<AttributeBlock> children; // of a container, until control objects have taken them

    template<class Extension>
    Extension& As()
    {
        return std::get<Extension>(extension);
    }
    template<class Extension>
    Extension const& As() const
    {
        return std::get<Extension>(extension);
    }

    Rect Place() const { return RectAt({ x, y }, { width, height }); } // in its container; not of a line

    friend bool operator==(AttributeBlock const&, AttributeBlock const&) = default;
};

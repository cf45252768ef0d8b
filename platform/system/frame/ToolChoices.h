#pragma once

#include "platform/development/CommandLists.h"
#include "platform/system/frame/Commands.h"
#include "platform/system/frame/Palette.h"

// The controls that can be placed on a window.
constexpr auto createTools = [] {
    using namespace CommandId;
    return Buttons(ToolSelect, ToolCommandButton, ToolPictureButton, ToolCheckBox, ToolRadioButton,
        ToolStaticText, ToolStaticHyperLink, ToolPicture, ToolPictureHyperLink, ToolGroupBox, ToolLine,
        ToolOval, ToolRectangle, ToolRoundRectangle, ToolSingleLineEdit, ToolEditMask, ToolMultiLineEdit,
        ToolRichTextEdit, ToolHScrollBar, ToolVScrollBar, ToolHTrackBar, ToolVTrackBar, ToolHProgressBar,
        ToolVProgressBar, ToolDropDownListBox, ToolDropDownPictureListBox, ToolListBox, ToolPictureListBox,
        ToolListView, ToolTreeView, ToolTab, ToolGridsheet, ToolGraph, ToolOle, ToolUserObject);
}();

PaletteChoice ChoiceOf(int command, Commands const&);

// Some tool buttons stand for several commands, or for colours. They drop down what can be chosen.
bool DropsDown(int command);
std::vector<PaletteChoice> ChoicesOf(
    int command, Commands const&); // colours with the command that mixes others, or commands

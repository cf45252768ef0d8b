#include "script/texts/DefaultEvents.h"

#include "platform/catalogue/Catalogue.h"

#include <algorithm>
#include <vector>

std::string_view DefaultEventOf(TypeCode type)
{
    struct Row {
        std::string_view event;
        std::vector<TypeCode> types;
    };
    using namespace SystemType;
    static Row const rows[] = {
        { "open", { Application, SystemType::Window } },
        { "clicked",
            { Picture, StaticText, CheckBox, CommandButton, Graph, HProgressBar, SystemType::Menu,
                RadioButton, StaticHyperlink, VProgressBar, PictureButton, PictureHyperlink } },
        { "itemchanged", { Gridsheet, DataStore, ListView } },
        { "selectionchanged",
            { DropDownListBox, DropDownPictureListBox, ListBox, PictureListBox, Tab, TreeView } },
        { "modified", { MultiLineEdit, RichTextEdit, SingleLineEdit, EditMask } },
        { "constructor", { GroupBox, Line, Oval, Rectangle, RoundRectangle } },
        { "moved", { HScrollBar, HTrackBar, VScrollBar, VTrackBar } },
        { "doubleclicked", { OleControl, OleCustomControl } },
        { "dragdrop", { UserObject } },
    };
    auto const row = std::ranges::find_if(
        rows, [&](Row const& each) { return std::ranges::count(each.types, type) > 0; });
    if (row != std::end(rows))
        return row->event;
    return DescendsFrom(type, NonVisualObject) ? "constructor" : std::string_view(); // the first that it has
}

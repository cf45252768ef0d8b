#include "platform/runtime/controls/AttributeStores.h"
#include "platform/runtime/controls/EditMaskWindow.h"
#include "platform/values/Units.h"
#include "platform/windows/OwnStyles.h"

#include <algorithm>

namespace {

constexpr AttributeRow singleLineEditRows[] = {
    { Property::AutoHScroll, StoreFlag<StyleBits { ES_AUTOHSCROLL }, StyleBits { ES_FIXEDTEXT }> },
    { Property::Password, StoreFlag<StyleBits { ES_PASSWORD }> },
    { Property::TextCase, StoreNumber<0, ES_UPPERCASE, ES_LOWERCASE> },
    { Property::HideSelection, StoreFlag<StyleBits {}, StyleBits { ES_NOHIDESEL }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RIGHT | WS_EX_RTLREADING }> },
    { Property::Limit, Store<&EditExtension::limit>, WindowNeed::content },
    { Property::DisplayOnly, Store<&EditExtension::displayOnly>, WindowNeed::content },
};

constexpr AttributeRow multiLineEditRows[] = {
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::AutoHScroll, StoreFlag<StyleBits { ES_AUTOHSCROLL }> },
    { Property::AutoVScroll, StoreFlag<StyleBits { ES_AUTOVSCROLL }, StyleBits { ES_FIXEDTEXT }> },
    { Property::Alignment, StoreNumber<0, ES_CENTER, ES_RIGHT> },
    { Property::TextCase, StoreNumber<0, ES_UPPERCASE, ES_LOWERCASE> },
    { Property::HideSelection, StoreFlag<StyleBits {}, StyleBits { ES_NOHIDESEL }> },
    { Property::IgnoreDefaultButton, StoreFlag<StyleBits { ES_WANTRETURN }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RTLREADING | WS_EX_LEFTSCROLLBAR }> },
    { Property::Limit, Store<&EditExtension::limit>, WindowNeed::content },
    { Property::DisplayOnly, Store<&EditExtension::displayOnly>, WindowNeed::content },
    { Property::TabStop, Store<&EditExtension::tabStops>, WindowNeed::content },
};

constexpr AttributeRow editMaskRows[] = {
    { Property::Alignment, StoreNumber<0, ES_CENTER, ES_RIGHT> },
    { Property::TextCase, StoreNumber<0, ES_UPPERCASE, ES_LOWERCASE> },
    { Property::DisplayOnly, Store<&EditExtension::displayOnly>, WindowNeed::content },
    { Property::Spin, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::MaskDataType, Store<&InputMask::type>, WindowNeed::content },
    { Property::Mask, Store<&InputMask::mask>, WindowNeed::content },
    { Property::AutoSkip, Store<&InputMask::autoSkip>, WindowNeed::content },
    { Property::DisplayData, Store<&InputMask::codeTable>, WindowNeed::content },
    { Property::UseCodeTable, Store<&InputMask::useCodeTable>, WindowNeed::content },
    { Property::Increment, Store<&InputMask::increment>, WindowNeed::content },
    { Property::MinMax, Store<&InputMask::range>, WindowNeed::content },
};

using RichText = RichTextEditExtension;
constexpr AttributeRow richTextEditRows[] = {
    { Property::Init_HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::Init_VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::Init_WordWrap, StoreFlag<StyleBits {}, StyleBits { ES_AUTOHSCROLL }> },
    { Property::Init_BackColor, Store<&Block::backColor>, WindowNeed::repaint },
    { Property::Init_DocumentName, Store<&RichText::documentName>, WindowNeed::newWindow },
    { Property::Init_InputFieldBackColor, Store<&RichText::inputFieldBackColor>, WindowNeed::newWindow },
    { Property::Init_Modified, Store<&RichText::modified>, WindowNeed::newWindow },
    { Property::Init_DisplayOnly, Store<&RichText::displayOnly>, WindowNeed::newWindow },
    { Property::Init_PicturesAsFrame, Store<&RichText::picturesAsFrame>, WindowNeed::newWindow },
    { Property::Init_ReturnsVisible, Store<&RichText::returnsVisible>, WindowNeed::newWindow },
    { Property::Init_SpacesVisible, Store<&RichText::spacesVisible>, WindowNeed::newWindow },
    { Property::Init_TabsVisible, Store<&RichText::tabsVisible>, WindowNeed::newWindow },
    { Property::Init_InputFieldsVisible, Store<&RichText::inputFieldsVisible>, WindowNeed::newWindow },
    { Property::Init_InputFieldNamesVisible, Store<&RichText::inputFieldNamesVisible>,
        WindowNeed::newWindow },
    { Property::Init_RulerBar, Store<&RichText::rulerBar>, WindowNeed::newWindow },
    { Property::Init_TabBar, Store<&RichText::tabBar>, WindowNeed::newWindow },
    { Property::Init_ToolBar, Store<&RichText::toolBar>, WindowNeed::newWindow },
    { Property::Init_HeaderFooter, Store<&RichText::headerFooter>, WindowNeed::newWindow },
    { Property::Init_PopMenu, Store<&RichText::popMenu>, WindowNeed::newWindow },
    { Property::Init_UndoDepth, Store<&RichText::undoDepth>, WindowNeed::newWindow },
    { Property::Init_LeftMargin, Store<&RichText::leftMargin>, WindowNeed::newWindow },
    { Property::Init_TopMargin, Store<&RichText::topMargin>, WindowNeed::newWindow },
    { Property::Init_RightMargin, Store<&RichText::rightMargin>, WindowNeed::newWindow },
    { Property::Init_BottomMargin, Store<&RichText::bottomMargin>, WindowNeed::newWindow },
};

void TellEdit(AttributeBlock const& block)
{
    auto const& edit = block.As<EditExtension>();
    EditField const field(block.window);
    field.LimitText(edit.limit);
    field.SetReadOnly(edit.displayOnly);
    field.SetTabStops(edit.tabStops);
}

void TellEditMask(AttributeBlock const& block)
{
    TellEdit(block);
    SetInputMask(block.window, block.As<EditExtension>().mask);
    SetWindowText(block.window, block.text); // the mask says how it is shown
}

// With the bars above the text. A change of theirs takes a new window, which has none yet.
void TellRichTextEdit(AttributeBlock const& block)
{
    auto const& own = block.As<RichText>();
    EditField const field(block.window);
    field.SetReadOnly(own.displayOnly);
    field.SetUndoLimit(std::max(own.undoDepth, 0));
    unsigned marks = 0;
    for (auto const& [isShown, mark] : { std::pair(own.returnsVisible, EditMark::returns),
             { own.spacesVisible, EditMark::spaces }, { own.tabsVisible, EditMark::tabs } })
        marks |= isShown ? static_cast<unsigned>(mark) : 0u;
    field.ShowMarks(marks);
    struct Bar {
        bool RichText::*isShown;
        Style kind;
        int height;
    };
    constexpr Bar bars[] = { { &RichText::toolBar, RTB_TOOLS, 27 }, { &RichText::rulerBar, RTB_RULER, 20 },
        { &RichText::tabBar, RTB_TABS, 11 } };
    constexpr int widest = 0x7FFF; // it reaches to the right edge, wherever that comes to lie

    Rect text = GetClientRect(block.window);
    if (GetWindow(block.window, GW_CHILD))
        return;
    for (auto const& bar : bars)
        if (own.*bar.isShown
            && CreateWindowEx(0, "RichTextBar", {}, childStyle | WS_VISIBLE | bar.kind, 0, text.top, widest,
                bar.height, block.window))
            text.top += bar.height;
    auto const across
        = [](int margin) { return vmConvertUnits(std::max(margin, 0), UnitCode::UnitsToPixelsAcross); };
    auto const down
        = [](int margin) { return vmConvertUnits(std::max(margin, 0), UnitCode::UnitsToPixelsDown); };
    text = { text.left + across(own.leftMargin), text.top + down(own.topMargin),
        text.right - across(own.rightMargin), text.bottom - down(own.bottomMargin) };
    field.SetTextRect(text);
}

// Its user writes paragraphs.
void TakeReturns(AttributeBlock const& block)
{
    SetWindowLong(block.window, GWL_STYLE, StyleOf(block.window) | ES_WANTRETURN);
}

constexpr KindRow rows[] = {
    { SystemType::SingleLineEdit,
        { "Edit", childStyle, Frame::byBorder, singleLineEditRows, Make<EditExtension>, nullptr,
            WindowNeed::newWindow, TellEdit } },
    { SystemType::MultiLineEdit,
        { "Edit", childStyle | ES_MULTILINE, Frame::byBorder, multiLineEditRows, Make<EditExtension>, nullptr,
            WindowNeed::newWindow, TellEdit } },
    { SystemType::EditMask,
        { .windowClass = "EditMask",
            .style = childStyle | ES_AUTOHSCROLL,
            .frame = Frame::byBorder,
            .rows = editMaskRows,
            .makeExtension = Make<EditExtension>,
            .newStyles = WindowNeed::newWindow,
            .tellWindow = TellEditMask,
            .startWindow = [](AttributeBlock const& block) { TellRefusals(block.window); } } },
    { SystemType::RichTextEdit,
        { .windowClass = "Edit",
            .style = childStyle | ES_MULTILINE,
            .frame = Frame::byBorder,
            .rows = richTextEditRows,
            .makeExtension = Make<RichTextEditExtension>,
            .newStyles = WindowNeed::newWindow,
            .tellWindow = TellRichTextEdit,
            .startWindow = TakeReturns } },
};
KindTable const table(rows);

}

#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/Painting.h"

namespace {

constexpr StyleBits rightToLeftButton { BS_RIGHT, WS_EX_RTLREADING };

constexpr AttributeRow commandButtonRows[] = {
    { Property::Cancel, Store<&ButtonExtension::isCancel> },
    { Property::Default, Store<&ButtonExtension::isDefault> },
};

constexpr AttributeRow checkBoxRows[] = {
    { Property::Checked, Store<&CheckBoxExtension::checked>, WindowNeed::content },
    { Property::ThirdState, Store<&CheckBoxExtension::thirdState>, WindowNeed::content },
    { Property::Automatic, Store<&CheckBoxExtension::automatic> },
    { Property::ThreeState, Store<&CheckBoxExtension::threeState> },
    { Property::LeftText, StoreFlag<StyleBits { BS_LEFTTEXT }> },
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

constexpr AttributeRow radioButtonRows[] = {
    { Property::Checked, Store<&CheckBoxExtension::checked>, WindowNeed::content },
    { Property::Automatic, StoreFlag<StyleBits { BS_AUTORADIOBUTTON }, StyleBits { BS_RADIOBUTTON }> },
    { Property::LeftText, StoreFlag<StyleBits { BS_LEFTTEXT }> },
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

constexpr AttributeRow groupBoxRows[] = {
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

constexpr AttributeRow staticTextRows[] = {
    { Property::Alignment, Store<&StaticTextExtension::alignment>, WindowNeed::repaint },
    { Property::FillPattern, Store<&StaticTextExtension::fillPattern>, WindowNeed::repaint },
    { Property::BorderColor, Store<&StaticTextExtension::borderColor>, WindowNeed::styles },
    { Property::FocusRectangle, Store<&StaticTextExtension::focusRectangle>, WindowNeed::repaint },
    { Property::disabledlook, Store<&StaticTextExtension::disabledLook>, WindowNeed::repaint },
    { Property::URL, Store<&StaticTextExtension::url> },
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

void SetButtonType(AttributeBlock& block, Style type)
{
    block.style = (block.style & ~Style { BS_TYPEMASK }) | type;
}

void SettleCommandButton(AttributeBlock& block)
{
    SetButtonType(block, block.As<ButtonExtension>().isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON);
}

void SettleCheckBox(AttributeBlock& block)
{
    auto const& box = block.As<CheckBoxExtension>();
    SetButtonType(block,
        box.threeState ? (box.automatic ? BS_AUTO3STATE : BS_3STATE)
                       : (box.automatic ? BS_AUTOCHECKBOX : BS_CHECKBOX));
}

void SettleGroupBox(AttributeBlock& block)
{
    bool const isFlat = block.chosenBorder == Border::box, isRaised = block.chosenBorder == Border::raised;
    SetBits(block, { BS_FLAT | BS_PUSHLIKE },
        { isFlat           ? Style { BS_FLAT }
                : isRaised ? Style { BS_PUSHLIKE }
                           : Style { 0 } });
}

void TellState(AttributeBlock const& block)
{
    auto const& box = block.As<CheckBoxExtension>();
    int const state = box.checked ? BST_CHECKED : box.thirdState ? BST_INDETERMINATE : BST_UNCHECKED;
    CheckBox const button(block.window);
    if (button.State() != state) // Tab would not reach a radio button any more
        button.SetState(state);
}

void DrawStaticText(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto& context = *item.context;
    auto const& look = block.As<StaticTextExtension>();
    bool const isRight = look.alignment == 2 || (look.alignment == 0 && block.style & BS_RIGHT);
    unsigned const format = DT_WORDBREAK | DT_EXPANDTABS
        | (isRight                    ? DT_RIGHT
                : look.alignment == 1 ? DT_CENTER
                                      : DT_LEFT);
    SelectObject(context, ControlFont(block.font));
    SetBkMode(context, TRANSPARENT);
    Rect text = item.rect;
    if (look.disabledLook || block.style & WS_DISABLED) {
        SetTextColor(context, GetSysColor(COLOR_BTNHIGHLIGHT));
        Rect light = text.Offset({ 1, 1 });
        DrawText(context, block.text, light, format);
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    }
    DrawText(context, block.text, text, format);
    if (look.focusRectangle && item.itemState & ODS_FOCUS)
        DrawFocusRect(context, item.rect);
}

constexpr ControlKind staticText { .windowClass = "Button",
    .style = childStyle | BS_OWNERDRAW,
    .frame = Frame::byBorder,
    .rows = staticTextRows,
    .makeExtension = Make<StaticTextExtension>,
    .draw = DrawStaticText };

constexpr KindRow rows[] = {
    { SystemType::CommandButton,
        { "Button", childStyle, Frame::none, commandButtonRows, Make<ButtonExtension>,
            SettleCommandButton } },
    { SystemType::CheckBox,
        { "Button", childStyle, Frame::none, checkBoxRows, Make<CheckBoxExtension>, SettleCheckBox,
            WindowNeed::styles, TellState } },
    { SystemType::RadioButton,
        { "Button", childStyle, Frame::none, radioButtonRows, Make<CheckBoxExtension>, nullptr,
            WindowNeed::styles, TellState } },
    { SystemType::GroupBox,
        { .windowClass = "Button",
            .style = childStyle | BS_GROUPBOX,
            .rows = groupBoxRows,
            .settleStyles = SettleGroupBox } },
    { SystemType::StaticText, staticText },
    { SystemType::StaticHyperlink, staticText },
};
KindTable const table(rows);

}

#include "platform/runtime/AttributeStores.h"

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

void TellCheckBox(AttributeBlock const& block)
{
    auto const& box = block.As<CheckBoxExtension>();
    SendMessage(block.window, BM_SETCHECK,
        box.checked          ? BST_CHECKED
            : box.thirdState ? BST_INDETERMINATE
                             : BST_UNCHECKED);
}

constexpr ControlKind staticText { "Button", childStyle | BS_OWNERDRAW, Frame::byBorder, staticTextRows,
    Make<StaticTextExtension> };

constexpr KindRow rows[] = {
    { SystemType::CommandButton,
        { "Button", childStyle, Frame::none, commandButtonRows, Make<ButtonExtension>,
            SettleCommandButton } },
    { SystemType::CheckBox,
        { "Button", childStyle, Frame::none, checkBoxRows, Make<CheckBoxExtension>, SettleCheckBox,
            WindowNeed::styles, TellCheckBox } },
    { SystemType::StaticText, staticText },
    { SystemType::StaticHyperlink, staticText },
};
KindTable const table(rows);

}

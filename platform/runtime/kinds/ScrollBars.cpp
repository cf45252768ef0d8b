/*
 * Describes the two scroll bar kinds as data: rows store range and position in the extension,
 * TellScrollBar hands them to the window together, and the table ties the kinds to their system
 * types.
 */
#include "platform/runtime/AttributeStores.h"

namespace {

using Bar = ScrollBarExtension;
constexpr AttributeRow scrollBarRows[] = {
    { Property::MinPosition, Store<&Bar::min>, WindowNeed::content },
    { Property::MaxPosition, Store<&Bar::max>, WindowNeed::content },
    { Property::Position, Store<&Bar::position>, WindowNeed::content },
};

void TellScrollBar(AttributeBlock const& block)
{
    auto const& bar = block.As<Bar>();
    SetScrollInfo(block.window, SB_CTL, { .min = bar.min, .max = bar.max, .position = bar.position });
}

constexpr ControlKind ScrollBar(Style direction)
{
    // These values are matched by position, so their order must follow the members of ControlKind.
    return { "ScrollBar", childStyle | direction, Frame::none, scrollBarRows, Make<Bar>, nullptr,
        WindowNeed::styles, TellScrollBar };
}

constexpr KindRow rows[] = {
    { SystemType::HScrollBar, ScrollBar(SBS_HORZ) },
    { SystemType::VScrollBar, ScrollBar(SBS_VERT) },
};
KindTable const table(rows);

}

/*
 * Holds the table of what each type of window can have and answers questions from it for one
 * attribute block. The type of the block becomes a single bit, which is looked up in the masks of
 * a rule.
 */
#include "controls/WindowRules.h"

#include "platform/catalogue/PropertyWords.h"

namespace {

using enum WindowRule::Part;

// TypeOf shifts 1 by the window type, so these values must follow its numbering: type 3 gives 8, a
// response window, and types 4 and 5 are the MDI frames.
constexpr WindowRule::Types main = 1, child = 2, popup = 4, response = 8, mdiFrames = 16 | 32;
constexpr WindowRule::Types all = main | child | popup | response | mdiFrames;

constexpr WindowRule rules[] = {
    // border and title bar first: others need them
    { Property::Border, all, none, all & ~(child | popup), all },
    { Property::TitleBar, all, border, main | mdiFrames, all & ~child },
    { Property::Resizable, all & ~response, border, 0, main | mdiFrames },
    { Property::Title, all, titleBar },
    { Property::ControlMenu, all, titleBar, 0, all & ~child },
    { Property::MinBox, all & ~response, titleBar, 0, main | popup | mdiFrames },
    { Property::MaxBox, all & ~response, titleBar, 0, main | mdiFrames },
    { Property::ContextHelp, response, titleBar },
    { Property::PaletteWindow, popup },
    { Property::MenuName, main | popup | mdiFrames },
    { Property::HScrollBar, all & ~response },
    { Property::VScrollBar, all & ~response },
    { Property::UnitsPerLine, all & ~response },
    { Property::UnitsPerColumn, all & ~response },
    { Property::ColumnsPerPage, all & ~response },
    { Property::LinesPerPage, all & ~response },
};

WindowRule::Types TypeOf(AttributeBlock const& block) { return 1U << block.As<WindowExtension>().windowType; }

}

std::span<WindowRule const> const windowRules = rules;

bool WindowRule::IsPossible(AttributeBlock const& block) const
{
    // Only the direct need is tested. That a title bar in turn needs a border is left to its own
    // rule, which therefore has to be applied earlier.
    return possible & TypeOf(block) && (needs != border || block.hasBorder)
        && (needs != titleBar || block.As<WindowExtension>().titleBar);
}

bool WindowRule::IsChoice(AttributeBlock const& block) const
{
    return IsPossible(block) && !(fixed & TypeOf(block));
}

// The rule must have first values, which the caller checks beforehand, as ApplyWindowType does.
bool WindowRule::IsOnAtFirst(AttributeBlock const& block) const { return *first & TypeOf(block); }

bool IsMdiFrame(AttributeBlock const& block) { return mdiFrames & TypeOf(block); }

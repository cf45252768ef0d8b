/*
 * Describes scroll bars, track bars and progress bars as data. In each family a row list says
 * which extension field or style bits a property goes to, a Tell function passes the stored fields
 * on to the window, and a constexpr builder joins both with a window class and a direction style.
 * The closing table ties six system types to the kinds built this way.
 */
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/controls/ScrollBars.h"

namespace {

using Bar = ScrollBarExtension;
constexpr AttributeRow scrollBarRows[] = {
    { Property::MinPosition, Store<&Bar::min>, WindowNeed::content },
    { Property::MaxPosition, Store<&Bar::max>, WindowNeed::content },
    { Property::Position, Store<&Bar::position>, WindowNeed::content },
};

// Range and position go over in one call, so a new position is not sent apart from the range it
// belongs to.
void TellScrollBar(AttributeBlock const& block)
{
    auto const& bar = block.As<Bar>();
    SetScrollInfo(block.window, SB_CTL, { .min = bar.min, .max = bar.max, .position = bar.position });
}

// It leaves the moving to its parent.
void ScrollBy(Window bar, int code)
{
    // The new position is worked out from what the window holds at this moment, not from the
    // extension, and Bar::position is not written here.
    SetScrollPos(bar, SB_CTL, ScrolledPosition(GetScrollInfo(bar, SB_CTL), code, 1));
}

constexpr ControlKind ScrollBar(Style direction)
{
    return { .windowClass = "ScrollBar",
        .style = childStyle | direction,
        .rows = scrollBarRows,
        .makeExtension = Make<Bar>,
        .tellWindow = TellScrollBar,
        .onScroll = ScrollBy };
}

using Track = TrackBarExtension;
// Rows with WindowNeed::content fill the fields that TellTrackBar reads, so a new field needs a
// line in both. Slider works the other way round from a usual flag: its first set of bits is empty
// and TBS_NOTHUMB stands in the second.
constexpr AttributeRow trackBarRows[] = {
    { Property::MinPosition, Store<&Track::min>, WindowNeed::content },
    { Property::MaxPosition, Store<&Track::max>, WindowNeed::content },
    { Property::Position, Store<&Track::position>, WindowNeed::content },
    { Property::TickFrequency, Store<&Track::tickFrequency>, WindowNeed::content },
    { Property::PageSize, Store<&Track::pageSize>, WindowNeed::content },
    { Property::LineSize, Store<&Track::lineSize>, WindowNeed::content },
    { Property::SliderSize, Store<&Track::sliderSize>, WindowNeed::content },
    { Property::Slider, StoreFlag<StyleBits {}, StyleBits { TBS_NOTHUMB }> },
    { Property::TickMarks, StoreNumber<0, TBS_TOP, TBS_BOTH, TBS_NOTICKS> },
};

void TellTrackBar(AttributeBlock const& block)
{
    auto const& bar = block.As<Track>();
    Slider const slider(block.window);
    // The range goes first because a track bar keeps its position inside the range it has. With 0
    // to 100 still set, a position of 150 meant for 0 to 200 would end at 100.
    slider.SetRange(bar.min, bar.max);
    slider.SetPosition(bar.position);
    slider.SetTickFrequency(bar.tickFrequency);
    slider.SetPageSize(bar.pageSize);
    slider.SetLineSize(bar.lineSize);
    slider.SetThumbLength(bar.sliderSize);
}

constexpr ControlKind TrackBar(Style direction)
{
    return { .windowClass = "TrackBar",
        .style = childStyle | direction,
        .rows = trackBarRows,
        .makeExtension = Make<Track>,
        .tellWindow = TellTrackBar };
}

using Progress = ProgressBarExtension;
constexpr AttributeRow progressBarRows[] = {
    { Property::MinPosition, Store<&Progress::min>, WindowNeed::content },
    { Property::MaxPosition, Store<&Progress::max>, WindowNeed::content },
    { Property::Position, Store<&Progress::position>, WindowNeed::content },
    { Property::SetStep, Store<&Progress::step>, WindowNeed::content },
    { Property::SmoothScroll, StoreFlag<StyleBits { PBS_SMOOTH }> },
};

void TellProgressBar(AttributeBlock const& block)
{
    auto const& bar = block.As<Progress>();
    ProgressView const view(block.window);
    // A progress bar also limits its position to its current range, so the range has to be set
    // before the position.
    view.SetRange(bar.min, bar.max);
    view.SetStep(bar.step);
    view.SetPosition(bar.position);
}

constexpr ControlKind ProgressBar(Style direction)
{
    return { .windowClass = "ProgressBar",
        .style = childStyle | direction,
        .rows = progressBarRows,
        .makeExtension = Make<Progress>,
        .tellWindow = TellProgressBar };
}

// Horizontal progress bars pass 0 because Windows has a style bit only for the vertical ones.
constexpr KindRow rows[] = {
    { SystemType::HScrollBar, ScrollBar(SBS_HORZ) },
    { SystemType::VScrollBar, ScrollBar(SBS_VERT) },
    { SystemType::HTrackBar, TrackBar(TBS_HORZ) },
    { SystemType::VTrackBar, TrackBar(TBS_VERT) },
    { SystemType::HProgressBar, ProgressBar(0) },
    { SystemType::VProgressBar, ProgressBar(PBS_VERTICAL) },
};
KindTable const table(rows);

}

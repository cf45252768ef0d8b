#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/controls/ScrollBars.h"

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

// It leaves the moving to its parent.
void ScrollBy(Window bar, int code)
{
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
    SendMessage(block.window, TBM_SETRANGE, bar.min, bar.max);
    SendMessage(block.window, TBM_SETPOS, 0, bar.position);
    SendMessage(block.window, TBM_SETTICFREQ, bar.tickFrequency);
    SendMessage(block.window, TBM_SETPAGESIZE, 0, bar.pageSize);
    SendMessage(block.window, TBM_SETLINESIZE, 0, bar.lineSize);
    SendMessage(block.window, TBM_SETTHUMBLENGTH, bar.sliderSize);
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
    SendMessage(block.window, PBM_SETRANGE, bar.min, bar.max);
    SendMessage(block.window, PBM_SETSTEP, bar.step);
    SendMessage(block.window, PBM_SETPOS, bar.position);
}

constexpr ControlKind ProgressBar(Style direction)
{
    return { .windowClass = "ProgressBar",
        .style = childStyle | direction,
        .rows = progressBarRows,
        .makeExtension = Make<Progress>,
        .tellWindow = TellProgressBar };
}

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

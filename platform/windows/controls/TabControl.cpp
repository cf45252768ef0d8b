/*
 * Shows labels along the sides of a frame and, inside it, the page window of the chosen label. No
 * layout is stored: Arrange measures the labels and has LayOutTabs place them anew for painting,
 * hit testing and placing pages. A change of labels, choice, look or font is therefore followed by
 * ShowPages and Redraw. Clicks and keys go through ChooseByUser, which asks the parent first,
 * while TCM_SETCURSEL goes straight to Choose.
 */
#include "platform/windows/TabControl.h"

#include "platform/drawing/Glyphs.h"
#include "platform/drawing/Ink.h"
#include "platform/windows/controls/ContainerControl.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/TabLayout.h"

#include <algorithm>

namespace {

constexpr int frameWidth = 2, padding = 6, gap = 4, pictureSize = 16, standsOut = 2;

// The sides for the tabs and for the later ones. They differ only with TopBottom or LeftRight, and
// only then does Reversed count, which swaps them. TopBottom goes before LeftRight, and without a
// side flag both are the top.
std::pair<TabSide, TabSide> SidesOf(unsigned look)
{
    using enum TabSide;
    bool const isReversed = look & TabLook::Reversed;
    if (look & TabLook::TopBottom)
        return isReversed ? std::pair { bottom, top } : std::pair { top, bottom };
    if (look & TabLook::LeftRight)
        return isReversed ? std::pair { right, left } : std::pair { left, right };
    TabSide const side = look & TabLook::Bottom ? bottom
        : look & TabLook::Left                  ? left
        : look & TabLook::Right                 ? right
                                                : top;
    return { side, side };
}

Size TurnedSize(Size size) { return { size.height, size.width }; }

// By a quarter: against the clock, so that the text reads upwards, or with it.
PixelBuffer Turned(PixelBuffer const& source, bool upwards)
{
    Size const size = source.GetSize();
    PixelBuffer turned(TurnedSize(size));
    for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
            // In a picture 3 wide and 2 high, the top left pixel goes to row 2, column 0 when
            // turned upwards, so the text begins at the bottom. The other way it goes to row 0,
            // column 1.
            int const row = upwards ? size.width - 1 - x : x;
            int const column = upwards ? y : size.height - 1 - y;
            turned.Row(row)[column] = source.Row(y)[x];
        }
    return turned;
}

class TabControl final : public ContainerControl {
public:
    using ContainerControl::ContainerControl;
    // The bold font is made by this control in FontChanged, so it is deleted here.
    ~TabControl() override { DeleteObject(boldFont); }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;
    void OnResized() override;
    void OnFocusChanged(bool /*gained*/, Window /*other*/) override { Redraw(); }
    void OnMouseDown(Point at, unsigned /*keys*/) override { Press(at); }
    void OnDoubleClick(Point at, unsigned /*keys*/) override
    {
        if (HitTest(at) == tabArrows) // the first click may have brought another row of tabs there
            Press(at);
    }
    void OnKeyDown(int key) override { PressKey(key); }

private:
    bool Has(TabLook::Bits bits) const { return look & bits; }
    // Beside the frame the text is turned unless PerpendicularText is set; above or below it, only
    // if it is set.
    bool IsTurned(TabSide side) const { return IsUpright(side) != Has(TabLook::PerpendicularText); }
    // The bold font may make the chosen label wider, so measuring and painting both have to take
    // their font from here.
    Font FontOf(int label) const
    {
        return label == chosen && Has(TabLook::BoldSelectedText) ? boldFont : font;
    }
    bool ShowsPicture(TabLabel const& label) const { return label.picture && !Has(TabLook::NoPicture); }

    Size ContentSize(int label) const;
    TabLayout Arrange() const;
    Rect PageArea() const
    {
        // In a control smaller than its border the page gets an empty rectangle at the corner of
        // the frame, not one with negative sides.
        Rect const frame = Arrange().frame, area = frame.Inflated(-frameWidth, -frameWidth);
        return area.IsEmpty() ? RectAt(frame.TopLeft(), {}) : area;
    }
    int HitTest(Point) const;

    void SetLabels(std::vector<TabLabel> const&);
    void Choose(int label);
    void ChooseByUser(int label);
    void ShowPages() const;
    void ScrollInto(int label);
    void Press(Point);
    void PressKey(int key);

    void PaintLabel(DeviceContext&, int label, TabLayout::Label) const;
    void PaintContent(DeviceContext&, int label, Rect) const;
    void PaintArrows(DeviceContext&, TabLayout const&) const;

    std::vector<TabLabel> labels;
    // `first` is where the shown row of labels begins. It moves without the choice, so the chosen
    // label can be out of sight.
    int chosen = noLabel, first = 0;
    unsigned look = TabLook::AtLeft | TabLook::RaggedRight;
    Font boldFont;
};

LRESULT TabControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    int const number = static_cast<int>(wParam);
    switch (message) {
    case TCM_GETITEMCOUNT:
        return static_cast<LRESULT>(labels.size());
    case TCM_GETITEM:
        // wParam has no sign, so a negative number becomes a very large one and is refused here as
        // well.
        if (wParam >= labels.size())
            return false;
        *RecordAt<TabLabel>(lParam) = labels[wParam];
        return true;
    case TCM_GETCURSEL:
        return chosen;
    case TCM_SETCURSEL:
        Choose(number);
        return 0;
    case TCM_HITTEST:
        return HitTest(*RecordAt<Point>(lParam));
    case TCM_ADJUSTRECT:
        *RecordAt<Rect>(lParam) = PageArea();
        return 0;
    case TCM_SETSTYLE:
        if (std::exchange(look, static_cast<unsigned>(lParam)) != look) {
            ShowPages();
            Redraw();
        }
        return 0;
    case TCM_SETITEMS:
        SetLabels(*RecordAt<std::vector<TabLabel>>(lParam));
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    }
    return ContainerControl::Handle(message, wParam, lParam);
}

void TabControl::OnResized()
{
    // A smaller control may no longer show the chosen label whole.
    ScrollInto(chosen);
    ShowPages();
    Redraw();
}

void TabControl::FontChanged()
{
    DeleteObject(boldFont);
    LogFont bold = GetLogFont(font);
    bold.weight = 700;
    boldFont = CreateFontIndirect(bold);
    // The height of the font decides how thick the tabs are, and with that how much room the pages
    // have.
    ShowPages();
    Redraw();
}

// Layout

Size TabControl::ContentSize(int label) const
{
    auto const& own = labels[static_cast<std::size_t>(label)];
    Size size { 0, GetTextMetrics(font).height };
    if (!Has(TabLook::NoText))
        size.width = GetTextExtentPoint(FontOf(label), own.text).width;
    if (ShowsPicture(own)) {
        size.width += pictureSize + (size.width ? gap : 0);
        size.height = std::max(size.height, pictureSize);
    }
    return size;
}

TabLayout TabControl::Arrange() const
{
    auto const [side, sideOfLater] = SidesOf(look);
    // Starting from the height of the font keeps a strip for the tabs even when there are no
    // labels.
    TabLayoutInput input { .thickness = GetTextMetrics(font).height + padding,
        .area = GetClientRect(window),
        .side = side,
        .sideOfLater = sideOfLater,
        .chosen = chosen,
        .first = first,
        .multiline = Has(TabLook::Multiline),
        .fixedWidth = Has(TabLook::FixedWidth),
        .raggedRight = Has(TabLook::RaggedRight),
        .alignment = Has(TabLook::AtLeft) ? 0
            : Has(TabLook::AtRight)       ? 2
                                          : 1 };
    for (int i = 0; i < static_cast<int>(labels.size()); ++i) {
        auto const content = ContentSize(i);
        // A text of 50 by 13 gives a tab 62 long and 19 thick. With PerpendicularText the sides
        // change places, and it is 25 long and 56 thick. The thickest label decides for all of
        // them.
        auto const [along, across] = Has(TabLook::PerpendicularText) ? TurnedSize(content) : content;
        input.lengths.push_back(along + 2 * padding);
        input.thickness = std::max(input.thickness, across + padding);
    }
    return LayOutTabs(std::move(input));
}

int TabControl::HitTest(Point at) const
{
    auto const layout = Arrange();
    // The arrows come first, so they win wherever they lie over a label.
    if (layout.arrows.Contains(at))
        return tabArrows;
    auto const hit
        = std::ranges::find_if(layout.labels, [&](auto const& label) { return label.place.Contains(at); });
    // The layout holds its labels in the order of `labels`, so the place in one is the number in
    // the other.
    return hit == layout.labels.end() ? noLabel : static_cast<int>(hit - layout.labels.begin());
}

// Pages

void TabControl::SetLabels(std::vector<TabLabel> const& next)
{
    // The page is remembered before the labels are replaced, because the choice follows the page
    // and not the number.
    auto const shown = chosen >= 0 ? labels[static_cast<std::size_t>(chosen)].page : Window();
    labels = next;
    auto const same = std::ranges::find(labels, shown, &TabLabel::page);
    int const last = static_cast<int>(labels.size()) - 1;
    // If the third of three pages is chosen and the first goes, the choice becomes 1. If the
    // chosen page itself has gone, its number is kept as far as the new list reaches. An empty
    // list gives -1.
    chosen = same != labels.end() ? static_cast<int>(same - labels.begin())
                                  : std::min(std::max(chosen, 0), last);
    // The inner max keeps the upper bound from falling below 0 for an empty list, which clamp does
    // not allow.
    first = std::clamp(first, 0, std::max(last, 0));
    ScrollInto(chosen);
    ShowPages();
    Redraw();
}

void TabControl::Choose(int label)
{
    if (labels.empty())
        return;
    // A number outside the list chooses the first label.
    chosen = label >= 0 && label < static_cast<int>(labels.size()) ? label : 0;
    ScrollInto(chosen);
    ShowPages();
    Redraw();
}

void TabControl::ChooseByUser(int label)
{
    TabNotify note { .label = label };
    // The parent can refuse by answering other than 0, and then nothing has changed yet.
    // TCN_SELCHANGE follows only after the new page is shown.
    if (label == chosen || Notify(TCN_SELCHANGING, note) != 0)
        return;
    Choose(label);
    Notify(TCN_SELCHANGE, note);
}

void TabControl::ShowPages() const
{
    Rect const area = PageArea();
    for (int i = 0; i < static_cast<int>(labels.size()); ++i) {
        Window const page = labels[static_cast<std::size_t>(i)].page;
        // GetWindowRect counts on the screen, so the area is mapped there to compare. Pages
        // already in place are not moved, and hidden ones are placed too, so they fit when their
        // turn comes.
        if (page && GetWindowRect(page) != MapWindowPoints(window, {}, area))
            SetWindowPos(
                page, {}, area.left, area.top, area.Width(), area.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
        if (page)
            ShowWindow(page, i == chosen ? SW_SHOWNA : SW_HIDE);
    }
}

void TabControl::ScrollInto(int label)
{
    auto const count = static_cast<int>(labels.size());
    if (label < 0 || label >= count)
        return;
    first = std::min(first, label);
    // Each step changes the layout, so it is arranged again. The loop ends at the label itself at
    // the latest, even if that is too long to be shown whole.
    while (first < label && !Arrange().labels[static_cast<std::size_t>(label)].isWhole)
        ++first;
}

void TabControl::Press(Point at)
{
    int const hit = HitTest(at);
    if (hit == tabArrows) {
        Rect const arrows = Arrange().arrows;
        // The shape of the rectangle tells whether the arrows lie above each other or side by
        // side. PaintArrows decides the same way, and the two must agree.
        bool const isUpright = arrows.Height() > arrows.Width();
        bool const goesOn
            = isUpright ? at.y >= arrows.top + tabArrowSize : at.x >= arrows.left + tabArrowSize;
        first = std::clamp(first + (goesOn ? 1 : -1), 0, static_cast<int>(labels.size()) - 1);
        // Only the row of labels has moved: the choice and its page stay.
        return Redraw();
    }
    if (hit == noLabel)
        return;
    // Without FocusOnButtonDown, the first click on a label only chooses it and a second one takes
    // the focus.
    if (Has(TabLook::FocusOnButtonDown) || hit == chosen)
        SetFocus(window);
    ChooseByUser(hit);
}

void TabControl::PressKey(int key)
{
    int const last = static_cast<int>(labels.size()) - 1;
    int const next = key == VK_RIGHT || key == VK_DOWN ? chosen + 1
        : key == VK_LEFT || key == VK_UP               ? chosen - 1
        : key == VK_HOME                               ? 0
        : key == VK_END                                ? last
                                                       : chosen;
    // The ends do not wrap around. Other keys leave `next` at the chosen label, which ChooseByUser
    // ignores, and without labels `last` is -1, so nothing passes.
    if (next >= 0 && next <= last)
        ChooseByUser(next);
}

// Painting

void TabControl::Paint(DeviceContext& context)
{
    FillRect(context, GetClientRect(window), AskForColours(context, WM_CTLCOLORSTATIC));
    auto const layout = Arrange();
    auto const paint = [&](int label) {
        // An empty place belongs to a label that is not in view.
        if (auto const& place = layout.labels[static_cast<std::size_t>(label)]; !place.place.IsEmpty())
            PaintLabel(context, label, place);
    };
    for (int i = 0; i < static_cast<int>(labels.size()); ++i)
        if (i != chosen)
            paint(i);
    // The frame goes over the other labels and the chosen one over the frame, so that it runs into
    // its page without a line between.
    DrawEdge(context, layout.frame, EDGE_RAISED, BF_RECT | BF_SOFT);
    if (chosen >= 0)
        paint(chosen);
    if (!layout.arrows.IsEmpty())
        PaintArrows(context, layout);
}

void TabControl::PaintLabel(DeviceContext& context, int label, TabLayout::Label shown) const
{
    auto const& own = labels[static_cast<std::size_t>(label)];
    Rect place = shown.place;
    if (label == chosen)
        place = place.Inflated(standsOut, standsOut);
    // The edge to leave out for each side, the one towards the frame. The table is indexed by
    // TabSide, so its order has to follow the values there.
    constexpr unsigned openSides[] = { BF_BOTTOM, BF_TOP, BF_RIGHT, BF_LEFT };
    Ink(own.backColour, R2_COPYPEN).Cover(context, place);
    DrawEdge(context, place, EDGE_RAISED, (BF_RECT & ~openSides[static_cast<int>(shown.side)]) | BF_SOFT);
    Rect const inner = place.Inflated(-frameWidth, -frameWidth);
    if (!IsTurned(shown.side))
        return PaintContent(context, label, inner);
    // Turned text is painted level into a buffer with the sides exchanged and then turned: an
    // inner place of 20 by 80 needs a buffer of 80 by 20. The buffer starts in the label's colour
    // because it covers the whole inner place.
    PixelBuffer level(TurnedSize({ inner.Width(), inner.Height() }), PixelOf(own.backColour));
    Rect const all = RectAt({}, level.GetSize());
    DeviceContext levelContext(level, {}, Region(all));
    PaintContent(levelContext, label, all);
    // On the right side the text reads downwards, elsewhere upwards.
    auto const turned = Turned(level, shown.side != TabSide::right);
    DrawPicture(context, inner, turned, RectAt({}, turned.GetSize()));
}

void TabControl::PaintContent(DeviceContext& context, int label, Rect place) const
{
    auto const& own = labels[static_cast<std::size_t>(label)];
    // Puts back the clipping, font and colours at every return, so that they do not reach the next
    // label.
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    Size const size = ContentSize(label);
    // Centred while there is room. Longer content starts at the left edge and is clipped at its
    // end.
    Rect content = RectAt({ place.left + std::max((place.Width() - size.width) / 2, 0), place.top },
        { size.width, place.Height() });
    if (ShowsPicture(own)) {
        // The picture takes one end of the content, and the text gets what is left beside the gap.
        bool const onRight = Has(TabLook::PictureOnRight);
        Point const corner { onRight ? content.right - pictureSize : content.left,
            place.top + (place.Height() - pictureSize) / 2 };
        DrawPicture(context, RectAt(corner, { pictureSize, pictureSize }), *own.picture,
            RectAt({}, own.picture->GetSize()));
        (onRight ? content.right : content.left) += (onRight ? -1 : 1) * (pictureSize + gap);
    }
    if (Has(TabLook::NoText))
        return;
    SelectObject(context, FontOf(label));
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, IsWindowEnabled(window) ? own.textColour : GetSysColor(COLOR_GRAYTEXT));
    DrawText(context, own.text, content, DT_SINGLELINE | DT_VCENTER);
    if (label == chosen && GetFocus() == window)
        DrawFocusRect(context, place);
}

void TabControl::PaintArrows(DeviceContext& context, TabLayout const& layout) const
{
    Rect const both = layout.arrows;
    bool const isUpright = both.Height() > both.Width();
    for (int i = 0; i < 2; ++i) {
        // The first cell leads back and the second onwards, each tabArrowSize long, which is the
        // boundary that Press tests.
        Point const corner
            = both.TopLeft() + Point { isUpright ? 0 : i * tabArrowSize, isUpright ? i * tabArrowSize : 0 };
        Rect const cell = RectAt(
            corner, isUpright ? Size { both.Width(), tabArrowSize } : Size { tabArrowSize, both.Height() });
        FillRect(context, cell, GetSysColorBrush(COLOR_BTNFACE));
        DrawEdge(context, cell, EDGE_RAISED, BF_RECT | BF_SOFT);
        Direction const direction
            = isUpright ? (i ? Direction::down : Direction::up) : (i ? Direction::right : Direction::left);
        DrawArrow(context, cell, direction, GetSysColor(COLOR_BTNTEXT));
    }
}

ControlClass const tabControl { tabClass, Control::Procedure<TabControl>, CS_DBLCLKS, IDC_ARROW };

}

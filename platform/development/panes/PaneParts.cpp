#include "platform/development/panes/PaneParts.h"

#include "platform/development/panes/PaneFrame.h"
#include "platform/drawing/TextLine.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

using Kind = Pane::Kind;
using Part = PanePart::Kind;

constexpr int titleHeight = 18, tabRowHeight = 21, tabMargin = 8, dividerWidth = 4;
constexpr Size closeButtonSize { 16, 14 };

int TabWidth(Pane const& child)
{
    return GetTextExtentPoint(GetStockFont(DEFAULT_GUI_FONT), TabTitle(child)).width + 2 * tabMargin;
}

// Only the widest ones are cut when there is not enough room for all.
int WidestThatFits(std::vector<int> widths, int room)
{
    std::ranges::sort(widths);
    int left = static_cast<int>(widths.size());
    for (int const width : widths) {
        if (width > room / left)
            return room / left;
        room -= width;
        --left;
    }
    return widths.back();
}

class Arrangement {
public:
    void Add(Pane& pane, Rect place)
    {
        pane.place = place;
        if (pane.kind == Kind::View)
            AddView(pane);
        else if (pane.kind == Kind::Tabs)
            AddTabs(pane);
        else
            AddLine(pane);
    }

    std::vector<PanePart> parts;

private:
    void AddView(Pane& pane)
    {
        Rect title = pane.place, view = pane.place;
        title.bottom = view.top = std::min(title.top + titleHeight, title.bottom);
        Point const button { title.right - closeButtonSize.width - 2, title.top + 2 };
        parts.push_back({ Part::Title, &pane, title });
        parts.push_back({ Part::CloseButton, &pane, RectAt(button, closeButtonSize) });
        parts.push_back({ Part::View, &pane, view });
    }

    void AddTabs(Pane& pane)
    {
        auto const shown = ShownChildren(pane);
        Rect row = pane.place, front = pane.place;
        if (shown.size() > 1) {
            row.top = front.bottom = std::max(row.bottom - tabRowHeight, row.top);
            AddTabRow(shown, row);
        }
        Add(FrontChild(pane), front);
    }

    void AddTabRow(std::vector<Pane*> const& shown, Rect row)
    {
        std::vector<int> widths(shown.size());
        std::ranges::transform(shown, widths.begin(), [](Pane const* child) { return TabWidth(*child); });
        int const widest = WidestThatFits(widths, row.Width());
        for (std::size_t i = 0; i < shown.size(); ++i) {
            int const right = row.left + std::min(widths[i], widest);
            parts.push_back({ Part::Tab, shown[i], { row.left, row.top, right, row.bottom } });
            row.left = right;
        }
    }

    void AddLine(Pane& pane)
    {
        bool const across = pane.kind == Kind::Row;
        auto const shown = ShownChildren(pane);
        double sum = 0, before = 0;
        for (Pane const* child : shown)
            sum += child->share;
        int const dividers = dividerWidth * static_cast<int>(shown.size() - 1);
        int const room = std::max((across ? pane.place.Width() : pane.place.Height()) - dividers, 0);

        Rect place = pane.place;
        int& begin = across ? place.left : place.top;
        int& end = across ? place.right : place.bottom;
        for (Pane* child : shown) {
            int const former = static_cast<int>(std::lround(room * before / sum));
            before += child->share;
            end = begin + static_cast<int>(std::lround(room * before / sum)) - former;
            Add(*child, place);
            begin = std::exchange(end, end + dividerWidth);
            if (child != shown.back())
                parts.push_back({ Part::Divider, child, place });
            begin = end;
        }
    }
};

}

std::vector<PanePart> Arrange(Pane& area, Size size)
{
    Arrangement arrangement;
    if (IsShown(area))
        arrangement.Add(*area.children.front(), RectAt({}, size));
    return std::move(arrangement.parts);
}

PanePart const* PartAt(std::vector<PanePart> const& parts, Point at)
{
    auto const found = std::find_if(
        parts.rbegin(), parts.rend(), [&](PanePart const& part) { return part.place.Contains(at); });
    return found == parts.rend() ? nullptr : &*found;
}

Pane* GroupAt(Pane& pane, Point at)
{
    if (pane.kind == Kind::View || pane.kind == Kind::Tabs)
        return &pane;
    for (Pane* child : ShownChildren(pane)) {
        if (child->place.Contains(at))
            return GroupAt(*child, at);
    }
    return nullptr;
}

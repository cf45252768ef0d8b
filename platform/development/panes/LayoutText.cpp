/*
 * Reads a layout text into a tree of panes by recursive descent, and writes such a tree back. The
 * reader consumes one string view from the front, and whatever fails on the way down makes the
 * whole text fail, so no half-read tree gets out. The writer keeps to what the reader accepts,
 * above all shares of at least 1 that add up to about 100. The first area is the docked one; it is
 * there even if the text has floating panes alone.
 */
#include "platform/development/panes/LayoutText.h"

#include "platform/development/panes/PaneFrame.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <numeric>

namespace {

using Kind = Pane::Kind;

// Used in both directions. A code that is not in this table is that of a view.
constexpr std::pair<Kind, std::string_view> containers[]
    = { { Kind::Row, "KVTV" }, { Kind::Column, "KVTR" }, { Kind::Tabs, "KVTB" }, { Kind::Area, "KVF" } };
// Bounds the recursion, so that a text with endless nesting fails instead of using up the stack.
constexpr int deepest = 40;
constexpr int farthest = 10'000;

bool IsLine(Pane const& pane) { return pane.kind == Kind::Row || pane.kind == Kind::Column; }

double SumOfShares(Pane const& line)
{
    return std::transform_reduce(line.children.begin(), line.children.end(), 0.0, std::plus(),
        [](auto const& child) { return child->share; });
}

class LayoutReader {
public:
    explicit LayoutReader(std::string_view text)
        : rest(text)
    {
    }

    std::optional<PaneAreas> Read()
    {
        PaneAreas areas;
        areas.push_back(std::make_unique<Pane>());
        // Stays valid while areas grows, since the vector moves the pointers and not the panes.
        Pane& docked = *areas.front();
        docked.kind = Kind::Area;
        while (Next()) {
            auto pane = ReadPane(0);
            if (!pane)
                return {};
            // One docked pane at most, and it must come before the floating ones; a second one, or
            // one after a floating pane, makes the text fail.
            if (pane->kind == Kind::Area)
                areas.push_back(std::move(pane));
            else if (areas.size() == 1 && docked.children.empty())
                PutPane(std::move(pane), docked, Side::Over);
            else
                return {};
        }
        return docked.children.empty() && areas.size() == 1 ? std::nullopt : std::optional(std::move(areas));
    }

private:
    char Next() // 0 at the end
    {
        // When nothing but spaces is left, the search gives npos, and the minimum then removes all
        // of the rest.
        rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
        return rest.empty() ? '\0' : rest.front();
    }
    bool Take(char expected)
    {
        bool const found = Next() == expected;
        rest.remove_prefix(found);
        return found;
    }
    std::string TakeText() // to the next brace
    {
        // Spaces are not skipped here. Callers have used Next before a code, and in the values of
        // a view spaces count.
        std::string text(rest.substr(0, rest.find_first_of("{}")));
        rest.remove_prefix(text.size());
        return text;
    }
    bool TakeNumber(int& number)
    {
        Next();
        // When there is no number, end is where it began and nothing is consumed. A number too
        // large for an int fails as well.
        auto const [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
        rest.remove_prefix(static_cast<std::size_t>(end - rest.data()));
        return error == std::errc();
    }

    std::unique_ptr<Pane> ReadPane(int depth)
    {
        auto pane = std::make_unique<Pane>();
        pane->code = TakeText();
        if (pane->code.empty() || depth > deepest || !Take('{') || !TakeNumber(pane->number))
            return {};
        auto const container
            = std::ranges::find(containers, pane->code, &std::pair<Kind, std::string_view>::second);
        bool const isView = container == std::end(containers);
        if (!isView)
            pane->kind = container->first;
        return (isView ? ReadValues(*pane) : ReadChildren(*pane, depth)) ? std::move(pane) : nullptr;
    }

    bool ReadValues(Pane& view)
    {
        // One space parts the number from the values; further ones belong to the values. These
        // cannot hold braces, as the first brace ends them.
        rest.remove_prefix(rest.starts_with(' '));
        view.values = TakeText();
        return Take('}');
    }

    bool ReadChildren(Pane& pane, int depth)
    {
        // A code begins with a letter, so a digit or a brace ends the children. In a row or column
        // the share follows its child at once.
        while (std::isalpha(static_cast<unsigned char>(Next()))) {
            auto child = ReadPane(depth + 1);
            if (!child || child->kind == Kind::Area || (IsLine(pane) && !ReadShare(*child)))
                return false;
            child->parent = &pane;
            pane.children.push_back(std::move(child));
        }
        std::size_t const count = pane.children.size();
        switch (pane.kind) {
        case Kind::Area:
            // The place stands behind the closing brace, unlike the share and the front tab, which
            // stand inside.
            return count == 1 && Take('}') && ReadPlace(pane.place);
        case Kind::Tabs:
            return ReadFront(pane) && Take('}');
        // Three equal panes may come as 33, 33 and 33: 99 is within 3 of 100 and passes. Without
        // children the sum is 0 and the tolerance 0, so an empty row fails.
        default: // each share was rounded
            return std::abs(SumOfShares(pane) - 100) <= static_cast<double>(count) && Take('}');
        }
    }

    bool ReadShare(Pane& child)
    {
        int share = 0;
        if (!TakeNumber(share) || share < 1 || share > 100)
            return false;
        child.share = share;
        return true;
    }

    bool ReadFront(Pane& tabs)
    {
        int front = 0;
        // This refuses tabs without children, too, since even 0 is not below their count.
        if (!TakeNumber(front) || front < 0 || static_cast<std::size_t>(front) >= tabs.children.size())
            return false;
        tabs.front = static_cast<std::size_t>(front);
        return true;
    }

    bool ReadPlace(Rect& place)
    {
        for (int* const side : { &place.left, &place.top, &place.right, &place.bottom }) {
            if (!TakeNumber(*side) || std::abs(*side) > farthest)
                return false;
        }
        return !place.IsEmpty();
    }

    std::string_view rest;
};

std::string ValuesOf(Pane const& pane)
{
    // An open view tells its present values. For one that did not open, those from the text are
    // kept, so they survive being written again.
    std::string const values = pane.frame ? pane.frame->GetView()->GetLayoutString() : std::string();
    return values.empty() ? pane.values : values;
}

void Write(Pane const& pane, std::string& text, Written written)
{
    auto const container
        = std::ranges::find(containers, pane.kind, &std::pair<Kind, std::string_view>::first);
    text += container == std::end(containers) ? pane.code : container->second;
    text += '{' + std::to_string(pane.number) + ' ' + ValuesOf(pane);
    double const sum = SumOfShares(pane);
    double before = 0;
    for (auto const& child : pane.children) {
        Write(*child, text, written);
        if (!IsLine(pane))
            continue;
        // The borders are rounded, not the shares: so these add up to 100.
        double const after = before + child->share;
        // With three equal shares the borders are 0, 33, 67 and 100, which gives 33, 34 and 33. A
        // share that would round to 0 is written as 1, because the reader refuses 0; the sum may
        // then exceed 100 by up to one for each child, which the reader tolerates.
        auto const border = [&](double share) { return std::lround(100 * share / sum); };
        text += std::to_string(std::max(border(after) - border(before), 1L)) + ' ';
        before = after;
    }
    // Without the front a text with tabs cannot be read again; that form is for comparing.
    if (pane.kind == Kind::Tabs && written == Written::all)
        text += std::to_string(pane.front) + ' ';
    text += '}';
}

}

std::optional<PaneAreas> ReadLayout(std::string_view text) { return LayoutReader(text).Read(); }

std::string WriteLayout(PaneAreas const& areas, Written written)
{
    std::string text;
    for (auto const& area : areas) {
        // An empty floating area may be waiting for its next pane and is left out.
        if (area->children.empty())
            continue;
        if (area == areas.front()) {
            Write(*area->children.front(), text, written);
            continue;
        }
        Write(*area, text, written);
        auto const [left, top, right, bottom] = area->place;
        // No space is needed after the last number: the next area begins with a letter, where
        // reading a number stops.
        text += std::to_string(left) + ' ' + std::to_string(top) + ' ' + std::to_string(right) + ' '
            + std::to_string(bottom);
    }
    return text;
}

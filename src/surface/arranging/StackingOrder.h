#pragma once

#include <functional>
#include <map>
#include <string>
#include <tuple>
#include <vector>

class ControlObject;
class PainterRecord;

// Among the children of one container, those with a window lie over the drawn shapes. Shapes cover those
// before them in the list. So do windows with "BringToTop", which lie over all others; of the others the
// first is the uppermost. Inherited controls keep their place at the beginning.

// Tells before which one an object goes that comes to a parent; null: it goes last.
using SuccessorFinder = std::function<ControlObject*(ControlObject&, ControlObject const& parent)>;
ControlObject* SuccessorOfNew(ControlObject const&, ControlObject const& parent);
inline SuccessorFinder Before(ControlObject* successor)
{
    return [successor](auto&, auto&) { return successor; };
}

bool IsGround(ControlObject const&); // a new one goes below all that are no ground
// It has to have "BringToTop", or it would lie under inherited controls. In a form that is worse than in a
// window: the Gridsheets of its style fill it, and nothing behind them is seen.
bool NeedsTopLayer(PainterRecord const&, ControlObject const&, ControlObject const& parent);

// Copies lie over each other like their originals, whichever is made first.
class StackedCopies {
public:
    // Of the copy that has the place of its original among those that are copied to the parent.
    SuccessorFinder At(std::size_t place)
    {
        return [this, place](auto& copy, auto& parent) { return SuccessorOf(copy, parent, place); };
    }

private:
    ControlObject* SuccessorOf(ControlObject& copy, ControlObject const& parent, std::size_t place);

    using Place = std::tuple<ControlObject const*, int, std::size_t>; // the parent, the layer, the original's

    std::map<Place, ControlObject*> copies;
};

enum class Layer { front, back };
void MoveTo(PainterRecord&, std::vector<ControlObject*> const&, Layer); // one step to undo
void MoveSelectionTo(PainterRecord&, Layer);

// One step to undo. Inherited pages keep their places.
void OrderPages(PainterRecord&, ControlObject& tab, std::vector<std::string> const& names);

void WindowOrderChanged(PainterRecord&, ControlObject& moved); // it lies over others than before
void OrderWindows(PainterRecord&); // where that was said

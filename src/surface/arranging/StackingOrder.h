#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

class ControlObject;
class PainterRecord;

// Among the children of one container, those with a window lie over the drawn shapes. Shapes cover those
// before them in the list. So do windows with "BringToTop", which lie over all others; of the others the
// first is the uppermost. Inherited controls keep their place at the beginning.

// Where a new object goes: before this one, or last.
ControlObject* SuccessorOfNew(ControlObject const&, ControlObject const& parent);
bool IsGround(ControlObject const&); // a new one goes below all that are no ground
bool TakesNewOnTop(ControlObject const& parent); // all others, while it has none that are inherited
bool NeedsTopLayer(ControlObject const&, ControlObject const& parent); // else a new one lies under those

// Puts objects that are in the order of a control list into the one in which they are to be added to the
// parent, so that they lie over each other as before.
template<class Object, class IsGroundOf>
void OrderForAdding(std::vector<Object>& objects, ControlObject const& parent, IsGroundOf isGround)
{
    if (TakesNewOnTop(parent))
        std::reverse(objects.begin(), std::ranges::stable_partition(objects, std::not_fn(isGround)).begin());
}

enum class Layer { front, back };
void MoveTo(PainterRecord&, std::vector<ControlObject*> const&, Layer); // one step to undo
void MoveSelectionTo(PainterRecord&, Layer);

// One step to undo. Inherited pages keep their places.
void OrderPages(PainterRecord&, ControlObject& tab, std::vector<std::string> const& names);

void WindowOrderChanged(PainterRecord&, ControlObject& moved); // it lies over others than before
void OrderWindows(PainterRecord&); // where that was said

#pragma once

#include "platform/windows/InputGrab.h"
#include "platform/windows/menus/MenuEntries.h"
#include "platform/windows/menus/MenuPopup.h"

#include <optional>
#include <vector>

// The menus that are open, of which there is one set at a time: a menu bar or a popup of its own, then the
// popups that were opened from it. All input comes here until a command is chosen or the menus are left.
class MenuMode final : public InputGrab {
public:
    static MenuMode& Get();

    void MarkBarItem(Window owner, int item);
    void PullDown(Window owner, int item);
    void PressBarItem(Window owner, int item);
    void OpenSystemMenu(Window owner, Menu, Rect icon);
    int Track(Menu, unsigned flags, Point screen, Window owner); // gives the command, 0 for none
    void Leave();
    void LeaveMenusOf(Window); // its menu bar has changed
    bool IsOpen() const { return !isOver; }

    struct BarMark {
        int item = -1;
        bool isOpen = false;
    };
    BarMark MarkOfBar(Window) const;
    // What to click next on the way to a command; nothing when no open menu leads there.
    std::optional<Rect> PlaceOnTheWayTo(int command) const;

private:
    struct Level {
        Menu menu;
        Window popup; // none: the bar of the owner
        int openedFrom = -1; // item of the level above
        int marked = -1;
    };
    struct Hit {
        std::size_t level;
        int item; // -1: an edge or a line
    };

    void OnMouse(unsigned message, Point screen) override;
    void Hover(Hit);
    void FollowMark(std::size_t level); // opens and closes popups until they fit the marked item
    static void OnHoverTimer(Window popup, unsigned, std::uintptr_t timer, unsigned);
    void Press(std::optional<Hit>);
    void Release(std::optional<Hit>);

    bool OnKey(Message const&) override;
    void Step(int direction);
    void StepInBar(int direction);
    void GoRight();
    void GoLeft();
    void GoBack();
    void ChooseByLetter(int key);

    bool IsLeftBy(Point screen) const override { return !HitTest(screen); }
    void OnLost() override { Leave(); }

    void Begin(Window forOwner, Menu, unsigned message);
    void Mark(std::size_t level, int item);
    bool OpenMarked(std::size_t level); // false: the item has no popup
    void OpenPopup(Menu, int openedFrom, Rect from, PopupSide);
    void CloseFrom(std::size_t level);
    void Activate(std::size_t level); // as Return does with the marked item
    void Choose(int command);
    void TellMark() const;

    bool HasBar() const { return !levels.empty() && !levels.front().popup; }
    MenuEntry const* MarkedItem(std::size_t level) const;
    int NextItem(std::size_t level, int from, int direction) const; // round, without lines
    std::vector<Rect> ItemPlaces(Level const&) const; // on the screen
    std::optional<Hit> HitTest(Point screen) const;

    Window owner;
    std::vector<Level> levels;
    unsigned commandMessage = WM_NULL; // brings the owner the choice; WM_NULL: Track gives it back
    int choice = 0;
    bool isPressed = false; // the button went down on a menu
    bool isOver = true;
};

#pragma once

#include "platform/windows/desktop/CopiedText.h"
#include "platform/windows/desktop/Front.h"

#include <map>
#include <memory>

class DesktopSession;
struct SDL_Cursor;
struct SDL_Window;
struct SDL_WindowEvent;
union SDL_Event;

// Where the developer has put the window, in pixels of ours: letters may have another size at the next start.
// An empty place: nowhere yet.
struct DesktopPlace {
    Rect window;
    bool isMaximized = false;
};

// A real window on the developer's desktop. It shows the screen, and its frame is the main window's.
class DesktopFront final : public Front {
public:
    // Null where there is no desktop; the front is in use otherwise.
    static std::unique_ptr<DesktopFront> Open(DesktopPlace const& last);
    ~DesktopFront() override;

    DesktopPlace const& GetPlace() const { return place; }
    bool IsGone() const { return isDesktopGone; } // the desktop has ended first

    bool WaitForInput(std::optional<unsigned> milliseconds) override;
    unsigned TickCount() override;
    void ShowScreen(PixelBuffer const&, std::span<Rect const> changed) override;
    void ShowCursor(int cursorId) override;
    void ShowCaret(Rect) override;
    void ShowTitle(std::string_view) override;
    void MovePointer(Point) override;
    void Beep() override;
    void ComeForward() override;
    void OfferText(std::string_view) override;
    std::string ProgramFor(std::string const& path) override;
    bool OpenFile(std::string const& path) override;
    bool OpenAddress(std::string const& url) override;

private:
    DesktopFront(SDL_Window&, DesktopPlace last, int scale);

    void Handle(SDL_Event const&);
    void HandleWindow(SDL_WindowEvent const&);
    void KeepModifiers(unsigned held); // no other key is down any more
    void KeepPlace(); // where the developer puts the window
    void TakeCopiedText(bool isCopyMade); // else it is only looked at again
    Size ScreenSize(Size ofWindow) const;

    SDL_Window& window;
    DesktopPlace place;
    int const scale; // pixels of the desktop for one of ours, in each direction
    PixelBuffer enlarged; // what it shows then
    bool hasFrame = false; // the desktop gives it one after the window has appeared
    bool isPlaced = false; // where it was the last time
    std::map<int, SDL_Cursor*> cursors;
    int shownCursor = 0;
    Rect shownCaret;
    bool isDesktopGone = false;
    bool comesForward = false; // as soon as the desktop lets it
    unsigned lastRaised = 0;
    std::optional<unsigned> inputTime; // of the last thing that X11 told
    unsigned lastModifiers = 0; // that were down with the key that types now
    std::optional<CopiedText> clipboard;
    std::string copiedText; // as the desktop had it last
    std::unique_ptr<DesktopSession> session; // null: nobody manages one
};

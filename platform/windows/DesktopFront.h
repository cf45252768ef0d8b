#pragma once

#include <map>
#include <memory>

#include "platform/windows/Front.h"

struct SDL_Cursor;
struct SDL_Window;
union SDL_Event;

// A real window on the developer's desktop. It shows the screen, and its frame is the main window's.
class DesktopFront final : public Front {
public:
    static std::unique_ptr<DesktopFront>
    Open(); // null where there is no desktop; the front is in use otherwise
    ~DesktopFront() override;

    bool WaitForInput(std::optional<unsigned> milliseconds) override;
    unsigned TickCount() override;
    void ShowScreen(PixelBuffer const&, Rect changed) override;
    void ShowCursor(int cursorId) override;
    void ShowTitle(std::string_view) override;
    void MovePointer(Point) override;
    void OfferText(std::string_view) override;

private:
    explicit DesktopFront(SDL_Window&);

    void Handle(SDL_Event const&);
    void TakeCopiedText();

    SDL_Window& window;
    std::map<int, SDL_Cursor*> cursors;
    int shownCursor = 0;
    std::string copiedText; // as the desktop had it last
};

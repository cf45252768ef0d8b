#pragma once

#include <memory>
#include <optional>
#include <string>

struct SDL_Window;
union SDL_Event;
class WaylandOffer;

// What the desktop has as copied text. SDL takes the clipboard away from a program that is busy for a second,
// and reads no long texts from X11. There it tells nobody of a second text, and gives none to older programs:
// whoever sits at a remote desktop would go on with the text before.
class CopiedText {
public:
    explicit CopiedText(SDL_Window&);
    ~CopiedText();

    void Offer(std::string const&);
    // Nothing: it is the text that was offered here, or read before. Empty: there is no text, or its program
    // does not answer.
    std::optional<std::string> Read(bool isNew);
    bool Serve(); // other programs. True: some may want the offered text at any time
    bool Answer(SDL_Event const&); // another program that asks for it on X11
    void LeaveToDesktop(); // when the program ends: some keep the text, but have to be asked

private:
    class Transfer;

    SDL_Window& window;
    std::string offered;
    unsigned long ownOwner = 0; // the window that holds the clipboard of X11 for it
    unsigned long lastOwner = 0; // another program's, whose text has been read
    unsigned long askedOwner = 0;
    std::unique_ptr<Transfer> late; // that nobody waits for any longer; it may still come
    std::unique_ptr<WaylandOffer> offer; // null on X11
};

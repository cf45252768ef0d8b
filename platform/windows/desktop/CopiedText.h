#pragma once

#include <memory>
#include <optional>
#include <string>

struct SDL_Window;
class WaylandOffer;

// What the desktop has as copied text. SDL takes the clipboard away from a program that is busy for a second,
// and reads no long texts from X11.
class CopiedText {
public:
    explicit CopiedText(SDL_Window&);
    ~CopiedText();

    void Offer(std::string const&);
    // Nothing: it is the text that was offered here, or read before. Empty: there is no text, or its program
    // does not answer.
    std::optional<std::string> Read(bool isNew);
    bool Serve(); // other programs. True: some may want the offered text at any time

private:
    class Transfer;

    SDL_Window& window;
    unsigned long ownOwner = 0; // SDL's window that holds the clipboard of X11
    unsigned long lastOwner = 0; // another program's, whose text has been read
    unsigned long askedOwner = 0;
    std::unique_ptr<Transfer> late; // that nobody waits for any longer; it may still come
    std::unique_ptr<WaylandOffer> offer; // null on X11
};

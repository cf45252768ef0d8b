#pragma once

#include <optional>
#include <string>

struct SDL_Window;

// What the desktop has as copied text. SDL takes the clipboard away from a program that is busy for a second,
// and reads no long texts from X11.
class CopiedText {
public:
    void Offer(SDL_Window&, std::string const& text);
    // Nothing: it is the text that was offered here. Empty: there is no text, or its program does not answer.
    std::optional<std::string> Read(SDL_Window&) const;

private:
    unsigned long ownOwner = 0; // SDL's window that holds the clipboard of X11
};

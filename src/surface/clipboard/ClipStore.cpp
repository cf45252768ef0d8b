/*
 * Keeps the last copy as a value in this process and puts only a ticket on the clipboard, made of
 * the process id and, except for controls, a running number. Get hands the value out only while
 * the clipboard still holds the ticket that would be made now.
 */
#include "surface/clipboard/ClipStore.h"

#include "platform/windows/Clipboard.h"

#include <unistd.h>

#include <cstdint>
#include <cstring>

unsigned const controlsClip = RegisterClipboardFormat("CONTROLSCLIP90"),
               menuClip = RegisterClipboardFormat("MENUCLIP90"),
               eventClip = RegisterClipboardFormat("EVENTLISTCLIP90"),
               functionClip = RegisterClipboardFormat("FUNCTIONLISTCLIP90"),
               structureClip = RegisterClipboardFormat("STRUCTURELISTCLIP90");

namespace {

std::any stored;
std::uint32_t number = 0; // of the copy

std::string Ticket(unsigned format)
{
    std::uint32_t const words[] = { static_cast<std::uint32_t>(getpid()), number };
    // Copied controls are known by the process alone.
    return { reinterpret_cast<char const*>(words), format == controlsClip ? sizeof *words : sizeof words };
}

}

bool ClipStore::Put(Window owner, unsigned format, std::any clip)
{
    if (!OpenClipboard(owner))
        return false;
    EmptyClipboard(); // its owner releases what was stored before
    // This has to follow the emptying: a Release that it sets off would otherwise clear the new
    // clip.
    stored = std::move(clip);
    ++number;
    SetClipboardData(format, Ticket(format));
    return CloseClipboard();
}

void ClipStore::Release() { stored.reset(); }

std::any const& ClipStore::Stored() { return stored; }

bool ClipStore::IsOffered(unsigned format)
{
    if (!OpenClipboard({}))
        return false;
    auto const ticket = GetClipboardData(format);
    CloseClipboard();
    return ticket == Ticket(format);
}

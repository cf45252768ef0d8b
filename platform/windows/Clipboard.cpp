/*
 * Holds the copied data as bytes by format and passes text to and from the desktop. A writer
 * opens, empties, sets and closes; only closing offers new text to the front. Text from the
 * desktop takes the same path in InputCopiedText.
 */
#include "platform/windows/Clipboard.h"

#include "platform/CodePage.h"
#include "platform/windows/Windows.h"
#include "platform/windows/core/Screen.h"

#include <map>
#include <utility>

namespace {

struct {
    std::map<unsigned, std::string> blocks;
    Window owner;
    bool isOpen = false;
    Window opener;
    bool hasNewText = false; // which the desktop does not know yet
    bool lacksLetters = false; // the text of another program, since the code page does
} clipboard;

}

unsigned RegisterClipboardFormat(std::string_view name)
{
    // Entries are never removed, so the count gives the next free number: 0xC000 for the first
    // name, 0xC001 for the second. A known name keeps its own.
    constexpr unsigned first = 0xC000; // below it lie the formats that have no name
    static std::map<std::string, unsigned> formats;
    return formats.try_emplace(LowerName(name), first + static_cast<unsigned>(formats.size())).first->second;
}

bool OpenClipboard(Window owner)
{
    // The same opener may open again. One that opened without a window blocks others until it
    // closes.
    bool const isTaken = clipboard.isOpen && clipboard.opener != owner
        && (!clipboard.opener || IsWindow(clipboard.opener)); // who is gone cannot close it any more
    if (isTaken)
        return false;
    clipboard.isOpen = true;
    clipboard.opener = owner;
    return true;
}

bool EmptyClipboard()
{
    if (!clipboard.isOpen)
        return false;
    if (Window const former = GetClipboardOwner())
        SendMessage(former, WM_DESTROYCLIPBOARD);
    clipboard.blocks.clear();
    clipboard.lacksLetters = false;
    // The opener becomes the owner here, not in SetClipboardData.
    clipboard.owner = clipboard.opener;
    return true;
}

bool SetClipboardData(unsigned format, std::string bytes)
{
    if (!clipboard.isOpen)
        return false;
    clipboard.blocks[format] = std::move(bytes);
    // Or-ed, so that another format set after the text does not clear it.
    clipboard.hasNewText |= format == CF_TEXT;
    return true;
}

std::optional<std::string> GetClipboardData(unsigned format)
{
    auto const block = clipboard.blocks.find(format);
    // Reading needs an open clipboard, while asking for a format does not.
    if (!clipboard.isOpen || block == clipboard.blocks.end())
        return {};
    if (format == CF_TEXT && clipboard.lacksLetters)
        InputLostLetters();
    return block->second;
}

bool IsClipboardFormatAvailable(unsigned format) { return clipboard.blocks.contains(format); }

Window GetClipboardOwner() { return IsWindow(clipboard.owner) ? clipboard.owner : Window {}; }

bool CloseClipboard()
{
    // The flag is cleared even without a front, so the text is not offered at a later closing.
    if (std::exchange(clipboard.hasNewText, false) && TheFront())
        TheFront()->OfferText(clipboard.blocks[CF_TEXT].c_str());
    return std::exchange(clipboard.isOpen, false);
}

void InputCopiedText(std::string_view utf8, bool wasThere)
{
    // While an existing window holds the clipboard open, the incoming text is dropped.
    if (!OpenClipboard({}))
        return;
    if (!wasThere)
        EmptyClipboard();
    auto const copied = WithPlainSigns(utf8);
    auto text = FromUtf8(copied);
    // Set after EmptyClipboard, which resets it, and judged before the conversion to the code
    // page.
    clipboard.lacksLetters = !IsInCodePage(copied);
    if (!text.empty())
        SetClipboardData(CF_TEXT, std::move(text));
    // Cleared before closing, or the text would be offered back to the desktop it came from.
    clipboard.hasNewText = false;
    CloseClipboard();
}

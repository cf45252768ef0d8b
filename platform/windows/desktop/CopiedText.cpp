/*
 * Offers the program's own text to other programs and reads theirs. Under Wayland the work goes to
 * WaylandOffer and SDL; on X11 the code speaks the selection protocol itself. There Offer makes
 * ownOwner the clipboard's owner, and Answer and LeaveToDesktop pass requests for it to HandOver,
 * which writes the text into a property of the asking window and then notifies it. Read goes the
 * other way through a Transfer, and keeps one without an answer in late, so that a later call can
 * fetch the text without waiting again.
 */
#include "platform/windows/desktop/CopiedText.h"

#include "platform/windows/desktop/NativeWindow.h"
#include "platform/windows/desktop/UntoldEvents.h"
#include "platform/windows/desktop/WaylandOffer.h"

#include <SDL.h>
#include <X11/Xatom.h>
#include <glib.h>

#include <algorithm>
#include <memory>
#include <span>
#include <utility>

namespace {

// Counted anew by each WaitFor, so a text in many parts may take far longer in all.
constexpr unsigned patience = 1000; // milliseconds without a word from the other program
// In bytes, and only for a text in parts. It is tested before the next part is added, so the last
// one may go beyond it.
constexpr std::size_t longest = 100'000'000; // or one that never ends would fill the memory

using Test = bool (*)(XEvent const&);

// Takes only the wanted event out of the queue; the others stay there for the event loop. The test
// runs while Xlib searches its queue, so it must not call Xlib itself. What is found is filled in
// only on true.
bool WaitFor(Display* display, ::Window window, Test test, XEvent& found)
{
    std::pair<::Window, Test> wanted(window, test);
    auto const isWanted = [](Display*, XEvent* event, XPointer asked) -> int {
        auto const& [reader, isRight] = *reinterpret_cast<std::pair<::Window, Test> const*>(asked);
        return event->xany.window == reader && isRight(*event);
    };
    // The unsigned difference stays right when the tick count wraps around.
    for (unsigned const begin = SDL_GetTicks(); SDL_GetTicks() - begin <= patience; SDL_Delay(1))
        if (XCheckIfEvent(display, &found, isWanted, reinterpret_cast<XPointer>(&wanted)))
            return true;
    return false;
}

}

// One text on its way: the other program puts it, or one part after another, into a property of this window.
// When it is late, the window stays: many programs end when they answer and nobody is there.
class CopiedText::Transfer {
public:
    explicit Transfer(Display& shown)
        : display(&shown)
        , window(XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0))
        , place(XInternAtom(display, "KORVANE_COPY", false))
    {
        // Without this mask no PropertyNotify would come, and a text in parts would stop after its
        // announcement.
        XSelectInput(display, window, PropertyChangeMask);
    }
    ~Transfer()
    {
        if (isOver)
            XDestroyWindow(display, window);
    }
    Transfer(Transfer const&) = delete;
    Transfer& operator=(Transfer const&) = delete;

    // Nothing: it does not answer. Empty: it has no text with such letters.
    std::optional<std::string> Read(Atom clipboard, Atom letters)
    {
        // A refusal is also a SelectionNotify, but leaves no property: Take then finds the type
        // None and returns an empty text, not nullopt.
        XConvertSelection(display, clipboard, letters, place, window, CurrentTime);
        bool const isAnswered = WaitFor([](XEvent const& event) { return event.type == SelectionNotify; });
        return isAnswered ? Take(letters) : std::nullopt;
    }

    bool IsLate() const { return !hasBegun; }
    // Looks for the property instead of the event, so it neither waits nor takes anything out of
    // the queue.
    bool HasAnswer() const
    {
        int count = 0;
        XFree(XListProperties(display, window, &count));
        return count > 0;
    }

    std::optional<std::string> Take(Atom letters)
    {
        // Set before anything can fail: a transfer that breaks off halfway is not late and is not
        // kept for another try.
        hasBegun = true;
        std::string text, part;
        Atom type = TakePart(text);
        // INCR announces a text in parts. TakePart has deleted the announcement by now, which asks
        // the owner for the first part.
        isOver = type != XInternAtom(display, "INCR", false);
        if (isOver) // some hand over a picture, though they are asked for a text
            return type == letters ? text : std::string();
        text.clear();
        while (!isOver) {
            if (!WaitFor([](XEvent const& event) {
                    return event.type == PropertyNotify && event.xproperty.state == PropertyNewValue;
                })
                || text.size() > longest)
                return {}; // half a text is worse than none
            part.clear();
            type = TakePart(part);
            // The announcement's own PropertyNotify may still be queued. It finds the property
            // gone, with type None, and the loop goes on. An empty part that has a type is the end
            // of the text.
            isOver = type != None && part.empty();
            if (!part.empty() && type != letters)
                return {};
            text += part;
        }
        return text;
    }

private:
    bool WaitFor(Test test) const
    {
        XEvent found;
        return ::WaitFor(display, window, test, found);
    }

    // Its type, or None: it is not there yet. The other program goes on when the part is gone.
    Atom TakePart(std::string& part) const
    {
        // Counted in units of 4 bytes: 0x1fffffff * 4 = 2147483644 just fits into a signed 32-bit
        // number. The server deletes the property only when it has been read to its end.
        constexpr long all = 0x1fffffff;
        Atom type = None;
        int bits = 0;
        unsigned long length = 0, rest = 0;
        unsigned char* found = nullptr;
        if (XGetWindowProperty(
                display, window, place, 0, all, true, AnyPropertyType, &type, &bits, &length, &rest, &found)
            != Success)
            return None;
        if (bits == 8)
            part.assign(reinterpret_cast<char*>(found), length);
        XFree(found);
        return type;
    }

    Display* const display;
    ::Window const window;
    Atom const place;
    bool hasBegun = false, isOver = false;
};

namespace {

// Letters from 0x80 on become two bytes: 0xE9 gives 0xC3 0xA9. The loop needs unsigned char, or
// these letters would be negative and pass as ASCII.
std::string Utf8OfLatin(std::string_view text)
{
    std::string result;
    for (unsigned char const letter : text)
        if (letter < 0x80)
            result += static_cast<char>(letter);
        else
            result += { static_cast<char>(0xC0 | letter >> 6), static_cast<char>(0x80 | (letter & 0x3F)) };
    return result;
}

// Needs valid UTF-8, as the GLib calls do not check it. A letter beyond 0xFF, such as the euro
// sign U+20AC, becomes a question mark.
std::string LatinOfUtf8(std::string const& text)
{
    std::string result;
    for (char const* letter = text.c_str(); *letter; letter = g_utf8_next_char(letter)) {
        auto const code = g_utf8_get_char(letter);
        result += code <= 0xFF ? static_cast<char>(code) : '?';
    }
    return result;
}

// Where a program takes its time to hand over a text, SDL gives up soon, also in the middle of one.
std::string ReadOnWayland()
{
    constexpr unsigned pause = 10;
    for (unsigned const begin = SDL_GetTicks();; SDL_Delay(pause)) {
        // SDL keeps an old error until it is cleared. Only with a clean start does an error below
        // mean that this very text was cut short.
        SDL_ClearError();
        std::unique_ptr<char, decltype(&SDL_free)> const found(SDL_GetClipboardText(), SDL_free);
        if (found && *found.get() && !*SDL_GetError())
            return found.get();
        // Gives up after half of patience, 500 milliseconds, or at once when SDL knows of no text.
        if (SDL_GetTicks() - begin > patience / 2 || !SDL_HasClipboardText())
            return "";
    }
}

// Puts the text where the other program has asked for it. False: it has no such form.
bool Put(std::string const& text, XSelectionRequestEvent const& request, Atom form, Atom place)
{
    auto const named = [&](char const* name) { return XInternAtom(request.display, name, false); };
    auto const put = [&](Atom type, int bits, void const* content, std::size_t count) {
        // For 32 bits Xlib expects an array of longs, which Atom is, and count means elements, not
        // bytes.
        XChangeProperty(request.display, request.requestor, place, type, bits, PropModeReplace,
            static_cast<unsigned char const*>(content), static_cast<int>(count));
        return true;
    };
    Atom const letters = named("UTF8_STRING"), targets = named("TARGETS"), several = named("MULTIPLE");
    Atom const known[] = { targets, several, letters, named("text/plain;charset=utf-8"), named("text/plain"),
        named("TEXT"), XA_STRING };
    if (form == targets)
        return put(XA_ATOM, 32, known, std::size(known));
    // HandOver sends MULTIPLE to PutSeveral, so here it can only stand inside a pair, where it is
    // refused.
    if (form == several || std::ranges::find(known, form) == std::end(known))
        return false;
    auto const content = form == XA_STRING ? LatinOfUtf8(text) : text;
    // TEXT leaves the choice of encoding to the owner, so the property names the real one,
    // UTF8_STRING.
    return put(form == named("TEXT") ? letters : form, 8, content.data(), content.size());
}

// The place has pairs of a form and a further place.
bool PutSeveral(std::string const& text, XSelectionRequestEvent const& request, Atom place)
{
    constexpr long most = 1000;
    Atom type = None;
    int bits = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* found = nullptr;
    XGetWindowProperty(request.display, request.requestor, place, 0, most, false, AnyPropertyType, &type,
        &bits, &count, &rest, &found);
    // Any other format gives an empty span, and the whole request is refused. The span looks into
    // found, which must live until the list is written back.
    std::span const wanted(reinterpret_cast<Atom*>(found), bits == 32 ? count : 0);
    // A last atom without a partner is left out: five atoms make two pairs. A refused form gets
    // None as its place, and the list written back tells the asker so.
    for (std::size_t i = 0; i + 1 < wanted.size(); i += 2)
        if (!Put(text, request, wanted[i], wanted[i + 1]))
            wanted[i + 1] = None;
    if (!wanted.empty())
        XChangeProperty(request.display, request.requestor, place, type, 32, PropModeReplace, found,
            static_cast<int>(wanted.size()));
    XFree(found);
    return !wanted.empty();
}

void HandOver(std::string const& text, XSelectionRequestEvent const& request)
{
    // Older programs name no property; by convention the target's name then serves as the place.
    Atom const place = request.property == None ? request.target : request.property;
    bool const isDone = request.target == XInternAtom(request.display, "MULTIPLE", false)
        ? PutSeveral(text, request, place)
        : Put(text, request, request.target, place);
    XEvent answer {};
    answer.xselection = { .type = SelectionNotify,
        .requestor = request.requestor,
        .selection = request.selection,
        .target = request.target,
        .property = isDone ? place : None,
        .time = request.time };
    // Sent after the property is written, since the asker reads it as soon as this arrives.
    XSendEvent(request.display, request.requestor, false, NoEventMask, &answer);
    XFlush(request.display);
}

::Window OwnerOfClipboard(Display* display)
{
    return XGetSelectionOwner(display, XInternAtom(display, "CLIPBOARD", false));
}

}

CopiedText::CopiedText(SDL_Window& shown)
    : window(shown)
{
    if (auto* const display = WaylandDisplayOf(window))
        offer = std::make_unique<WaylandOffer>(*display);
}

// Defined here because unique_ptr needs the complete Transfer and WaylandOffer to delete them.
CopiedText::~CopiedText() = default;

void CopiedText::Offer(std::string const& text)
{
    if (offer)
        return offer->Offer(text);
    Display* const display = X11WindowOf(window).display;
    // It is handed over in one piece, and the server refuses a very long one.
    constexpr std::size_t unit = 4, rest = 100; // bytes
    // The extended size is 0 where the server lacks the extension. With 65535 units there is room
    // for 65535 * 4 = 262140 bytes, so the longest text has 262039.
    auto const longestRequest = std::max(XExtendedMaxRequestSize(display), XMaxRequestSize(display));
    bool const hasRoom = text.size() + rest < unit * static_cast<std::size_t>(longestRequest);
    // With a text that is too long the clipboard is still taken, and others get an empty text
    // instead of the one copied before.
    offered = hasRoom ? text : "";
    if (!ownOwner)
        ownOwner = XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0);
    XSetSelectionOwner(display, XInternAtom(display, "CLIPBOARD", false), ownOwner, CurrentTime);
}

std::optional<std::string> CopiedText::Read(bool isNew)
{
    if (offer)
        return offer->Serve() ? std::nullopt : std::optional(ReadOnWayland());
    Display* const display = X11WindowOf(window).display;
    auto const owner = OwnerOfClipboard(display);
    if (owner == None)
        return "";
    // The same owner can copy again under the same window. Unless AreCopiesTold, its text is
    // therefore read each time.
    if (owner == ownOwner || (owner == lastOwner && !isNew && AreCopiesTold()))
        return {};
    Atom const clipboard = XInternAtom(display, "CLIPBOARD", false);
    Atom const letters = XInternAtom(display, "UTF8_STRING", false);
    // A late answer counts only for the same owner and without news of another copy; otherwise a
    // new Transfer asks again.
    bool const isAwaited = late && owner == askedOwner && !isNew;
    if (isAwaited && !late->HasAnswer())
        return {};
    auto transfer = isAwaited ? std::move(late) : std::make_unique<Transfer>(*display);
    auto text = isAwaited ? transfer->Take(letters) : transfer->Read(clipboard, letters);
    askedOwner = owner;
    late = transfer->IsLate() ? std::move(transfer) : nullptr;
    if (text && text->empty()) // of a very old program
        text = Utf8OfLatin(Transfer(*display).Read(clipboard, XA_STRING).value_or(""));
    // Without a text the owner is forgotten, so that the next call does not take it for one
    // already read.
    lastOwner = text ? owner : None;
    return std::move(text).value_or("");
}

bool CopiedText::Serve() { return offer && offer->Serve(); }

bool CopiedText::Answer(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    // Requests to other windows are left to the caller.
    if (!original || original->type != SelectionRequest || original->xselectionrequest.owner != ownOwner)
        return false;
    HandOver(offered, original->xselectionrequest);
    return true;
}

void CopiedText::LeaveToDesktop()
{
    Display* const display = X11WindowOf(window).display;
    // ownOwner stays 0 on Wayland and before the first Offer, so the test ends here without asking
    // the server.
    if (!ownOwner || OwnerOfClipboard(display) != ownOwner)
        return;
    Atom const keeper = XInternAtom(display, "CLIPBOARD_MANAGER", false);
    if (XGetSelectionOwner(display, keeper) == None)
        return;
    XConvertSelection(
        display, keeper, XInternAtom(display, "SAVE_TARGETS", false), None, ownOwner, CurrentTime);
    auto const isAboutIt
        = [](XEvent const& event) { return event.type == SelectionRequest || event.type == SelectionNotify; };
    XEvent event;
    // The manager fetches the forms one by one from ownOwner, and its SelectionNotify says that it
    // is done. A second of silence ends the loop, too.
    while (WaitFor(display, ownOwner, isAboutIt, event) && event.type == SelectionRequest)
        HandOver(offered, event.xselectionrequest);
}

/*
 * Offers a copied text on the Wayland connection that SDL uses, with an event queue of its own so
 * that neither takes the other's events. The constructor finds the seat and the data device;
 * Listen registers the callbacks in Listeners, which get the WaylandOffer back as `self`. Offer
 * announces a text under the number of the last input, and Serve must be called again and again to
 * run the callbacks. Each request for the text is answered by a detached thread, so a slow reader
 * does not hold up the program.
 */
#include "platform/windows/desktop/WaylandOffer.h"

#include <fcntl.h>
#include <unistd.h>
#include <wayland-client.h>

#include <string_view>
#include <system_error>
#include <thread>

// Takes as long as the other program does.
static void Write(std::string_view text, int pipe)
{
    fcntl(pipe, F_SETFL, 0); // or it would not wait
    while (!text.empty()) {
        auto const written = write(pipe, text.data(), text.size());
        // A reader that has closed its end makes the write fail, and the rest is dropped.
        if (written <= 0)
            break;
        text.remove_prefix(static_cast<std::size_t>(written));
    }
    // The end of the pipe is how the reader knows that the text is complete.
    close(pipe);
}

struct WaylandOffer::Listeners {
    static WaylandOffer& At(void* self) { return *static_cast<WaylandOffer*>(self); }

    // The parameters are deduced from the listener's field, so this one template fits each event
    // that needs no answer.
    template<class... Details>
    static void Ignore(void*, Details...)
    {
    }

    template<class Device, class... Details>
    static void NoteInput(void* self, Device*, std::uint32_t number, Details...)
    {
        // Key and button events both carry their serial number first, on press and release alike.
        // Offer has to show one to the compositor.
        At(self).lastInput = number;
    }

    static void Find(void* self, wl_registry* registry, std::uint32_t name, char const* type, std::uint32_t)
    {
        auto& offer = At(self);
        // Version 1 keeps away the events of later versions, for which the listeners below have no
        // function, such as the pointer's frame.
        auto const bind
            = [&](wl_interface const& wanted) { return wl_registry_bind(registry, name, &wanted, 1); };
        // Only the first seat is used.
        if (type == std::string_view(wl_seat_interface.name) && !offer.seat)
            offer.seat = offer.Listen(static_cast<wl_seat*>(bind(wl_seat_interface)), ofSeat);
        else if (type == std::string_view(wl_data_device_manager_interface.name))
            offer.manager = static_cast<wl_data_device_manager*>(bind(wl_data_device_manager_interface));
    }

    static void FindDevices(void* self, wl_seat* seat, std::uint32_t present)
    {
        if (present & WL_SEAT_CAPABILITY_KEYBOARD)
            At(self).Listen(wl_seat_get_keyboard(seat), ofKeyboard);
        if (present & WL_SEAT_CAPABILITY_POINTER)
            At(self).Listen(wl_seat_get_pointer(seat), ofPointer);
    }

    static void Send(void* self, wl_data_source*, char const*, int pipe)
    {
        try {
            // The thread shares ownership of the text, so a later Offer or the end of this object
            // does not take it away during the writing.
            std::thread([text = At(self).text, pipe] { Write(*text, pipe); }).detach();
        } catch (std::system_error const&) { // too many programs wait already
            close(pipe);
        }
    }

    static void End(void* self, wl_data_source* source)
    {
        // After a second Offer, `source` is already the new one when the old one is cancelled. The
        // old one is then destroyed, but the new one stays in place and Serve goes on returning
        // true.
        if (At(self).source == source)
            At(self).source = nullptr;
        wl_data_source_destroy(source);
    }

    static constexpr wl_registry_listener ofRegistry { .global = Find, .global_remove = Ignore };
    static constexpr wl_seat_listener ofSeat { .capabilities = FindDevices, .name = Ignore };
    // The descriptor of the key map belongs to the receiver, and would stay open if it were merely
    // ignored.
    static constexpr wl_keyboard_listener ofKeyboard {
        .keymap = [](void*, wl_keyboard*, std::uint32_t, int file, std::uint32_t) { close(file); },
        .enter = Ignore,
        .leave = Ignore,
        .key = NoteInput,
        .modifiers = Ignore,
        .repeat_info = Ignore,
    };
    static constexpr wl_pointer_listener ofPointer {
        .enter = Ignore, .leave = Ignore, .motion = Ignore, .button = NoteInput, .axis = Ignore
    };
    // Each offer of another program creates an object here; as none is read, it is destroyed at
    // once.
    static constexpr wl_data_device_listener ofDevice {
        .data_offer = [](void*, wl_data_device*, wl_data_offer* other) { wl_data_offer_destroy(other); },
        .enter = Ignore,
        .leave = Ignore,
        .motion = Ignore,
        .drop = Ignore,
        .selection = Ignore,
    };
    static constexpr wl_data_source_listener ofSource { .target = Ignore, .send = Send, .cancelled = End };
};

template<class Proxy, class Listener>
Proxy* WaylandOffer::Listen(Proxy* proxy, Listener const& listener)
{
    auto* const plain = reinterpret_cast<wl_proxy*>(proxy);
    // The library keeps the pointer to the listener rather than a copy, so listeners must last as
    // long as the proxy. Those in Listeners are static.
    wl_proxy_add_listener(plain, reinterpret_cast<void (**)()>(const_cast<Listener*>(&listener)), this);
    proxies.push_back(plain);
    return proxy;
}

WaylandOffer::WaylandOffer(wl_display& shared)
    : display(shared)
    , queue(wl_display_create_queue(&display))
{
    // The wrapper puts the registry on the own queue from its creation. If it were moved there
    // afterwards, its first events could already have landed in the default queue, which SDL
    // dispatches.
    void* const own = wl_proxy_create_wrapper(&display);
    wl_proxy_set_queue(static_cast<wl_proxy*>(own), queue);
    Listen(wl_display_get_registry(static_cast<wl_display*>(own)), Listeners::ofRegistry);
    wl_proxy_wrapper_destroy(own);
    // Waits until the registry has named everything, so that Find has set `manager` and `seat` if
    // they exist. Without either, `device` stays null and Offer does nothing.
    wl_display_roundtrip_queue(&display, queue);
    if (manager && seat)
        device = Listen(wl_data_device_manager_get_data_device(manager, seat), Listeners::ofDevice);
}

WaylandOffer::~WaylandOffer()
{
    // `manager` and `source` are not in this list and are destroyed on their own. The queue goes
    // last, because the proxies belong to it.
    for (auto* const proxy : proxies)
        wl_proxy_destroy(proxy);
    if (manager)
        wl_data_device_manager_destroy(manager);
    if (source)
        wl_data_source_destroy(source);
    wl_event_queue_destroy(queue);
}

void WaylandOffer::Offer(std::string const& copied)
{
    if (!device)
        return;
    wl_display_roundtrip_queue(&display, queue); // for the number of the key
    text = std::make_shared<std::string const>(copied);
    source = wl_data_device_manager_create_data_source(manager);
    // Not through Listen, because End destroys a source as soon as it is cancelled, and the
    // destructor would destroy it once more. An earlier source is left to End as well.
    wl_data_source_add_listener(source, &Listeners::ofSource, this);
    for (auto const* const type :
        { "text/plain;charset=utf-8", "text/plain", "UTF8_STRING", "STRING", "TEXT" })
        wl_data_source_offer(source, type);
    wl_data_device_set_selection(device, source, lastInput);
    wl_display_flush(&display);
}

bool WaylandOffer::Serve()
{
    // Runs only what has been read from the connection already, and so never waits.
    wl_display_dispatch_queue_pending(&display, queue);
    return source;
}

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct wl_data_device;
struct wl_data_device_manager;
struct wl_data_source;
struct wl_display;
struct wl_event_queue;
struct wl_proxy;
struct wl_registry;
struct wl_seat;

// A copied text for other programs on a Wayland desktop, beside SDL on its connection. SDL would give slow
// ones only the beginning of a long text, and none the latest when only commands were typed since the last.
class WaylandOffer {
public:
    explicit WaylandOffer(wl_display&);
    ~WaylandOffer();
    WaylandOffer(WaylandOffer const&) = delete;
    WaylandOffer& operator=(WaylandOffer const&) = delete;

    void Offer(std::string const&);
    bool Serve(); // whoever wants the text. False: there is none, or another program has copied something

private:
    struct Listeners;

    template<class Proxy, class Listener>
    Proxy* Listen(Proxy*, Listener const&);

    wl_display& display;
    wl_event_queue* const queue;
    std::vector<wl_proxy*> proxies;
    wl_data_device_manager* manager = nullptr;
    wl_seat* seat = nullptr;
    wl_data_device* device = nullptr;
    std::uint32_t lastInput = 0; // number of the key or button that was pressed last
    wl_data_source* source = nullptr;
    std::shared_ptr<std::string const> text;
};

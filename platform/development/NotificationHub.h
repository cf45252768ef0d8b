#pragma once

#include "platform/Listeners.h"
#include "platform/development/Notifications.h"

#include <utility>

enum class Answer { none, handled, refused };

class NotificationReceiver {
public:
    virtual Answer OnNotify(NotifyCode, Notice) = 0;

protected:
    ~NotificationReceiver() = default;
};

// Painter and views talk only through this. A notification is a direct call of every receiver but the sender,
// in the order of advising, until one answers. Meanwhile receivers may notify, advise and unadvise.
class NotificationHub {
public:
    void Advise(NotificationReceiver& receiver) { receivers.Add(receiver); }
    void Unadvise(NotificationReceiver& receiver) { receivers.Remove(receiver); }
    Answer Notify(NotifyCode, Notice = nullptr, NotificationReceiver* sender = nullptr);

    // While it exists, all are told only once that names have changed: at its end.
    class NamesTogether {
    public:
        explicit NamesTogether(NotificationHub& told)
            : hub(told)
        {
            ++hub.waitingForNames;
        }
        ~NamesTogether()
        {
            if (--hub.waitingForNames == 0 && std::exchange(hub.haveNamesChanged, false))
                hub.Notify(NotifyCode::NamesChanged);
        }
        NamesTogether(NamesTogether const&) = delete;
        NamesTogether& operator=(NamesTogether const&) = delete;

    private:
        NotificationHub& hub;
    };

private:
    Listeners<NotificationReceiver> receivers;
    int waitingForNames = 0;
    bool haveNamesChanged = false;
};

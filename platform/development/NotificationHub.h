#pragma once

#include "platform/Listeners.h"
#include "platform/development/Notifications.h"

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

private:
    Listeners<NotificationReceiver> receivers;
};

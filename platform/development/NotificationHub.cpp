/*
 * Passes a notification on until a receiver answers, but holds NamesChanged back while a
 * NamesTogether exists.
 */
#include "platform/development/NotificationHub.h"

Answer NotificationHub::Notify(NotifyCode code, Notice notice, NotificationReceiver* sender)
{
    // Three changes meanwhile leave one flag, hence one notification at the end.
    if (code == NotifyCode::NamesChanged && waitingForNames > 0) {
        haveNamesChanged = true;
        return Answer::none;
    }
    auto answer = Answer::none;
    receivers.Ask([&](NotificationReceiver& receiver) {
        if (&receiver != sender)
            answer = receiver.OnNotify(code, notice);
        return answer != Answer::none;
    });
    return answer;
}

#include "platform/development/NotificationHub.h"

#include "platform/windows/MessageLoop.h"

Answer NotificationHub::Notify(NotifyCode code, Notice notice, NotificationReceiver* sender)
{
    if (code == NotifyCode::NamesChanged && waitingForNames > 0) {
        haveNamesChanged = true;
        return Answer::none;
    }
    auto answer = Answer::none;
    receivers.Ask([&](NotificationReceiver& receiver) {
        if (&receiver != sender)
            answer = receiver.OnNotify(code, notice);
        if (answer == Answer::refused && !IsAnybodyThere()) // to mend it: the rest is saved without it
            answer = Answer::none;
        return answer != Answer::none;
    });
    return answer;
}

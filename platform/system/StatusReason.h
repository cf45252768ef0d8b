#pragma once

#include "platform/system/UserMessages.h"

#include <utility>

// Why something was refused, in the status line. It goes with whoever has told it, unless another text stands
// there by then.
class StatusReason {
public:
    explicit StatusReason(Environment& shell)
        : environment(shell)
    {
    }
    StatusReason(StatusReason const&) = delete;
    StatusReason& operator=(StatusReason const&) = delete;
    ~StatusReason() { Withdraw(); }

    void Tell(std::string reason)
    {
        text = std::move(reason);
        sysSetStatusText(environment, {}, 0, text);
    }
    void Withdraw()
    {
        if (!text.empty())
            sysWithdrawStatusText(environment, std::exchange(text, {}));
    }

private:
    Environment& environment;
    std::string text;
};

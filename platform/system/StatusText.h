#pragma once

#include "platform/system/frame/StatusLine.h"

struct Environment;

// What somebody tells in the general text of the status line. It goes with him, or when he has nothing to
// tell any more.
class StatusText {
public:
    StatusText(Environment& shell, StatusKind kindOfText)
        : environment(shell)
        , kind(kindOfText)
    {
    }
    StatusText(StatusText const&) = delete;
    StatusText& operator=(StatusText const&) = delete;
    ~StatusText() { Withdraw(); }

    // With a window of a painter it is seen only while that is in front.
    void Tell(std::string, Window painter = {}) const;
    void Withdraw() const { Tell({}); }

private:
    Environment& environment;
    StatusKind const kind;
};

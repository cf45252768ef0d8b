#pragma once

#include <string>

struct Environment;
class MainWindow;

// The general text of the status line is one for all who tell something there.

// Goes with whoever has told it, unless another text stands there by then.
class OwnStatusText {
public:
    explicit OwnStatusText(Environment& shell)
        : environment(shell)
    {
    }
    OwnStatusText(OwnStatusText const&) = delete;
    OwnStatusText& operator=(OwnStatusText const&) = delete;
    ~OwnStatusText() { Withdraw(); }

    void Tell(std::string);
    void Withdraw();

private:
    Environment& environment;
    std::string text;
};

// What stands there stays, whatever gets the keyboard while this lives.
class KeptStatusText {
public:
    explicit KeptStatusText(Environment&);
    KeptStatusText(KeptStatusText const&) = delete;
    KeptStatusText& operator=(KeptStatusText const&) = delete;
    ~KeptStatusText();

private:
    MainWindow* const mainWindow;
    std::string const text;
};

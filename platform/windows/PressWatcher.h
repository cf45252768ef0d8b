#pragma once

// Hears of each key and each button of the mouse that is pressed, before anybody else and wherever it goes.
class PressWatcher {
public:
    PressWatcher(PressWatcher const&) = delete;
    PressWatcher& operator=(PressWatcher const&) = delete;

    virtual void OnPress() = 0;

protected:
    PressWatcher();
    ~PressWatcher();
};

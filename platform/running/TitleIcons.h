#pragma once

#include "platform/development/Environment.h"

// The icons in the title bars of a running window and its controls. They open the menus there.
class TitleIcons {
public:
    explicit TitleIcons(Environment& shell)
        : environment(shell)
    {
    }
    ~TitleIcons();
    TitleIcons(TitleIcons const&) = delete;
    TitleIcons& operator=(TitleIcons const&) = delete;

    void Show(Window titled, std::string const& own); // "AppIcon!": that of the application

private:
    Environment& environment;
    std::vector<Icon> icons;
};

/*
 * Declares the final painter for menus, which overrides just the steps of opening, commanding and
 * notifying where menus differ.
 */
#pragma once

#include "painters/LayoutPainterBase.h"

// Draws a menu.
class MenuPainter final : public LayoutPainterBase {
public:
    MenuPainter(Environment&, PainterStart);

private:
    bool Accepts(PainterStart const&) override;
    bool Start() override;
    bool ShowObject(PainterOpenRequest) override;
    void OnCommand(Command const&) override;
    Answer OnNotify(NotifyCode, Notice) override;
};

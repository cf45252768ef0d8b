#include "platform/system/frame/StyleBar.h"

#include "platform/development/CommandIds.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

void sysSetStyleText(Environment& environment, Window window, std::string_view text, bool enabled)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    painter->style.text = text;
    painter->commands.SetState(CommandId::StyleText, enabled ? ButtonState::normal : ButtonState::disabled);
    painter->Changed();
    Window const box = painter->IsInFront() ? MainWindow::Of(environment)->GetStyleTextBox() : Window {};
    if (!box || GetWindowText(box) == text) // the caret stays where the developer types
        return;
    SetWindowText(box, text);
    if (GetFocus() == box) // undo has taken back what was typed, and something else is typed in its place
        EditField(box).SelectAll();
}

Window sysStyleTextBox(Environment& environment, Window window)
{
    auto const painter = PainterFrame::Around(window);
    bool const isUsable = painter && painter->IsInFront()
        && painter->commands.GetState(CommandId::StyleText) != ButtonState::disabled;
    return isUsable ? MainWindow::Of(environment)->GetStyleTextBox() : Window {};
}

void sysSetFontBox(Environment&, Window window, LogFont const& font)
{
    if (auto const painter = PainterFrame::Around(window)) {
        painter->style.font = font;
        ShowFontButtons(painter->commands, font);
        painter->Changed();
    }
}

void sysSetBorderButton(Environment&, Window window, int, int command)
{
    if (auto const painter = PainterFrame::Around(window)) {
        painter->style.border = command;
        painter->Changed();
    }
}

void sysSetColorButton(Environment&, Window window, int button, Colour colour)
{
    if (auto const painter = PainterFrame::Around(window)) {
        (button == CommandId::StyleBackColor ? painter->style.background : painter->style.textColour)
            = colour;
        painter->Changed();
    }
}

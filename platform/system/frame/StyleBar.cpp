/*
 * Stores in each painter's frame what the style bar is to show for it, then calls Changed. The
 * text box belongs to the main window and serves all painters, so it is written directly only for
 * the one in front. While the developer types there, TakeBack replaces the text and finds a
 * sensible place for the caret.
 */
#include "platform/system/frame/StyleBar.h"

#include "platform/development/CommandIds.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

#include <algorithm>

// Something else is typed in the place of what undo takes back: of the whole text, unless most of it stays.
// What redo brings again goes on.
static void TakeBack(EditField const& box, std::string_view text, TypingPlace& place)
{
    auto const typed = GetWindowText(box);
    auto const behind = std::string_view(typed).substr(box.Selection().second);
    // The caret goes before the tail that followed it, if the new text ends the same way. With
    // "Net| amount" becoming "Gross amount", the tail has 7 of 12 characters, so the caret lands
    // at 5.
    auto const caret = text.size() - (text.ends_with(behind) ? behind.size() : 0);
    auto const ahead = static_cast<std::size_t>(std::ranges::mismatch(typed, text).in2 - text.begin());
    // Leave must come while the box still has the old text, and GoBack after the new one is set.
    // If GoBack succeeds, its selection stands.
    place.Leave(box);
    SetWindowText(box, text);
    if (place.GoBack(box))
        return;
    // Counts what stays at both ends: in the example 2 * (0 + 7) > 12 keeps a caret. From "Total|"
    // to "Sum" nothing stays, so all is selected.
    if (2 * (ahead + text.size() - caret) > text.size())
        box.Select(caret, caret);
    else
        box.SelectAll();
}

void sysSetStyleText(Environment& environment, Window window, std::string_view text, bool enabled)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    painter->style.text = text;
    painter->commands.SetState(CommandId::StyleText, enabled ? ButtonState::normal : ButtonState::disabled);
    painter->Changed();
    if (!painter->IsInFront())
        return;
    Window const box = MainWindow::Of(environment)->GetStyleTextBox();
    // This also ends the round when a painter answers EN_CHANGE by setting the same text again.
    if (!box || GetWindowText(box) == text) // the caret stays where the developer types
        return;
    if (GetFocus() == box)
        return TakeBack(EditField(box), text, painter->typedText);
    // The remembered typing place belongs to the text that is now replaced.
    painter->typedText = {};
    SetWindowText(box, text);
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
    // Every button other than StyleBackColor sets the text colour.
    if (auto const painter = PainterFrame::Around(window)) {
        (button == CommandId::StyleBackColor ? painter->style.background : painter->style.textColour)
            = colour;
        painter->Changed();
    }
}

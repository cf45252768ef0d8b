#include "platform/system/UserMessages.h"

#include "platform/system/MainWindow.h"

int sysShowMessageBox(Environment& environment, Window owner, std::string_view caption, Style style,
    TextId textId, std::string const& text)
{
    sysBringToFront(environment, owner);
    return MessageBox(owner ? owner : environment.mainWindow, text, caption, style, textId);
}

void sysSetStatusText(Environment& environment, Window window, int pane, std::string_view text)
{
    MainWindow* const mainWindow = MainWindow::Of(environment);
    if (pane == 0 && mainWindow) {
        mainWindow->GetStatusLine().SetText(text);
    } else if (auto const painter = PainterFrame::Around(window)) {
        auto const place = static_cast<std::size_t>(pane - 1);
        if (place >= painter->panes.size())
            return;
        painter->panes[place].text = text;
        painter->Changed();
    }
}

void sysSetMessageList(Environment& environment, Window window, std::vector<CompilerMessage> messages)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    std::erase_if(messages, [&](auto const& message) { return !IsWanted(environment, message.kind); });
    painter->messages = std::move(messages);
    painter->Changed();
}

void sysShowMessageList(Environment& environment, Window window)
{
    auto* const mainWindow = MainWindow::Of(environment);
    if (mainWindow && sysIsFrameActive(environment, window))
        mainWindow->ShowMessages(true);
}

void sysShowHelp(Environment& environment, int topic)
{
    sysSetStatusText(environment, {}, 0, formatText("There is no help for this yet (topic %i).", topic));
}

#include "platform/system/UserMessages.h"

#include "platform/system/MainWindow.h"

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

void sysShowHelp(Environment& environment, int topic)
{
    sysSetStatusText(environment, {}, 0, formatText("There is no help for this yet (topic %i).", topic));
}

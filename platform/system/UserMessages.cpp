#include "platform/system/UserMessages.h"

#include "platform/system/MainWindow.h"

void sysSetStatusText(Environment& environment, Window, int pane, std::string_view text)
{
    if (MainWindow* const mainWindow = environment.services.GetService<MainWindow>())
        mainWindow->GetStatusLine().SetText(static_cast<std::size_t>(pane), text);
}

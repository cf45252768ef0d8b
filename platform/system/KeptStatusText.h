#pragma once

#include "platform/system/UserMessages.h"
#include "platform/system/frame/MainWindow.h"

// What the status line says stays, whatever gets the keyboard while this lives.
class KeptStatusText {
public:
    explicit KeptStatusText(Environment& shell)
        : mainWindow(MainWindow::Of(shell))
        , text(mainWindow ? mainWindow->GetStatusLine().GetText() : std::string())
    {
    }
    KeptStatusText(KeptStatusText const&) = delete;
    KeptStatusText& operator=(KeptStatusText const&) = delete;
    ~KeptStatusText()
    {
        if (mainWindow)
            mainWindow->GetStatusLine().SetText(text);
    }

private:
    MainWindow* const mainWindow;
    std::string const text;
};

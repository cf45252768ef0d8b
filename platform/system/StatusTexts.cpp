/*
 * Takes a told text back, or puts the former one back, when the object that looks after it goes.
 */
#include "platform/system/StatusTexts.h"

#include "platform/system/UserMessages.h"
#include "platform/system/frame/MainWindow.h"

#include <utility>

void OwnStatusText::Tell(std::string told)
{
    text = std::move(told);
    sysSetStatusText(environment, {}, 0, text);
}

void OwnStatusText::Withdraw()
{
    // Emptied before the look at the status line, so a second call, such as the destructor's,
    // finds nothing to withdraw.
    auto const told = std::exchange(text, {});
    auto* const mainWindow = MainWindow::Of(environment);
    if (!told.empty() && mainWindow && mainWindow->GetStatusLine().GetText() == told)
        sysShowMessage(environment, {});
}

KeptStatusText::KeptStatusText(Environment& shell)
    : mainWindow(MainWindow::Of(shell))
    , text(mainWindow ? mainWindow->GetStatusLine().GetText() : std::string())
{
}

KeptStatusText::~KeptStatusText()
{
    if (mainWindow)
        mainWindow->GetStatusLine().SetText(text);
}

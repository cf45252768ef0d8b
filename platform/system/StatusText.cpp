/*
 * Passes a text with its kind and the painter's frame to the main window's status line; without a
 * main window nothing happens.
 */
#include "platform/system/StatusText.h"

#include "platform/system/frame/MainWindow.h"

#include <utility>

void StatusText::Tell(std::string text, Window painter) const
{
    auto const frame = PainterFrame::Around(painter);
    if (auto* const mainWindow = MainWindow::Of(environment))
        mainWindow->GetStatusLine().Tell(
            this, { kind, std::move(text), frame ? frame->GetHandle() : Window {} });
}

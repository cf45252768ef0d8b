/*
 * Connects the functions that painters call with the frames and the main window. Calls that
 * concern one painter find its frame with PainterFrame::Around, from whatever window within it
 * they are given; calls to all painters go through the main window's list. Where there is no main
 * window or no frame, they do nothing or give an empty value, null, 0 or false.
 */
#include "platform/system/frame/PainterWindows.h"

#include "platform/system/frame/MainWindow.h"

namespace {

// Gives the list by value; a range loop keeps that temporary alive until it ends.
MainWindow::Painters PaintersOf(Environment& environment)
{
    MainWindow const* const mainWindow = MainWindow::Of(environment);
    return mainWindow ? mainWindow->GetPainters() : MainWindow::Painters();
}

}

Window sysCreatePainterWindow(Environment& environment, PainterWindowRecord const& record)
{
    MainWindow* const mainWindow = MainWindow::Of(environment);
    if (!mainWindow)
        return {};
    // The frame joins the main window before its painter window is made, because WM_CREATE runs
    // inside that call and the painter may already use the shell there.
    auto const painter = std::make_shared<PainterFrame>(environment, record);
    mainWindow->Add(painter);
    return painter->CreatePainterWindow() ? painter->GetPainterWindow() : Window {};
}

void gspOpenPainter(Environment& environment, PainterOpenRequest const& request)
{
    if (MainWindow* const mainWindow = MainWindow::Of(environment))
        mainWindow->Open(request);
}

void sysBringToFront(Environment& environment, Window window)
{
    auto const painter = PainterFrame::Around(window);
    if (painter && !painter->IsInFront())
        SendMessage(environment.mdiClient, WM_MDIACTIVATE, painter->GetHandle());
}

bool sysIsFrameActive(Environment&, Window window)
{
    auto const painter = PainterFrame::Around(window);
    return painter && painter->IsInFront();
}

void* sysGetWindowValue(Environment&, Window window)
{
    auto const painter = PainterFrame::Around(window);
    return painter ? painter->value : nullptr;
}

void sysSetWindowValue(Environment&, Window window, void* value)
{
    if (auto const painter = PainterFrame::Around(window))
        painter->value = value;
}

std::intptr_t sysAskPainterState(
    Environment& environment, unsigned message, Parameter wParam, Parameter lParam)
{
    // The order of the list decides: with the answers 0, 1 and 2 the second painter's 1 is
    // returned, and the third is not asked.
    for (Ref<PainterFrame> const& painter : PaintersOf(environment)) {
        if (LRESULT const answer = painter->Ask(message, wParam, lParam))
            return answer;
    }
    return 0;
}

void sysNotifyShell(Environment& environment, unsigned message, Parameter wParam, Parameter lParam)
{
    // Answers are dropped, so a painter that gives something other than 0 does not keep the
    // message from the next ones.
    for (Ref<PainterFrame> const& painter : PaintersOf(environment))
        painter->Ask(message, wParam, lParam);
}

bool sysForwardKey(Environment& environment, Window focus, int virtualKey)
{
    MainWindow* const mainWindow = MainWindow::Of(environment);
    return mainWindow && mainWindow->TakeKey(focus, virtualKey);
}

void sysSetStatusPanes(Environment&, Window window, std::vector<int> widths)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    // Resizing keeps the text of the panes that remain, as only their widths are set here; added
    // panes start without text.
    painter->panes.resize(widths.size());
    for (std::size_t i = 0; i < widths.size(); ++i)
        painter->panes[i].width = widths[i];
    painter->Changed();
}

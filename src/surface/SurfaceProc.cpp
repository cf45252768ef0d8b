/*
 * Window procedure that leaves every message to Windows' default handling.
 */
#include "KVUDO90.h"
#include "platform/windows/Windows.h"

LRESULT KVWS_SurfaceProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return DefWindowProc(window, message, wParam, lParam);
}

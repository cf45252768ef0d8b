/*
 * Shows attribute blocks as live controls in a bare popup window, so that tests can change them
 * and look at the pixels. The constructor creates one control per block, and Procedure answers the
 * controls' messages by finding the block with the same window handle. Blocks without a window are
 * drawn by the surface itself when it paints. Procedure reaches the object through one static
 * pointer, so one surface can exist at a time.
 */
#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Painting.h"
#include "platform/windows/desktop/Bench.h"

#include <algorithm>

// A window that shows the controls of blocks as a surface does.
class ControlSurface : public Bench {
public:
    explicit ControlSurface(std::vector<AttributeBlock> controls)
        : blocks(std::move(controls))
    {
        // Set before the window is created, because messages can reach Procedure from then on.
        current = this;
        RegisterClass(
            { .name = "Surface", .procedure = Procedure, .background = GetSysColorBrush(COLOR_BTNFACE) });
        window
            = CreateWindowEx(0, "Surface", {}, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1024, 768, {});
        // Keeps hasWindow in step with blocks: the same index means the same control.
        for (auto& block : blocks)
            hasWindow.push_back(vmCreateControlWindow(block, window));
        Run();
    }
    ~ControlSurface() override
    {
        // The window goes first, as a class cannot be unregistered while a window of it exists.
        // The next surface registers the same name again.
        DestroyWindow(window);
        UnregisterClass("Surface");
    }

    std::vector<AttributeBlock> blocks;
    std::vector<bool> hasWindow;
    Window window;

private:
    AttributeBlock const& BlockOf(Window child) const
    {
        // The result is used without a check, so the child must be the window of one of the
        // blocks.
        return *std::ranges::find(blocks, child, [](auto const& block) { return block.window; });
    }
    void PaintShapes()
    {
        PaintStruct paint;
        vmDrawBelowControls(blocks, BeginPaint(window, paint));
        EndPaint(window, paint);
    }
    static LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_PAINT) {
            current->PaintShapes();
            return 0;
        }
        // The colour messages have consecutive numbers, so one range covers them. The control
        // comes in lParam, its device context in wParam, and the brush is the answer.
        if (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC)
            return Parameter(
                vmControlColorBrush(current->BlockOf(Window(lParam)), *RecordAt<DeviceContext>(wParam)))
                .value;
        if (message == WM_DRAWITEM) {
            auto const& item = *RecordAt<DrawItemStruct>(lParam);
            vmDrawControlItem(current->BlockOf(item.window), item);
            return 1;
        }
        return DefWindowProc(window, message, wParam, lParam);
    }

    static inline ControlSurface* current = nullptr;
};

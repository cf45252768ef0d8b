/*
 * Opens a painter with a new, unsaved window and lets tests put controls on it by tool and click.
 * The constructor opens the frame first and then creates the surface in its record, which the
 * other methods use for positions and the selection.
 */
#pragma once

#include "KVUDO90.h"
#include "surface/adding/CreateCommands.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

#include <algorithm>

// A painter with a new window, as the shell shows it.
class PaintedWindow : public testing::Test {
protected:
    PaintedWindow()
    {
        bench.runtime.libraryList = { library.path };
        PainterFrameBase::Open(painter);
        EXPECT_TRUE(KVWS_CreatePaintSurface(
            record, { .library = library.path, .action = PainterOpenRequest::create }));
        bench.Run();
    }

    // The type must have a row in createCommands. The result is the first selected object, which
    // relies on the click leaving the new control selected.
    ControlObject& Place(TypeCode type, Point at)
    {
        bench.Choose(std::ranges::find(createCommands, type, &CreateCommand::type)->id);
        bench.Click(OnScreen(at));
        return *record.selectionList.First();
    }

    void Choose(int command)
    {
        SendMessage(record.painterWindow, WM_COMMAND, command);
        bench.Run();
    }

    Point OnScreen(Point surface) const { return ClientToScreen(record.surfaceWindow, surface); }

    TestLibrary library;
    PainterBench bench;
    Ref<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment);
    PainterRecord& record = painter->record;
};

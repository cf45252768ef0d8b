/*
 * A test base that keeps one object open in a TestPainter. Open closes the painter before it,
 * makes a new one and runs the bench. Save and Find work on the record of that painter, so they
 * need an Open first. What is saved goes to the one library that the constructor puts in the
 * runtime's list.
 */
#pragma once

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

// One object at a time in its painter, as the shell shows it.
class ObjectInPainter : public testing::Test {
protected:
    ObjectInPainter() { bench.runtime.libraryList = { library.path }; }
    ~ObjectInPainter() override { Close(); }

    PainterRecord& Open(int action, std::string const& entry = {}, PaintedKind const& kind = windowKind)
    {
        Close();
        painter = std::make_shared<TestPainter>(bench.environment, kind);
        PainterFrameBase::Open(painter);
        // EXPECT, as an ASSERT can only stand in a function that returns void.
        EXPECT_TRUE(KVWS_CreatePaintSurface(
            painter->record, { .entry = entry, .library = library.path, .action = action }));
        bench.Run();
        return painter->record;
    }
    void Close()
    {
        if (painter)
            SendMessage(painter->record.frameWindow, WM_CLOSE, true);
        bench.Run();
        painter.reset();
    }
    // As if the developer had agreed to replace whatever has the name.
    SaveChoice Agreed(std::string const& name) const
    {
        auto const there = vmOpenLibrary(library.path, LibraryAccess::Read);
        return { name, library.path, "", ContentOfObject(*there, painter->record.kind.Entry(), name) };
    }
    bool Save(std::string const& name) { return SaveObject(painter->record, Agreed(name)); }
    ControlObject& Find(std::string_view name)
    {
        auto& record = painter->record;
        return *record.controlList.Find(vmFindObject(bench.runtime, record.entry, name));
    }

    // Comes before the bench and the painter, so it is destroyed after both.
    TestLibrary library;
    PainterBench bench;
    std::shared_ptr<TestPainter> painter;
};

/*
 * Readies a test library with the imported samples and an open painter frame, into which a test
 * then loads a gridsheet. Open has to come before the lookups, positions and saving, since these
 * read the record that it fills. A position goes from an object's area through the origin of its
 * parent to the screen, where the bench can click.
 */
#pragma once

#include "KVUDO90.h"
#include "painted/ObjectPlaces.h"
#include "painted/SelectionChange.h"
#include "platform/system/databases/DatabaseFile.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

// A painter for the Gridsheets of the samples, as the shell shows it.
class PaintedGridsheet : public testing::Test {
protected:
    PaintedGridsheet()
    {
        runtime->libraryList = { library.path };
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        PainterFrameBase::Open(painter);
    }

    void Open(std::string const& name, int action = PainterOpenRequest::edit)
    {
        EXPECT_TRUE(OpenPaintedObject(record, { name, library.path, action }));
        bench.Run();
    }

    void UseDatabase(std::string_view sql)
    {
        std::string reason;
        EXPECT_TRUE(MakeDatabase(bench.environment, library.path + ".db", sql, reason)) << reason;
    }

    ControlObject* Find(std::string_view name)
    {
        return record.controlList.Find(vmFindObject(*runtime, record.entry, name));
    }
    // The name must be that of an object in the open gridsheet, as the result of Find is used
    // without a check.
    Point CentreOf(std::string_view name)
    {
        auto const& object = *Find(name);
        return OnScreen(AreaOf(object).Centre() + OriginOf(record, *object.parent));
    }
    // Walks the windows below the front painter depth first and keeps the last match, so a nested
    // surface wins over the one around it. Without a match the window is null.
    Window SurfaceInFront() const
    {
        Window found;
        auto const search = [&](auto const& self, Window parent) -> void {
            for (Window child = GetWindow(parent, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
                found = GetClassName(child) == "kvwssurface90" ? child : found;
                self(self, child);
            }
        };
        search(search, bench.mainWindow.GetPainterInFront()->GetHandle());
        return found;
    }
    Point OnScreen(Point surface) const { return ClientToScreen(record.surfaceWindow, surface); }

    std::string SavedAs(std::string const& name)
    {
        EXPECT_TRUE(SaveObject(record, { name, library.path, "" }));
        return library.Read(name + ".srd");
    }

    TestLibrary library;
    PainterBench bench;
    Runtime* const runtime = &bench.runtime;
    // Built from the environment of the bench, so the bench has to be declared above it, and the
    // record reference below it.
    Ref<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment, gridsheetKind);
    PainterRecord& record = painter->record;
};

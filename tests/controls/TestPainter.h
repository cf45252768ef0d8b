/*
 * Gives tests a window class w_a in a test library, a surface window that fills the bench's
 * screen, and controls placed on it. Declare makes a nested class, Open makes the control object
 * for it, and Place does both and then sets defaults, position and window as for a newly created
 * control. As the ControlHost of these objects, the painter answers their requests and notes some
 * of them in public fields and in a text of mouse events. Shapes without a window of their own are
 * drawn when the surface is painted.
 */
#pragma once

#include "controls/ControlFactory.h"
#include "controls/ControlHost.h"
#include "controls/VisualControl.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Value.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/StartedPainters.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/WrittenEntry.h"

#include <algorithm>

// A painter reduced to what control objects need: a new window, the surface that shows it, and notes of what
// the objects ask.
class TestPainter
    : public TestLibrary
    , public SymbolBench
    , public ControlHost
    , private WindowObjectBase {
public:
    // The new window descends from the one that the text describes, if there is one.
    explicit TestPainter(std::string_view ancestor = {})
        : SymbolBench(*runtime)
        , ControlHost(registry)
    {
        // The ancestor's text has to be in the library before Find can look it up.
        if (!ancestor.empty())
            Write("w_base.srw", ancestor);
        auto const from = ancestor.empty() ? systemClass(SystemType::Window) : Find("w_base", "w_base");
        auto const ref = vmCreateDerivedClass(
            *runtime, vmCreateClassEntry(*runtime, path, "w_a", SystemType::Window), "w_a", from);
        entry = { *runtime, ref };
        // The window object can be made only now that its class exists, hence the optional.
        // mainObject points into it, so it must not be replaced later.
        main.emplace(*this, ref, Fill(ref));
        mainObject = &*main;
        RegisterWindowObjectClass({ .name = "Surface", .background = COLOR_BTNFACE });
        // A popup without a frame at 0, 0 with the size of the bench's screen, so that points on
        // the surface and on the screen are the same.
        EXPECT_TRUE(CreateWindowObject(
            { .className = "Surface", .style = WS_POPUP | WS_VISIBLE, .rect = { 0, 0, 320, 240 } }));
        surfaceWindow = BoundWindow();
    }
    using ControlHost::IsModified;
    ~TestPainter()
    {
        // Control objects go while their parent and the surface still exist. The class can be
        // unregistered only after its last window is gone, and the next painter registers the same
        // name again.
        controls.clear();
        DestroyWindow(surfaceWindow);
        UnregisterClass("Surface");
    }

    ClassRef Declare(TypeCode kind)
    {
        // The counter keeps the names apart: c_1, c_2 and so on.
        return vmCreateNestedClass(
            *runtime, entry, "c_" + std::to_string(++declared), systemClass(kind), main->GetClassRef());
    }
    // As the create tool does it.
    VisualControl& Place(TypeCode kind, Point at = { 20, 20 })
    {
        auto& control = Open(Declare(kind));
        control.InitDefaults();
        bool const isLine = kind == SystemType::Line;
        // A line has its start in properties of its own. Four units make one pixel, so 20 is
        // stored as 80.
        control.SetPropertyLong(isLine ? Property::BeginX : Property::X, at.x * 4);
        control.SetPropertyLong(isLine ? Property::BeginY : Property::Y, at.y * 4);
        // Drawn shapes get no window, so for them the call has to return false.
        EXPECT_EQ(control.CreateControlWindow(surfaceWindow), !DescendsFrom(kind, SystemType::DrawnShape));
        bench.Run();
        // Placing leaves undo steps, a modified mark and counted requests behind. They are cleared
        // last, so that a test sees just what it does itself.
        Undo().Clear();
        SetModified(false);
        invalidated = 0;
        return control;
    }
    VisualControl& Open(ClassRef ref)
    {
        // The list owns the object through a pointer, so the reference stays valid when further
        // controls are added. The class must be that of a visual control, since the cast does not
        // check it.
        auto& control = *controls.emplace_back(CreateControlObject(*this, ref));
        control.parent = &*main;
        return static_cast<VisualControl&>(control);
    }

    // What the runtime makes of the text that would be saved now.
    AttributeBlock SavedBlock(ClassRef control)
    {
        // Without writing the text anew, the runtime would still know the state before the latest
        // changes.
        Rewrite(*this, main->GetClassRef());
        return Fill(control);
    }
    AttributeBlock Fill(ClassRef ref) const
    {
        return vmFillAttributes(*runtime, vmCreateDefaultInstance(*runtime, ref));
    }

    // Members are destroyed from the last to the first: controls before the main object, and both
    // before the bench.
    Bench bench { { 320, 240 } };
    StartedPainters const started;
    std::optional<ControlObject> main;
    std::vector<std::unique_ptr<ControlObject>> controls;

    // What was asked
    std::string TakeMouse() { return std::exchange(mouse, {}); }
    int invalidated = 0;
    // Matched exactly. While it is empty, every name but the empty one is accepted.
    std::string refusedName;
    bool isActive = true;

private:
    // Surface
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_PAINT)
            return WindowObjectBase::WindowProc(message, wParam, lParam);
        PaintStruct paint;
        auto& context = BeginPaint(surfaceWindow, paint);
        // Later controls are drawn over earlier ones.
        for (auto const& control : controls)
            if (auto const& shape = control->GetAttributes();
                std::holds_alternative<ShapeExtension>(shape.extension)
                && (control->IsVisible() || showInvisibles))
                vmDrawShape(shape, context);
        EndPaint(surfaceWindow, paint);
        return 0;
    }

    // What control objects ask
    void InvalidatePaintedObject(ControlObject& control) override
    {
        ++invalidated;
        auto const& block = control.GetAttributes();
        // For a line, width and height hold its other end and not a size. From 50, 10 to 20, 40
        // the sorted corners are 20, 10 and 50, 40; a thickness of 2 gives a margin of 3, hence
        // 17, 7 to 53, 43.
        Point const end = block.typeCode == SystemType::Line
            ? Point { block.width, block.height }
            : Point { block.x + block.width, block.y + block.height };
        Rect place { std::min(block.x, end.x), std::min(block.y, end.y), std::max(block.x, end.x),
            std::max(block.y, end.y) };
        auto const* const shape = std::get_if<ShapeExtension>(&block.extension);
        int const margin = 1 + (shape ? shape->thickness : 0);
        place = place.Inflated(margin, margin);
        InvalidateRect(surfaceWindow, &place);
    }
    void InvalidateWindowOrder(ControlObject&) override { }
    void DrawControlHandles(ControlObject&, Rect) override { }
    void DrawShapesOn(ControlObject const&, DeviceContext&) override { }
    void OrderPages(ControlObject&, std::vector<std::string> const&) override { }
    void OrderItems(ControlObject&) override { }
    void OnGroupBoxMoved(ControlObject const&, Point) override { }
    std::vector<ControlObject*> ObjectsInPropertyList() const override { return {}; }
    void WatchDocuments() override { }
    bool VerifyObjectName(ControlObject&, std::string_view name) override { return name != refusedName; }
    void ResetStatusLine() override { }
    bool IsFrameActive() const override { return isActive; }

    ControlObject* PaintMouseDown(Window at, unsigned, LPARAM) override
    {
        // The window must be that of a control in the list.
        auto const hit
            = std::ranges::find(controls, at, [](auto const& c) { return c->GetAttributes().window; });
        mouse += "down " + (*hit)->GetName() + ";";
        return hit->get();
    }
    void PaintMouseMove(Window, unsigned, LPARAM) override { }
    void PaintMouseUp() override { mouse += "up;"; }
    void PaintMouseDoubleClick() override
    {
        mouse += GetFocus() == surfaceWindow ? "double with focus;" : "double;";
    }
    void ShowContextMenu(ControlObject* pressed, Point) override
    {
        mouse += "menu " + (pressed ? pressed->GetName() : "") + ";";
    }

    // Events are appended in the order they come, each ended by a semicolon, as in "up;double;".
    // TakeMouse hands the text out and leaves it empty for the next step.
    std::string mouse;
    int declared = 0;
};

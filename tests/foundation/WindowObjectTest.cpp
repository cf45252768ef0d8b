/*
 * Tests the tie between a C++ object and its window: how messages reach the object, who owns it
 * and how the tie ends. A test class hands its messages to replaceable callbacks and falls back to
 * the base class when a callback has no answer. With it the tests delete objects and destroy
 * windows in the middle of a message, refuse creation, and stack one object on another over the
 * same window.
 */
#include "foundation/WindowObjectBase.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

constexpr char className[] = "WindowObjectTest";

// The callbacks answer with an optional: a value ends the handling with that result, and an empty
// one lets the message go on as if there were no callback.
class TestWindow : public WindowObjectBase {
public:
    ~TestWindow() override
    {
        // The flag belongs to the test and must outlive the object, which may die as late as the
        // end of its window.
        if (deleted)
            *deleted = true;
    }

    bool Create(Window parent = {}, int id = 0)
    {
        return CreateWindowObject({ .className = className,
            .style = WS_VISIBLE | (parent ? WS_CHILD : WS_POPUP),
            .rect = { 0, 0, 50, 50 },
            .parent = parent,
            .menuOrId = id });
    }

    std::function<std::optional<LRESULT>(unsigned message, WPARAM)> onMessage;
    std::function<std::optional<LRESULT>(unsigned message)> onReflected;
    bool* deleted = nullptr;
    int finalMessages = 0;

private:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        // Works on a copy, so a callback that replaces onMessage does not destroy the function
        // being run.
        auto const handler = onMessage;
        if (auto const result = handler ? handler(message, wParam) : std::nullopt)
            return *result;
        return WindowObjectBase::WindowProc(message, wParam, lParam);
    }

    bool OnReflectedMessage(unsigned message, WPARAM, LPARAM, LRESULT& result) override
    {
        auto const answer = onReflected ? onReflected(message) : std::nullopt;
        // Uses only locals and the caller's result once the callback is back, because a callback
        // may delete this object, as a test below does.
        result = answer.value_or(0);
        return answer.has_value();
    }

    void OnFinalMessage() override { ++finalMessages; }
};

class WindowObjectTest : public testing::Test {
protected:
    // Runs once before the first test, so the class is registered earlier than any bench is made.
    static void SetUpTestSuite() { RegisterWindowObjectClass({ .name = className }); }

    Bench bench;
};

TEST_F(WindowObjectTest, ChildSeesWhatItsParentIsToldFirst)
{
    TestWindow parent, child;
    ASSERT_TRUE(parent.Create());
    ASSERT_TRUE(child.Create(parent.BoundWindow(), 7));
    Window const of = child.BoundWindow();
    DrawItemStruct drawItem { .window = of };
    NotifyHeader notification { .from = of };

    // The child is found in different places: in lParam for commands, scrolling and colours, in
    // the structure for drawing and notifications, and by the id in wParam for WM_DELETEITEM. Its
    // id is 7, so WM_DELETEITEM with 0 finds no child, and WM_USER is not passed to children at
    // all.
    struct {
        unsigned message;
        Parameter wParam, lParam;
        bool reflected;
    } const cases[] = {
        { WM_COMMAND, 7, of, true },
        { WM_COMMAND, 7, 0, false }, // from a menu
        { WM_VSCROLL, 0, of, true },
        { WM_CTLCOLORSTATIC, 0, of, true },
        { WM_DRAWITEM, 7, &drawItem, true },
        { WM_NOTIFY, 7, &notification, true },
        { WM_DELETEITEM, 7, 0, true },
        { WM_DELETEITEM, 0, 0, false },
        { WM_USER, 7, of, false },
    };
    for (bool const childAnswers : { true, false }) {
        for (auto const& c : cases) {
            int seenByChild = 0, seenByParent = 0;
            child.onReflected = [&](unsigned) -> std::optional<LRESULT> {
                ++seenByChild;
                return childAnswers ? std::optional<LRESULT>(5) : std::nullopt;
            };
            parent.onMessage = [&](unsigned, WPARAM) -> std::optional<LRESULT> {
                ++seenByParent;
                return 3;
            };
            // The child answers 5 and the parent 3, so the result tells who had the last word. The
            // parent's callback runs only when the child was not asked or gave no answer.
            bool const taken = c.reflected && childAnswers;
            EXPECT_EQ(SendMessage(parent.BoundWindow(), c.message, c.wParam, c.lParam), taken ? 5 : 3)
                << c.message;
            EXPECT_EQ(seenByChild, c.reflected) << c.message;
            EXPECT_EQ(seenByParent, !taken) << c.message;
        }
    }
    // The last callback refers to counters that ended with the loop, so it must be gone before the
    // parent gets another message.
    parent.onMessage = nullptr;
}

TEST_F(WindowObjectTest, CanTakeOverItsOwnWindow)
{
    bool deleted = false;
    auto* const object = new TestWindow; // which its window keeps
    ASSERT_TRUE(object->Create());
    object->deleted = &deleted;
    // From here the window owns the object, and the plain pointer is valid only as long as the
    // window lives.
    object->KeepWithWindow(Ref<WindowObjectBase>(object));
    Window const window = object->BoundWindow();
    // Binding anew to the same window must not let go of the window's hold, which is the only one
    // and would delete the object during the call.
    object->SubclassWindowObject(window);
    ASSERT_FALSE(deleted);
    EXPECT_EQ(object->BoundWindow(), window);
    DestroyWindow(window);
    EXPECT_TRUE(deleted);
}

TEST_F(WindowObjectTest, WindowKeepsItsObjectUntilTheOutermostMessageIsDone)
{
    bool deleted = false;
    auto object = std::make_shared<TestWindow>();
    ASSERT_TRUE(object->Create());
    object->KeepWithWindow(object);
    object->deleted = &deleted;
    // Captures a plain pointer, as a shared one stored inside the object would keep it alive for
    // ever.
    object->onMessage = [self = object.get(), &deleted](unsigned message, WPARAM) -> std::optional<LRESULT> {
        if (message != WM_USER)
            return {};
        DestroyWindow(self->BoundWindow());
        // The window is already gone and the object unbound, but the object has to last until
        // WM_USER, the outermost message, is finished.
        EXPECT_FALSE(deleted);
        EXPECT_FALSE(self->BoundWindow());
        return 1;
    };
    Window const window = object->BoundWindow();
    // Leaves the window's hold as the only one.
    object.reset();

    EXPECT_EQ(SendMessage(window, WM_USER), 1);
    EXPECT_TRUE(deleted);
    EXPECT_FALSE(IsWindow(window));
}

TEST_F(WindowObjectTest, SurvivesItsOwnerDeletingItInsideAMessage)
{
    TestWindow parent;
    auto child = std::make_unique<TestWindow>();
    ASSERT_TRUE(parent.Create());
    ASSERT_TRUE(child->Create(parent.BoundWindow(), 7));
    Window const window = child->BoundWindow();
    child->onReflected = [&](unsigned) -> std::optional<LRESULT> {
        // Moves the owner into a local, so the child is deleted when the callback ends, while its
        // parent's message is still being handled. The window itself must stay and answer by
        // default.
        auto const dying = std::move(child);
        return {};
    };
    SendMessage(parent.BoundWindow(), WM_COMMAND, 7, window);
    EXPECT_TRUE(IsWindow(window));
    EXPECT_EQ(SendMessage(window, WM_USER), 0);
}

TEST_F(WindowObjectTest, FailedCreationLeavesNoWindowAndNothingPending)
{
    for (unsigned const refusing : { WM_NCCREATE, WM_CREATE }) {
        TestWindow object;
        object.onMessage = [&](unsigned message, WPARAM) -> std::optional<LRESULT> {
            // The two messages refuse in different ways: WM_NCCREATE with 0 and WM_CREATE with -1.
            return message == refusing ? std::optional<LRESULT>(message == WM_CREATE ? -1 : 0) : std::nullopt;
        };
        EXPECT_FALSE(object.Create());
        EXPECT_FALSE(object.BoundWindow());
    }
    TestWindow lost;
    EXPECT_FALSE(lost.CreateWindowObject({ .className = "no such class" }));

    // The creation above failed before any window existed. An object still waiting for its window
    // would be tied to this next one of the class, so lost must remain unbound.
    Window const stranger = CreateWindowEx(0, className, "", WS_POPUP, 0, 0, 9, 9, {});
    ASSERT_TRUE(stranger);
    EXPECT_FALSE(lost.BoundWindow());
}

TEST_F(WindowObjectTest, TakesOverAWindowAndGivesItBack)
{
    TestWindow first, second;
    Window const button = CreateWindowEx(0, "Button", "", WS_POPUP, 0, 0, 9, 9, {});
    auto const original = GetWindowLong(button, GWL_WNDPROC);
    auto const answers = [](LRESULT result) {
        // Copies the result, since the returned function is used after this call has ended.
        return [=](unsigned message, WPARAM) {
            return message == WM_USER ? std::optional<LRESULT>(result) : std::nullopt;
        };
    };
    first.onMessage = answers(1);
    second.onMessage = answers(2);

    first.SubclassWindowObject(button);
    EXPECT_EQ(SendMessage(button, WM_USER), 1);
    // Replacing the first object unbinds it and sends its final message, though the window lives
    // on.
    second.SubclassWindowObject(button); // in place of the first
    EXPECT_EQ(SendMessage(button, WM_USER), 2);
    EXPECT_FALSE(first.BoundWindow());
    EXPECT_EQ(first.finalMessages, 1);
    // The callbacks answer WM_USER only, so the text must get through to the button's own
    // procedure.
    SetWindowText(button, "passed on");
    EXPECT_EQ(GetWindowText(button), "passed on");

    EXPECT_TRUE(second.UnsubclassWindowObject());
    // Nothing is bound any more, so a second call reports false and the original procedure stays
    // in place.
    EXPECT_FALSE(second.UnsubclassWindowObject());
    EXPECT_EQ(GetWindowLong(button, GWL_WNDPROC), original);
}

TEST_F(WindowObjectTest, PropertyNameGoesWithTheLastObject)
{
    EXPECT_EQ(GlobalFindAtom("PROP_KVWND"), 0);
    {
        // Neither object has a window, so existing is enough to keep the name registered.
        TestWindow first, second;
        EXPECT_NE(GlobalFindAtom("PROP_KVWND"), 0);
    }
    EXPECT_EQ(GlobalFindAtom("PROP_KVWND"), 0);
}

}

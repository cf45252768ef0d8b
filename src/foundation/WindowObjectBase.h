#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"

#include <string_view>

struct WindowObjectClass {
    std::string name;
    unsigned style = 0;
    Cursor cursor;
    Icon icon;
    int background = COLOR_WINDOW; // number of a system colour
};
bool RegisterWindowObjectClass(WindowObjectClass const&);

struct WindowObjectPlace {
    std::string_view className, name;
    Style style = 0, exStyle = 0;
    Rect rect;
    Window parent;
    Parameter menuOrId;
};

// An object behind a window: it gets the window's messages, and first those about it that its parent
// receives. Derive from it, override WindowProc, then create its window or take over one that exists.
class WindowObjectBase {
public:
    WindowObjectBase();
    virtual ~WindowObjectBase(); // a window that is still there goes on without the object
    WindowObjectBase(WindowObjectBase const&) = delete;
    WindowObjectBase& operator=(WindowObjectBase const&) = delete;

    static WindowObjectBase* Of(Window); // null: it has none
    // For who needs the object longer than its window lives. Null: it does not belong to the window.
    static Ref<WindowObjectBase> KeeperOf(Window);
    Window BoundWindow() const { return window; }

    // Its class is one of RegisterWindowObjectClass. After a failure the object has no window.
    [[nodiscard]] bool CreateWindowObject(WindowObjectPlace const&);
    void SubclassWindowObject(Window);
    bool UnsubclassWindowObject(); // false: it has no window that it took over

    // The object belongs to its owner, or from here on to its window, which lets go of it after the last
    // message.
    void KeepWithWindow(Ref<WindowObjectBase> self);

protected:
    // Call it for every message that is not handled.
    virtual LRESULT WindowProc(unsigned message, WPARAM, LPARAM);
    // What the parent was told about this window: commands, scrolling, drawing, colours. True: handled,
    // `result` is the answer, and the parent's own object does not see the message.
    virtual bool OnReflectedMessage(unsigned message, WPARAM, LPARAM, LRESULT& result);
    virtual void OnAttached() { }
    virtual void OnFinalMessage() { } // window and object have parted

    Window window; // null until bound, and again after the last message

private:
    friend class WindowMessage;
    friend class PendingWindowObject;

    void Bind(Window);
    void Unbind();
    void Part();
    void Release();

    WNDPROC savedProcedure = nullptr;
    Ref<WindowObjectBase> keptByWindow;
    class WindowMessage* innermost = nullptr; // of the messages being handled
    bool released = false; // as soon as none is
};

// The object for the next window that is created, for windows made by a call that cannot be told of it.
class PendingWindowObject {
public:
    explicit PendingWindowObject(WindowObjectBase&);
    ~PendingWindowObject();
    PendingWindowObject(PendingWindowObject const&) = delete;
    PendingWindowObject& operator=(PendingWindowObject const&) = delete;

    static void GiveTo(Window); // nothing happens when there is none, or a window has it already

private:
    WindowObjectBase* object;
    PendingWindowObject* outer;
};

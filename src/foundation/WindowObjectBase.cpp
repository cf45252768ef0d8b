#include "foundation/WindowObjectBase.h"

#include "KVUDO90.h"
#include "foundation/HeldObject.h"

#include <utility>

namespace {

int instances = 0;
Atom property = 0; // its value at a window is the window's object
PendingWindowObject* pending = nullptr;

WindowObjectBase* ObjectOf(Window window)
{
    return static_cast<WindowObjectBase*>(GetProp(window, property));
}

WNDPROC SetProcedure(Window window, WNDPROC procedure)
{
    return reinterpret_cast<WNDPROC>(
        SetWindowLong(window, GWL_WNDPROC, reinterpret_cast<std::intptr_t>(procedure)));
}

// The child window that a message to its parent is about.
Window ChildOf(Window parent, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_DRAWITEM:
        return lParam ? RecordAt<DrawItemStruct>(lParam)->window : Window();
    case WM_MEASUREITEM:
    case WM_DELETEITEM:
        return wParam ? GetDlgItem(parent, static_cast<int>(wParam)) : Window();
    case WM_NOTIFY:
        return lParam ? RecordAt<NotifyHeader>(lParam)->from : Window();
    case WM_COMMAND:
    case WM_HSCROLL:
    case WM_VSCROLL:
        return Window(lParam);
    default:
        return message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC ? Window(lParam) : Window();
    }
}

}

// One message on its way through an object, which may lose its window or its life meanwhile.
class WindowMessage {
public:
    WindowMessage(WindowObjectBase& receiver, unsigned number, WPARAM first, LPARAM second)
        : object(&receiver)
        , outer(std::exchange(receiver.innermost, this))
        , message(number)
        , wParam(first)
        , lParam(second)
    {
    }
    ~WindowMessage()
    {
        if (!object)
            return;
        object->innermost = outer;
        if (object->released && !outer)
            object->Release();
    }
    WindowMessage(WindowMessage const&) = delete;
    WindowMessage& operator=(WindowMessage const&) = delete;

    LRESULT Handle()
    {
        if (!object)
            return 0;
        Window const window = object->window;
        LRESULT const result = object->WindowProc(message, wParam, lParam);
        if (message == WM_NCDESTROY && object && object->window == window)
            object->Unbind();
        return result;
    }

    bool Reflect(LRESULT& result) { return object->OnReflectedMessage(message, wParam, lParam, result); }

    static void ObjectIsGone(WindowObjectBase& object)
    {
        for (WindowMessage* scope = object.innermost; scope; scope = scope->outer)
            scope->object = nullptr;
    }

private:
    WindowObjectBase* object;
    WindowMessage* outer;
    unsigned message;
    WPARAM wParam;
    LPARAM lParam;
};

LRESULT KV_WndProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_NCCREATE && !ObjectOf(window))
        PendingWindowObject::GiveTo(window);
    WindowObjectBase* const object = ObjectOf(window);
    if (!object)
        return DefWindowProc(window, message, wParam, lParam);

    WindowMessage own(*object, message, wParam, lParam);
    if (WindowObjectBase* const child = ObjectOf(ChildOf(window, message, wParam, lParam))) {
        LRESULT result = 0;
        if (WindowMessage(*child, message, wParam, lParam).Reflect(result))
            return result;
    }
    return own.Handle();
}

HeldObject::HeldObject(Window held)
    : window(held)
    , use(ObjectOf(held) ? std::make_unique<WindowMessage>(*ObjectOf(held), 0U, WPARAM {}, LPARAM {})
                         : nullptr)
{
}

HeldObject::~HeldObject() = default;

bool HeldObject::HasWindow() const { return IsWindow(window); }

bool RegisterWindowObjectClass(WindowObjectClass const& description)
{
    return RegisterClass({ .name = description.name,
        .procedure = KV_WndProc,
        .style = description.style,
        .icon = description.icon,
        .cursor = description.cursor,
        .background = GetSysColorBrush(description.background) });
}

WindowObjectBase* WindowObjectBase::Of(Window bound) { return ObjectOf(bound); }

Ref<WindowObjectBase> WindowObjectBase::KeeperOf(Window kept)
{
    auto const* const object = Of(kept);
    return object ? object->keptByWindow : nullptr;
}

WindowObjectBase::WindowObjectBase()
{
    if (instances++ == 0)
        property = GlobalAddAtom("PROP_KVWND");
}

WindowObjectBase::~WindowObjectBase()
{
    WindowMessage::ObjectIsGone(*this);
    if (window)
        Part();
    if (--instances == 0)
        GlobalDeleteAtom(std::exchange(property, 0));
}

bool WindowObjectBase::CreateWindowObject(WindowObjectPlace const& place)
{
    PendingWindowObject const next(*this);
    Window const created = CreateWindowEx(place.exStyle, place.className, place.name,
        place.style | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, place.rect.left, place.rect.top, place.rect.Width(),
        place.rect.Height(), place.parent, place.menuOrId);
    if (!created && window)
        Unbind();
    return static_cast<bool>(created);
}

void WindowObjectBase::SubclassWindowObject(Window target)
{
    if (target == window)
        return;
    Bind(target);
    savedProcedure = SetProcedure(target, KV_WndProc);
    OnAttached();
}

bool WindowObjectBase::UnsubclassWindowObject()
{
    if (!window || !savedProcedure)
        return false;
    Unbind();
    return true;
}

void WindowObjectBase::KeepWithWindow(Ref<WindowObjectBase> self)
{
    if (window)
        keptByWindow = std::move(self);
}

LRESULT WindowObjectBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    return savedProcedure ? CallWindowProc(savedProcedure, window, message, wParam, lParam)
                          : DefWindowProc(window, message, wParam, lParam);
}

bool WindowObjectBase::OnReflectedMessage(unsigned, WPARAM, LPARAM, LRESULT&) { return false; }

void WindowObjectBase::Bind(Window target)
{
    if (WindowObjectBase* const present = ObjectOf(target))
        present->Unbind();
    Ref<WindowObjectBase> kept = keptByWindow;
    if (window)
        Unbind();
    keptByWindow = std::move(kept);
    released = false;
    window = target;
    SetProp(window, property, this);
}

void WindowObjectBase::Unbind()
{
    Part();
    released = true;
    if (!innermost)
        Release();
}

void WindowObjectBase::Part()
{
    RemoveProp(window, property);
    if (savedProcedure)
        SetProcedure(window, std::exchange(savedProcedure, nullptr));
    window = {};
}

void WindowObjectBase::Release()
{
    Ref<WindowObjectBase> const lastHold = std::move(keptByWindow);
    released = false;
    OnFinalMessage();
}

PendingWindowObject::PendingWindowObject(WindowObjectBase& next)
    : object(&next)
    , outer(std::exchange(pending, this))
{
}

PendingWindowObject::~PendingWindowObject() { pending = outer; }

void PendingWindowObject::GiveTo(Window window)
{
    if (!pending || !pending->object)
        return;
    WindowObjectBase& object = *std::exchange(pending->object, nullptr);
    object.Bind(window);
    object.OnAttached();
}

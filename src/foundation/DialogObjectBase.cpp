/*
 * Connects a dialog window with the C++ object behind it. The object travels as the creation
 * parameter and is stored in the window's user data at WM_INITDIALOG; from then on messages find
 * it there and pass through Receive to DialogProc. Property pages differ only in how the object
 * arrives.
 */
#include "foundation/DialogObjectBase.h"

#include <utility>

#include "KVUDO90.h"

namespace {

DialogObjectBase* ObjectOf(Window dialog)
{
    return RecordAt<DialogObjectBase>(GetWindowLong(dialog, GWL_USERDATA));
}

std::intptr_t PassOn(DialogObjectBase* offered, Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // An object that is already stored is not replaced. Messages that come before WM_INITDIALOG,
    // such as WM_SETFONT, find none and are answered with 0, not handled.
    if (message == WM_INITDIALOG && !ObjectOf(dialog))
        SetWindowLong(dialog, GWL_USERDATA, offered);
    DialogObjectBase* const object = ObjectOf(dialog);
    return object ? object->Receive(dialog, message, wParam, lParam) : 0;
}

}

std::intptr_t KV_DialogBoxProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const offered = message == WM_INITDIALOG ? RecordAt<DialogObjectBase>(lParam) : nullptr;
    return PassOn(offered, dialog, message, wParam, lParam);
}

std::intptr_t KV_PropertyPageProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // A property sheet hands over the page's description, not the object, which Page has put into
    // its value.
    auto* const record = message == WM_INITDIALOG ? RecordAt<PropertyPage>(lParam) : nullptr;
    auto* const offered = record ? static_cast<DialogObjectBase*>(record->value) : nullptr;
    return PassOn(offered, page, message, wParam, lParam);
}

DialogObjectBase::DialogObjectBase(DialogOwner inFrontOf, int id)
    : templateId(id)
    , owner(inFrontOf)
{
}

DialogObjectBase::~DialogObjectBase()
{
    // Cuts the connection when the object goes before its window, so later messages find no object
    // instead of a destroyed one.
    if (window && ObjectOf(window) == this)
        SetWindowLong(window, GWL_USERDATA, nullptr);
}

std::intptr_t DialogObjectBase::DoModal()
{
    std::intptr_t const result = DialogBoxParam(templateId, owner.Get(), KV_DialogBoxProc, this);
    // The window no longer exists here, so the destructor must not touch it.
    window = {};
    return result;
}

bool DialogObjectBase::DoModeless()
{
    Window const dialog = CreateDialogParam(templateId, owner.Get(), KV_DialogBoxProc, this);
    if (dialog)
        ShowWindow(dialog, SW_SHOW);
    return static_cast<bool>(dialog);
}

PropertyPage DialogObjectBase::Page() { return { templateId, KV_PropertyPageProc, this }; }

std::intptr_t DialogObjectBase::Receive(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Set before the handler runs, so that it can use the window even in WM_INITDIALOG.
    window = dialog;
    return DialogProc(message, wParam, lParam);
}

std::intptr_t DialogObjectBase::DialogProc(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG)
        return OnInit();
    return message == WM_COMMAND && OnCommand(LOWORD(wParam), HIWORD(wParam));
}

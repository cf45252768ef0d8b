#include "platform/dialogs/DialogObjectBase.h"

DialogObjectBase::DialogObjectBase(DialogOwner inFrontOf, int id)
    : templateId(id)
    , owner(inFrontOf)
{
}

DialogObjectBase::~DialogObjectBase()
{
    if (IsWindow(window) && Of(window) == this)
        SetWindowLong(window, GWL_USERDATA, nullptr);
}

DialogObjectBase* DialogObjectBase::Of(Window dialog)
{
    return RecordAt<DialogObjectBase>(GetWindowLong(dialog, GWL_USERDATA));
}

std::intptr_t DialogObjectBase::DoModal()
{
    std::intptr_t const result = DialogBoxParam(templateId, owner.Get(), Procedure, this);
    window = {};
    return result;
}

bool DialogObjectBase::DoModeless()
{
    Window const dialog = CreateDialogParam(templateId, owner.Get(), Procedure, this);
    if (dialog)
        ShowWindow(dialog, SW_SHOW);
    return static_cast<bool>(dialog);
}

PropertyPage DialogObjectBase::Page() { return { templateId, PageProcedure, this }; }

std::intptr_t DialogObjectBase::Procedure(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const offered = message == WM_INITDIALOG ? RecordAt<DialogObjectBase>(lParam) : nullptr;
    return PassOn(offered, dialog, message, wParam, lParam);
}

std::intptr_t DialogObjectBase::PageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const record = message == WM_INITDIALOG ? RecordAt<PropertyPage>(lParam) : nullptr;
    auto* const offered = record ? static_cast<DialogObjectBase*>(record->value) : nullptr;
    return PassOn(offered, page, message, wParam, lParam);
}

std::intptr_t DialogObjectBase::PassOn(
    DialogObjectBase* offered, Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG && !Of(dialog))
        SetWindowLong(dialog, GWL_USERDATA, offered);
    DialogObjectBase* const object = Of(dialog);
    if (!object)
        return 0;
    object->window = dialog;
    return object->DialogProc(message, wParam, lParam);
}

std::intptr_t DialogObjectBase::DialogProc(unsigned message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG)
        return OnInit();
    return message == WM_COMMAND && OnCommand(LOWORD(wParam), HIWORD(wParam));
}

/*
 * Supplies the window procedures for dialog boxes and property pages by passing messages unchanged
 * to static functions of DialogObjectBase.
 */
#include "KVUDO90.h"
#include "platform/dialogs/DialogObjectBase.h"

std::intptr_t KV_DialogBoxProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return DialogObjectBase::Procedure(dialog, message, wParam, lParam);
}

std::intptr_t KV_PropertyPageProc(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return DialogObjectBase::PageProcedure(page, message, wParam, lParam);
}

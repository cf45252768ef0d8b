#pragma once

#include "platform/dialogs/DialogObjectBase.h"

#include <memory>

using MakeDialog = std::unique_ptr<DialogObjectBase> (*)(LPARAM);
std::intptr_t RunOwnedDialog(MakeDialog, Window, unsigned message, WPARAM, LPARAM);

// The procedure of a dialog that lives as long as its window. It is made from the record in lParam, so that a
// host may run the dialog, too.
template<class Dialog, class Record>
std::intptr_t RunOwnedDialog(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    MakeDialog const make = [](LPARAM record) -> std::unique_ptr<DialogObjectBase> {
        return std::make_unique<Dialog>(*RecordAt<Record>(record));
    };
    return RunOwnedDialog(make, window, message, wParam, lParam);
}

// The same for a page of a property sheet, made from the value of the page.
template<class Page, class Record>
std::intptr_t RunOwnedPage(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    MakeDialog const make = [](LPARAM page) -> std::unique_ptr<DialogObjectBase> {
        return std::make_unique<Page>(*static_cast<Record*>(RecordAt<PropertyPage>(page)->value));
    };
    return RunOwnedDialog(make, window, message, wParam, lParam);
}

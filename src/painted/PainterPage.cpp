/*
 * Runs a property page through the functions given in PainterPage. WM_INITDIALOG stores the
 * painter's record in the window, and the later messages fetch it from there; until then, each
 * message is answered with 0.
 */
#include "painted/PainterPage.h"

#include "painted/PainterRecord.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Messages.h"
#include "platform/windows/dialogs/Dialogs.h"

std::intptr_t PainterPage::Receive(Window page, unsigned message, WPARAM, LPARAM lParam) const
{
    if (message == WM_INITDIALOG && lParam) // else a host forgot the page
        SetWindowLong(page, GWL_USERDATA, RecordAt<PropertyPage>(lParam)->value);
    auto* const painter = RecordAt<PainterRecord>(GetWindowLong(page, GWL_USERDATA));
    if (!painter)
        return 0;
    if (message == WM_INITDIALOG) {
        fill(page, *painter);
        return 1;
    }
    if (message != WM_NOTIFY)
        return 0;
    switch (RecordAt<NotifyHeader>(lParam)->code) {
    case PSN_APPLY:
        apply(page, *painter);
        // A dialog answers a notification through DWL_MSGRESULT, and returns 1 so that this
        // counts. 0 means applied.
        SetWindowLong(page, DWL_MSGRESULT, 0);
        return 1;
    case PSN_KILLACTIVE:
        // Anything but 0 keeps the developer on the page. A page without accepts can always be
        // left.
        SetWindowLong(page, DWL_MSGRESULT, accepts && !accepts(page, *painter));
        return 1;
    case PSN_HELP:
        sysShowHelp(painter->environment, helpTopic);
        return 1;
    }
    return 0;
}

bool HasNumberBetween(Window page, PainterRecord& painter, int field, int least, int most, TextId refusal)
{
    // Both limits are allowed, and a field without a readable number is refused like one out of
    // range.
    auto const number = GetDlgItemInt(page, field);
    if (number && *number >= least && *number <= most)
        return true;
    sysMessageBox(painter.environment, page, GetWindowText(page), MB_ICONHAND, refusal, least, most);
    FocusControl(GetDlgItem(page, field));
    return false;
}

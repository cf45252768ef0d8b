/*
 * Offers scripts the functions that need no object, in a table set up under
 * SystemType::GlobalFunctions. Each returns an integer, and -1 from Close or PrintSetup says that
 * nothing was done.
 */
#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/FieldContent.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"

// What scripts can call without an object.

namespace {

Value CloseObject(ScriptCall const& call)
{
    auto const* const target = call.arguments[0].object;
    Window closed = target ? target->window : Window {};
    // A control leads to the window around it: climb to the first one that is no child.
    while (closed && StyleOf(closed) & WS_CHILD)
        closed = GetParent(closed);
    // Posted, not sent: 1 means that the message is queued, not that the window has closed.
    return std::int64_t { closed && PostMessage(closed, WM_CLOSE) ? 1 : -1 };
}

Value ShowMessage(ScriptCall const& call)
{
    return std::int64_t { MessageBox(GetActiveWindow(), PlainText(call[1]), PlainText(call[0]), MB_OK) };
}

Value Beep(ScriptCall const&)
{
    MessageBeep();
    return std::int64_t { 1 };
}

// Nothing prints in a preview, so no printer can be chosen.
Value SetUpPrinter(ScriptCall const&) { return std::int64_t { -1 }; }

constexpr ScriptFunction functions[] = {
    { "Beep", 1, Beep },
    { "Close", 1, CloseObject },
    { "MessageBox", 2, ShowMessage, true },
    { "PrintSetup", 0, SetUpPrinter },
};

constexpr KindRow rows[] = { { SystemType::GlobalFunctions, { .functions = functions } } };
KindTable const table(rows);

}

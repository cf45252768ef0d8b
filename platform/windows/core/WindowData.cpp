/*
 * Reads and changes the numbered values and the text of windows. GetWindowLong and SetWindowLong
 * share WithField for plain values and treat the procedure and the styles apart, since changing a
 * style sends messages. The text is asked for and set by messages, so the window's procedure
 * decides what it is. For an unknown window the results are 0, empty or false.
 */
#include "platform/Log.h"
#include "platform/windows/core/Placement.h"

#include <map>

namespace {

std::intptr_t ExchangeStyle(Window window, Style& style, int index, Style next)
{
    // The handler of WM_STYLECHANGING gets a pointer to this and may alter newStyle; whatever it
    // leaves there is stored below.
    StyleStruct change { style, next };
    SendMessage(window, WM_STYLECHANGING, index, &change);
    // `style` refers into the window's record, so it must not be written once the window is gone.
    if (!RecordOf(window))
        return 0;
    style = change.newStyle;
    SendMessage(window, WM_STYLECHANGED, index, &change);
    return static_cast<std::intptr_t>(change.oldStyle);
}

// The visitor gets the field by reference, so the same choice serves for reading and, with
// std::exchange, for writing. For an index that is not known it is not called.
template<class Visit>
std::intptr_t WithField(WindowRecord& window, int index, Visit visit)
{
    switch (index) {
    case GWL_ID:
        return visit(window.idOrMenu);
    case GWL_USERDATA:
        return visit(window.userData);
    case DWL_MSGRESULT:
    case DWL_DLGPROC:
    case DWL_USER:
    case GWL_CONTROL:
        // The indices count in steps of 4 but the slots one by one: 8 leads to slot 2.
        return visit(window.extra[static_cast<std::size_t>(index / 4)]);
    }
    LogLine("GetWindowLong: no value " + std::to_string(index));
    return 0;
}

}

std::intptr_t GetWindowLong(Window window, int index)
{
    WindowRecord* const record = RecordOf(window, "GetWindowLong");
    if (!record)
        return 0;
    switch (index) {
    case GWL_WNDPROC:
        return reinterpret_cast<std::intptr_t>(record->procedure);
    case GWL_STYLE:
        return static_cast<std::intptr_t>(record->style);
    case GWL_EXSTYLE:
        return static_cast<std::intptr_t>(record->exStyle);
    }
    return WithField(*record, index, [](std::intptr_t field) { return field; });
}

std::intptr_t SetWindowLong(Window window, int index, Parameter value)
{
    WindowRecord* const record = RecordOf(window, "SetWindowLong");
    if (!record)
        return 0;
    switch (index) {
    case GWL_WNDPROC:
        // Returns the former procedure, to which a new one can pass on what it does not handle.
        return reinterpret_cast<std::intptr_t>(
            std::exchange(record->procedure, reinterpret_cast<WNDPROC>(value.value)));
    case GWL_STYLE:
        return ExchangeStyle(window, record->style, index, static_cast<Style>(value.value));
    case GWL_EXSTYLE:
        return ExchangeStyle(window, record->exStyle, index, static_cast<Style>(value.value));
    }
    return WithField(*record, index, [&](std::intptr_t& field) { return std::exchange(field, value.value); });
}

std::string GetWindowText(Window window)
{
    if (!RecordOf(window, "GetWindowText"))
        return {};
    auto const length = static_cast<std::size_t>(SendMessage(window, WM_GETTEXTLENGTH));
    std::string text(length, '\0');
    // The length leaves out the closing zero, hence one more for the size; a string has room for
    // that zero behind its characters. The text is then cut to the number the window says it
    // copied, which may be smaller.
    text.resize(static_cast<std::size_t>(SendMessage(window, WM_GETTEXT, length + 1, text.data())));
    return text;
}

bool SetWindowText(Window window, std::string_view text)
{
    // A string_view need not end with a zero, so a copy supplies it. The copy lasts until
    // SendMessage has returned.
    return RecordOf(window, "SetWindowText")
        && SendMessage(window, WM_SETTEXT, {}, std::string(text).c_str());
}

int GetDlgCtrlID(Window window) { return static_cast<int>(GetWindowLong(window, GWL_ID)); }

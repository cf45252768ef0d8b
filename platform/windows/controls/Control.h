#pragma once

#include "platform/Ref.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/WindowEvents.h"

#include <utility>

// What the standard controls share. A control lives in the GWL_CONTROL of its window, from WM_NCCREATE until
// WM_NCDESTROY has returned. When one of its own messages destroys the window, it lasts until that message is
// done: the window is gone then, but the fields are still there.
class Control
    : public std::enable_shared_from_this<Control>
    , protected WindowEvents {
public:
    explicit Control(Window owner, CreateStruct const& = {});
    virtual ~Control();
    Control(Control const&) = delete;
    Control& operator=(Control const&) = delete;

    // The window procedure of the class `Kind`, which is constructed from its window and its CreateStruct.
    template<class Kind>
    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);

protected:
    // What WindowEvents has no function for. A control hands on what it does not know.
    virtual LRESULT Handle(unsigned message, WPARAM, LPARAM);
    virtual void Paint(DeviceContext&) = 0;
    virtual void FontChanged() { }
    // What there is no room for; a tip shows it whole.
    virtual std::string CutTextAt(Point) { return {}; }

    Style GetStyle() const { return StyleOf(window); }
    bool HasStyle(Style bits) const { return (GetStyle() & bits) != 0; }
    void Redraw() const; // with what shows through
    virtual Window Listener() const { return GetParent(window); } // who gets what controls tell and ask
    LRESULT NotifyParent(int code) const; // WM_COMMAND
    template<class Note> // begins with a NotifyHeader
    LRESULT Notify(int code, Note& note) const // WM_NOTIFY
    {
        note.header
            = { .from = window, .id = static_cast<std::uintptr_t>(GetDlgCtrlID(window)), .code = code };
        return SendMessage(Listener(), WM_NOTIFY, note.header.id, &note);
    }
    // Sends WM_CTLCOLOR… to the parent, which may set colours and give the brush of the background.
    Brush AskForColours(DeviceContext&, unsigned message) const;
    // WM_DRAWITEM, for controls that the parent draws.
    struct DrawnItem {
        unsigned controlType;
        Rect rect;
        bool selected = false, focused = false;
        int index = 0;
        std::uintptr_t data = 0;
        unsigned state = 0; // beside what the others say
    };
    void AskParentToPaint(DeviceContext&, DrawnItem const&) const;

    Window const window;
    Font font = GetStockFont(SYSTEM_FONT);

private:
    static LRESULT Dispatch(Control&, unsigned message, WPARAM, LPARAM);
    void ShowWhole(std::string const& cutText);

    std::unique_ptr<class ToolTip> tip;
    Ref<Control> self; // until the window is gone
};

template<class Kind>
LRESULT Control::Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* control = reinterpret_cast<Control*>(GetWindowLong(window, GWL_CONTROL));
    if (!control && message == WM_NCCREATE) {
        Ref<Control> const made = std::make_shared<Kind>(window, *RecordAt<CreateStruct>(lParam));
        control = made.get();
        control->self = made;
        SetWindowLong(window, GWL_CONTROL, control);
    }
    return control ? Dispatch(*control, message, wParam, lParam)
                   : DefWindowProc(window, message, wParam, lParam);
}

// Whether WM_STYLECHANGED tells of a style that only this class knows.
inline bool ChangesOwnStyle(WPARAM wParam, LPARAM lParam)
{
    auto const& styles = *RecordAt<StyleStruct const>(lParam);
    return static_cast<int>(wParam) == GWL_STYLE && ((styles.oldStyle ^ styles.newStyle) & 0xFFFF) != 0;
}

// The text of WM_SETTEXT, LB_ADDSTRING and the like.
inline std::string_view TextAt(LPARAM lParam)
{
    auto const* text = RecordAt<char const>(lParam);
    return text ? text : "";
}
// Answers WM_GETTEXT: as much as fits in `size` bytes with the 0 at the end. Gives the bytes before it.
LRESULT CopyText(std::string_view text, WPARAM size, LPARAM target);
// What a list answers to two messages that ask for the length and for the text of an entry.
std::string TextOfEntry(Window list, int index, unsigned getLength, unsigned getText);

#pragma once

#include "platform/drawing/Fonts.h"
#include "platform/windows/Controls.h"

#include <optional>
#include <string>
#include <string_view>

// The field in which the label of a row is typed. It lies in the list, over the label. Enter and a press
// elsewhere keep the text, Escape gives it up.
class LabelEditor {
public:
    class Owner {
    public:
        virtual void OnLabelTyped(std::optional<std::string> const&) = 0; // none: it was given up

    protected:
        ~Owner() = default;
    };

    explicit LabelEditor(Owner& told)
        : owner(told)
    {
    }
    LabelEditor(LabelEditor const&) = delete;
    LabelEditor& operator=(LabelEditor const&) = delete;

    // Still hidden, so that others can prepare or refuse it.
    Window Create(Window list, Font, Rect label, std::string_view text);
    void Show();
    void Drop(); // without a word
    void End(bool keep);
    Window GetEdit() const { return edit; }
    bool OnCommand(WPARAM, LPARAM); // WM_COMMAND of the list; false: it comes from another window

private:
    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);
    void Fit();

    Owner& owner;
    Window edit;
    WNDPROC editProcedure = nullptr;
    Rect place;
};

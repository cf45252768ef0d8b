#include "platform/dialogs/PropertySheet.h"

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/TabControl.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <algorithm>

namespace {

constexpr int margin = 7, buttonGap = 6;
constexpr Size buttonSize { 75, 23 };

class PropertySheet final : DialogObjectBase {
public:
    explicit PropertySheet(std::span<PropertyPage* const> offered)
        : pages(offered.begin(), offered.end())
    {
    }

    void Run(Window owner, std::string_view caption);

private:
    struct Page {
        Page(PropertyPage* page)
            : record(page)
        {
        }

        PropertyPage* record;
        Window window;
        bool isChanged = false;
    };

    static std::intptr_t PageProcedure(Window, unsigned message, WPARAM, LPARAM);
    std::intptr_t OnPageMessage(Page&, unsigned message, WPARAM, LPARAM);
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    void OnButton(int id);

    void Start();
    void MakeRoomForLabels();
    Page* Shown();
    void Show(int page) { tab.Select(page); }
    void TurnPage(int by);
    bool Accepts(Page const*, int code) const;
    bool AllAccept(int code);
    bool Apply();
    void OfferApply();

    std::vector<Page> pages;
    Size pageSize { 4 * buttonSize.width + 3 * buttonGap, 0 }; // the buttons have room in any case
    TabView tab;
};

bool IsChange(int notification)
{
    return notification == BN_CLICKED || notification == EN_CHANGE || notification == CBN_SELCHANGE
        || notification == CBN_EDITCHANGE;
}

void PropertySheet::Run(Window owner, std::string_view caption)
{
    for (Page const& page : pages)
        if (auto const* const resource = FindDialog(page.record->templateId)) {
            Size const size = MapDialogRect({ 0, 0, resource->width, resource->height }).GetSize();
            pageSize = { std::max(pageSize.width, size.width), std::max(pageSize.height, size.height) };
        }
    Rect const tabPlace = RectAt({ margin, margin }, { pageSize.width + 4, pageSize.height });
    DialogLayout layout { .caption = caption,
        .client = { tabPlace.right + margin, tabPlace.bottom + buttonSize.height + 2 * margin },
        .style = DialogStyle::dialog,
        .controls = {
            { tabClass, "", PropertySheetDialog::pages, tabPlace, WS_TABSTOP, WS_EX_CONTROLPARENT },
            { "Button", "OK", IDOK, {}, DialogStyle::defaultButton },
            { "Button", "Cancel", IDCANCEL, {}, DialogStyle::button },
            { "Button", "&Apply", PropertySheetDialog::apply, {}, DialogStyle::button },
            { "Button", "Help", PropertySheetDialog::help, {}, DialogStyle::button },
        } };
    int right = tabPlace.right;
    for (auto control = layout.controls.rbegin(); control + 1 != layout.controls.rend(); ++control) {
        control->place = RectAt({ right - buttonSize.width, tabPlace.bottom + margin }, buttonSize);
        right -= buttonSize.width + buttonGap;
    }
    RunDialog(layout, owner, Procedure, Self(),
        { .kind = ModalWait::Kind::dialog,
            .id = PropertySheetDialog::dialog,
            .caption = std::string(caption) });
}

void PropertySheet::Start()
{
    tab = TabView(GetDlgItem(window, PropertySheetDialog::pages));
    std::vector<TabLabel> labels;
    for (Page const& page : pages)
        if (Window const window = CreateDialogParam(page.record->templateId, tab, PageProcedure, page.record))
            labels.push_back({ .page = window,
                .text = GetWindowText(window),
                .textColour = GetSysColor(COLOR_BTNTEXT),
                .backColour = GetSysColor(COLOR_BTNFACE) });
    std::erase_if(pages, [](Page const& page) { return !page.window; });
    tab.SetLook(TabLook::AtLeft | TabLook::RaggedRight | TabLook::Multiline | TabLook::FocusOnButtonDown);
    tab.SetLabels(labels);
    MakeRoomForLabels();
    OfferApply();
    Accepts(Shown(), PSN_SETACTIVE);
    if (Window const first = GetNextDlgTabItem(window, tab, false))
        FocusControl(first);
}

// Only the tab knows how many rows they need.
void PropertySheet::MakeRoomForLabels()
{
    int const missing = pageSize.height - tab.PageRect().Height();
    auto const place = [&](Window moved, int down, int higher) {
        Rect const now = MapWindowPoints({}, moved == window ? Window() : window, GetWindowRect(moved));
        SetWindowPos(moved, {}, now.left, now.top + down, now.Width(), now.Height() + higher,
            SWP_NOZORDER | SWP_NOACTIVATE);
    };
    place(window, -missing / 2, missing);
    place(tab, 0, missing);
    for (int const button : { +IDOK, +IDCANCEL, PropertySheetDialog::apply, PropertySheetDialog::help })
        place(GetDlgItem(window, button), missing, 0);
}

std::intptr_t PropertySheet::PageProcedure(Window shown, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto& sheet = static_cast<PropertySheet&>(*Of(GetParent(GetParent(shown))));
    if (message == WM_INITDIALOG)
        std::ranges::find(sheet.pages, RecordAt<PropertyPage>(lParam), &Page::record)->window = shown;
    auto const page = std::ranges::find(sheet.pages, shown, &Page::window);
    return page == sheet.pages.end() ? 0 : sheet.OnPageMessage(*page, message, wParam, lParam);
}

std::intptr_t PropertySheet::OnPageMessage(Page& page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    std::intptr_t const answer = page.record->procedure(page.window, message, wParam, lParam);
    if (message == WM_INITDIALOG)
        page.isChanged = false; // by filling it
    if (message == WM_COMMAND && IsChange(HIWORD(wParam)) && !page.isChanged) {
        page.isChanged = true;
        OfferApply();
    }
    return answer;
}

std::intptr_t PropertySheet::DialogProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_INITDIALOG:
        Start();
        return 1;
    case WM_COMMAND:
        OnButton(LOWORD(wParam));
        return 1;
    case WM_KEYDOWN:
        if (wParam != VK_TAB)
            return 0;
        TurnPage(IsDown(VK_SHIFT) ? -1 : 1);
        SetWindowLong(window, DWL_MSGRESULT, 1);
        return 1;
    case WM_NOTIFY:
        if (int const code = RecordAt<NotifyHeader>(lParam)->code; code == TCN_SELCHANGING)
            SetWindowLong(window, DWL_MSGRESULT, !Accepts(Shown(), PSN_KILLACTIVE));
        else if (code == TCN_SELCHANGE)
            Accepts(Shown(), PSN_SETACTIVE);
        return 1;
    }
    return 0;
}

void PropertySheet::OnButton(int id)
{
    if (id == IDCANCEL || (id == IDOK && Apply()))
        EndDialog(window, id);
    else if (id == PropertySheetDialog::apply)
        Apply();
    else if (id == PropertySheetDialog::help)
        Accepts(Shown(), PSN_HELP);
}

PropertySheet::Page* PropertySheet::Shown()
{
    int const shown = tab.Selected();
    return shown < 0 ? nullptr : &pages[static_cast<std::size_t>(shown)];
}

void PropertySheet::TurnPage(int by)
{
    int const count = static_cast<int>(pages.size());
    if (count < 2 || !Accepts(Shown(), PSN_KILLACTIVE))
        return;
    Show((tab.Selected() + count + by) % count);
    Accepts(Shown(), PSN_SETACTIVE);
    FocusControl(GetNextDlgTabItem(window, tab, false));
}

bool PropertySheet::Accepts(Page const* page, int code) const
{
    NotifyHeader const header { .from = window, .code = code };
    return !page || SendMessage(page->window, WM_NOTIFY, {}, &header) == 0;
}

// Each page is in sight while it is asked, with what it has to say.
bool PropertySheet::AllAccept(int code)
{
    for (int i = 0; i < static_cast<int>(pages.size()); ++i) {
        Show(i);
        if (!Accepts(&pages[static_cast<std::size_t>(i)], code))
            return false;
    }
    return true;
}

bool PropertySheet::Apply()
{
    int const before = tab.Selected();
    if (!AllAccept(PSN_KILLACTIVE) || !AllAccept(PSN_APPLY))
        return false;
    for (Page& page : pages)
        page.isChanged = false;
    Show(before);
    OfferApply();
    return true;
}

void PropertySheet::OfferApply()
{
    Window const button = GetDlgItem(window, PropertySheetDialog::apply);
    bool const isChanged = std::ranges::any_of(pages, &Page::isChanged);
    if (!isChanged && GetFocus() == button)
        FocusControl(GetDlgItem(window, IDOK)); // Return ends the dialog then
    EnableWindow(button, isChanged);
}

}

void vmRunPropertySheet(Window owner, std::string_view caption, std::span<PropertyPage* const> pages)
{
    PropertySheet(pages).Run(owner, caption);
}

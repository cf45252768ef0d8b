/*
 * Passes the painter's window messages and the layout commands on to PaneLayout, and turns layout
 * texts into trees and back. Applying a text first asks the open views, then reads the text,
 * replaces the tree and keeps a text of the result. IsArranged compares the present tree with that
 * kept text, so both must be written in the same form.
 */
#include "platform/development/panes/LayoutManager.h"

#include "platform/CodePage.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/panes/LayoutText.h"
#include "platform/development/panes/PaneLayout.h"
#include "platform/windows/Input.h"

#include <algorithm>

LayoutManager::LayoutManager(ServiceRegistry& registry, Window painter, ViewFactory makeView)
    : services(registry)
    , panes(std::make_unique<PaneLayout>(registry, painter, std::move(makeView)))
{
}

LayoutManager::~LayoutManager() = default;

bool LayoutManager::PreTranslate(Message const& message)
{
    switch (message.message) {
    case WM_SIZE:
        panes->Fit();
        return false;
    case WM_SETFOCUS:
        panes->FocusActive();
        return true;
    case WM_KEYDOWN:
        if (message.wParam != VK_F6)
            return false;
        panes->FocusNext(IsDown(VK_SHIFT) ? -1 : 1);
        return true;
    case WM_NCACTIVATE:
        panes->SetPainterActive(message.wParam);
        return false;
    // Windows sends WM_DESTROY to a parent before its children, so the views still have their
    // windows here.
    case WM_DESTROY:
        panes->End();
        return false;
    default:
        return false;
    }
}

void LayoutManager::SetDefaultLayout(std::string_view text)
{
    // Kept as a text, too: ApplyLayout reads it afresh, because Replace takes over the tree it
    // gets.
    defaultLayout = text;
    panes->SetDefaults(ReadLayout(text).value_or(PaneAreas {}));
}

bool LayoutManager::CloseViews()
{
    auto* const hub = services.GetService<NotificationHub>();
    if (hub && hub->Notify(NotifyCode::LayoutChanging) == Answer::refused)
        return false;
    // Nothing is closed while the views are being asked, so the first refusal leaves the layout as
    // it was.
    if (!std::ranges::all_of(panes->OpenViews(), [](auto const& view) { return view->QueryCloseView(); }))
        return false;
    panes->Replace({});
    return true;
}

void LayoutManager::EndViews() { panes->Replace({}); }

bool LayoutManager::ApplyLayout(std::string_view text)
{
    if (!CloseViews())
        return false;
    auto next = ReadLayout(text);
    if (!next)
        next = ReadLayout(defaultLayout);
    // When neither text can be read, PaneLayout gets no areas and makes an empty one.
    panes->Replace(next ? std::move(*next) : PaneAreas {});
    // Written from the tree, not copied from the text: rounding or the default layout may have
    // made them differ.
    applied = WriteLayout(panes->Areas(), Written::withoutFronts);
    if (auto* const hub = services.GetService<NotificationHub>())
        hub->Notify(NotifyCode::LayoutChanged);
    return true;
}

std::string LayoutManager::CurrentLayout() const { return WriteLayout(panes->Areas()); }

bool LayoutManager::IsArranged() const
{
    return WriteLayout(panes->Areas(), Written::withoutFronts) != applied;
}

View* LayoutManager::ShowView(std::string_view code, ViewPlace place) { return panes->Open(code, place); }

void LayoutManager::UncoverView(std::string_view code) { panes->Uncover(code); }

View* LayoutManager::FindView(std::string_view code) const
{
    auto const views = panes->OpenViews();
    auto const found
        = std::ranges::find_if(views, [&](auto const& open) { return SameName(open->GetViewCode(), code); });
    // The list of references ends here, but the frame of the pane still holds the view.
    return found == views.end() ? nullptr : found->get();
}

bool LayoutManager::IsOpen(View const& view) const
{
    return std::ranges::any_of(panes->OpenViews(), [&](auto const& open) { return open.get() == &view; });
}

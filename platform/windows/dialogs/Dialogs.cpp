/*
 * Turns dialog templates, found by number, into layouts in pixels and hands them on to be opened
 * or run. A modal dialog has a ModalEnd, which EndDialog fills in and the modal loop watches; a
 * modeless one has none, and EndDialog refuses it. A number without a template is logged and opens
 * nothing.
 */
#include "platform/windows/dialogs/Dialogs.h"

#include "platform/Log.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogWindow.h"

namespace {

Style ExStyleOf(DialogResource const& resource)
{
    bool const isPart = resource.style & WS_CHILD; // Tab goes through its controls
    return isPart ? resource.exStyle | WS_EX_CONTROLPARENT : resource.exStyle;
}

DialogLayout LayOut(DialogResource const& resource)
{
    Rect const client
        = MapDialogRect(RectAt({ resource.x, resource.y }, { resource.width, resource.height }));
    DialogLayout layout { .caption = resource.caption,
        .client = client.GetSize(),
        .style = resource.style,
        .exStyle = ExStyleOf(resource),
        .corner = client.TopLeft() };
    for (DialogItemResource const& item : resource.items) {
        Rect const place = MapDialogRect(RectAt({ item.x, item.y }, { item.width, item.height }));
        layout.controls.push_back({ item.className, item.text, item.id, place, item.style, item.exStyle });
    }
    return layout;
}

DialogResource const* FindOrReport(int id)
{
    DialogResource const* const resource = FindDialog(id);
    if (!resource)
        LogLine("There is no dialog " + std::to_string(id) + ".");
    return resource;
}

}

Window CreateDialogParam(int id, Window owner, DLGPROC procedure, Parameter parameter)
{
    DialogResource const* const resource = FindOrReport(id);
    return resource ? OpenDialog(LayOut(*resource), owner, procedure, parameter) : Window {};
}

std::intptr_t DialogBoxParam(int id, Window owner, DLGPROC procedure, Parameter parameter)
{
    DialogResource const* const resource = FindOrReport(id);
    if (!resource)
        return -1;
    return RunDialog(LayOut(*resource), owner, procedure, parameter,
        { .kind = ModalWait::Kind::dialog, .id = id, .caption = std::string(resource->caption) });
}

// Only notes the result; RunDialog leaves its loop by it and destroys the window. A later call
// replaces the result.
bool EndDialog(Window dialog, std::intptr_t result)
{
    DialogState const* const state = FindDialogState(dialog);
    if (!state || !state->end)
        return false;
    *state->end = { true, result };
    return true;
}

Rect MapDialogRect(Rect units)
{
    // Adding half the divisor rounds to the nearest pixel: 75 units across are 452 / 4 = 113.
    // Edges are mapped, not sizes, so neighbours that touch still do, but the unit from 0 to 1 is
    // 2 pixels wide and the one from 1 to 2 only 1.
    auto const across = [](int unit) { return (unit * 6 + 2) / 4; };
    auto const down = [](int unit) { return (unit * 13 + 4) / 8; };
    return { across(units.left), down(units.top), across(units.right), down(units.bottom) };
}

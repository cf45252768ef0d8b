/*
 * Looks up mouse pointers by name in a fixed table, which is also handed out for listing.
 */
#include "platform/runtime/controls/Pointers.h"

#include "platform/CodePage.h"
#include "platform/windows/Input.h"

#include <algorithm>

// NamedPointers gives a view of this table, not a copy; it stays valid because the table is
// static. A pointer added here is both listed and found.
static constexpr NamedPointer pointers[] = {
    { "Arrow!", IDC_ARROW },
    { "Cross!", IDC_CROSS },
    { "Help!", IDC_HELP },
    { "HyperLink!", IDC_HAND },
    { "ibeam!", IDC_IBEAM },
    { "No!", IDC_NO },
    { "SizeAll!", IDC_SIZEALL },
    { "SizeNESW!", IDC_SIZENESW },
    { "SizeNS!", IDC_SIZENS },
    { "SizeNWSE!", IDC_SIZENWSE },
    { "SizeWE!", IDC_SIZEWE },
    { "Wait!", IDC_WAIT },
};

std::span<NamedPointer const> NamedPointers() { return pointers; }

Cursor vmFindPointer(std::string_view name)
{
    auto const* const found
        = std::ranges::find_if(pointers, [&](NamedPointer const& each) { return SameName(each.name, name); });
    return found == std::end(pointers) ? Cursor {} : Cursor { found->cursor };
}

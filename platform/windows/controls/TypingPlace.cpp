#include "platform/windows/controls/TypingPlace.h"

#include "platform/windows/Input.h"

void TypingPlace::OnKey(EditField const& field, int key)
{
    if (IsModifier(key) || IsDown(VK_CONTROL)) // Ctrl+Z itself, for one
        return;
    text = GetWindowText(field);
    selected = field.Selection();
}

void TypingPlace::GoBack(EditField const& field) const
{
    if (GetWindowText(field) == text)
        field.Select(selected.first, selected.second);
}

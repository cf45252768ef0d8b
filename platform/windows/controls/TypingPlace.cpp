#include "platform/windows/controls/TypingPlace.h"

#include "platform/windows/Input.h"

void TypingPlace::OnKey(EditField const& field, int key)
{
    if (IsModifier(key) || IsDown(VK_CONTROL)) // Ctrl+Z itself, for one
        return;
    if (!places.contains(GetWindowText(field)))
        places.clear();
    Leave(field);
}

void TypingPlace::Leave(EditField const& field)
{
    if (field)
        places[GetWindowText(field)] = field.Selection();
}

bool TypingPlace::GoBack(EditField const& field) const
{
    auto const place = field ? places.find(GetWindowText(field)) : places.end();
    if (place == places.end())
        return false;
    field.Select(place->second.first, place->second.second);
    return true;
}

/*
 * Looks up texts, menus, dialogs, pictures and accelerators by id in a list of resource tables
 * that can change at run time. The search goes from the table added last back to the built-in one,
 * so a later table overrides the same id in earlier ones.
 */
#include "platform/windows/Resources.h"

#include "platform/Log.h"

#include <algorithm>
#include <ranges>
#include <vector>

namespace {

constexpr PictureResource systemBitmaps[] = { { 32760, "CheckMark" } };
constexpr ResourceTables systemResources { .bitmaps = systemBitmaps };

std::vector<ResourceTables const*> tables { &systemResources };

template<class Resource>
Resource const* Find(std::span<Resource const> ResourceTables::*kind, int id)
{
    for (ResourceTables const* one : tables | std::views::reverse) {
        auto const found = std::ranges::find(one->*kind, id, &Resource::id);
        if (found != (one->*kind).end())
            return &*found;
    }
    return nullptr;
}

}

// Only the address is kept, so the table must outlive its place in the list.
void AddResources(ResourceTables const& added) { tables.push_back(&added); }

void RemoveResources(ResourceTables const& removed)
{
    // Compares addresses, not contents: it takes the same object that was added.
    auto const found = std::ranges::find(tables, &removed);
    if (found != tables.end())
        tables.erase(found);
}

std::optional<std::string_view> FindText(int id)
{
    TextResource const* const found = Find(&ResourceTables::texts, id);
    return found ? std::optional(found->text) : std::nullopt;
}

std::string LoadString(TextId name)
{
    int const id = static_cast<int>(name);
    auto const text = FindText(id);
    if (!text)
        LogLine("There is no text " + std::to_string(id) + ".");
    // A missing text is logged and becomes an empty string; FindText lets the caller tell the
    // difference.
    return std::string(text.value_or(""));
}

MenuResource const* FindMenu(int id) { return Find(&ResourceTables::menus, id); }
AcceleratorTableResource const* FindAccelerators(int id) { return Find(&ResourceTables::accelerators, id); }
DialogResource const* FindDialog(int id) { return Find(&ResourceTables::dialogs, id); }
PictureResource const* FindBitmap(int id) { return Find(&ResourceTables::bitmaps, id); }
PictureResource const* FindIcon(int id) { return Find(&ResourceTables::icons, id); }

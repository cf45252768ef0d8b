/*
 * Carries the object in front over to the next start through three settings. RememberObject writes
 * them, and LastObject turns them back into a request to edit, once the library still proves to
 * hold the object.
 */
#include "platform/system/LastObject.h"

#include "platform/libraries/Libraries.h"
#include "platform/system/Settings.h"

#include <algorithm>

static constexpr char section[] = "Shell", nameKey[] = "Object", placeKey[] = "Object Library",
                      kindKey[] = "Object Kind";

// Entries are compared without their extension, so the kind is not checked.
static bool IsStored(std::string const& place, std::string const& name)
{
    auto const stored = vmOpenLibrary(place, LibraryAccess::Read);
    return stored && std::ranges::any_of(vmLibEnumEntries(*stored, ".*"), [&](std::string const& entry) {
        return SameName(WithoutExtension(entry), name);
    });
}

void RememberObject(Environment& environment, PainterOpenRequest const& object)
{
    auto const& [name, place, action, attached, kind, type] = object;
    sysSetSetting(environment, section, nameKey, name);
    sysSetSetting(environment, section, placeKey, place);
    sysSetSetting(environment, section, kindKey, std::to_string(kind));
}

std::optional<PainterOpenRequest> LastObject(Environment& environment)
{
    // The kind doubles as the mark that something was ever saved: without it -1 comes back, and
    // the result is none rather than an empty request.
    int const kind = sysGetSettingInt(environment, section, kindKey, -1);
    if (kind < 0)
        return {};
    auto const name = sysGetSettingString(environment, section, nameKey, "");
    auto const place = sysGetSettingString(environment, section, placeKey, "");
    if (name.empty() || !IsStored(place, name))
        return PainterOpenRequest {};
    return PainterOpenRequest { name, place, PainterOpenRequest::edit, {}, kind };
}

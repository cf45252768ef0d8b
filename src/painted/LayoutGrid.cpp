/*
 * Keeps the developer's grid in the section Window of the settings and rounds points to its dots.
 * Steps outside 1 to 1000 are replaced by 8 both when read and when written, so Snap does not
 * divide by a stored zero.
 */
#include "painted/LayoutGrid.h"

#include "platform/development/Environment.h"
#include "platform/system/Settings.h"

// With another one everything would lie on one dot.
static int Usable(int step) { return step >= 1 && step <= 1000 ? step : LayoutGrid::spacing; }

void LayoutGrid::Read(Environment& environment)
{
    auto const read = [&](char const* key, int otherwise) {
        return sysGetSettingInt(environment, "Window", key, otherwise);
    };
    on = read("GridOn", 1);
    show = !environment.IsRestricted() && read("GridShow", 0);
    x = Usable(read("GridX", spacing));
    y = Usable(read("GridY", spacing));
}

void LayoutGrid::Write(Environment& environment) const
{
    auto const write = [&](char const* key, int value) {
        sysSetSetting(environment, "Window", key, std::to_string(value));
    };
    write("GridOn", on);
    if (!environment.IsRestricted()) // else it was not read
        write("GridShow", show);
    write("GridX", Usable(x));
    write("GridY", Usable(y));
}

// With steps of 8 the point 21, 16 becomes 16, 16: the remainder 5 is taken off, and a point on a
// dot stays.
Point LayoutGrid::Snap(Point at) const { return on ? Point { at.x - at.x % x, at.y - at.y % y } : at; }

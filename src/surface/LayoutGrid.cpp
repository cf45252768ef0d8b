#include "surface/LayoutGrid.h"

#include "platform/system/Settings.h"

void LayoutGrid::Read(Environment& environment)
{
    auto const read = [&](char const* key, int otherwise) {
        return sysGetSettingInt(environment, "Window", key, otherwise);
    };
    on = read("GridOn", 1);
    show = read("GridShow", 0);
    x = read("GridX", spacing);
    y = read("GridY", spacing);
    for (int* const step : { &x, &y })
        if (*step < 1) // everything would lie on one dot
            *step = spacing;
}

#include "painters/CommandLists.h"

#include "platform/system/PainterMessages.h"

#include <span>

namespace {

constexpr int gap = 0xFFFF;

constexpr int windowTools[]
    = { 1452, gap, 1260, 1262, 1264, gap, 1258, 1348, gap, 726, gap, 1414, 1456, gap, 1468, 1814, gap, 2290 };
constexpr int userObjectTools[]
    = { 2308, gap, 1260, 1262, 1264, gap, 1258, 1348, gap, 726, gap, 1414, 1456, gap, 1468, gap, 2290 };
constexpr int scriptTools[] = { 2308, gap, 1260, 1262, 1264, gap, 1258, 1348, gap, 1414, 1456, gap, 2290 };
constexpr int formTools[] = { 2318, gap, 1260, 1262, 1264, 1266, gap, 1258, 1348, gap, 736, gap, 1456, gap,
    1468, 1274, 1428, gap, 2290 };
constexpr int menuTools[]
    = { 40026, gap, 1260, 1262, 1264, gap, 1258, 1348, gap, 40318, 40016, gap, 1416, 1456, gap, 40017 };

constexpr int scriptBar[] = { 1268, gap, 1270, 1272, gap, 1324, 1326, 1328, gap, 1334, gap, 1330, 1332, 1276,
    1352, 1354, 1356, 1358, 1360, 1362 };
constexpr int layoutBar[] = { 1470, 1472, gap, 732, gap, 702, 700, 728 };
constexpr int formLayoutBar[] = { 1470, 1472, gap, 732, 1808, gap, 702, 700, 728 };
constexpr int styleBar[] = { 600, 602, 604, 1084, 1086, 1088, gap, 1092, 1094, 1096 };

constexpr int allOfWindow[] = { 1452, 1438, gap, 1258, 1348, 1260, 1262, 1264, 1266, 1268, gap, 1324, 1326,
    1328, gap, 1270, 1272, gap, 1334, gap, 1350, 1330, 1332, 1276, 1352, 1354, 1356, 1358, 1360, 1362, 726,
    1386, 1392, 1406, 1388, 1408, 1420, 1474, 1436, 1476, 1394, 1398, 1404, 1410, 1412, 1418, 1440, 1402,
    1448, 1396, 1422, 1482, 1484, 1478, 1480, 1390, 1462, 1400, 1460, 1464, 1466, 1446, 1424, 1432, 1442,
    1426, 1470, 1472, 732, 1774, 1778, 1776, 1782, 1780, 1784, 1786, 1788, 1790, 1792, gap, 702, 700, 730,
    1760, 1764, 1766, 1768, 1770, 1772, gap, 1414, 1456, gap, 1468, 1814, 1322, gap, 600, 602, 604, gap, 1084,
    1086, 1088, gap, 1092, 1094, 1096, gap, 2290 };
constexpr int allOfUserObject[] = { 2308, 2310, gap, 1258, 1348, 1260, 1262, 1264, 1266, 1268, gap, 1324,
    1326, 1328, gap, 1270, 1272, gap, 1334, gap, 1350, 1330, 1332, 1276, 1352, 1354, 1356, 1358, 1360, 1362,
    726, 1386, 1392, 1406, 1388, 1408, 1420, 1474, 1436, 1476, 1394, 1398, 1404, 1410, 1412, 1418, 1440, 1402,
    1448, 1396, 1422, 1482, 1484, 1478, 1480, 1390, 1462, 1400, 1460, 1464, 1466, 1446, 1424, 1432, 1442,
    1426, gap, 1470, 1472, 732, 1774, 1778, 1776, 1782, 1780, 1784, 1786, 1788, 1790, 1792, gap, 702, 700,
    730, 1760, 1764, 1766, 1768, 1770, 1772, gap, 1414, 1456, gap, 1468, 1322, gap, 600, 602, 604, gap, 1084,
    1086, 1088, gap, 1092, 1094, 1096, gap, 2290 };

enum : unsigned { window = 1, visual = 2, nonVisual = 4, application = 8, form = 16, menu = 32 };

struct List {
    int which;
    unsigned painters;
    std::span<int const> commands;
};
constexpr List lists[] = {
    { CommandList::ToolBar, window, windowTools },
    { CommandList::ToolBar, visual, userObjectTools },
    { CommandList::ToolBar, nonVisual | application, scriptTools },
    { CommandList::ToolBar, form, formTools },
    { CommandList::ToolBar, menu, menuTools },
    { CommandList::ScriptBar, window | visual | nonVisual | application | menu, scriptBar },
    { CommandList::LayoutBar, window | visual, layoutBar },
    { CommandList::LayoutBar, form, formLayoutBar },
    { CommandList::StyleBar, window | visual | form, styleBar },
    { CommandList::All, window, allOfWindow },
    { CommandList::All, visual, allOfUserObject },
};

unsigned GroupOf(PainterRecord const& painter)
{
    constexpr unsigned groups[] = { visual, window, form, application, menu }; // by kind code
    if (painter.kindCode == KindCode::userObject && !painter.userObjectVisual)
        return nonVisual;
    return groups[static_cast<int>(painter.kindCode) - static_cast<int>(KindCode::userObject)];
}

struct Alias {
    int command, standard;
};
constexpr Alias aliases[] = {
    { 40007, 1266 },
    { 40009, 1262 },
    { 40016, 1266 },
    { 40017, 2290 },
    { 40024, 1438 },
    { 40026, 1452 },
    { 40318, 1546 },
};

}

std::span<int const> CommandsOf(PainterRecord const& painter, int which)
{
    auto const list = std::ranges::find_if(
        lists, [&](List const& row) { return row.which == which && row.painters & GroupOf(painter); });
    return list == std::end(lists) ? std::span<int const>() : list->commands;
}

int StandardCommand(int command)
{
    auto const alias = std::ranges::find(aliases, command, &Alias::command);
    return alias == std::end(aliases) ? 0 : alias->standard;
}

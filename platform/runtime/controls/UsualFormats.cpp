/*
 * Gives the display formats of one group of values as a span over a constant list, so callers
 * neither copy nor free it.
 */
#include "platform/runtime/controls/UsualFormats.h"

std::span<std::string_view const> gspGetFormats(FormatGroup group)
{
    // The lists are static because the span only points at them; a local array would be gone on
    // return.
    static constexpr std::string_view texts[]
        = { "[General]", "@@@@@@@@@@", "@@@-@@-@@@@", "(@@@) @@@-@@@@" };
    static constexpr std::string_view numbers[] = { "[General]", "0", "0.00", "#,##0", "#,##0.00",
        "$#,##0;($#,##0)", "$#,##0.00;($#,##0.00)", "0%", "0.00%", "0.00E+00" };
    static constexpr std::string_view dates[] = { "[General]", "[SHORTDATE]", "mm/dd/yy", "dd/mm/yyyy",
        "yyyy-mm-dd", "dd-mmm-yy", "mmmm dd, yyyy", "mmm yyyy" };
    static constexpr std::string_view times[]
        = { "[General]", "hh:mm", "hh:mm:ss", "h:mm am/pm", "hh:mm:ss.ffffff" };
    static constexpr std::string_view both[] = { "[General]", "[SHORTDATE] [TIME]", "mm/dd/yy hh:mm",
        "dd/mm/yyyy hh:mm:ss", "yyyy-mm-dd hh:mm:ss" };
    switch (group) {
    case FormatGroup::numbers:
        return numbers;
    case FormatGroup::dates:
        return dates;
    case FormatGroup::times:
        return times;
    case FormatGroup::datesAndTimes:
        return both;
    default:
        // Reached for FormatGroup::texts and for a number that has no case of its own.
        return texts;
    }
}

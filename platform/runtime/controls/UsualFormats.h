#pragma once

#include <span>
#include <string_view>

// What values are shown by, as the property list offers it.
enum class FormatGroup { texts = 80, numbers, dates, times, datesAndTimes };
std::span<std::string_view const> gspGetFormats(FormatGroup); // "[General]" comes first

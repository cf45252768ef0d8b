#pragma once

#include "platform/values/DateFormats.h"

#include <span>

// Dates as programs write them into databases: "2002-01-31T12:30:15Z", days with a time, "31.01.2002".

// How a column writes its days, judged by some of its texts. Empty: as SQLite knows them, the year first.
std::string FormOfStoredDates(std::span<std::string const> texts);

// An example of how most of them are written: with the same signs between digits and letters.
std::string TypicalText(std::span<std::string const> texts);

[[nodiscard]] std::optional<DateTime> ReadStoredDate(
    std::string_view, DateTimeKind, std::string_view form = {});

// As the text that it replaces is written, since others compare them as texts; else in the form of its
// column.
std::string StoredDate(DateTime const&, std::string_view former, std::string_view form);

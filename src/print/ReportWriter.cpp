/*
 * Lays out report text on a print job. BeginObject sets title and time before it opens a page,
 * because PageHeader prints both and the page count starts over there. Property sets lines side by
 * side as long as besideOthers holds, and BeginObject, Heading and Section clear it. The clock is
 * read once, in the constructor, so all objects of one writer show the same time.
 */
#include "print/ReportWriter.h"

#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

constexpr int boldFont = 3;

ReportWriter::ReportWriter(PrintJob& printJob, ReportOptions chosen, std::string libraryPath)
    : job(printJob)
    , options(chosen)
    , library(std::move(libraryPath))
    , now(vmGetDateTimeText())
{
}

void ReportWriter::BeginObject(std::string newTitle, std::string_view gap)
{
    title = std::move(newTitle);
    time = FormatText("Date:%s%s    Time:%s%s\r\n\r\n", gap, vmFormatDateTime(now, "[SHORTDATE]"), gap,
        vmFormatDateTime(now, "hh:mm:ss"));
    page = 0;
    EndProperties();
    vmPrintNewPage(job, [this] { PageHeader(); });
}

void ReportWriter::PageHeader()
{
    Text(title);
    auto const number = FormatText("Page:  %i", ++page);
    vmPrintTextAt(job, { printWidth - vmPrintTextWidth(job, number), 0 }, number);
    Text(FormatText("\r\nLibrary: %s\r\n", library) + time);
}

void ReportWriter::KeepTogether(int lines)
{
    if (vmPrintGetY(job) + lines * vmPrintLineHeight(job) > printHeight)
        vmPrintNewPage(job);
}

void ReportWriter::Heading(std::string_view heading)
{
    int const font = vmPrintGetFont(job);
    EndProperties();
    if (vmPrintGetX(job) != 0)
        Text("\r\n");
    vmPrintSetFont(job, boldFont);
    Text(heading);
    vmPrintSetFont(job, font);
}

// Columns after the first begin at 2000, 4000 and 6000. With a blank 50 wide, x = 1900 gives 1950
// / 2000 + 1 = 1, so 2000; x = 1990 gives 2, so 4000. A line that would pass the page's width
// begins a new line.
void ReportWriter::Property(std::string_view line)
{
    constexpr int column = 2000, columns = 4;
    int const x = vmPrintGetX(job);
    int const next = (x + vmPrintTextWidth(job, " ")) / column + 1;
    bool const hasRoom = besideOthers && x > 0 && next < columns
        && next * column + vmPrintTextWidth(job, line) <= printWidth;
    besideOthers = true;
    if (x == 0)
        return Text(line);
    if (hasRoom)
        return vmPrintTextAtX(job, next * column, line);
    Text("\r\n");
    Text(line);
}

void ReportWriter::Section(
    std::string_view heading, std::optional<std::string_view> body, std::string_view closing)
{
    if (!body)
        return;
    EndProperties();
    KeepTogether(5);
    Text(heading);
    Text(*body);
    Text(closing);
}

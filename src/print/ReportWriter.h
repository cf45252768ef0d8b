#pragma once

#include "platform/printing/PrintJob.h"
#include "platform/values/DateTime.h"
#include "print/ReportOptions.h"

// What every report needs: where it prints, what is left out, and the lines that all of them have.
class ReportWriter {
public:
    ReportWriter(PrintJob&, ReportOptions, std::string library);

    PrintJob& job;
    ReportOptions const options;

    // Begins a page of its own, which counts from 1; those that follow have the same title. The gap stands
    // before date and time.
    void BeginObject(std::string title, std::string_view gap = " ");

    void Text(std::string_view text) { vmPrintText(job, text); }
    void KeepTogether(int lines); // else they begin on the next page
    void Heading(std::string_view); // bold
    void Property(std::string_view line); // beside others, where it has room
    void EndProperties() { besideOthers = false; }
    // Heading, lines, closing line; nothing without lines.
    void Section(std::string_view heading, std::optional<std::string_view> body, std::string_view closing);

private:
    void PageHeader();

    std::string const library;
    DateTime const now;
    std::string title, time;
    int page = 0;
    bool besideOthers = false;
};

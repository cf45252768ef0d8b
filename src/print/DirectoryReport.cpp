/*
 * Prints the directory of a library, grouped by kind, with a row for each entry and its comment
 * below. PrintDirectory walks the table of kinds, sorts the names of each and opens a Section at
 * the first name, so a kind without entries leaves no heading.
 */
#include "print/DirectoryReport.h"

#include "platform/CodePage.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

namespace {

// The order of these rows is the order of the sections, and a kind without a row is not printed.
constexpr std::pair<std::string_view, EntryKind> kinds[] = { { "Application", EntryKind::application },
    { "Gridsheet", EntryKind::gridsheet }, { "Function", EntryKind::function }, { "Menu", EntryKind::menu },
    { "Structure", EntryKind::structure }, { "UserObject", EntryKind::userObject },
    { "Proxy", EntryKind::proxy }, { "Window", EntryKind::window }, { "Data Pipeline", EntryKind::pipeline },
    { "Project", EntryKind::project }, { "Query", EntryKind::query } };

class Section {
public:
    Section(ReportWriter& report, std::string_view kind)
        : writer(report)
        , dateColumn(vmPrintTextWidth(report.job, std::string(40, 'W')))
    {
        constexpr std::string_view rule = "*----------------------------------*\r\n";
        // The 6 matches the line ends written here: two before the first rule, then one each after
        // the rule, the title, the second rule and the column names.
        writer.KeepTogether(6);
        writer.Text(FormatText("\r\n\n%s%s entries.\r\n%s", rule, kind, rule));
        PrintRow("Name", "Date", "Time", "Size");
        writer.Text("\r\n");
    }

    void Print(std::string_view name, EntryInfo const& info)
    {
        writer.KeepTogether(2);
        PrintRow(name, vmFormatDateTime(info.time, "[GENERAL]"), vmFormatDateTime(info.time, "hh:mm:ss"),
            FormatText("(%lu)", info.size));
        PrintComment(info.comment);
        writer.Text("\r\n");
    }

private:
    void PrintRow(std::string_view name, std::string_view date, std::string_view time, std::string_view size)
    {
        writer.Text(name);
        vmPrintTextAtX(writer.job, dateColumn, date);
        vmPrintTextAtX(writer.job, dateColumn + 1000, time);
        vmPrintTextAtX(writer.job, dateColumn + 2000, size);
    }

    void PrintComment(std::string_view comment)
    {
        constexpr std::size_t longest = 60;
        comment = Trimmed(comment);
        // A comment of 130 single-byte characters prints as pieces of 60, 60 and 10. Both prefixes
        // are equally wide, so the pieces stand below each other. The loop needs at least one
        // character from each cut to come to an end.
        for (std::string_view before = "\r\n    Comments: "; !comment.empty();
             before = "\r\n              ") {
            std::string_view const piece = CutAtCharacter(comment, longest);
            writer.Text(std::string(before).append(piece));
            comment.remove_prefix(piece.size());
        }
    }

    ReportWriter& writer;
    int const dateColumn;
};

}

void PrintDirectory(ReportWriter& writer, Library const& library)
{
    writer.BeginObject("Directory Report.", "  ");
    for (auto const& [title, kind] : kinds) {
        auto names = vmLibEnumEntries(library, std::string(RowOf(kind).extension) + "$");
        // With extensions left on, "w_a-b" would come before "w_a", because a hyphen sorts before
        // the dot.
        std::ranges::sort(
            names, {}, [](auto const& name) { return WithoutExtension(name); }); // capitals first
        std::optional<Section> section;
        for (std::string const& name : names) {
            if (!section)
                section.emplace(writer, title);
            // An entry whose details cannot be had still gets its row, with the values of an empty
            // EntryInfo.
            section->Print(WithoutExtension(name), vmLibGetEntryInfo(library, name).value_or(EntryInfo {}));
        }
    }
}

/*
 * Builds a library file in the temporary directory for a benchmark to work on. The window's source
 * text is put together first, then written into the new library, and the runtime's library list is
 * set to that one file. The file is there from the constructor to the destructor, which removes
 * it; menus can be added in between.
 */
#pragma once

#include "platform/libraries/Libraries.h"
#include "platform/runtime/Runtime.h"

#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <sstream>
#include <stdexcept>

// A library with one window, "w_main", on which that many controls of a kind, or of kinds in turn, lie in
// rows.
class WindowLibrary {
public:
    // `kind` may name several kinds with blanks between them. With more than 0 controls it must
    // hold at least one word, since the controls take the words in turn by a remainder.
    explicit WindowLibrary(std::int64_t controls, std::string const& kind = "commandbutton")
        : text(WindowText(controls, kind))
    {
        // Else some rounds would measure how the system hands out memory that it has just taken back.
        constexpr int everything = 1 << 30;
        // These settings hold for the whole process and outlast this object.
        mallopt(M_TRIM_THRESHOLD, everything);
        mallopt(M_MMAP_THRESHOLD, everything);
        // A file left over from an earlier run goes first; none being there is no error.
        std::filesystem::remove(path);
        if (!vmCreateLibrary(path)
            || !vmLibWriteEntry(*vmOpenLibrary(path, LibraryAccess::Write), "w_main.srw", text))
            throw std::runtime_error(LibraryFailure());
        runtime.libraryList = { path };
    }
    ~WindowLibrary() { std::filesystem::remove(path); }

    // Other objects beside it
    void AddMenus(std::int64_t count) const
    {
        auto const file = vmOpenLibrary(path, LibraryAccess::Write);
        // The commit stands after the loop, so an entry that fails throws before anything is
        // committed.
        LibraryTransaction all(*file);
        for (std::int64_t number = 0; number < count; ++number) {
            auto const name = "m_" + std::to_string(number);
            if (!vmLibWriteEntry(*file, name + ".srm", "global type " + name + " from menu\r\nend type\r\n"))
                throw std::runtime_error(LibraryFailure());
        }
        if (!all.Commit())
            throw std::runtime_error(LibraryFailure());
    }

    // The process number keeps benchmarks that run side by side apart. Within one process the path
    // is the same for every object, so only one may live at a time.
    std::string const path
        = std::filesystem::temp_directory_path() / ("benchmark-" + std::to_string(getpid()) + ".kvl");
    std::string const text;
    Runtime runtime;

private:
    static std::string WindowText(std::int64_t controls, std::string const& kinds)
    {
        std::vector<std::string> inTurn;
        // The read that fails at the end has already added an empty string, which pop_back takes
        // away again.
        for (std::istringstream words(kinds); words >> inTurn.emplace_back();) { }
        inTurn.pop_back();
        std::string forward = "forward\r\nglobal type w_main from window\r\nend type\r\n";
        std::string create = "on w_main.create\r\n", order = "this.Control[]={", types;
        for (std::int64_t number = 0; number < controls; ++number) {
            auto const name = "cb_" + std::to_string(number);
            auto const& kind = inTurn[static_cast<std::size_t>(number) % inTurn.size()];
            // Forty to a row: number 41 gets X = 408 and Y = 114. With a width of 402 and a height
            // of 112 neighbours do not touch.
            auto const x = std::to_string(number % 40 * 408), y = std::to_string(number / 40 * 114);
            forward += "type " + name + " from " + kind + " within w_main\r\nend type\r\n";
            create += "this." + name + "=create " + name + "\r\n";
            // From the second control on, a comma and the continuation sign "&" end the line
            // before, so that the list stays one statement over many lines.
            order += (number ? ",&\r\nthis." : "this.") + name;
            types += "type " + name + " from " + kind + " within w_main\r\ninteger X = " + x
                + "\r\ninteger Y = " + y + "\r\ninteger Width = 402\r\ninteger Height = 112\r\n"
                + "integer TabOrder = 10\r\nstring Text = \"Button " + std::to_string(number)
                + "\"\r\nend type\r\nevent clicked;Close(parent)\r\nend event\r\n";
        }
        return forward
            + "end forward\r\nglobal type w_main from window\r\nstring Title = \"Main\"\r\ninteger Width = "
              "16400\r\ninteger Height = 32000\r\nend type\r\n"
            + create + order + "}\r\nend on\r\n" + types;
    }
};

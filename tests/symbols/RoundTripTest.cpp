/*
 * Gathers the lines with " = " from a source file, loads the same text through a TestLibrary and
 * compares them with what WriteAttributeValues makes of the class symbols. The main class is
 * written first and then the nested types in the order of their definitions, so a value that
 * changes its place fails as well as one that changes its spelling.
 */
#include "symbols/AttributeValues.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

#include <fstream>
#include <sstream>

// Every property of every class, and those of a menu item, which stand in its create event.
TEST(RoundTrip, ValuesAreWrittenAsTheyWereRead)
{
    struct {
        std::string folder, file;
        AttributeLineForm form;
    } const cases[] = {
        { "/tests/runtime/", "w_every.srw", AttributeLineForm::declaration },
        { "/tests/symbols/", "m_main.srm", AttributeLineForm::member },
    };
    for (auto const& c : cases) {
        std::ifstream file(sourceFolder + c.folder + c.file);
        std::string source, values, written;
        std::vector<std::string> types;
        // The line joins source only after the body has run, and types count once "end forward" is
        // in it. This passes over the forward section.
        for (std::string line, type, name; std::getline(file, line); source += line + '\n') {
            std::istringstream(line) >> type >> name;
            if (line.find(" = ") != line.npos)
                values += line + "\r\n";
            else if (type == "type" && source.find("end forward") != source.npos)
                types.push_back(name);
        }
        TestLibrary library;
        library.Write(c.file, source);
        auto const main = c.file.substr(0, c.file.find('.'));
        auto const entry = library.Load(main, SystemType::BaseObject);
        SymbolBench const painter(*library.runtime);
        WriteAttributeValues(c.form, *painter.Symbol(entry, main), written);
        for (auto const& type : types)
            WriteAttributeValues(c.form, *painter.Symbol(entry, type), written);
        EXPECT_EQ(written, values);
    }
}

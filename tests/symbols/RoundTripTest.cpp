#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SourceWriter.h"

#include <fstream>
#include <sstream>

namespace {

struct EntryKind {
    std::string_view extension;
    TypeCode type;
} constexpr kinds[] = {
    { "srw", SystemType::Window },
    { "sru", SystemType::UserObject },
    { "sru", SystemType::NonVisualObject },
    { "srm", SystemType::Menu },
    { "sra", SystemType::Application },
};

// Every type that the stored text declares behind its forward part.
std::vector<std::string> DeclaredTypes(std::string const& source)
{
    std::vector<std::string> names;
    std::istringstream lines(source.substr(source.find("end forward")));
    for (std::string line, first, second, third; std::getline(lines, line);) {
        std::istringstream(line) >> first >> second >> third;
        if (first == "type" && line.find(" from ") != line.npos)
            names.push_back(second);
        else if (first == "global" && second == "type")
            names.push_back(third);
    }
    return names;
}

void ExpectRoundTrip(TestLibrary& library, std::string const& file)
{
    auto const source = library.Read(file);
    EntryId entry;
    for (auto const& kind : kinds)
        if (!entry && file.ends_with(kind.extension))
            entry = vmLoadClass(*library.runtime, library.path, file.substr(0, file.find('.')), kind.type);
    ASSERT_TRUE(entry) << file;
    SymbolBench const painter(*library.runtime);
    SourceWriter writer(painter, entry);
    for (auto const& type : DeclaredTypes(source))
        writer.HandOverType(vmFindObject(*library.runtime, entry, type));
    writer.CompileAndSave(library.path);
    EXPECT_EQ(library.Read(file), source);
}
}

TEST(RoundTrip, ClassesAndSymbolsWriteTheTextThatTheyWereMadeOf)
{
    for (auto const* folder : { "/samples", "/tests/symbols/roundtrip" }) {
        TestLibrary library;
        ASSERT_TRUE(ImportLibrary(sourceFolder + folder, library.path)) << LibraryFailure();
        auto const files = vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*");
        EXPECT_GE(files.size(), 3U);
        for (auto const& file : files)
            ExpectRoundTrip(library, file);
    }
}

TEST(RoundTrip, EveryPropertyOfEveryClass)
{
    std::ifstream file(sourceFolder + "/tests/runtime/w_every.srw");
    std::string source, values, written;
    for (std::string line; std::getline(file, line); source += line + '\n')
        if (line.find(" = ") != line.npos)
            values += line + "\r\n";
    TestLibrary library;
    library.Write("w_every.srw", source);
    auto const entry = library.Load("w_every");
    SymbolBench const painter(*library.runtime);
    for (auto const& type : DeclaredTypes(source))
        WriteAttributeValues(AttributeLineForm::declaration, *painter.Symbol(entry, type), written);
    EXPECT_EQ(written, values);
}

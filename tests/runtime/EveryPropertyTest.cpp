/*
 * Compares a stored window source with the text rebuilt from the objects it loads into. The source
 * goes into a test library, an instance of each of its classes is created, and the saved
 * properties are written out line by line from the catalogue. That text must equal the source, and
 * so must what the library itself saves afterwards.
 */
#include "platform/catalogue/Catalogue.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"

#include <fstream>
#include <set>
#include <sstream>

namespace {

// Writes one value as a literal of the source language. Types without a case of their own are
// taken as enumerated or whole numbers.
std::string ItemText(TypeCode type, Value const& value)
{
    switch (type) {
    case SimpleType::String:
        return "\"" + EscapeStringObject(value.Text()) + "\"";
    case SimpleType::Boolean:
        return value.Integer() ? "true" : "false";
    case SimpleType::Double:
        return vmFormatNumber(value.Double(), "[GENERAL]");
    case SimpleType::DateTime:
        return FormatText("DateTime(Date(\"%s\"), Time(\"%s\"))",
            vmFormatDateTime(std::get<DateTime>(value), "yyyy-mm-dd"),
            vmFormatDateTime(std::get<DateTime>(value), "hh:mm:ss.ffffff"));
    }
    // A number without a word in the catalogue is written as digits, so the difference shows in
    // the comparison.
    auto const* word = FindEnumeratedWord(type, static_cast<int>(value.Integer()));
    return word ? std::string(word->word) : std::to_string(value.Integer());
}

// For a list the items are joined with commas and put in braces, and the name gets "[]". Otherwise
// the joined text is discarded and the value is written as a single item.
std::string AttributeLine(PropertyRow const& row, Value const& value)
{
    std::string text;
    for (auto const& item : value.Items())
        text += (text.empty() ? "" : ",") + ItemText(row.type, item);
    text = row.isList ? "{" + text + "}" : ItemText(row.type, value);
    return FormatText("%s %s%s = %s\r\n", SystemTypeName(row.type), row.name, row.isList ? "[]" : "", text);
}

}

// Saved objects must read the same for ever: the file holds every property of every class with a value of its
// own. A renamed word, another default or number shows here: new properties add lines to the file, and no
// line of it ever changes.
TEST(EveryProperty, IsReadAndWrittenAsEver)
{
    std::ostringstream file;
    file << std::ifstream(sourceFolder + "/tests/runtime/w_every.srw").rdbuf();
    TestLibrary library;
    library.Write("w_every.srw", file.str());
    auto& runtime = *library.runtime;
    auto const entry = library.Load("w_every");
    ASSERT_TRUE(entry);

    std::string written = "forward\r\nglobal type w_every from window\r\nend type\r\nend forward\r\n";
    auto classes = vmListClassesOfKind(runtime, entry, SystemType::BaseObject);
    // The window goes first because the source declares it before the classes within it.
    classes.insert(classes.begin(), { "w_every", vmFindObject(runtime, entry, "w_every") });
    std::set<TypeCode> types;
    for (auto const& [name, ref] : classes) {
        bool const isMain = name == "w_every";
        auto const type = vmGetSystemType(runtime, ref);
        types.insert(type);
        written += FormatText(isMain ? "global type %s from %s\r\n" : "type %s from %s within w_every\r\n",
            name, SystemTypeName(type));
        auto const instance = vmCreateDefaultInstance(runtime, ref);
        for (auto const* row : PropertiesOf(type)) {
            if (!row || !row->IsSaved())
                continue;
            auto const value = vmGetValue(*instance, row->field);
            // A value equal to the default would prove nothing, since a property that was lost on
            // loading would read the same.
            EXPECT_NE(value, DefaultValue(*row)) << name << "." << row->name;
            written += AttributeLine(*row, value);
        }
        written += isMain ? "end type\r\nglobal w_every w_every\r\n" : "end type\r\n";
    }
    EXPECT_EQ(written, TestLibrary::Stored(file.str()));
    // Looks from the other side: a placeable class in the catalogue that the stored source does
    // not use would otherwise go untested.
    for (auto const& row : SystemClasses())
        EXPECT_TRUE(!row.placeable || types.contains(row.code)) << "w_every.srw has no " << row.name;

    // Saving comes after the comparison above, so a difference in loading is told apart from one
    // in saving.
    ASSERT_TRUE(vmSaveObject(runtime, entry, {}, "all of them"));
    EXPECT_EQ(library.Read("w_every.srw"), written);
}

/*
 * Checks the catalogue of system classes and their properties. The first test walks through all
 * rows and compares each with what the lookup functions give for it, so a new row is covered
 * without a new test. The other two pin down single lookups by name, by word and by number.
 */
#include "platform/catalogue/Catalogue.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/values/Value.h"

#include <gtest/gtest.h>

#include <set>

// Saved objects rest on the catalogue, and a slip in one of its thousand rows shows nowhere else.
TEST(Catalogue, IsConsistent)
{
    std::set<std::string> names;
    for (auto const& row : SystemClasses()) {
        // insert reports false for a name that was there before.
        EXPECT_TRUE(names.insert(std::string(row.name)).second) << row.name;
        // Compares addresses, so a row that is hidden behind another one fails even if both look
        // alike.
        EXPECT_EQ(FindSystemClass(row.name), &row);
        EXPECT_TRUE(DescendsFrom(row.code, SystemType::BaseObject)) << row.name;
        std::set<std::pair<std::string_view, int>> places; // in the property list
        for (auto const* property : PropertiesOf(row.code)) {
            // PropertiesOf may have gaps, which hold null.
            if (!property)
                continue;
            // A property without a group has no place to defend. Within one class, two properties
            // with the same group and the same place fail.
            EXPECT_TRUE(property->group.empty() || places.emplace(property->group, property->place).second)
                << row.name << "." << property->name << " stands where another property does";
            EXPECT_EQ(FindProperty(row.code, property->name), property) << row.name << "." << property->name;
            EXPECT_FALSE(SystemTypeName(property->type).empty()) << row.name << "." << property->name;
            // The two have to differ: a saved property needs a default value, and one that is not
            // saved must have none.
            EXPECT_NE(property->IsSaved(), DefaultValue(*property).IsMissing())
                << row.name << "." << property->name;
            bool const isWord = !EnumeratedWords(property->type).empty();
            // The default of an enumerated type is a word that ends in '!'. Strings are excepted,
            // as their text may end like that by chance.
            EXPECT_EQ(isWord, property->defaultText.ends_with('!') && property->type != SimpleType::String)
                << row.name << "." << property->name;
        }
    }
}

TEST(Catalogue, FindsInheritedPropertiesInAnyCase)
{
    EXPECT_EQ(FindProperty(SystemType::CommandButton, "tag")->field, 1);
    // The owner is the class that declares the property, not the one that was asked.
    EXPECT_EQ(FindProperty(SystemType::CommandButton, "TABORDER")->owner, SystemType::VisualControl);
    EXPECT_EQ(FindProperty(SystemType::CommandButton, "Title"), nullptr);
    EXPECT_EQ(FindProperty(SystemType::NonVisualObject, "Tag"), nullptr);
    EXPECT_EQ(DefaultValue(*FindProperty(SystemType::Picture, "PictureName")).Text(), "");
    // Compares only which alternative the value holds: a string, not a missing value.
    EXPECT_EQ(DefaultValue(*FindProperty(SystemType::StaticHyperlink, "URL")).index(),
        Value(std::string()).index());
    EXPECT_EQ(FindEnumeratedWord(EnumeratedType::Alignment, "center")->number, 1);
    EXPECT_EQ(FindSystemType("Int"), SimpleType::Integer);
}

TEST(Catalogue, KnowsPropertiesByNumber)
{
    // Goes from the number to the row, and below from the word to the number.
    EXPECT_EQ(FindProperty(SystemType::CommandButton, Property::Width)->name, "Width");
    EXPECT_EQ(FindPropertyWord("width"), Property::Width);
}

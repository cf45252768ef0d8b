/*
 * Fills a set with twenty names, overwrites and removes some, and checks lookup, count and order
 * together.
 */
#include "platform/values/AttributeSet.h"

#include <gtest/gtest.h>

TEST(AttributeSet, ManyAttributesAreFoundAsFewAre)
{
    AttributeSet set;
    auto const name = [](int number) { return "name" + std::to_string(number); };
    // The first pass stores "0" under each name and the second replaces it with the number itself.
    for (int pass = 0; pass < 2; ++pass)
        for (int i = 0; i < 20; ++i)
            set.Set(name(i), std::to_string(i * pass));
    for (int i = 0; i < 20; i += 2)
        EXPECT_TRUE(set.Remove(name(i)));
    EXPECT_FALSE(set.Remove(name(0)));
    set.Set("last", "");
    // Ten odd names and "last" remain.
    ASSERT_EQ(set.size(), 11U);
    EXPECT_EQ(set.begin()->name, "name1");
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(
            set.Get(name(i)), i % 2 == 0 ? std::nullopt : std::optional(std::string_view(std::to_string(i))))
            << i;
}

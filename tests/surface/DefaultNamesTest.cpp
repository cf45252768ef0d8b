/*
 * Checks that a new control gets the prefix from the settings, or the usual one if that gives no
 * valid name, and the first number that is free.
 */
#include "surface/adding/DefaultNames.h"

#include "SurfaceBench.h"
#include "platform/runtime/Source.h"
#include "platform/system/Settings.h"

struct DefaultNamesTest
    : testing::Test
    , SurfaceBench { };

TEST_F(DefaultNamesTest, TakeTheDevelopersPrefixAndAFreeNumber)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 80 });
    // Names are compared without regard to case, so CB_2 still takes the 2 and cb_3 comes next.
    ASSERT_TRUE(Object("cb_2").Rename("CB_2"));
    // A variable takes a name as well: with the prefix "b_" the result is b_2.
    vmSetVariablesText(*runtime, painter.entry.Object(), VariableScope::instance,
        "type variables\r\nint b_1\r\nend variables\r\n");
    Settings settings({});
    environment.services.RegisterService<Settings>(settings);
    struct {
        char const *prefix, *name;
    } const cases[] = {
        { nullptr, "cb_3" },
        { "", "cb_3" },
        { "b_", "b_2" },
        { "a b", "cb_3" }, // would not compile
        { "1", "cb_3" },
    };
    for (auto const& c : cases) {
        if (c.prefix)
            sysSetSetting(environment, "Window", "commandbutton", c.prefix);
        EXPECT_EQ(DefaultNames(painter).OfControl(SystemType::CommandButton, painter.entry), c.name);
    }
    EXPECT_EQ(DefaultNames(painter).OfTabPage(painter.entry), "tabpage_1");
}

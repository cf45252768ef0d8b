#include "platform/windows/Input.h"
#include "tests/SourceFolder.h"
#include "tests/development/PropertyListBench.h"

#include <fstream>

TEST(PropertyList, EditsAreOneStepInTheVariableOfTheObject)
{
    struct Case {
        char const *object, *property, *keys, *before, *after;
    };
    Case const cases[] = {
        { "st_1", "Text", "New{return}", "Name", "New" },
        { "st_1", "Text", "New{tab}", "Name", "New" },
        { "st_1", "Text", "New{escape}{return}", "Name", "Name" },
        { "st_1", "Text", "a{control return}b{return}", "Name", "a\r\nb" },
        { "st_1", "Width", "0400{return}", "200", "400" },
        { "st_1", "Width", "40000{return}", "200", "200" },
        { "st_1", "Width", "{back}{return}", "200", "200" },
        { "st_1", "Visible", " ", "true", "false" },
        { "st_1", "Alignment", "c", "Right!", "Center!" },
        { "st_1", "Alignment", "{f4}{up}{up}{return}", "Right!", "Left!" },
        { "st_1", "Alignment", "{f4}{up}{up}{escape}", "Right!", "Right!" },
        { "st_1", "TextColor", "1, 2, 3{return}", "33554432", "197121" },
        { "st_1", "TextColor", "button face{return}", "33554432", "67108864" },
        { "st_1", "TextColor", "1, 2, 256{return}", "33554432", "33554432" },
        { "st_1", "TextSize", "{f4}{down}{return}", "-8", "-9" },
        { "st_1", "TextSize", "13{return}", "-8", "-13" },
        { "st_1", "Weight", " ", "400", "700" },
        { "lb_1", "Item", "{down}white{return}black{return}", R"({"red","green","blue"})",
            R"({"white","black","blue"})" },
        { "lb_1", "Item", "{down}{control delete}", R"({"red","green","blue"})", R"({"green","blue"})" },
        { "lb_1", "Item", "{down}{alt down}", R"({"red","green","blue"})", R"({"green","red","blue"})" },
        { "lb_1", "TabStop", "{down}12{return}24{return}x{return}", "{}", "{12,24}" },
    };
    PropertyListBench painter;
    for (auto const& c : cases) {
        auto const what = std::string(c.property) + ": " + c.keys;
        painter.Show({ c.object });
        painter.GoTo(c.property);
        painter.bench.Work(c.keys);
        EXPECT_EQ(painter.Value(c.object, c.property), c.after) << what;
        EXPECT_EQ(painter.Undo().CanUndo(), std::string_view(c.before) != c.after) << what;
        painter.Undo().Undo();
        EXPECT_EQ(painter.Value(c.object, c.property), c.before) << what;
        EXPECT_FALSE(painter.Undo().CanUndo()) << what;
        painter.Undo().Clear();
    }
}

TEST(PropertyList, LookingAtEveryPropertyOfEveryClassChangesNothing)
{
    PropertyListBench painter;
    std::stringstream file;
    file << std::ifstream(sourceFolder + "/tests/runtime/w_every.srw").rdbuf();
    painter.library.Write("w_every.srw", file.str());
    painter.main = painter.library.Find("w_every", "w_every");
    for (auto const& [name, ref] :
        vmListClassesOfKind(*painter.library.runtime, painter.main.entry, SystemType::BaseObject)) {
        painter.Show({ name });
        auto const entries = painter.list->Entries();
        if (entries.empty())
            continue;
        painter.GoTo(entries.front()->Name());
        for (std::size_t i = 0; i < entries.size(); ++i)
            painter.bench.Work("{tab}");
        EXPECT_FALSE(painter.Undo().CanUndo()) << name;
    }
}

TEST(PropertyList, SeveralObjectsShowWhatTheyHaveInCommon)
{
    PropertyListBench painter;
    painter.Show({ "cb_ok", "st_1" });
    EXPECT_EQ(painter.frame.title, "Properties - 2 objects");
    EXPECT_EQ(painter.list->FindEntry("Alignment"), nullptr);
    auto const typed = [&](std::string_view entry) {
        painter.GoTo(entry);
        return GetWindowText(GetFocus());
    };
    EXPECT_EQ(typed("X"), "40");
    EXPECT_EQ(typed("Width"), "");
    painter.bench.Work("{return}{tab}");
    EXPECT_FALSE(painter.Undo().CanUndo()) << "a blank left as it was";

    painter.GoTo("Width");
    painter.bench.Work("500{return}");
    EXPECT_EQ(painter.Value("cb_ok", "Width") + painter.Value("st_1", "Width"), "500500");
    painter.Undo().Undo();
    EXPECT_EQ(painter.Value("cb_ok", "Width") + painter.Value("st_1", "Width"), "300200");
    EXPECT_FALSE(painter.Undo().CanUndo());
}

TEST(PropertyList, FollowsChangesFromElsewhereButNotOverTyping)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("X");
    Window const field = GetFocus();
    auto const drag = [&](char const* x) {
        painter.Symbol("st_1")->FindVariable("X")->SetValueText(x);
        painter.bench.Run();
        return GetWindowText(field);
    };
    EXPECT_EQ(drag("44"), "44");
    painter.bench.Type("7");
    EXPECT_EQ(drag("48"), "7");
    painter.bench.Work("{escape}");
    EXPECT_EQ(GetWindowText(field), "48");
    EXPECT_EQ(GetFocus(), field) << "nothing was made anew";
}

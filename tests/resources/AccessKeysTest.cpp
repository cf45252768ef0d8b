/*
 * Menus, dialogs and sample windows are searched for access keys that would choose two things in
 * one place. The tests try each possible resource number and skip those without a resource, then
 * give the texts of one place to a Letters object, which reports a clash as soon as it is added.
 * The lower bounds for what was found keep the loops from passing with nothing to check.
 */
#include "platform/drawing/Labels.h"
#include "platform/windows/Resources.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace {

// The letters that choose something in one place. Each chooses one thing.
class Letters {
public:
    explicit Letters(std::string owner)
        : place(std::move(owner))
    {
    }
    // A text without a key is passed over, and the same text may come twice. Exceptions are pairs
    // in the order of their appearance: "Heigh&t:" may follow "&Top", but not the other way round.
    void Add(std::string_view text)
    {
        static std::set<std::pair<std::string_view, std::string_view>> const allowed {
            { "&Top", "Heigh&t:" },
            { "&Delete", "&Delete Structure" },
        };
        int const letter = Label(text).Key();
        if (letter == 0)
            return;
        auto const [former, isFirst] = taken.try_emplace(letter, text);
        if (!isFirst && former->second != text && !allowed.contains({ former->second, text }))
            ADD_FAILURE() << place << ": " << former->second << " and " << text;
    }

private:
    std::string const place;
    std::map<int, std::string> taken;
};

constexpr int mostResources = 0x10000;

}

TEST(AccessKeys, ChooseOneItemOfAMenu)
{
    PainterBench const bench;
    int found = 0;
    for (int id = 0; id < mostResources; ++id) {
        auto const* const menu = FindMenu(id);
        if (!menu)
            continue;
        ++found;
        std::vector<Letters> levels;
        for (auto const& item : menu->items) {
            auto const level = static_cast<std::size_t>(item.level);
            // Going back to a lower level drops the letters of the submenus left behind. With
            // levels 0, 1, 0, 1 the second submenu starts empty, while level 0 keeps its letters.
            while (levels.size() > level + 1)
                levels.pop_back();
            while (levels.size() <= level)
                levels.emplace_back("menu " + std::to_string(id));
            levels[level].Add(item.text);
        }
    }
    EXPECT_GT(found, 30);
}

TEST(AccessKeys, ChooseOneControlOfADialog)
{
    PainterBench const bench;
    int found = 0;
    for (int id = 0; id < mostResources; ++id) {
        auto const* const dialog = FindDialog(id);
        if (!dialog)
            continue;
        ++found;
        Letters letters("dialog " + std::to_string(id) + " " + std::string(dialog->caption));
        if (dialog->style & WS_CHILD) // a page: its sheet has a button
            letters.Add("&Apply");
        std::string_view label; // whose letter leads to what follows
        for (auto const& item : dialog->items) {
            letters.Add(item.text);
            bool const isLabel = item.className == "Static" && Label(item.text).Key() != 0;
            EXPECT_TRUE(label.empty() || !isLabel) << dialog->caption << ": " << label << " has no field";
            // A label with a key waits for the next control that is no Static. A Static without a
            // key in between changes nothing, so the label still counts.
            if (isLabel || item.className != "Static")
                label = isLabel ? item.text : std::string_view();
        }
    }
    EXPECT_GT(found, 30);
}

TEST(AccessKeys, ChooseOneControlOfASampleWindow)
{
    for (auto const& sample : std::filesystem::directory_iterator(sourceFolder + "/samples")) {
        if (!sample.is_regular_file() || sample.path().extension() != ".srw")
            continue;
        Letters letters(sample.path().filename());
        std::ifstream file(sample.path());
        constexpr std::string_view text = "string Text = \"";
        for (std::string line; std::getline(file, line);)
            if (line.starts_with(text))
                letters.Add(std::string_view(line).substr(text.size()));
    }
}

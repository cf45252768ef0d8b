/*
 * Checks the undo history against plain integers. SetValue is a unit that merges with the next one
 * for the same target, Unit runs whatever a test gives it, and Painter lends the history a
 * selection to keep. Set makes a change and hands in the unit for it. The first test mixes the
 * operations at random; the others fix what grouping, merging, failure, calls from within a unit,
 * lifetime and size must give.
 */
#include "platform/development/UndoManager.h"

#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <random>

namespace {

// Three values, each changed by mergeable units, and a selection.
struct Painter : UndoContext {
    std::any Selection() const override { return selected; }
    void Select(std::any const& kept) override { selected = std::any_cast<int>(kept); }

    std::array<int, 3> values {};
    int selected = 0;
};

class SetValue : public MergeableUnit {
public:
    // Reads the old value from the target, so the unit has to be made before the target changes.
    // The target must outlive the unit.
    SetValue(int& changed, int value)
        : target(changed)
        , before(changed)
        , after(value)
    {
    }
    bool Undo() override { return Put(before); }
    bool Redo() override { return Put(after); }
    std::string Description() const override { return "to " + std::to_string(after); }
    bool ChangesLayout() const override { return true; }
    bool IsSameAs(UndoUnit const& next) const override
    {
        auto const* const other = dynamic_cast<SetValue const*>(&next);
        return other && &other->target == &target;
    }
    // The cast relies on IsSameAs having accepted next. before stays as it is, so after 0, 1, 2, 3
    // a single undo goes back to 0.
    bool MergeWith(UndoUnit& next) override
    {
        after = static_cast<SetValue&>(next).after;
        return true;
    }

private:
    bool Put(int value)
    {
        target = value;
        return true;
    }
    int& target;
    int const before;
    int after;
};

void Set(UndoManager& undo, int& target, int value)
{
    auto unit = std::make_shared<SetValue>(target, value);
    target = value;
    undo.Add(std::move(unit));
}

// Tells of its own end through the second function. Both must be set, as an empty std::function
// throws when called, here even from a destructor; hence Nothing.
struct Unit : UndoUnit {
    Unit(std::function<bool()> onRun, std::function<void()> onEnd)
        : run(std::move(onRun))
        , end(std::move(onEnd))
    {
    }
    ~Unit() override { end(); }
    bool Undo() override { return run(); }
    bool Redo() override { return run(); }

    std::function<bool()> const run;
    std::function<void()> const end;
};

void Nothing() { }
}

TEST(UndoManager, AnySequenceCanBeUndoneAndRedone)
{
    for (unsigned seed = 0; seed < 300; ++seed) {
        // The same seed gives the same sequence, so a failure can be repeated by its number.
        std::mt19937 random(seed);
        auto const pick
            = [&](int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); };
        Painter painter;
        UndoManager undo;
        undo.SetContext(&painter);
        int depth = 0;
        for (int i = 0; i < 60; ++i) {
            auto const state = [&] { return std::pair(painter.values, painter.selected); };
            auto const before = state();
            switch (pick(8)) {
            case 0:
                undo.OpenGroup(pick(2) ? "group" : "");
                ++depth;
                break;
            case 1:
            case 2:
                if (depth > 0) {
                    undo.CloseGroup();
                    --depth;
                }
                break;
            case 3:
                painter.selected = pick(10);
                break;
            case 4:
                if (undo.CanUndo()) {
                    ASSERT_TRUE(undo.Undo());
                    ASSERT_TRUE(undo.Redo());
                    ASSERT_EQ(state(), before) << seed;
                    // Leaves the step undone, so that later turns meet a history with something to
                    // redo.
                    undo.Undo();
                }
                break;
            case 5:
                undo.Redo();
                break;
            default:
                Set(undo, painter.values[static_cast<std::size_t>(pick(3))], pick(100));
            }
        }
        while (depth-- > 0)
            undo.CloseGroup();
        auto const last = painter.values;
        int steps = 0;
        for (; undo.CanUndo(); ++steps)
            ASSERT_TRUE(undo.Undo());
        ASSERT_EQ(painter.values, (std::array<int, 3> {})) << seed;
        // Counts the steps instead of redoing all there is, since steps undone in the loop above
        // may still follow.
        while (steps-- > 0)
            ASSERT_TRUE(undo.Redo());
        ASSERT_EQ(painter.values, last) << seed;
    }
}

TEST(UndoManager, GroupsAndMerging)
{
    // Letters set a value, capitals belong to the selection; brackets are groups, "<" opens one named "all".
    struct Case {
        char const* changes;
        int steps;
        char const* description;
    } const cases[] = {
        { "aaa", 1, "to 3" }, { "ab", 2, "to 2" }, { "aba", 3, "to 3" }, { "()", 0, "" },
        { "(ab)", 1, "to 1" }, { "<ab)", 1, "all" }, { "<a)", 1, "all" }, { "(a)(a)a", 1, "to 3" },
        { "(ab)b", 2, "to 3" }, { "b(ba)", 2, "to 2" }, { "((aa))a", 1, "to 3" }, { "(a(ab)b)", 1, "to 1" },
        { "a-b+b", 2, "to 3" }, // nothing is recorded between - and +
    };
    // The n-th letter sets n, so "to 3" names the third change. A group without a name takes the
    // description of its first unit. A group of one unit merges like the unit itself: (a)(a)a is
    // one step, while (ab)b stays two.
    for (auto const& c : cases) {
        std::array<int, 2> values {};
        UndoManager undo;
        int count = 0;
        for (auto const* at = c.changes; *at; ++at) {
            if (*at == '(' || *at == '<')
                undo.OpenGroup(*at == '<' ? "all" : "");
            else if (*at == ')')
                undo.CloseGroup();
            else if (*at == '-' || *at == '+')
                undo.SetSuspended(*at == '-');
            else
                Set(undo, values[static_cast<std::size_t>(*at - 'a')], ++count);
        }
        EXPECT_EQ(undo.UndoDescription(), c.description) << c.changes;
        int steps = 0;
        for (; undo.CanUndo(); ++steps)
            undo.Undo();
        EXPECT_EQ(steps, c.steps) << c.changes;
    }
}

TEST(UndoManager, AFailingStepChangesNothing)
{
    UndoManager undo;
    int value = 0;
    {
        UndoGroup const group(&undo);
        // Undone last, because a group runs backwards. By then value is 0 again, and the history
        // must put the 5 back when this unit fails.
        undo.Add(std::make_shared<Unit>([] { return false; }, Nothing));
        Set(undo, value, 5);
    }
    EXPECT_FALSE(undo.Undo());
    EXPECT_EQ(value, 5);
    undo.Clear();
    EXPECT_TRUE(undo.Undo()) << "nothing to undo is no failure";
}

TEST(UndoManager, WhatAUnitMayDoWhileItRuns)
{
    UndoManager undo;
    int value = 0;
    undo.Add(std::make_shared<Unit>(
        [&] {
            EXPECT_TRUE(undo.IsReplaying());
            EXPECT_FALSE(undo.IsAccepting());
            // Takes effect but is not recorded, and the Undo after it does not start the unit
            // again: one run for undo and one for redo make 2.
            Set(undo, value, value + 1);
            EXPECT_TRUE(undo.Undo());
            return true;
        },
        Nothing));
    EXPECT_TRUE(undo.Undo());
    EXPECT_TRUE(undo.Redo());
    EXPECT_EQ(value, 2);
    EXPECT_FALSE(undo.IsReplaying());

    undo.Add(std::make_shared<Unit>(
        [&] {
            undo.Clear();
            return true;
        },
        Nothing));
    EXPECT_TRUE(undo.Undo());
    EXPECT_FALSE(undo.CanUndo() || undo.CanRedo());
}

TEST(UndoManager, TheNewestUnitDiesFirst)
{
    std::string dead;
    UndoManager undo;
    auto const add = [&](char name) {
        undo.Add(std::make_shared<Unit>([] { return true; }, [&dead, name] { dead += name; }));
    };
    add('a');
    undo.OpenGroup();
    add('b');
    add('c');
    undo.CloseGroup();
    add('d');
    add('e');
    undo.Undo();
    undo.Undo();
    // A new step drops those that could be redone, e before d. At the end the group goes from its
    // back too, c before b.
    add('f');
    EXPECT_EQ(dead, "ed");
    undo.Undo();
    undo.Clear();
    EXPECT_EQ(dead, "edfcba");
}

TEST(UndoManager, OldStepsGoWhenThereAreVeryMany)
{
    // Declared before undo, as the units that die with it still count in forgotten.
    int value = 0, forgotten = 0;
    UndoManager undo;
    auto const add = [&](int units) {
        UndoGroup const step(&undo);
        for (int i = 0; i < units; ++i)
            undo.Add(std::make_shared<Unit>([&] { return ++value > 0; }, [&] { ++forgotten; }));
    };
    add(60'000);
    add(30'000);
    undo.Undo();
    undo.Redo();
    add(10'000);
    EXPECT_EQ(forgotten, 0);
    // The 100,000 units so far are all kept. One more makes the oldest step go as a whole, 60,000
    // units at once, which leaves 40,001.
    add(1);
    EXPECT_EQ(forgotten, 60'000);
    // Those 40,001 go as well: 60,000 + 40,001 = 100,001.
    add(200'000);
    EXPECT_EQ(forgotten, 100'001);
    value = 0;
    EXPECT_TRUE(undo.CanUndo() && undo.Undo()) << "the last one stays, however large";
    EXPECT_EQ(value, 200'000);
    EXPECT_FALSE(undo.CanUndo());
}

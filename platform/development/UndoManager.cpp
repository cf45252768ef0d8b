/*
 * Gathers recorded changes into steps and replays them. A unit given to Add enters through a
 * group, its own at least; when the outermost group closes, the open step is merged into the last
 * done one or stored after it. Undo and redo take a step from one list, run it and put it on the
 * other. Steps leave their list before their units are destroyed, so that code running meanwhile
 * finds the lists in order.
 */
#include "platform/development/UndoManager.h"

#include <algorithm>
#include <utility>

// A unit may refer to what an older one owns, so the newest goes first.
static void Forget(std::vector<Ref<UndoUnit>>& units)
{
    while (!units.empty()) {
        auto const newest = std::move(units.back());
        units.pop_back();
    }
}

// True when the older unit has taken in the newer, which the caller then drops.
static bool Merge(UndoUnit& older, UndoUnit& newer)
{
    auto* const merging = dynamic_cast<MergeableUnit*>(&older);
    return merging && merging->IsSameAs(newer) && merging->MergeWith(newer);
}

std::string UndoManager::Step::Description() const
{
    if (!name.empty())
        return name;
    for (auto const& unit : units)
        if (auto text = unit->Description(); !text.empty())
            return text;
    return {};
}

bool UndoManager::Step::Show(Direction direction)
{
    // Asks in the order in which Run will go, and stops at the first unit that refuses.
    auto const show = [](auto const& unit) { return unit->Show(); };
    return direction == Direction::Back ? std::all_of(units.rbegin(), units.rend(), show)
                                        : std::all_of(units.begin(), units.end(), show);
}

bool UndoManager::Step::Run(Direction direction)
{
    auto const run = [&](std::size_t i, bool back) { return back ? units[i]->Undo() : units[i]->Redo(); };
    bool const back = direction == Direction::Back;
    auto const at = [&](std::size_t i) { return back ? units.size() - 1 - i : i; };
    for (std::size_t i = 0; i < units.size(); ++i) {
        if (run(at(i), back))
            continue;
        // Puts back what already ran, in opposite order. If undoing three units fails at the
        // first, units 1 and 2 are redone, in that order.
        while (i-- > 0)
            run(at(i), !back);
        return false;
    }
    return true;
}

UndoManager::~UndoManager()
{
    onChanged = nullptr;
    Clear();
}

void UndoManager::TellChanged() const
{
    if (onChanged)
        onChanged();
}

void UndoManager::Add(Ref<UndoUnit> unit)
{
    if (!IsAccepting())
        return;
    // Makes a lone unit a step, or lets it merge within the open one, when this group closes on
    // return.
    UndoGroup const alone(this);
    ForgetUndone();
    open.units.push_back(std::move(unit));
}

void UndoManager::AddTakenBack(Ref<UndoUnit> unit)
{
    if (!IsAccepting())
        return;
    Step step;
    step.units.push_back(std::move(unit));
    step.isTyping = true;
    undone.push_back(std::move(step));
    TellChanged();
}

void UndoManager::OpenGroup(std::string_view name)
{
    if (groups.empty() && context && IsAccepting())
        open.selection = context->Selection();
    groups.push_back({ std::string(name), open.units.size(), mergeFrom });
    // Units of the new group cannot merge with those before it while it is open.
    mergeFrom = open.units.size();
}

void UndoManager::CloseGroup()
{
    auto group = std::move(groups.back());
    groups.pop_back();
    auto& units = open.units;
    bool const several = units.size() > group.begin + 1;
    // A closed group of several units stays whole: with units 1 and 2 in it, the bound becomes 3,
    // so a unit at 3 finds nothing to join. After a group of one the outer bound returns, and that
    // unit may join its predecessor.
    mergeFrom = several ? units.size() : group.mergeFrom;
    if (units.size() == group.begin + 1 && group.begin > mergeFrom
        && Merge(*units[group.begin - 1], *units.back()))
        units.pop_back();
    if (groups.empty()) {
        open.name = std::move(group.name);
        mergeFrom = 0;
        Store(std::exchange(open, {}));
    }
}

void UndoManager::Store(Step step)
{
    if (step.units.empty())
        return;
    // Only steps of one unit each can merge, and not after EndStep.
    bool const isMerged = !done.empty() && !done.back().isOver && done.back().units.size() == 1
        && step.units.size() == 1 && Merge(*done.back().units[0], *step.units[0]);
    if (isMerged) { // what can be undone is called as before
        if (done.back().units[0]->ChangesLayout())
            TellChanged();
        return;
    }
    // Without a selection, replaying the step leaves the painter's selection alone.
    if (std::ranges::none_of(step.units, [](auto const& unit) { return unit->ChangesObjects(); }))
        step.selection.reset();
    Push(done, std::move(step));
    constexpr std::size_t mostUnits = 100'000; // some ten megabytes
    // The counts are running totals: steps of 2, 3 and 4 units carry 2, 5 and 9. With the first
    // forgotten, 9 - 5 + 3 gives the 7 still held. The newest step stays, however large.
    while (done.size() > 1
        && done.back().allUnits - done.front().allUnits + done.front().units.size() > mostUnits)
        ForgetSome();
    TellChanged();
}

void UndoManager::Push(Steps& steps, Step step)
{
    step.allUnits = (steps.empty() ? 0 : steps.back().allUnits) + step.units.size();
    steps.push_back(std::move(step));
}

bool UndoManager::ForgetSome()
{
    if (replaying || (done.empty() && undone.empty()))
        return false;
    if (!undone.empty()) {
        ForgetUndone();
        return true;
    }
    auto oldest = std::move(done.front());
    done.pop_front();
    Forget(oldest.units);
    return true;
}

bool UndoManager::Replay(Steps& from, Steps& to, Direction direction)
{
    if (from.empty() || !IsIdle())
        return true;
    auto step = std::move(from.back());
    from.pop_back();
    replaying = true;
    cleared = false;
    bool const selects = context && step.selection.has_value();
    if (selects && std::ranges::any_of(step.units, [](auto const& unit) { return unit->ChangesLayout(); }))
        context->Show();
    bool const isShown = step.Show(direction);
    auto gathered = selects ? context->Gather(step.units.size()) : nullptr;
    auto present = selects ? context->Selection() : std::any();
    bool const complete = isShown && step.Run(direction);
    // Selects what was stored and keeps the selection from before the run, for replay in the other
    // direction.
    if (complete && selects)
        context->Select(std::exchange(step.selection, std::move(present)));
    gathered = nullptr; // what it tells belongs to the step, too
    replaying = false;
    // Clear cannot reach a step that is in neither list, so its flag has the step dropped here. A
    // step that failed midway goes too; one that could not be shown returns to its list.
    if (cleared || (isShown && !complete) || (complete && step.isTyping))
        Forget(step.units);
    else
        Push(complete ? to : from, std::move(step));
    TellChanged();
    return complete || !isShown;
}

void UndoManager::ForgetUndone()
{
    if (undone.empty())
        return;
    // Undoing puts the newest step in first, so front to back is again newest first.
    for (auto& step : std::exchange(undone, {}))
        Forget(step.units);
    TellChanged();
}

void UndoManager::EndStep()
{
    if (!done.empty())
        done.back().isOver = true;
}

void UndoManager::Clear()
{
    cleared = true;
    ForgetUndone();
    Forget(open.units);
    mergeFrom = 0;
    // Open groups will still be closed, so their bounds must fit the emptied list.
    for (auto& group : groups)
        group.begin = group.mergeFrom = 0;
    while (!done.empty()) {
        auto newest = std::move(done.back());
        done.pop_back();
        Forget(newest.units);
    }
    TellChanged();
}

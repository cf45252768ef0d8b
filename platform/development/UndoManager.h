#pragma once

#include "platform/development/UndoUnit.h"

#include <any>
#include <deque>
#include <functional>
#include <string_view>
#include <vector>

// A painter's selection, which comes back with an undone step.
class UndoContext {
public:
    virtual ~UndoContext() = default;
    virtual void Show() { } // the layout, before it is changed
    // What a step of so many units changes is drawn and told once, when this goes.
    virtual Ref<void> Gather(std::size_t /*units*/) { return {}; }
    virtual std::any Selection() const = 0;
    virtual void Select(std::any const&) = 0;
};

// Keeps the steps that can be undone and redone. Storing a unit does not run it.
class UndoManager {
public:
    UndoManager() = default;
    UndoManager(UndoManager const&) = delete;
    UndoManager& operator=(UndoManager const&) = delete;
    ~UndoManager();

    std::function<void()> onChanged; // what can be undone and redone, how it is called, or the layout

    void SetContext(UndoContext* painter) { context = painter; }

    void Add(Ref<UndoUnit>);
    bool IsAccepting() const { return !replaying && !suspended; }
    // What was taken back while it was being typed, and so was no step: Redo types it again.
    void AddTakenBack(Ref<UndoUnit>);
    bool TypesNext() const { return !undone.empty() && undone.back().isTyping; } // Redo does so

    // Groups nest, and the outermost is one step. One without a name is described by its first unit.
    void OpenGroup(std::string_view name = {});
    void CloseGroup();

    bool CanUndo() const { return !done.empty() && IsIdle(); }
    bool CanRedo() const { return !undone.empty() && IsIdle(); }
    // False: the step no longer fits what is there. Nothing was changed, and the others go on without it.
    // True also when there is nothing to do, or when it cannot be shown now: the step stays.
    bool Undo() { return Replay(done, undone, Direction::Back); }
    bool Redo() { return Replay(undone, done, Direction::Forth); }
    std::string UndoDescription() const { return done.empty() ? std::string() : done.back().Description(); }
    std::string RedoDescription() const
    {
        return undone.empty() ? std::string() : undone.back().Description();
    }
    // The same whenever a step is done, undone or done again, and meanwhile.
    std::size_t PlaceOfStep() const { return done.empty() ? 0 : done.back().allUnits; }
    // While a step is replayed, listeners make no further changes: the step holds them.
    bool IsReplaying() const { return replaying; }

    void SetSuspended(bool on) { suspended = on; }
    bool IsSuspended() const { return suspended; }

    // What is undone goes first, then the oldest step. False: there is nothing to forget now.
    bool ForgetSome();
    void EndStep(); // successive changes of one thing are one step, but not beyond this point
    bool HasEnded() const { return done.empty() || done.back().isOver; } // and nothing has changed since
    void Clear();

private:
    using Units = std::vector<Ref<UndoUnit>>;
    enum class Direction { Back, Forth };
    struct Step {
        std::string name;
        Units units;
        std::size_t allUnits = 0; // with those of all steps that were before it
        std::any selection;
        bool isOver = false;
        bool isTyping = false; // done again, it is no step either

        std::string Description() const;
        bool Show(Direction);
        bool Run(Direction);
    };
    struct Group {
        std::string name;
        std::size_t begin = 0; // its first unit among those of the open step
        std::size_t mergeFrom = 0; // what it was outside
    };

    bool IsIdle() const { return !replaying && groups.empty(); }
    using Steps = std::deque<Step>; // the next one to undo or redo is the last

    bool Replay(Steps& from, Steps& to, Direction);
    void Store(Step);
    static void Push(Steps&, Step);
    void ForgetUndone();
    void TellChanged() const;

    UndoContext* context = nullptr;
    Steps done, undone;
    std::vector<Group> groups; // that are open, and what they hold so far
    Step open;
    std::size_t mergeFrom = 0; // earlier units of the open step belong to closed groups of several
    bool suspended = false, replaying = false, cleared = false;
};

// Nothing is recorded while one of these lives.
class UndoSuspension {
public:
    explicit UndoSuspension(UndoManager* undo)
        : manager(undo)
        , before(undo && undo->IsSuspended())
    {
        if (manager)
            manager->SetSuspended(true);
    }
    UndoSuspension(UndoSuspension const&) = delete;
    UndoSuspension& operator=(UndoSuspension const&) = delete;
    ~UndoSuspension()
    {
        if (manager)
            manager->SetSuspended(before);
    }

private:
    UndoManager* const manager;
    bool const before;
};

// All that is recorded while one of these lives is one step.
class UndoGroup {
public:
    explicit UndoGroup(UndoManager* undo, std::string_view name = {})
        : manager(undo)
    {
        if (manager)
            manager->OpenGroup(name);
    }
    UndoGroup(UndoGroup const&) = delete;
    UndoGroup& operator=(UndoGroup const&) = delete;
    ~UndoGroup()
    {
        if (manager)
            manager->CloseGroup();
    }

private:
    UndoManager* const manager;
};

// The same for what somebody has chosen or entered: it never joins the change before it, so that undo brings
// back what was there last.
class OwnUndoStep final : public UndoGroup {
public:
    explicit OwnUndoStep(UndoManager* undo, std::string_view name = {})
        : UndoGroup(AfterStep(undo), name)
    {
    }

private:
    static UndoManager* AfterStep(UndoManager* undo)
    {
        if (undo)
            undo->EndStep();
        return undo;
    }
};

#pragma once

// Lets a test see what becomes of a failure, wherever it happens: of all calls of the platform that can fail,
// counted from 1 while the object lives, this one does.
class PlannedFailure {
public:
    explicit PlannedFailure(int call);
    ~PlannedFailure();
    PlannedFailure(PlannedFailure const&) = delete;
    PlannedFailure& operator=(PlannedFailure const&) = delete;

    bool HasHappened() const; // false: there were fewer calls
};

// Every call that can fail asks first.
bool FailsByPlan();
constexpr char plannedReason[] = "A test wants it to fail.";

#include "platform/PlannedFailure.h"

static int callsLeft = 0; // up to the one that fails; 0: none will

PlannedFailure::PlannedFailure(int call) { callsLeft = call; }
PlannedFailure::~PlannedFailure() { callsLeft = 0; }

bool PlannedFailure::HasHappened() const { return callsLeft == 0; }

bool FailsByPlan() { return callsLeft > 0 && --callsLeft == 0; }

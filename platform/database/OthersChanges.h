#pragma once

#include "platform/database/StoringStep.h"

// Which of the rows others have changed or deleted since they were read: their steps say so. Gives the reason
// why nobody can tell, or nothing.
std::string FindOthersChanges(RowSet const&, std::vector<StoringStep>&);

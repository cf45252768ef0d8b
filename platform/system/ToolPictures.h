#pragma once

#include "platform/windows/Resources.h"

// What the tool buttons show, by the number of their command.
extern ResourceTables const toolPictures;

#pragma once

#include "platform/values/ClassIds.h"
#include "platform/windows/menus/MenuEntries.h"

class Runtime;
struct AttributeBlock;

// How an item of a menu looks in its bar or popup, for running windows as for the painter. Its own popup is
// made by whoever opens one.
MenuEntry vmMenuEntry(AttributeBlock const& item, bool hasItems);

// The menu of a running window, without its invisible items. Its commands are numbered from the first one on.
// Null: there is no such menu.
Menu vmCreateMenu(Runtime&, std::string_view name, int firstCommand);

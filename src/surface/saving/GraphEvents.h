#pragma once

#include "surface/saving/WrittenClass.h"

// The axes and texts of a graph are objects of their own in the language: its create event makes them and
// gives them the values in which they differ from the ancestor's. Empty: a descendant that changes nothing.
std::string GraphCreateEvent(WrittenClass const&, bool isDescendant);
std::string GraphDestroyEvent(WrittenClass const&);

#pragma once

#include "platform/libraries/EntryKinds.h"

#include <string>
#include <vector>

class Library;

// What belongs to an object lies beside it: its documents under its own name, and the Gridsheets of a form,
// or what others have copied from one, as "f_order@1", "f_order@2".

bool IsGridsheetOfForm(std::string_view name);
std::string_view FormOf(std::string_view gridsheet); // "f_order" of "f_order@1"; another name is as it was
std::vector<std::string> GridsheetsOfForm(Library const&, std::string_view form); // with their extension

// All entries of an object. Its own comes last: while anything is left, it can be opened.
std::vector<std::string> EntriesOfObject(Library const&, EntryKindRow const&, std::string const& name);

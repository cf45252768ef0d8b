#pragma once

#include "form/FormAction.h"

#include <optional>

// Closing, the setup of printers, and the functions of the window and its ancestors.
std::vector<FormAction> ListActions(Runtime&, ClassRef window);
std::string ActionName(std::string_view function); // "f_print_all": "F_Print_All"

std::string ScriptOfCall(std::string_view call); // of a button
// The call of which the body of a script consists; empty when there is anything else.
std::string_view SingleCall(std::string_view body);
bool IsCallOf(FormAction const&, std::string_view call);

std::vector<std::string> ArgumentsOf(std::string_view call); // as they are written
// None when a value is missing, or is more than one. Texts get the quotes that they lack.
std::optional<std::string> WriteCall(FormAction const&, std::vector<std::string> const& values);

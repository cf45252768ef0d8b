#pragma once

#include "platform/development/Environment.h"
#include "platform/system/ApplicationRecord.h"

#include <optional>

class Library;

// The application that the developer works on: `Environment::applicationObject`, and this.
ApplicationRecord const& CurrentApplication(Environment&); // without one: what objects have by themselves

// Its library becomes the first of the list, and the settings remember it. False: it cannot be loaded, and
// the former one stays.
[[nodiscard]] bool devMakeApplicationCurrent(Environment&, std::string_view name, std::string_view library);

// In the settings.
struct LastApplication {
    std::string name, library;
};
LastApplication RememberedApplication(Environment&);
void RememberApplication(Environment&, LastApplication const&);

// When the program starts: the application that the settings remember, and what takes its place in this run
// when that cannot be loaded. Another program may only have locked its library.
[[nodiscard]] bool OpenLastApplication(Environment&);
[[nodiscard]] bool OpenOtherApplication(Environment&, std::string_view name, std::string_view library);

// None: there is no such application.
std::optional<ApplicationRecord> ReadApplication(Runtime&, std::string_view name, std::string_view library);

// The parts of its source text that no other object has. `own` are lines for what lies in it.
std::string DeclareSystemVariables(ApplicationRecord const&);
std::string ApplicationCreateEvent(ApplicationRecord const&, std::string_view own = {});
std::string ApplicationDestroyEvent(ApplicationRecord const&, std::string_view own = {});

// Declares an application in a library that has none. Empty: it could not be stored, see LibraryFailure.
std::string MakeApplication(std::string_view library);

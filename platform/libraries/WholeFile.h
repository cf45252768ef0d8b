#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class NewFile { made, isThere, notWritten, notNamed };

// What `write` puts into the file of which it gets the name appears under `path` when it is complete, and
// never in the place of another file: two programs can be about to make the same one.
NewFile MakeWholeFile(std::string const& path, std::function<bool(std::string const& draft)> const& write);

// And waits until the disk has it. False: errno tells why.
bool WriteFile(std::string const& path, std::string_view content, unsigned rights);

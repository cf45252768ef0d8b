#pragma once

#include "platform/development/PainterOpenRequest.h"

#include <optional>
#include <string>
#include <vector>

struct Environment;

// These tell what could not be made, for the developer; the next start tries it again.

// Those of the last time; at the first start the samples, in a library of the developer's own.
[[nodiscard]] std::string OpenLibraries(Environment&);

// That of the last time; at the first start a database of samples.
[[nodiscard]] std::string OpenDatabase(Environment&);

// That of the last time, else the first that the libraries have. Where there is none, one is made.
[[nodiscard]] std::string OpenApplication(Environment&);

// What was in front when the program ended. At the first start a sample shows at once what a painter does.
std::optional<PainterOpenRequest> ObjectToOpen(Environment&);

#pragma once

#include <chrono>
#include <string_view>

// Whether the file system of a path answers, if there is such a file or not. That of a network can take
// minutes, and whoever looks at a file there waits as long. After a while without an answer nobody waits
// again until it comes.
bool DoesAnswer(std::string_view path, std::chrono::milliseconds patience = std::chrono::milliseconds(300));

// For who cannot go on without the file: a disk may have to wake up first.
constexpr std::chrono::seconds longPatience(2);
constexpr char noAnswer[] = "The folder of the library \"%s\" does not answer.";

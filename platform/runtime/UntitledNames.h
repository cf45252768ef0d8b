#pragma once

#include <string>
#include <string_view>

// Until an object is saved it has a name like "w1234", and a Gridsheet that comes with it "w1234@1". Nobody
// is to see them.
bool IsUntitledName(std::string_view); // also the empty one
std::string ShownName(std::string_view); // "(Untitled)" in place of such a name

#pragma once

#include <span>
#include <string>
#include <vector>

class Runtime;

std::string JoinNames(std::vector<std::string> const&, std::size_t most = 10); // the first of them

// What a question says about those who need the object; empty: nobody does. Its own name comes first, then
// those of its Gridsheets.
std::string DescribeLosses(Runtime&, std::string const& library, std::span<std::string const> names);
std::string DescribeUsers(Runtime&, std::string const& name);
std::string DescribeCallers(Runtime&, std::string const& library, std::string const& function);

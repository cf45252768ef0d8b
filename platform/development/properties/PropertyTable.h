#pragma once

#include <string>
#include <string_view>

struct PropertyRow;

// How a property is listed that the shown object has itself: as if somebody had added it with this
// descriptor.
std::string DescriptorOf(PropertyRow const&);

int PlaceOfGroup(std::string_view name); // groups that nobody knows come last

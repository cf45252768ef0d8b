#pragma once

#include <memory>

// A shared service or object: counted, and null when there is none.
template<class T>
using Ref = std::shared_ptr<T>;

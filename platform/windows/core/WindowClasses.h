#pragma once

#include "platform/windows/core/WindowTree.h"

Ref<WindowClass> FindWindowClass(std::string_view name); // null when it is not registered

#pragma once

#include "platform/drawing/Handles.h"

#include <optional>
#include <string>
#include <string_view>

constexpr unsigned CF_TEXT = 1;

unsigned RegisterClipboardFormat(std::string_view name); // the same number for the same name
bool OpenClipboard(Window owner);
bool EmptyClipboard(); // the former owner is told while its formats still count as offered
bool SetClipboardData(unsigned format, std::string bytes);
std::optional<std::string> GetClipboardData(unsigned format);
bool IsClipboardFormatAvailable(unsigned format);
Window GetClipboardOwner();
bool CloseClipboard();

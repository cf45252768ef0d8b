#pragma once

#include "platform/windows/Windows.h"

#include <optional>

class ScriptView;

// What a host asks of a script view that it shows by itself, as the shell asks a painter: whether it may
// close, which commands belong on its tool bar, and their states in a menu. None: it is no such question.
std::optional<LRESULT> AnswerHost(ScriptView&, unsigned message, WPARAM, LPARAM);

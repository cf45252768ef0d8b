#pragma once

#include "platform/windows/Resources.h"

// What a paste says about that which it leaves out.
namespace PasteText {
constexpr TextId hasNoPlace { 51648 }, formIsNotSaved { 51649 };
}

#pragma once

// Every command, as menus, keys, tool bars and notifications know it. CommandTable.h tells the rest of its
// row.
namespace CommandId {
enum Code {
#define COMMAND(name, number, ...) name = number,
#include "platform/development/CommandRows.inc"
#undef COMMAND
};
}

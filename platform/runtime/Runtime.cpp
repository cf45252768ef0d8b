/*
 * Creates and destroys the runtime where ClassStore is a complete type.
 */
#include "platform/runtime/Runtime.h"

#include "platform/runtime/ClassStore.h"

Runtime::Runtime()
    : store(std::make_unique<ClassStore>(libraryList))
{
}

Runtime::~Runtime() = default;

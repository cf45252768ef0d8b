#pragma once

#include "platform/drawing/Handles.h"

#include <unordered_map>

// Drawing objects of one kind by number. A number is never given twice; the first ones belong to objects that
// live for ever.
template<class Handle, class Record>
class ObjectTable {
public:
    explicit ObjectTable(std::unordered_map<Handle, Record> lasting = {})
        : records(std::move(lasting))
    {
    }

    Handle Add(Record record)
    {
        Handle const handle { ++lastNumber };
        records.emplace(handle, std::move(record));
        return handle;
    }

    bool Remove(Handle handle) { return handle.value > lastingNumbers && records.erase(handle) > 0; }

    Record const* Find(Handle handle) const
    {
        auto const found = records.find(handle);
        return found == records.end() ? nullptr : &found->second;
    }

private:
    static constexpr std::uintptr_t lastingNumbers = 0xFF;

    std::unordered_map<Handle, Record> records;
    std::uintptr_t lastNumber = lastingNumbers;
};

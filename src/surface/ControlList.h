#pragma once

#include "controls/ControlObject.h"

#include <memory>
#include <vector>

// The painted object with all that lies on it, in tree order: what an object holds stands directly before it,
// the painted object itself comes last. The same order says what covers what.
class ControlList {
public:
    ~ControlList() { Clear(); }

    bool IsEmpty() const { return objects.empty(); }
    auto begin() const { return objects.begin(); }
    auto end() const { return objects.end(); }

    void Append(std::unique_ptr<ControlObject> object) { objects.push_back(std::move(object)); }
    void Clear() // containers go after what they hold
    {
        for (auto& object : objects)
            object.reset();
        objects.clear();
    }

private:
    std::vector<std::unique_ptr<ControlObject>> objects;
};

#pragma once

#include <string>

// A host that registers this with the environment's services tells in the captions of all painters where
// their objects belong, before the library.
class CaptionText {
public:
    virtual std::string GetText() const = 0;

protected:
    ~CaptionText() = default;
};

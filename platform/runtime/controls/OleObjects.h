#pragma once

#include "platform/Ref.h"
#include "platform/drawing/PixelBuffer.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Runtime;
struct AttributeBlock;

// What an OLE control holds: a document, which is a file with its name, or data that came from elsewhere.
// That has no name, and is only kept.
class OleObject {
public:
    OleObject(std::string fileName, std::string contents)
        : name(std::move(fileName))
        , data(std::move(contents))
    {
    }

    std::string const name, data;
    Ref<PixelBuffer const> Picture() const; // null when the document is no picture

private:
    mutable std::optional<Ref<PixelBuffer const>> picture;
};
using OleValue = Ref<OleObject const>; // null: nothing

constexpr std::size_t largestDocument = 256 << 20; // bytes; a library takes no more in one piece

// The library entry "w_a.bin": what the OLE controls of w_a hold, one after the other. What is left of a part
// that is cut off is kept as data.
std::vector<OleValue> ReadOleEntry(std::string_view entry);
bool IsWholeOleEntry(std::string_view entry);
std::string WriteOleEntry(std::vector<OleValue> const&);

// Gives the OLE controls in a filled block what their properties name. Those that are being painted have it
// from their painter.
void FindOleObjects(Runtime&, AttributeBlock&);

#pragma once

#include "platform/system/DesktopDocuments.h"

// A document as it was last, as long as a step of undo leads there. While another state is shown, a large one
// lies on the disk: somebody who replaces a presentation all day leaves many.
class DocumentState {
public:
    explicit DocumentState(OleValue shown)
        : document(std::move(shown))
    {
    }
    ~DocumentState();
    DocumentState(DocumentState const&) = delete;
    DocumentState& operator=(DocumentState const&) = delete;

    bool Is(OleValue const& other) const { return file < 0 && document == other; }
    void Follow(OleValue changed) { document = std::move(changed); } // the one that is shown
    void PutAway(); // stays in memory when the disk does not take it
    bool TakeBack(); // false: it cannot be read any more
    OleValue const& Document() const { return document; }

private:
    OleValue document;
    std::string name;
    std::size_t size = 0;
    int file = -1; // without a name: it is gone with the program, however that ends
};

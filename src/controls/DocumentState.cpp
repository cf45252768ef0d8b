/*
 * Moves a large document to a temporary file and back. As long as file is 0 or more, the bytes are
 * on the disk and document is empty; otherwise document holds them. PutAway and TakeBack change
 * sides, and do nothing when already there.
 */
#include "controls/DocumentState.h"

#include <fcntl.h>
#include <stdlib.h>
#include <unistd.h>

static constexpr std::size_t leastSize = std::size_t { 1 } << 20;

DocumentState::~DocumentState()
{
    if (file >= 0)
        close(file);
}

void DocumentState::PutAway()
{
    if (file >= 0 || !document || document->data.size() < leastSize)
        return;
    std::string path = "/var/tmp/korvane-state-XXXXXX"; // what lies in /tmp may be in memory
    file = mkostemp(path.data(), O_CLOEXEC);
    if (file < 0)
        return;
    // The open descriptor keeps the bytes within reach; the system frees them once it is closed.
    unlink(path.c_str());
    for (std::string_view rest = document->data; !rest.empty();) {
        // write may take less than it is offered. On failure document is still untouched.
        auto const written = write(file, rest.data(), rest.size());
        if (written <= 0) {
            close(file);
            file = -1;
            return;
        }
        rest.remove_prefix(static_cast<std::size_t>(written));
    }
    name = document->name;
    size = document->data.size();
    document.reset();
}

bool DocumentState::TakeBack()
{
    if (file < 0)
        return true;
    std::string data(size, '\0');
    for (std::size_t read = 0; read < size;) {
        // Reads from a given offset, since writing has left the file position at the end.
        auto const count = pread(file, data.data() + read, size - read, static_cast<off_t>(read));
        if (count <= 0)
            return false;
        read += static_cast<std::size_t>(count);
    }
    close(file);
    file = -1;
    document = std::make_shared<OleObject const>(name, std::move(data));
    return true;
}

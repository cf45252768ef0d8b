#include "foundation/TextFeeder.h"

#include "KVUDO90.h"

namespace {

std::string text;
std::size_t next = 0;

}

NextCharacter FeedText(std::string wanted)
{
    text = std::move(wanted);
    next = 0;
    return PU_MainCompNextChar;
}

// Who asks once too often gets the end again.
int PU_MainCompNextChar() { return next < text.size() ? static_cast<unsigned char>(text[next++]) : 0; }

int PF_UtilCompileNextChar() { return PU_MainCompNextChar(); }

int DOZ_UpdateStructureGetChar() { return PU_MainCompNextChar(); }

#pragma once

#include "platform/libraries/FileStamp.h"
#include "platform/runtime/controls/OleObjects.h"

#include <filesystem>

// Documents of OLE controls come from files, and the programs of the desktop open them.

// Asks for a file. Null: the developer changed his mind, or it cannot be taken in, and he knows why.
OleValue vmOleChoose(Window owner);

// One that a program of the desktop shows, in a file of its own that lives as long as what holds the
// document. After that nobody would take what is saved there: the file becomes read-only.
class DesktopDocument {
public:
    enum class Use { change, look }; // look: it is read-only from the start
    explicit DesktopDocument(Use given)
        : use(given)
    {
    }
    DesktopDocument(DesktopDocument const&) = delete;
    DesktopDocument& operator=(DesktopDocument const&) = delete;
    ~DesktopDocument() { MakeReadOnly(); }

    // Pictures, plain texts and office documents open at once, for others the developer is asked. False:
    // there is no program for it, it is itself a program or starts one, or it has no name.
    bool Open(OleValue const&, Window owner);
    OleValue TakeChanges(OleValue const& present); // what was saved there since; null: nothing
    void ReadAgain() { stamp.reset(); } // another control takes them now

private:
    bool Write(OleValue const&);
    void MakeReadOnly() const;

    Use const use;
    std::filesystem::path path;
    std::optional<FileStamp> stamp; // when it was written here, or read again
    std::weak_ptr<OleObject const> content; // what it holds as far as is known
};

void vmOleForgetCopies(); // that nobody has touched for a week: a program need not hold open what it shows

constexpr TextId documentNotRead { 207 }, documentToOpen { 208 }; // for tests

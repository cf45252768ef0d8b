#pragma once

#include "platform/development/Environment.h"
#include "platform/libraries/Replacing.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// The dialogs in which the developer chooses an object of the library list, or a name and a library for one.

enum class ChooseFor { opening, usingIt, inheriting, deleting };

// What the developer wants: to open an object, to inherit from one, or to create one in the library of the
// request. When asked for an ancestor, the answer is always to inherit. None: the dialog was left.
[[nodiscard]] std::optional<PainterOpenRequest> libSelectObjectDialog(
    Environment&, EntryKind, Window owner, ChooseFor = ChooseFor::opening);

struct SaveChoice {
    std::string name, library;
    std::optional<std::string> comment; // for vmSaveObject: none leaves the stored one as it is
    ObjectContent replaced; // of another object in that place: the developer has agreed
    bool isUnattended = false; // nobody is there to be asked
};

// What is saved. User objects are of one kind, and yet one can be drawn and the other cannot.
struct SavedKind {
    SavedKind(EntryKind entryKind, TypeCode typeCode = 0)
        : kind(entryKind)
        , type(typeCode)
    {
    }

    EntryKind kind;
    TypeCode type; // 0: all objects of the kind have the same
};

// Save asks only for a name or library that the object does not have yet, Save As always.
enum class AskForName { whenMissing, always };

// Saves by `save`. The dialog stays open, with what was typed, until it has succeeded. A new name is one that
// objects can have, and the library one that exists. False: nothing is saved.
using SaveAs = std::function<bool(SaveChoice const&)>;
[[nodiscard]] bool libSaveAsDialog(Environment&, SavedKind, Window owner, std::string_view name,
    std::string_view library, AskForName, SaveAs const& save);

// Asks whether a save may go on although the object's place is not as the developer knows it: it belongs to
// another object, or another program has stored this one anew or deleted it.
enum class FoundInPlace { otherObject, newerText, nothing };
[[nodiscard]] bool libMayReplace(
    Environment&, SavedKind, Window owner, FoundInPlace, std::string const& name, std::string const& library);

// Asks for an object of the kind, and deletes it.
void libDeleteEntries(Environment&, EntryKind, Window owner);
// Deletes a stored object with all that belongs to it, once the developer has agreed. False: it stays, since
// the developer wanted so or was told why.
bool libDeleteEntries(
    Environment&, EntryKind, Window owner, std::string const& library, std::string const& name);

// Puts a library into the list; what is none is refused with the reason.
bool libAddLibrary(Environment&, Window owner, std::string const& file);
// Takes one out of the list, unless something is open that needs it.
void libRemoveLibrary(Environment&, Window owner, std::string const& path);
// Asks for the file of one that is to be added. None: the dialog was left.
std::optional<std::string> libSelectLibraryDialog(Environment&, Window owner);

// Tells why the entry that was just to be loaded was not.
void libReportOpenFailure(Environment&, Window owner, std::string_view caption, std::string_view name);

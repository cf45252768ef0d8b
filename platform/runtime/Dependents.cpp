#include "platform/runtime/Classes.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "platform/runtime/TypeReader.h"
#include "platform/source/SourceSections.h"

#include <algorithm>

static bool DescendsFrom(Piece const& piece, std::string_view name)
{
    TokenReader reader(piece.text);
    TypeHeader header;
    return piece.kind == PieceKind::type && ReadTypeHeader(reader, header) && sameName(header.ancestor, name);
}

std::vector<std::string> vmFindDependents(Runtime& runtime, std::string_view name)
{
    std::vector<std::string> dependents;
    for (auto const& path : runtime.libraryList) {
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        for (auto const& entry : library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>()) {
            auto const* const kind = FindEntryKind(ExtensionOf(entry));
            bool const hasClasses = kind && kind->type != 0 && kind->type != SystemType::GridsheetObject;
            auto const text = hasClasses ? vmLibReadEntry(*library, entry).value_or("") : std::string();
            if (lowerName(text).find(lowerName(name)) == std::string::npos)
                continue;
            SourceSections const sections(text);
            if (std::ranges::any_of(
                    sections.Pieces(), [&](auto const& piece) { return DescendsFrom(piece, name); }))
                dependents.emplace_back(WithoutExtension(entry));
        }
    }
    return dependents;
}

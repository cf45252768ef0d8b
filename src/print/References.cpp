/*
 * Builds the tree of objects that an application names. The constructor lists the entries of all
 * libraries that can be opened, and Find compares the tokens of a source text with them and calls
 * itself for the text of each object met for the first time. The shared entries remember what has
 * been taken apart, which ends the recursion.
 */
#include "print/References.h"

#include "platform/compiler/Compiler.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/runtime/Classes.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Names.h"

#include <unordered_set>
#include <utility>

namespace {

class References {
public:
    References(Runtime& classes, ClassRef object)
        : runtime(classes)
        , application(object)
    {
        for (std::string const& path : runtime.libraryList) {
            auto const held = HoldLibrary(path);
            if (!held.library)
                continue;
            // The first entry with a name stays, so a library earlier in the list hides later
            // ones. The extension is not part of the key, because source texts name objects
            // without it.
            for (std::string const& entry : vmLibEnumEntries(*held.library, ".*"))
                entries.try_emplace(std::string(WithoutExtension(entry)), Entry { entry, path, held });
        }
    }

    std::vector<ReferenceNode> Find(std::string_view name, ClassRef object, std::string_view source)
    {
        std::vector<ReferenceNode> found;
        std::unordered_set<Entry*> named;
        if (auto const own = entries.find(name); own != entries.end()) { // each text names its object, too
            named.insert(&own->second);
            // Marked before its text is read. If A names B and B names A, then A appears below B
            // as a node without children.
            own->second.isTakenApart = true;
        }
        for (TokenReader reader(source); reader.Kind() != TokenKind::end; reader.Next()) {
            auto const entry = entries.find(reader.Token());
            // The insertion comes last, so a token that is not a valid name does not use up the
            // entry for a later one that is.
            if (entry == entries.end() || !IsName(reader.Kind(), entry->second)
                || !named.insert(&entry->second).second)
                continue;
            // The recursive call fills a vector of its own, so this reference stays valid until
            // the next node is added here.
            ReferenceNode& node = found.emplace_back(ReferenceNode { entry->second.name, {} });
            if (!entry->second.isTakenApart)
                node.children = Find(entry->first, ClassOf(entry->second),
                    vmLibReadEntry(*entry->second.held.library, entry->second.name).value_or(""));
        }
        for (auto& unknown : object ? cmpFindUndeclared(compiler, object.entry) : std::vector<std::string>())
            found.push_back({ std::move(unknown), {} });
        return found;
    }

private:
    struct Entry {
        std::string name, path;
        HeldLibrary held;
        bool isTakenApart = false;
    };

    // Gridsheets stand in quotes: they are the DataObject of a control or column.
    static bool IsName(TokenKind kind, Entry const& entry)
    {
        return kind == TokenKind::name
            || (kind == TokenKind::text && ExtensionOf(entry.name) == RowOf(EntryKind::gridsheet).extension);
    }

    ClassRef ClassOf(Entry const& entry) const // none: it has no scripts
    {
        auto const* const kind = FindEntryKind(ExtensionOf(entry.name));
        bool const hasScripts = kind && kind->type != 0 && kind->kind != EntryKind::gridsheet
            && kind->kind != EntryKind::structure;
        return hasScripts ? vmLoadEntryClass(runtime, entry.path, WithoutExtension(entry.name), kind->type)
                          : ClassRef();
    }

    Runtime& runtime;
    ClassRef const application;
    // Initialized with the address of application, which therefore has to be declared above it.
    Compiler compiler { runtime, &application };
    NameMap<Entry> entries;
};

}

std::vector<ReferenceNode> vmGetAppReferences(
    Runtime& runtime, std::string_view name, ClassRef application, std::string_view source)
{
    return References(runtime, application).Find(name, application, source);
}

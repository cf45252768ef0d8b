#include "print/References.h"

#include "platform/libraries/Libraries.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Names.h"

#include <unordered_set>
#include <utility>

namespace {

class References {
public:
    explicit References(Runtime& runtime)
    {
        for (std::string const& path : runtime.libraryList) {
            auto const library = vmOpenLibrary(path, LibraryAccess::Read);
            if (!library)
                continue;
            for (std::string const& entry : vmLibEnumEntries(*library, ".*"))
                entries.try_emplace(std::string(WithoutExtension(entry)), Entry { entry, library });
        }
    }

    std::vector<ReferenceNode> Find(std::string_view source)
    {
        std::vector<ReferenceNode> found;
        std::unordered_set<Entry*> named;
        for (TokenReader reader(source); reader.Kind() != TokenKind::end; reader.Next()) {
            auto const entry
                = reader.Kind() == TokenKind::name ? entries.find(reader.Token()) : entries.end();
            if (entry == entries.end() || !named.insert(&entry->second).second)
                continue;
            ReferenceNode& node = found.emplace_back(ReferenceNode { entry->second.name, {} });
            if (!std::exchange(entry->second.isTakenApart, true))
                node.children = Find(vmLibReadEntry(*entry->second.library, entry->second.name).value_or(""));
        }
        return found;
    }

private:
    struct Entry {
        std::string name;
        Ref<Library> library;
        bool isTakenApart = false;
    };
    NameMap<Entry> entries;
};

}

std::vector<ReferenceNode> vmGetAppReferences(Runtime& runtime, std::string_view source)
{
    return References(runtime).Find(source);
}

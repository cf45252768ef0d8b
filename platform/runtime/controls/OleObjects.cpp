/*
 * Reads and writes the library entry with the contents of OLE controls, and hands these contents
 * to the controls in a tree of attribute blocks. An entry is a row of parts, each behind its
 * length in four bytes, lowest byte first. A part that begins with a mark is a document with its
 * name; another is data without one. ReadOleEntry and WriteOleEntry must agree on this form. A
 * Finder serves one call of FindOleObjects and keeps the entries it has read, so that controls of
 * the same entry share them.
 */
#include "platform/runtime/controls/OleObjects.h"

#include "platform/CodePage.h"
#include "platform/drawing/PictureReader.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/AttributeBlock.h"

#include <map>

using namespace std::string_view_literals;

namespace {

// The literal's own length counts the zero byte, so the mark has nine bytes.
constexpr auto documentMark = "document\0"sv;

OleValue Read(std::string_view record)
{
    auto const document = record.substr(std::min(record.size(), documentMark.size()));
    // A marked part without a second zero has no end of its name, and is kept whole as nameless
    // data.
    auto const end = record.starts_with(documentMark) ? document.find('\0') : document.npos;
    return end == document.npos ? std::make_shared<OleObject>("", std::string(record))
                                : std::make_shared<OleObject>(std::string(document.substr(0, end)),
                                    std::string(document.substr(end + 1)));
}

// The next part; nothing when the entry ends within it.
std::optional<std::string_view> TakePart(std::string_view& entry)
{
    constexpr std::size_t lengthSize = 4;
    std::size_t length = 0;
    // From the highest byte down: the bytes 5, 1, 0, 0 give 261. An entry of less than four bytes
    // gives a useless number, which the next test rejects.
    for (auto byte = std::min(lengthSize, entry.size()); byte-- > 0;)
        length = length << 8 | static_cast<unsigned char>(entry[byte]);
    // Subtracting after the size test avoids an overflow with a huge length. On failure the entry
    // is not shortened, so ReadOleEntry can still keep the rest.
    if (entry.size() < lengthSize || length > entry.size() - lengthSize)
        return {};
    auto const part = entry.substr(lengthSize, length);
    entry.remove_prefix(lengthSize + length);
    return part;
}

class Finder {
public:
    explicit Finder(Runtime& classes)
        : runtime(classes)
    {
    }

    void Fill(AttributeBlock& block)
    {
        // Done before the test below, since a block that is no OLE control can contain some.
        for (auto& child : block.children)
            Fill(child);
        auto* const control = std::get_if<OleExtension>(&block.extension);
        if (!control || !block.classInfo)
            return;
        auto const ref = vmGetInstanceClass(*block.classInfo);
        if (auto const painted = runtime.paintedDocuments.find(ref);
            painted != runtime.paintedDocuments.end())
            control->document.value = painted->second;
        else if (!control->binaryKey.empty())
            control->document.value = Find(ref, *control);
    }

private:
    // "w_a.win" is the key of what lies beside w_a.
    OleValue Find(ClassRef ref, OleExtension const& control)
    {
        auto const name = control.binaryKey.substr(0, control.binaryKey.rfind('.'));
        auto const& objects = ObjectsOf(LibraryOf(ref, name), name + ".bin");
        // Counted from 0. A negative index becomes a huge one here and gives null, like one past
        // the end.
        auto const index = static_cast<std::size_t>(control.binaryIndex);
        return index < objects.size() ? objects[index] : nullptr;
    }

    std::string LibraryOf(ClassRef ref, std::string const& name) const
    {
        // An inherited control can name the entry of an ancestor, so the classes are tried upwards
        // first. The library list is searched only when none of them has the name.
        for (; ref.isDeveloper(); ref = vmGetAncestorClass(runtime, ref))
            if (SameName(vmGetEntryName(runtime, ref.entry), name))
                return vmGetClassLibrary(runtime, ref.entry);
        for (auto const& path : runtime.libraryList)
            if (auto const library = vmOpenLibrary(path, LibraryAccess::Read);
                library && vmFindLibraryEntry(*library, name + ".bin"))
                return path;
        return {};
    }

    std::vector<OleValue> const& ObjectsOf(std::string const& path, std::string const& entry)
    {
        // An empty result is remembered too, so a library that cannot be opened is tried once for
        // each entry.
        auto const [found, isNew] = read.try_emplace({ path, LowerName(entry) });
        if (isNew)
            if (auto const library = vmOpenLibrary(path, LibraryAccess::Read))
                found->second = ReadOleEntry(vmLibReadEntry(*library, entry).value_or(""));
        return found->second;
    }

    Runtime& runtime;
    std::map<std::pair<std::string, std::string>, std::vector<OleValue>> read;
};

}

Ref<PixelBuffer const> OleObject::Picture() const
{
    // An empty optional means not yet tried; a null inside it means that there is no picture, so a
    // failed reading is not repeated.
    if (!picture) {
        auto read = ReadPicture(name.empty() ? std::string_view() : data);
        picture = read.GetSize() == Size {} ? nullptr : std::make_shared<PixelBuffer const>(std::move(read));
    }
    return *picture;
}

std::vector<OleValue> ReadOleEntry(std::string_view entry)
{
    std::vector<OleValue> objects;
    while (auto const part = entry.empty() ? std::nullopt : TakePart(entry))
        objects.push_back(Read(*part));
    if (!entry.empty())
        objects.push_back(std::make_shared<OleObject>("", std::string(entry)));
    return objects;
}

bool IsWholeOleEntry(std::string_view entry)
{
    // Ends because each part taken removes at least its four length bytes. An empty entry is
    // whole.
    while (!entry.empty() && TakePart(entry)) { }
    return entry.empty();
}

std::string WriteOleEntry(std::vector<OleValue> const& objects)
{
    std::string entry;
    for (auto const& object : objects) {
        auto const mark
            = object->name.empty() ? std::string() : std::string(documentMark) + object->name + '\0';
        // The length covers mark, name and data: "a.txt" with two bytes of data gives 9 + 5 + 1 +
        // 2 = 17.
        auto const length = mark.size() + object->data.size();
        for (int byte = 0; byte < 4; ++byte)
            entry += static_cast<char>(length >> 8 * byte);
        entry += mark;
        entry += object->data;
    }
    return entry;
}

void FindOleObjects(Runtime& runtime, AttributeBlock& block) { Finder(runtime).Fill(block); }

/*
 * Turns an application record into a block of bytes of fixed size and back, and sets the values of
 * a new record. PassFields walks the fields for both directions: a Writer appends each one, a
 * Reader takes each from the front of the stored bytes. The order and sizes of its calls are
 * therefore the layout itself.
 */
#include "platform/system/ApplicationRecord.h"

#include <algorithm>
#include <cstdint>

namespace {

// The record size is the sum of the fields: 41 + 2 * 260 for name and files, 4 * 42 for the fonts,
// 3 * 4 for colours and reference, 5 * 41 for the types.
constexpr std::size_t nameSize = 41, pathSize = 260, faceSize = 32, recordSize = 946;
// The order in the stored bytes, which differs from that of `Place`.
constexpr SystemVariable::Place storedTypes[] = { SystemVariable::error, SystemVariable::message,
    SystemVariable::sqlca, SystemVariable::sqlda, SystemVariable::sqlsa };

// One list of fields serves both ways.
class Writer {
public:
    void Text(std::string const& text, std::size_t size)
    {
        // Pads with zeros and keeps the last byte zero, so a field of 41 bytes holds at most 40
        // characters.
        for (std::size_t i = 0; i < size; ++i)
            bytes.push_back(std::byte(i < text.size() && i + 1 < size ? text[i] : 0));
    }
    template<class Value>
    void Number(Value value, int size)
    {
        // Lowest byte first: -8 in two bytes becomes F8 FF.
        for (int i = 0; i < size; ++i)
            bytes.push_back(std::byte(static_cast<std::uint64_t>(value) >> 8 * i & 0xFF));
    }

    std::vector<std::byte> bytes;
};

class Reader {
public:
    explicit Reader(std::string_view stored)
        : rest(stored)
    {
    }
    void Text(std::string& text, std::size_t size)
    {
        auto const field = rest.substr(0, size);
        text = field.substr(0, field.find('\0'));
        rest.remove_prefix(size);
    }
    template<class Value>
    void Number(Value& value, int size)
    {
        std::uint32_t bits = 0;
        for (int i = 0; i < size; ++i)
            bits |= std::uint32_t { static_cast<unsigned char>(rest[static_cast<std::size_t>(i)]) } << 8 * i;
        // Two bytes get their sign back, F8 FF being -8 again; a single byte stays within 0 to
        // 255.
        value = static_cast<Value>(
            size == 2 ? static_cast<std::int16_t>(bits) : static_cast<std::int32_t>(bits));
        rest.remove_prefix(static_cast<std::size_t>(size));
    }

private:
    std::string_view rest;
};

template<class Way, class Record>
void PassFields(Way& way, Record& record)
{
    way.Text(record.name, nameSize);
    way.Text(record.icon, pathSize);
    way.Text(record.path, pathSize);
    for (auto& font : record.fonts) {
        way.Number(font.height, 2);
        way.Number(font.weight, 2);
        way.Number(font.italic, 2);
        way.Number(font.underline, 2);
        way.Number(font.charSet, 1);
        way.Number(font.pitchAndFamily, 1);
        way.Text(font.face, faceSize);
    }
    way.Number(record.textColor, 4);
    way.Number(record.backColor, 4);
    std::uint32_t classReference = 0; // of one run of the program only
    way.Number(classReference, 4);
    for (auto const place : storedTypes)
        way.Text(record.types[place], nameSize);
}

}

ApplicationRecord::ApplicationRecord()
{
    fonts.fill({ .height = -8,
        .charSet = 1,
        .pitchAndFamily = VARIABLE_PITCH | FF_SWISS,
        .face = "Liberation Sans" });
    std::ranges::transform(systemVariables, types.begin(),
        [](SystemVariable const& each) { return std::string(each.usualType); });
}

std::vector<std::byte> WriteApplicationRecord(ApplicationRecord const& record)
{
    Writer writer;
    PassFields(writer, record);
    return writer.bytes;
}

bool ReadApplicationRecord(std::string_view stored, ApplicationRecord& record)
{
    // Reader does not check lengths, so this comparison is what guarantees enough bytes for
    // PassFields.
    if (stored.size() != recordSize)
        return false;
    Reader reader(stored);
    PassFields(reader, record);
    return true;
}

/*
 * Gives the platform's plain value types: numbers that name window-system objects, the parameters
 * of messages, and the points, sizes and rectangles used in drawing. Each kind of object has its
 * own tag, so a Menu cannot be passed where a Window is wanted, although both hold one integer.
 * Parameter removes that distinction for the way through a message, and RecordAt makes a pointer
 * of the number at the other end. The word and colour functions pack several small numbers into
 * one and take them out again.
 */
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>

// Enumerations count as numbers here, scoped ones too, so a TextId fits into a Handle or a
// Parameter without a cast at the call.
template<class Type>
concept Numeric = std::integral<Type> || std::is_enum_v<Type>;

using WPARAM = std::uintptr_t;
using LPARAM = std::intptr_t;
using LRESULT = std::intptr_t;
using Style = std::uint32_t;
using Colour = std::uint32_t; // 0x00BBGGRR

// The number of a text. Whoever has texts gives them names; that of a command has the command's number.
enum class TextId : int;

// A number that names something the window system owns. It stays harmless after that thing is gone.
template<class Tag>
struct Handle {
    std::uintptr_t value = 0;

    constexpr Handle() = default;
    // Explicit, so that a plain number never becomes a handle unnoticed.
    template<Numeric From>
    constexpr explicit Handle(From number)
        : value(static_cast<std::uintptr_t>(number))
    {
    }
    // Zero is the value of a default handle and stands for "none".
    constexpr explicit operator bool() const { return value != 0; }
    friend constexpr auto operator<=>(Handle, Handle) = default;
};

// Lets handles be keys of unordered containers, as ObjectTable needs.
template<class Tag>
struct std::hash<Handle<Tag>> {
    std::size_t operator()(Handle<Tag> handle) const noexcept
    {
        return std::hash<std::uintptr_t> {}(handle.value);
    }
};

using Window = Handle<struct WindowTag>;
using Menu = Handle<struct MenuTag>;
using Pen = Handle<struct PenTag>;
using Brush = Handle<struct BrushTag>;
using Font = Handle<struct FontTag>;
using Bitmap = Handle<struct BitmapTag>;
using Icon = Handle<struct IconTag>;
using Cursor = Handle<struct CursorTag>;
using ImageList = Handle<struct ImageListTag>;
using AcceleratorTable = Handle<struct AcceleratorTableTag>;

class DeviceContext;

// What SendMessage and its kin take for wParam and lParam: numbers, handles and pointers alike.
struct Parameter {
    std::intptr_t value = 0;

    constexpr Parameter() = default;
    // Not explicit, unlike those of Handle, so that callers can pass a value as it is. The cast
    // keeps the sign: -1 sets all bits of the value.
    template<Numeric From>
    constexpr Parameter(From number)
        : value(static_cast<std::intptr_t>(number))
    {
    }
    template<class Tag>
    constexpr Parameter(Handle<Tag> handle)
        : value(static_cast<std::intptr_t>(handle.value))
    {
    }
    // Only the address travels, so the target must outlive the use of the message. It cannot be
    // constexpr because of the reinterpret_cast.
    template<class Target>
    Parameter(Target* pointer)
        : value(reinterpret_cast<std::intptr_t>(pointer))
    {
    }
    // A nullptr has a type of its own, from which Target* cannot be deduced; without this overload
    // it would not be accepted.
    Parameter(std::nullptr_t) { }
};

// The record that a message carries in lParam, or in wParam.
template<class Record>
Record* RecordAt(std::integral auto parameter)
{
    // Nothing checks the type: the caller must know from the message which record the number
    // points to.
    return reinterpret_cast<Record*>(parameter);
}

using WNDPROC = LRESULT (*)(Window, unsigned message, WPARAM, LPARAM);
using DLGPROC = std::intptr_t (*)(Window, unsigned message, WPARAM, LPARAM);

struct Point {
    int x = 0, y = 0;
    friend constexpr bool operator==(Point, Point) = default;
    friend constexpr Point operator+(Point a, Point b) { return { a.x + b.x, a.y + b.y }; }
    friend constexpr Point operator-(Point a, Point b) { return { a.x - b.x, a.y - b.y }; }
};

struct Size {
    int width = 0, height = 0;
    friend constexpr bool operator==(Size, Size) = default;
};

// Right and bottom lie just outside.
struct Rect {
    int left = 0, top = 0, right = 0, bottom = 0;

    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr Size GetSize() const { return { Width(), Height() }; }
    constexpr Point TopLeft() const { return { left, top }; }
    // Odd sizes round towards the left and top: from 0 to 5 the centre is 2.
    constexpr Point Centre() const { return { left + Width() / 2, top + Height() / 2 }; }
    // Turned-round edges count as empty too, not only equal ones.
    constexpr bool IsEmpty() const { return right <= left || bottom <= top; }
    constexpr bool Contains(Point p) const
    {
        return p.x >= left && p.x < right && p.y >= top && p.y < bottom;
    }
    constexpr Rect Offset(Point by) const { return { left + by.x, top + by.y, right + by.x, bottom + by.y }; }
    // Negative amounts shrink. Shrinking too far turns the edges round, which IsEmpty recognises:
    // 0 to 10 shrunk by 6 gives 6 to 4.
    constexpr Rect Inflated(int dx, int dy) const { return { left - dx, top - dy, right + dx, bottom + dy }; }
    constexpr Rect Intersected(Rect other) const
    {
        // The inner one of each pair of edges. For 0 to 10 and 10 to 20 that is 10 to 10, which is
        // empty; such results all become the zero rectangle, so that they compare equal.
        Rect const common { left > other.left ? left : other.left, top > other.top ? top : other.top,
            right < other.right ? right : other.right, bottom < other.bottom ? bottom : other.bottom };
        return common.IsEmpty() ? Rect {} : common;
    }
    // The smallest rectangle round both; an empty one counts as nothing.
    constexpr Rect United(Rect other) const
    {
        if (IsEmpty())
            return other;
        if (other.IsEmpty())
            return *this;
        return { left < other.left ? left : other.left, top < other.top ? top : other.top,
            right > other.right ? right : other.right, bottom > other.bottom ? bottom : other.bottom };
    }
    friend constexpr bool operator==(Rect, Rect) = default;
};

constexpr Rect RectAt(Point at, Size size) { return { at.x, at.y, at.x + size.width, at.y + size.height }; }

// Red lies in the lowest byte: RGB(1, 2, 3) is 0x030201. Parts must be from 0 to 255, as larger
// ones would run into their neighbours.
constexpr Colour RGB(int red, int green, int blue)
{
    return static_cast<Colour>(red) | static_cast<Colour>(green) << 8 | static_cast<Colour>(blue) << 16;
}
constexpr int GetRValue(Colour colour) { return static_cast<int>(colour & 0xFF); }
constexpr int GetGValue(Colour colour) { return static_cast<int>(colour >> 8 & 0xFF); }
constexpr int GetBValue(Colour colour) { return static_cast<int>(colour >> 16 & 0xFF); }

// The result is from 0 to 65535 and never negative, even for a negative value: LOWORD(-1) is
// 65535. Whoever wants a signed half must narrow it, as PointOf does.
constexpr int LOWORD(std::integral auto value)
{
    return static_cast<int>(static_cast<std::uint64_t>(value) & 0xFFFF);
}
constexpr int HIWORD(std::integral auto value)
{
    return static_cast<int>(static_cast<std::uint64_t>(value) >> 16 & 0xFFFF);
}
// The masks keep the sign bits of a negative low half out of the high one: MAKELONG(-1, 2) is
// 0x2FFFF. Shifting as unsigned avoids overflow when the high half has its top bit set.
constexpr std::intptr_t MAKELONG(int low, int high)
{
    return static_cast<std::intptr_t>(
        static_cast<std::uint32_t>(low & 0xFFFF) | static_cast<std::uint32_t>(high & 0xFFFF) << 16);
}
// A mouse position in lParam: two signed 16-bit numbers.
constexpr Point PointOf(LPARAM lParam)
{
    // Narrowing to 16 bits brings the sign back: 0xFFFF becomes -1. Positions from -32768 to 32767
    // therefore survive MAKELPARAM and PointOf unchanged.
    return { static_cast<std::int16_t>(LOWORD(lParam)), static_cast<std::int16_t>(HIWORD(lParam)) };
}
constexpr LPARAM MAKELPARAM(Point at) { return MAKELONG(at.x, at.y); }

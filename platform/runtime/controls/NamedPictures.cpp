/*
 * Finds pictures by name and shares each one among all who ask for the same name and look.
 * vmFindPicture keeps only weak references in the runtime, so a picture lives as long as somebody
 * holds it. Make chooses what stands behind it: a packed picture, a file that is looked at again
 * while it is in use, or a recoloured copy laid over one of these. Pixels are handed out as
 * constant buffers that are replaced, not altered, and this is how a recoloured copy notices a
 * change. The remaining functions go between names and paths along the library list.
 */
#include "platform/runtime/controls/NamedPictures.h"

#include "platform/CodePage.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/drawing/PictureReader.h"
#include "platform/libraries/FileStamp.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <filesystem>
#include <optional>

namespace {

Ref<PixelBuffer const> Shared(PixelBuffer picture)
{
    return picture.GetSize() == Size {} ? nullptr : std::make_shared<PixelBuffer const>(std::move(picture));
}

class StockPicture final : public NamedPicture {
public:
    explicit StockPicture(std::string_view name)
        : pixels(Shared(GetPackedPicture(name)))
    {
    }
    Ref<PixelBuffer const> Pixels() override { return pixels; }

private:
    Ref<PixelBuffer const> const pixels;
};

class PictureFile final : public NamedPicture {
public:
    explicit PictureFile(std::vector<std::string> possiblePaths)
        : paths(std::move(possiblePaths))
    {
    }
    Ref<PixelBuffer const> Pixels() override
    {
        constexpr unsigned moment = 500; // a thousand controls are drawn at once
        // The unsigned difference stays right when the tick count wraps round to 0.
        if (lastLook && GetTickCount() - *lastLook < moment)
            return pixels;
        lastLook = GetTickCount();
        // Path and stamp are compared together, so a file now found in an earlier folder, a
        // changed one and one that has gone all lead here. While none has been found yet, both
        // sides are empty and nothing is read.
        if (auto const found = Find(); found != shown) {
            shown = found;
            size = {};
            pixels = Shared(ReadPictureFile(shown.path, &size));
        }
        return pixels;
    }
    // Pixels() comes first because its look at the file also sets the size.
    Size GetSize() override { return Pixels() ? size : Size {}; }

private:
    struct Version {
        std::string path;
        std::optional<FileStamp> file;

        friend bool operator==(Version const&, Version const&) = default;
    };

    Version Find() const
    {
        std::error_code error;
        for (auto const& path : paths)
            if (auto const file = FindFile(path); std::filesystem::is_regular_file(file, error))
                return { file, FileStamp::Of(file) };
        return {};
    }

    std::vector<std::string> const paths;
    std::optional<unsigned> lastLook;
    Version shown;
    Size size;
    Ref<PixelBuffer const> pixels;
};

class ChangedPicture final : public NamedPicture {
public:
    ChangedPicture(Ref<NamedPicture> picture, PictureLook const& wanted)
        : original(std::move(picture))
        , look(wanted)
    {
    }
    Ref<PixelBuffer const> Pixels() override
    {
        // Comparing the buffers' addresses is enough, as each new read makes a new buffer. Holding
        // the old one in "changed" keeps its address from being given to a new one.
        if (auto now = original->Pixels(); now != changed) {
            changed = std::move(now);
            pixels = changed ? Shared(Changed(*changed)) : nullptr;
        }
        return pixels;
    }
    Size GetSize() override { return original->GetSize(); }

private:
    PixelBuffer Changed(PixelBuffer picture) const
    {
        // Without a mask colour the optional is empty, and an empty optional equals no pixel.
        auto const masked = look.maskColor == TransparentColour
            ? std::nullopt
            : std::optional(PixelOf(vmColorToRGB(look.maskColor)));
        for (int y = 0; y < picture.GetSize().height; ++y)
            for (int x = 0; x < picture.GetSize().width; ++x) {
                auto& pixel = picture.Row(y)[x];
                // The mask is compared with the pixel as it was read, before greys are mapped; a
                // masked pixel is neither mapped nor inverted.
                pixel = pixel == masked ? transparentPixel : Changed(pixel);
            }
        return picture;
    }
    std::uint32_t Changed(std::uint32_t pixel) const
    {
        constexpr std::pair<std::uint32_t, int> greys[] = { { 0xFF808080, COLOR_BTNSHADOW },
            { 0xFFC0C0C0, COLOR_BTNFACE }, { 0xFFDFDFDF, COLOR_3DLIGHT } };
        if (look.map3DColors)
            for (auto const& [grey, colour] : greys)
                if (pixel == grey)
                    pixel = PixelOf(GetSysColor(colour));
        // Alpha stays, and each colour channel becomes alpha less itself: 0x80402000 gives
        // 0x80406080. No channel borrows from its neighbour as long as none is greater than alpha.
        return look.isInverted ? (pixel & 0xFF000000) | ((pixel >> 24) * 0x010101 - (pixel & 0xFFFFFF))
                               : pixel;
    }

    Ref<NamedPicture> const original;
    PictureLook const look;
    Ref<PixelBuffer const> changed, pixels; // these came of those
};

std::vector<std::string> PlacesOf(std::string_view name, std::vector<std::string> const& libraries)
{
    if (name.starts_with('/') || name.starts_with('\\'))
        return { std::string(name) };
    std::vector<std::string> places;
    // One candidate for each library, in the order of the list, which decides between files of the
    // same name. The name is appended as it is, so the folder must bring its own separator.
    for (auto const& library : libraries)
        places.push_back(std::string(FolderOf(library)).append(name));
    return places;
}

Ref<NamedPicture> Make(Runtime& runtime, std::string_view name, PictureLook const& look)
{
    // This asks for the same name with the default look, so it goes only one step deep, and all
    // looks of a file share one reading of it.
    if (look != PictureLook {})
        return std::make_shared<ChangedPicture>(vmFindPicture(runtime, name), look);
    if (name.ends_with('!'))
        return std::make_shared<StockPicture>(name);
    return std::make_shared<PictureFile>(PlacesOf(name, runtime.libraryList));
}

}

Ref<NamedPicture> vmFindPicture(Runtime& runtime, std::string_view name, PictureLook const& look)
{
    if (name.empty())
        return nullptr;
    // A reference into the container: Make can come back to this function and add the plain
    // picture before "known" is assigned, so the container must keep references valid when it
    // grows.
    auto& known
        = runtime.pictures[FormatText("%s\t%u%d%d", name, look.maskColor, look.map3DColors, look.isInverted)];
    auto found = known.lock();
    if (!found)
        known = found = Make(runtime, name, look);
    return found;
}

Ref<PixelBuffer const> PixelsOf(Ref<NamedPicture> const& picture)
{
    return picture ? picture->Pixels() : nullptr;
}

std::string vmFindPictureFile(Runtime const& runtime, std::string_view name)
{
    auto const places = name.empty() ? std::vector<std::string>() : PlacesOf(name, runtime.libraryList);
    auto const found = std::ranges::find_if(places, vmFileExists);
    return found == places.end() ? std::string() : *found;
}

std::string vmNamePictureFile(Runtime const& runtime, std::string_view path)
{
    auto const full = [](std::string_view written) {
        std::error_code error;
        return std::filesystem::weakly_canonical(FindFile(written), error);
    };
    for (auto const& library : runtime.libraryList) {
        // With a library /app/main.lib, /app/pics/a.png becomes pics/a.png. A result that begins
        // with ".." lies outside the library's folder and is passed over; if no library suits, the
        // path is returned as it came.
        auto const name = full(path).lexically_relative(full(library).parent_path());
        if (name.empty() || *name.begin() == "..")
            continue;
        auto const written = FromUtf8(name.string());
        if (IsSameLibrary(
                vmFindPictureFile(runtime, written), path)) // another folder may have one of that name
            return written;
    }
    return std::string(path);
}

std::vector<std::string_view> StockPictureNames()
{
    std::vector<std::string_view> names;
    for (auto const& picture : PackedPictures())
        if (picture.name.ends_with('!'))
            names.push_back(picture.name);
    return names;
}

/*
 * Lets a picture be chosen from the stock names or from a file dialog, and draws it beside its
 * name. Names become pictures through the runtime; without one the dialog still opens, but a
 * chosen path is returned as it is and no picture is drawn.
 */
#include "platform/development/properties/ValueEditor.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/Controls.h"

#include <map>

namespace {

// A picture of the stock, or a file. It is shown before its name.
class PictureEditor final : public ValueEditor {
public:
    explicit PictureEditor(Runtime* shared)
        : runtime(shared)
    {
        for (auto const name : StockPictureNames())
            choices.push_back({ std::string(name), std::string(name) });
    }
    Field GetField() const override { return { .className = "ComboBox", .style = CBS_DROPDOWN }; }
    Button GetButton() const override { return Button::dialog; }
    std::optional<std::string> Ask(Window owner, std::string const& value) const override
    {
        // A value that ends in an exclamation mark is not looked up as a file, so the dialog then
        // opens without one.
        auto const file
            = runtime && !value.ends_with('!') ? vmFindPictureFile(*runtime, value) : std::string();
        // The conditional makes a temporary list, which the reference keeps alive to the end of
        // the method.
        auto const& libraries = runtime ? runtime->libraryList : std::vector<std::string>();
        auto const library = libraries.empty() ? std::string() : libraries.front();
        auto const chosen = vmGetOpenFileName({ .owner = owner,
            .title = "Choose a Picture",
            .filter = "Pictures (*.bmp;*.gif;*.jpg;*.png;*.ico),*.bmp;*.gif;*.jpg;*.jpeg;*.png;*.ico;*.cur,"
                      "All Files (*.*),*.*,",
            .file = file,
            .folder = std::string(FolderOf(library)),
            .showsPictures = true });
        return chosen && runtime ? vmNamePictureFile(*runtime, *chosen) : chosen;
    }

    int PictureWidth() const override { return 18; }
    void DrawPicture(
        DeviceContext& context, Rect place, std::optional<std::string> const& value) const override
    {
        // There is nothing to draw when the objects differ in the value or it is empty.
        auto const pixels = value && !value->empty() ? PixelsOf(*value) : nullptr;
        if (!pixels)
            return;
        auto const size = pixels->GetSize();
        ::DrawPicture(context, PlaceOfPicture(place.Inflated(0, 2), size), *pixels, RectAt({}, size));
    }

private:
    Ref<PixelBuffer const> PixelsOf(std::string const& name) const
    {
        // The lookup makes an empty slot for a new name. A picture once found stays as long as the
        // editor does; a null one is looked up again at the next drawing.
        auto& picture = seen[name];
        if (!picture && runtime)
            picture = vmFindPicture(*runtime, name);
        return ::PixelsOf(picture);
    }

    Runtime* const runtime;
    // Mutable, because drawing is const and still fills it.
    mutable std::map<std::string, Ref<NamedPicture>> seen; // each line is drawn often
};

}

std::unique_ptr<ValueEditor> MakePictureEditor(EntryDescriptor const& descriptor)
{
    return std::make_unique<PictureEditor>(descriptor.runtime);
}

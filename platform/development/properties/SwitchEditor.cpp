#include "platform/CodePage.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/drawing/Glyphs.h"
#include "platform/values/Formats.h"
#include "platform/windows/Metrics.h"

namespace {

class SwitchEditor final : public ValueEditor {
public:
    SwitchEditor(std::string_view on, std::string_view off)
        : onValue(on.empty() ? "true" : on)
        , offValue(off.empty() ? "false" : off)
    {
    }
    bool IsSwitch() const override { return true; }
    bool IsOn(std::string const& value) const override
    {
        auto const number = [](std::string const& text) { return ParseInteger(text).value; };
        return SameName(value, onValue) || number(value) > (number(onValue) + number(offValue)) / 2;
    }
    std::string ValueOf(bool on) const override { return on ? onValue : offValue; }

    int PictureWidth() const override { return checkMarkSize.width; }
    void DrawPicture(
        DeviceContext& context, Rect place, std::optional<std::string> const& value) const override
    {
        FrameRect(context, place, GetSysColorBrush(COLOR_BTNSHADOW));
        auto const inside = place.Inflated(-1, -1);
        FillRect(context, inside, GetSysColorBrush(value ? COLOR_WINDOW : COLOR_BTNFACE));
        if (!value || IsOn(*value))
            DrawTick(context, inside, GetSysColor(value ? COLOR_WINDOWTEXT : COLOR_BTNSHADOW));
    }

private:
    std::string const onValue, offValue;
};

}

std::unique_ptr<ValueEditor> MakeSwitchEditor(EntryDescriptor const& descriptor)
{
    return std::make_unique<SwitchEditor>(descriptor.Get("true"), descriptor.Get("false"));
}

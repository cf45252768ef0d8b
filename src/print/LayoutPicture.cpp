#include "print/LayoutPicture.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Labels.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Windows.h"

#include <array>
#include <cmath>

namespace {

constexpr double unitsPerPixel = 7.5;
constexpr int pictureFont = 2;

class LayoutPicture {
public:
    LayoutPicture(PrintJob& printJob, AttributeBlock const& object)
        : job(printJob)
        , main(object)
    {
    }

    void Draw()
    {
        int const top = vmPrintGetY(job) + vmPrintLineHeight(job);
        Rect const whole { main.x, main.y, main.x + main.width, main.y + main.height };
        scale = std::min({ unitsPerPixel, double(printWidth) / std::max(whole.right, 1),
            double(printHeight - top - vmPrintLineHeight(job)) / std::max(whole.bottom, 1) });
        origin = { 0, top };
        Rect const frame = Scaled(whole);
        vmPrintRectangle(job, frame);
        Point inside { whole.left, whole.top };
        if (auto const* const window = std::get_if<WindowExtension>(&main.extension);
            window && window->titleBar) {
            inside.y += DrawBar(frame, main.text);
            if (!window->menuName.empty())
                inside.y
                    += DrawBar({ frame.left, Scaled({ 0, inside.y, 0, 0 }).top, frame.right, frame.bottom },
                        window->menuName);
        }
        DrawScrollBars(frame, main.style);
        DrawControls(main, inside);
        vmPrintTextAt(job, { 0, frame.bottom }, " ");
        vmPrintText(job, "\r\n");
    }

private:
    static constexpr int barHeight = 18; // in pixels

    Rect Scaled(Rect pixels) const
    {
        auto const units = [&](int length) { return static_cast<int>(std::lround(length * scale)); };
        return Rect { units(pixels.left), units(pixels.top), units(pixels.right), units(pixels.bottom) }
            .Offset(origin);
    }
    int Length(int pixels) const { return static_cast<int>(std::lround(pixels * scale)); }

    void UseFont(AttributeBlock const& control)
    {
        int const points = control.font.height < -1 ? -control.font.height : 8;
        int const height = std::max(10, Length(vmPointsToPixels(points)));
        if (std::exchange(fontHeight, height) != height)
            vmPrintDefineFont(job, pictureFont, "Liberation Sans", height, 400);
        vmPrintSetFont(job, pictureFont);
    }

    int DrawBar(Rect frame, std::string_view text)
    {
        int const bottom = frame.top + Length(barHeight);
        Line({ frame.left, bottom }, { frame.right, bottom });
        TextIn({ frame.left, frame.top, frame.right, bottom }, text, 1);
        return barHeight;
    }

    void Line(Point from, Point to) { vmPrintPolyline(job, std::array { from, to }); }

    // 0 left, 1 centre, 2 right
    void TextIn(Rect rect, std::string_view text, int alignment)
    {
        std::string const shown = Label(text.substr(0, text.find_first_of("\r\n"))).text;
        if (shown.empty())
            return;
        int const room = rect.Width() - vmPrintTextWidth(job, shown), edge = Length(2);
        int const x = rect.left
            + std::max(edge,
                alignment == 1       ? room / 2
                    : alignment == 2 ? room - edge
                                     : edge);
        int const y = rect.top + std::max(0, (rect.Height() - vmPrintLineHeight(job)) / 2);
        vmPrintTextAt(job, { x, y }, shown);
    }

    void DrawScrollBars(Rect rect, Style style)
    {
        int const width = Length(16);
        if (style & WS_VSCROLL)
            Line({ rect.right - width, rect.top }, { rect.right - width, rect.bottom });
        if (style & WS_HSCROLL)
            Line({ rect.left, rect.bottom - width }, { rect.right, rect.bottom - width });
    }

    void DrawControls(AttributeBlock const& container, Point corner)
    {
        bool const isTab = container.typeCode == SystemType::Tab;
        for (bool const drawsShapes : { true, false }) { // controls lie on them
            for (AttributeBlock const& control : container.children) {
                if (DescendsFrom(control.typeCode, SystemType::DrawnShape) == drawsShapes)
                    DrawControl(control, corner);
                if (isTab)
                    break; // the first page is seen
            }
        }
    }

    void DrawControl(AttributeBlock const& control, Point corner)
    {
        bool const isLine = control.typeCode == SystemType::Line;
        Rect const pixels = isLine ? Rect { control.x, control.y, control.width, control.height }
                                   : RectAt({ control.x, control.y }, { control.width, control.height });
        Rect const rect = Scaled(pixels.Offset(corner));
        UseFont(control);
        switch (control.typeCode) {
        case SystemType::Line:
            return Line(rect.TopLeft(), { rect.right, rect.bottom });
        case SystemType::Oval:
            return vmPrintOval(job, rect);
        case SystemType::RoundRectangle: {
            auto const& shape = control.As<ShapeExtension>();
            return vmPrintRoundRectangle(
                job, rect, { Length(shape.cornerWidth), Length(shape.cornerHeight) });
        }
        case SystemType::CheckBox:
        case SystemType::RadioButton:
            return DrawMark(control, rect);
        case SystemType::CommandButton:
            vmPrintRoundRectangle(job, rect, { 100, 100 });
            return TextIn(rect, control.text, 1);
        case SystemType::GroupBox:
            return DrawGroupBox(control, rect);
        case SystemType::StaticText:
        case SystemType::StaticHyperlink:
            if (control.borderStyle != Border::none)
                vmPrintRectangle(job, rect);
            return TextIn(rect, control.text, control.As<StaticTextExtension>().alignment);
        case SystemType::Picture:
        case SystemType::PictureHyperlink:
        case SystemType::PictureButton:
            return DrawPicture(control, rect);
        case SystemType::DropDownListBox:
        case SystemType::DropDownPictureListBox:
            return DrawDropDownList(control, rect);
        default:
            vmPrintRectangle(job, rect);
            DrawScrollBars(rect, control.style);
            if (!control.children.empty())
                DrawControls(control, Point { control.x, control.y } + corner);
            else
                TextIn(rect, control.text, 1);
        }
    }

    void DrawMark(AttributeBlock const& control, Rect rect)
    {
        int const side = Length(11), top = rect.top + (rect.Height() - side) / 2;
        bool const isBehind = control.style & BS_LEFTTEXT;
        int const left = isBehind ? rect.right - side : rect.left;
        Rect const mark { left, top, left + side, top + side };
        if (control.typeCode == SystemType::CheckBox)
            vmPrintRectangle(job, mark);
        else
            vmPrintOval(job, mark);
        TextIn({ isBehind ? rect.left : mark.right, rect.top, rect.right, rect.bottom }, control.text, 0);
    }

    void DrawGroupBox(AttributeBlock const& control, Rect rect)
    {
        int const line = vmPrintLineHeight(job), top = rect.top + line / 2, left = rect.left + line / 2;
        std::string const text = Label(control.text).text;
        int const right = text.empty() ? left : left + vmPrintTextWidth(job, text) + line;
        std::array const frame { Point { left, top }, Point { rect.left, top },
            Point { rect.left, rect.bottom }, Point { rect.right, rect.bottom }, Point { rect.right, top },
            Point { right, top } };
        vmPrintPolyline(job, frame);
        if (!text.empty())
            vmPrintTextAt(job, { left + line / 2, rect.top }, text);
    }

    void DrawPicture(AttributeBlock const& control, Rect rect)
    {
        auto const& picture = control.As<PictureExtension>().picture;
        if (auto const pixels = picture ? picture->Pixels() : nullptr)
            vmPrintPicture(job, *pixels, rect);
        else
            vmPrintRectangle(job, rect);
        TextIn(rect, control.text, 1);
    }

    void DrawDropDownList(AttributeBlock const& control, Rect rect)
    {
        bool const showsList = control.As<ListExtension>().showList;
        int const bottom = std::min(rect.bottom, rect.top + Length(22)), arrow = rect.right - Length(16);
        vmPrintRectangle(job, { rect.left, rect.top, rect.right, bottom });
        Line({ arrow, rect.top }, { arrow, bottom });
        TextIn({ rect.left, rect.top, arrow, bottom }, control.text, 0);
        if (showsList)
            vmPrintRectangle(job, { rect.left, bottom, rect.right, rect.bottom });
    }

    PrintJob& job;
    AttributeBlock const& main;
    double scale = unitsPerPixel;
    Point origin;
    int fontHeight = 0;
};

}

void PrintLayoutPicture(ReportWriter& writer, AttributeBlock const& object)
{
    int const font = vmPrintGetFont(writer.job);
    LayoutPicture(writer.job, object).Draw();
    vmPrintSetFont(writer.job, font);
}

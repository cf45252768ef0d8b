/*
 * Prints a line drawing of a window, a user object, a gridsheet object or a single control on the
 * page of a report. Draw measures the whole area in surface pixels, Fit derives one scale and
 * origin from it, and the drawing methods then convert their places as they print. So Fit has to
 * run before anything is drawn. UseFont has to run before Text, which breaks lines with the font
 * of the surface but prints them with a scaled one.
 */
#include "print/LayoutPicture.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/Labels.h"
#include "platform/gridsheet/FieldContent.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/Controls.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/Windows.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// The largest scale a picture gets; Fit can only lower it. At this scale a title bar of 18 pixels
// is 135 units high.
constexpr double unitsPerPixel = 7.5;
constexpr int pictureFont = 2;
constexpr int barHeight = 18, bandBarHeight = 15, scrollBarWidth = 16, markSide = 11;
constexpr int textMargin = 3; // of fields

Rect PlaceOf(AttributeBlock const& control)
{
    if (control.typeCode != SystemType::Line)
        return RectAt({ control.x, control.y }, { control.width, control.height });
    // The width and height of a line hold its second end, not a size, and the ends may come in
    // either order. From 30,5 to 10,5 the place is 10,5 to 31,6; the added pixel keeps a level or
    // upright line from having an empty place.
    auto const [left, right] = std::minmax(control.x, control.width);
    auto const [top, bottom] = std::minmax(control.y, control.height);
    return { left, top, right + 1, bottom + 1 };
}

// The result counts from the corner of the container's content, so it has to be offset before it
// is compared with places outside.
Rect AreaOfChildren(AttributeBlock const& container)
{
    Rect area;
    for (auto const& control : container.children)
        area = area.United(PlaceOf(control));
    return area;
}

bool HoldsControls(TypeCode type) { return type == SystemType::Window || type == SystemType::UserObject; }

// All places are pixels of the surface; only what prints turns them into lengths on the page.
class LayoutPicture {
public:
    LayoutPicture(ReportWriter const& writer, AttributeBlock const& object)
        : job(writer.job)
        , face(writer.options.pictureFace)
        , main(object)
    {
    }

    void Draw()
    {
        Rect const frame = PlaceOf(main);
        if (main.typeCode == SystemType::GridsheetObject) {
            Rect const bands = AreaOfBands();
            Fit(bands);
            DrawBands(bands.right);
        } else if (HoldsControls(main.typeCode)) {
            // Children count their places from below the title and menu bars.
            Point const inside = frame.TopLeft() + Point { 0, HeightOfBars() };
            // Controls may reach beyond the frame. They are measured too, so that the scale leaves
            // room for them.
            Fit(frame.United(AreaOfChildren(main).Offset(inside)));
            UseFont(main.font);
            DrawBars(frame);
            Frame(frame);
            DrawScrollBars({ frame.left, inside.y, frame.right, frame.bottom }, main.style);
            DrawControls(main, inside);
        } else { // it is one control itself
            Fit(frame);
            DrawControl(main, {});
        }
        // Printing an empty text at the bottom moves the print position there, so the report goes
        // on below the picture.
        vmPrintTextAt(job, { 0, bottom }, {});
        vmPrintText(job, "\r\n");
    }

private:
    // Below what stands on the page, and no larger than the room that is left there.
    void Fit(Rect area)
    {
        int const line = vmPrintLineHeight(job), top = vmPrintGetY(job) + line;
        // Places left of or above zero enlarge the area: from -20 to 380 the width is 400. The
        // lower limit of 1 avoids a division by zero.
        int const right = std::max(area.right, 1), height = std::max(area.bottom - std::min(area.top, 0), 1);
        int const left = std::min(area.left, 0);
        // If printWidth were 8000, a picture 1600 pixels wide would get 5 units per pixel instead
        // of 7.5, or fewer if the height left on the page demands it.
        scale = std::min({ unitsPerPixel, double(printWidth) / (right - left),
            double(printHeight - top - line) / height });
        // Needs the scale set just before. At scale 5 a left edge of -20 gives an origin of 100,
        // so that edge prints at 0. A positive left edge is not taken off, so the picture keeps
        // that distance.
        origin = { -Length(left), top - Length(std::min(area.top, 0)) };
        bottom = Scaled(Point { 0, area.bottom }).y;
    }

    int Length(int pixels) const { return static_cast<int>(std::lround(pixels * scale)); }
    Point Scaled(Point pixels) const { return Point { Length(pixels.x), Length(pixels.y) } + origin; }
    Rect Scaled(Rect pixels) const
    {
        // Both corners are converted, not the size, so rectangles that share an edge still share
        // it after rounding. At scale 2.5 the pixels 1 to 2 print from 3 to 5, whereas a
        // separately rounded width of 3 would end at 6.
        Point const from = Scaled(pixels.TopLeft()), to = Scaled(Point { pixels.right, pixels.bottom });
        return { from.x, from.y, to.x, to.y };
    }

    void Line(Point from, Point to) { vmPrintPolyline(job, std::array { Scaled(from), Scaled(to) }); }
    void Frame(Rect rect) { vmPrintRectangle(job, Scaled(rect)); }

    void UseFont(LogFont const& wanted)
    {
        // Two fonts are kept in step: this one measures as the surface does, and pictureFont
        // prints. A surface height of 12 becomes 10 pixels, which is 75 units at full scale.
        font = ControlFont(wanted);
        int const height = std::max(10, Length(GetTextMetrics(font).height * 5 / 6));
        // The print font is defined anew only when its height changes. As fontHeight starts at 0
        // and the height is at least 10, the first call for a picture always defines it.
        if (std::exchange(fontHeight, height) != height)
            vmPrintDefineFont(job, pictureFont, face, height, 400);
        vmPrintSetFont(job, pictureFont);
    }

    // In the same lines as on the surface.
    void Text(Rect place, std::string_view written, unsigned format)
    {
        std::string text = format & DT_NOPREFIX ? std::string(written) : Label(written).text;
        std::ranges::replace(text, '\t', ' ');
        if (format & DT_SINGLELINE)
            std::ranges::replace_if(
                text, [](char each) { return each == '\r' || each == '\n'; }, ' ');
        if (text.empty() || place.IsEmpty())
            return;
        // Cuts off what goes beyond the place, until the method returns.
        PrintClip const clip(job, Scaled(place));
        // Lines are broken with the surface font and the unscaled width, so the breaks do not
        // depend on the width of the printed letters.
        auto const lines = GetTextLines(font, text, place.Width(), format);
        int const lineHeight = GetTextMetrics(font).height;
        // In a place 40 high, two lines of 13 leave 14 to spare: centred text starts 7 down,
        // bottom text 14. Text that is too tall starts at the top.
        int const spare = std::max(0, place.Height() - lineHeight * static_cast<int>(lines.size()));
        int y = place.top + (format & DT_VCENTER ? spare / 2 : format & DT_BOTTOM ? spare : 0);
        for (auto const line : lines) {
            Rect const room = Scaled(Rect { place.left, y, place.right, y + lineHeight });
            // Measured on the page, because the printed letters differ in width from those of the
            // surface. A line that is too wide starts at the left edge and is clipped.
            int const beside = std::max(0, room.Width() - vmPrintTextWidth(job, line));
            int const before = format & DT_CENTER ? beside / 2 : format & DT_RIGHT ? beside : 0;
            vmPrintTextAt(job, { room.left + before, room.top }, line);
            y += lineHeight;
            if (y >= place.bottom)
                break;
        }
    }

    int HeightOfBars() const
    {
        auto const* const window = std::get_if<WindowExtension>(&main.extension);
        // A menu counts only below a title bar, so the result is 0, 18 or 36 pixels. DrawBars
        // tells from it whether there is a menu.
        return !window || !window->titleBar ? 0 : window->menuName.empty() ? barHeight : 2 * barHeight;
    }

    void DrawBars(Rect frame)
    {
        int const bars = HeightOfBars();
        if (bars == 0)
            return;
        DrawTitle(frame, main);
        if (bars == barHeight)
            return;
        Rect const menu { frame.left, frame.top + barHeight, frame.right, frame.top + 2 * barHeight };
        Line({ menu.left, menu.bottom }, { menu.right, menu.bottom });
        Text(menu, main.As<WindowExtension>().menuName, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    }

    void DrawTitle(Rect frame, AttributeBlock const& titled)
    {
        Rect title { frame.left, frame.top, frame.right, frame.top + barHeight };
        Line({ title.left, title.bottom }, { title.right, title.bottom });
        bool const isControl = titled.typeCode == SystemType::Gridsheet; // its boxes have bits of their own
        // The stored WS_CHILD bit is not relied on: it is set for a gridsheet control and cleared
        // for anything else before HasBox reads the style.
        Style const style = (titled.style & ~Style { WS_CHILD }) | (isControl ? WS_CHILD : Style { 0 });
        // Each box moves the edge of the title inwards, so the next one lies beside it and the
        // text is centred in the rest. With all three boxes, a title from 0 to 200 keeps 18 to 164
        // for its text.
        auto const takeBox = [&](Style box, int& side, int width) {
            if (!HasBox(style, titled.exStyle, box))
                return;
            side += width;
            Line({ side, title.top }, { side, title.bottom });
        };
        takeBox(WS_SYSMENU, title.left, barHeight);
        takeBox(WS_MAXIMIZEBOX, title.right, -barHeight);
        takeBox(WS_MINIMIZEBOX, title.right, -barHeight);
        Text(title, titled.text, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    }

    void DrawScrollBars(Rect rect, Style style)
    {
        bool const isDown = style & WS_VSCROLL, isAcross = style & WS_HSCROLL;
        // With both bars present each ends 16 pixels short, so they do not overlap in the corner.
        int const corner = isDown && isAcross ? scrollBarWidth : 0;
        if (isDown)
            DrawScrollBar({ rect.right - scrollBarWidth, rect.top, rect.right, rect.bottom - corner }, true);
        if (isAcross)
            DrawScrollBar(
                { rect.left, rect.bottom - scrollBarWidth, rect.right - corner, rect.bottom }, false);
    }

    void DrawScrollBar(Rect bar, bool isDown) // with the boxes of its arrows
    {
        Frame(bar);
        int const side = isDown ? bar.Width() : bar.Height();
        // A bar 16 wide and 100 long gets its lines at 16 and 84.
        for (int const place : { side, (isDown ? bar.Height() : bar.Width()) - side })
            if (isDown)
                Line({ bar.left, bar.top + place }, { bar.right, bar.top + place });
            else
                Line({ bar.left + place, bar.top }, { bar.left + place, bar.bottom });
    }

    Rect AreaOfBands() const
    {
        // The width starts at 1, so an object without bands still has one. Bands of 100 and 40 add
        // up to 170, with a name bar of 15 for each.
        Rect area { 0, 0, 1, 0 };
        for (auto const& band : main.children) {
            area.right = std::max(area.right, AreaOfChildren(band).right + textMargin);
            area.bottom += band.height + bandBarHeight;
        }
        return area;
    }

    // One below the other, each with its name under it, as in their painter.
    void DrawBands(int width)
    {
        int top = 0;
        for (auto const& band : main.children) {
            Rect const place = RectAt({ 0, top }, { width, band.height });
            Rect bar = RectAt({ 0, place.bottom }, { width, bandBarHeight });
            {
                // The clip ends with this block: controls cannot run into the name bar, yet the
                // frame drawn afterwards is not cut.
                PrintClip const clip(job, Scaled(place));
                DrawControls(band, place.TopLeft());
            }
            Frame(place);
            Frame(bar);
            // The controls of the band have left their own font behind.
            UseFont(main.font);
            bar.left += textMargin;
            Text(bar, band.name, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
            top = bar.bottom;
        }
    }

    void DrawControls(AttributeBlock const& container, Point corner)
    {
        bool const isTab = container.typeCode == SystemType::Tab;
        for (bool const drawsShapes : { true, false }) { // controls lie on them
            for (AttributeBlock const& control : container.children) {
                if (DescendsFrom(control.typeCode, SystemType::DrawnShape) == drawsShapes)
                    DrawControl(control, corner);
                // The break stands outside the test, so each pass looks at the first page alone,
                // which is drawn in the pass that suits its type.
                if (isTab)
                    break; // the first page is seen
            }
        }
    }

    void DrawControl(AttributeBlock const& control, Point corner)
    {
        Rect const rect = PlaceOf(control).Offset(corner);
        UseFont(control.font);
        // Asked before the type, so that a field is drawn as one even if its type also has a case
        // below.
        if (std::holds_alternative<GridsheetFieldExtension>(control.extension))
            return DrawField(control, rect);
        switch (control.typeCode) {
        case SystemType::Line:
            // Takes the ends as stored, because PlaceOf has sorted them: a line from 0,20 to 30,0
            // would otherwise slope the other way.
            return Line(
                Point { control.x, control.y } + corner, Point { control.width, control.height } + corner);
        case SystemType::Oval:
            return vmPrintOval(job, Scaled(rect));
        case SystemType::RoundRectangle: {
            auto const& shape = control.As<ShapeExtension>();
            return vmPrintRoundRectangle(
                job, Scaled(rect), { Length(shape.cornerWidth), Length(shape.cornerHeight) });
        }
        case SystemType::CheckBox:
        case SystemType::RadioButton:
            return DrawMarked(
                rect, control.text, control.typeCode == SystemType::CheckBox, control.style & BS_LEFTTEXT, 0);
        case SystemType::CommandButton:
            // These corners are in page units and do not shrink with the scale, unlike those of a
            // round rectangle.
            vmPrintRoundRectangle(job, Scaled(rect), { 100, 100 });
            return Text(rect, control.text, DT_CENTER | DT_VCENTER);
        case SystemType::GroupBox:
            return DrawGroupBox(control, rect);
        case SystemType::HScrollBar:
        case SystemType::VScrollBar:
            return DrawScrollBar(rect, control.typeCode == SystemType::VScrollBar);
        case SystemType::Gridsheet:
            return DrawGridsheet(control, rect);
        case SystemType::StaticText:
        case SystemType::StaticHyperlink: {
            if (control.borderStyle != Border::none)
                Frame(rect);
            int const alignment = control.As<StaticTextExtension>().alignment;
            return Text(rect, control.text, DT_WORDBREAK | AlignmentOf(alignment));
        }
        case SystemType::Picture:
        case SystemType::PictureHyperlink:
        case SystemType::PictureButton:
            return DrawPicture(control, rect);
        case SystemType::DropDownListBox:
        case SystemType::DropDownPictureListBox:
            return DrawDropDownList(control, rect);
        case SystemType::SingleLineEdit:
        case SystemType::MultiLineEdit:
        case SystemType::EditMask:
            return DrawEdit(control, rect);
        default:
            return DrawOther(control, rect);
        }
    }

    static unsigned AlignmentOf(int number)
    {
        return number == 1 ? DT_CENTER : number == 2 ? DT_RIGHT : DT_LEFT;
    }

    void DrawGridsheet(AttributeBlock const& control, Rect rect)
    {
        Frame(rect);
        // WS_CAPTION consists of two bits, one of which is WS_BORDER, so a plain border would pass
        // a test for any bit.
        if ((control.style & WS_CAPTION) == WS_CAPTION) {
            DrawTitle(rect, control);
            rect.top += barHeight;
        }
        DrawScrollBars(rect, control.style);
    }

    void DrawOther(AttributeBlock const& control, Rect rect)
    {
        Frame(rect);
        DrawScrollBars(rect, control.style);
        bool const isPage = control.typeCode == SystemType::UserObject; // its text is that of the tab
        // Only a control without children shows its text here; one with children shows them
        // instead, clipped to its frame.
        if (control.children.empty() && !isPage)
            return Text(rect, control.text, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        PrintClip const clip(job, Scaled(rect));
        DrawControls(control, rect.TopLeft());
    }

    void DrawField(AttributeBlock const& field, Rect rect)
    {
        FieldContent const content(field);
        auto const& look = content.look;
        bool const isColumn = field.typeCode == SystemType::GridsheetColumn;
        if (isColumn && look.editStyle == EditStyle::checkBox)
            return DrawMarked(rect, field.text, true, content.IsOn(Property::LeftText), DT_NOPREFIX);
        if (isColumn || field.borderStyle != Border::none)
            Frame(rect);
        // With a font 13 high, a field of 26 breaks its text into lines, and one of 25 shows a
        // single line centred in its height.
        bool const hasLines = rect.Height() >= 2 * GetTextMetrics(font).height;
        bool const isText = field.typeCode == SystemType::GridsheetText;
        Text(rect.Inflated(-textMargin, -1), isText ? field.text : content.Shown(content.Sample()),
            AlignmentOf(look.alignment) | DT_NOPREFIX
                | (hasLines ? DT_WORDBREAK : DT_SINGLELINE | DT_VCENTER));
    }

    void DrawEdit(AttributeBlock const& control, Rect rect)
    {
        Frame(rect);
        DrawScrollBars(rect, control.style);
        Rect const text { rect.left + textMargin, rect.top + 1,
            rect.right - (control.style & WS_VSCROLL ? scrollBarWidth : textMargin), rect.bottom };
        bool const hasLines = control.style & ES_MULTILINE, wraps = !(control.style & ES_AUTOHSCROLL);
        unsigned const alignment = control.style & ES_CENTER ? DT_CENTER
            : control.style & ES_RIGHT                       ? DT_RIGHT
                                                             : DT_LEFT;
        // Stays 0 for an edit with several lines that scrolls sideways: its text breaks only at
        // its own line ends.
        unsigned flow = 0;
        if (!hasLines)
            flow = DT_SINGLELINE | DT_VCENTER;
        else if (wraps)
            flow = DT_WORDBREAK;
        Text(text, control.text, alignment | DT_NOPREFIX | flow);
    }

    void DrawMarked(Rect rect, std::string_view text, bool isSquare, bool isBehind, unsigned format)
    {
        // In a place from 10 to 110 the mark takes 10 to 21 and the text starts at 24. With the
        // mark behind, it takes 99 to 110 and the text ends at 96.
        int const left = isBehind ? rect.right - markSide : rect.left;
        Rect const mark = RectAt({ left, rect.top + (rect.Height() - markSide) / 2 }, { markSide, markSide });
        if (isSquare)
            Frame(mark);
        else
            vmPrintOval(job, Scaled(mark));
        (isBehind ? rect.right : rect.left) += (isBehind ? -1 : 1) * (markSide + textMargin);
        Text(rect, text, format | DT_VCENTER);
    }

    void DrawGroupBox(AttributeBlock const& control, Rect rect)
    {
        constexpr int indent = 8;
        int const lineHeight = GetTextMetrics(font).height, top = rect.top + lineHeight / 2;
        std::string const text = Label(control.text).text;
        int const left = rect.left + indent,
                  right = text.empty() ? left : left + GetTextExtentPoint(font, text).width + 2 * textMargin;
        // Runs from the left of the text round the box to its right, which leaves a gap in the top
        // edge for the text. Without text both ends meet and the frame is closed.
        std::array const frame { Scaled(Point { left, top }), Scaled(Point { rect.left, top }),
            Scaled(Point { rect.left, rect.bottom }), Scaled(Point { rect.right, rect.bottom }),
            Scaled(Point { rect.right, top }), Scaled(Point { right, top }) };
        vmPrintPolyline(job, frame);
        // Label has already dealt with the ampersands; DT_NOPREFIX keeps one that is left from
        // being taken for a mark.
        Text(
            { left + textMargin, rect.top, right, rect.top + lineHeight }, text, DT_SINGLELINE | DT_NOPREFIX);
    }

    void DrawPicture(AttributeBlock const& control, Rect rect)
    {
        if (auto const pixels = PixelsOf(control.As<PictureExtension>().picture))
            vmPrintPicture(job, *pixels, Scaled(rect));
        else
            Frame(rect);
        // BS_CENTER is BS_LEFT and BS_RIGHT together, and BS_VCENTER is BS_TOP and BS_BOTTOM. The
        // text is therefore centred in a direction when both bits are set or neither is.
        Style const across = control.style & BS_CENTER, down = control.style & BS_VCENTER;
        Text(rect, control.text,
            DT_WORDBREAK
                | (across == BS_LEFT         ? DT_LEFT
                        : across == BS_RIGHT ? DT_RIGHT
                                             : DT_CENTER)
                | (down == BS_TOP           ? DT_TOP
                        : down == BS_BOTTOM ? DT_BOTTOM
                                            : DT_VCENTER));
    }

    void DrawDropDownList(AttributeBlock const& control, Rect rect)
    {
        constexpr int fieldHeight = 22;
        // The height of the control includes its open list. Of a height of 100 the field takes 22,
        // and the other 78 are framed only if the list is shown.
        Rect const field { rect.left, rect.top, rect.right, std::min(rect.bottom, rect.top + fieldHeight) };
        int const arrow = rect.right - scrollBarWidth;
        Frame(field);
        Line({ arrow, field.top }, { arrow, field.bottom });
        Text({ field.left + textMargin, field.top, arrow, field.bottom }, control.text,
            DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
        if (control.As<ListExtension>().showList)
            Frame({ rect.left, field.bottom, rect.right, rect.bottom });
    }

    PrintJob& job;
    std::string const& face;
    AttributeBlock const& main;
    double scale = unitsPerPixel;
    Point origin; // of the surface, on the page
    int bottom = 0; // on the page: where the text goes on
    Font font;
    int fontHeight = 0;
};

}

void PrintLayoutPicture(ReportWriter& writer, AttributeBlock const& object)
{
    // Drawing switches the job to pictureFont, so the font of the report is put back for the text
    // that follows.
    int const font = vmPrintGetFont(writer.job);
    LayoutPicture(writer, object).Draw();
    vmPrintSetFont(writer.job, font);
}

/*
 * Describes the graph as a kind of control: how its attributes are stored and how it is painted.
 * Simple properties go through one table of rows, while names with points, such as
 * "Values.DispAttr.TextSize", are taken apart in StorePart, which picks the text or axis and
 * leaves the rest to a table of that part. Painting works on a copy of the stored record,
 * completed with the title, colours and focus of the control.
 */
#include "platform/graph/Graph.h"
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/Painting.h"

namespace {

// The setter is a plain function pointer, which lambdas without captures convert to; that lets the
// tables be constexpr.
template<class Owner>
struct PartRow { // leads from an attribute to its field
    std::string_view attribute;
    bool (*store)(Owner&, Value const&);
};

// The field is a template argument, so each use yields a function of its own with the signature
// that a row needs. The value is converted to the type of the field before it is assigned.
template<auto member>
bool StoreIn(auto& owner, Value const& value)
{
    auto& place = owner.*member;
    return Assign(place, As<std::remove_reference_t<decltype(place)>>(value));
}

// Goes one level deeper than StoreIn, as these fields belong to the font inside the text block.
template<auto member>
bool StoreFont(GraphTextBlock& text, Value const& value)
{
    return StoreIn<member>(text.font, value);
}

// Pitch and family share one number: the pitch has the lowest two bits, the family the four bits
// from the fifth on.
constexpr int pitchBits = 3;

constexpr PartRow<GraphTextBlock> textRows[] = {
    { "TextSize", StoreFont<&LogFont::height> },
    { "Weight", StoreFont<&LogFont::weight> },
    { "FaceName", StoreFont<&LogFont::face> },
    { "Italic", StoreFont<&LogFont::italic> },
    { "UnderLine", StoreFont<&LogFont::underline> },
    { "Escapement", StoreFont<&LogFont::escapement> },
    { "FontCharSet", StoreFont<&LogFont::charSet> },
    { "FontPitch",
        [](GraphTextBlock& text, Value const& value) {
            int& both = text.font.pitchAndFamily;
            // The other bits are kept: pitch 1 stored into 0x22 gives 0x21.
            return Assign(both, (both & ~pitchBits) | (static_cast<int>(value.Integer()) & pitchBits));
        } },
    { "FontFamily",
        [](GraphTextBlock& text, Value const& value) {
            int& both = text.font.pitchAndFamily;
            // Family 1 stored into 0x21 keeps the pitch 1 and gives 0x11. The mask comes before
            // the shift, so a larger number cannot spill past its four bits.
            return Assign(both, (both & pitchBits) | static_cast<int>(value.Integer() & 0x0F) << 4);
        } },
    { "Alignment", StoreIn<&GraphTextBlock::alignment> },
    { "TextColor", StoreIn<&GraphTextBlock::textColor> },
    { "BackColor", StoreIn<&GraphTextBlock::backColor> },
    { "FillPattern", StoreIn<&GraphTextBlock::fillPattern> },
    { "Format", StoreIn<&GraphTextBlock::format> },
    { "DisplayExpression", StoreIn<&GraphTextBlock::displayExpression> },
    { "AutoSize", StoreIn<&GraphTextBlock::autoSize> },
};

template<auto member>
bool StoreDate(GraphAxisBlock& axis, Value const& value)
{
    // A value of another type is refused and the field left as it was; there is no conversion from
    // text or numbers.
    auto const* const date = std::get_if<DateTime>(&value);
    return date && Assign(axis.*member, *date);
}

constexpr PartRow<GraphAxisBlock> axisRows[] = {
    { "Label", StoreIn<&GraphAxisBlock::label> },
    { "AutoScale", StoreIn<&GraphAxisBlock::autoScale> },
    { "MinimumValue", StoreIn<&GraphAxisBlock::minimum> },
    { "MaximumValue", StoreIn<&GraphAxisBlock::maximum> },
    { "MinValDateTime", StoreDate<&GraphAxisBlock::minimumDate> },
    { "MaxValDateTime", StoreDate<&GraphAxisBlock::maximumDate> },
    { "RoundTo", StoreIn<&GraphAxisBlock::roundTo> },
    { "RoundToUnit", StoreIn<&GraphAxisBlock::roundToUnit> },
    { "MajorDivisions", StoreIn<&GraphAxisBlock::majorDivisions> },
    { "MinorDivisions", StoreIn<&GraphAxisBlock::minorDivisions> },
    { "ScaleValue", StoreIn<&GraphAxisBlock::scaleValue> },
    { "ScaleType", StoreIn<&GraphAxisBlock::scaleType> },
    { "Frame", StoreIn<&GraphAxisBlock::frame> },
    { "PrimaryLine", StoreIn<&GraphAxisBlock::primaryLine> },
    { "SecondaryLine", StoreIn<&GraphAxisBlock::secondaryLine> },
    { "MajorGridLine", StoreIn<&GraphAxisBlock::majorGridLine> },
    { "MinorGridLine", StoreIn<&GraphAxisBlock::minorGridLine> },
    { "DropLines", StoreIn<&GraphAxisBlock::dropLines> },
    { "OriginLine", StoreIn<&GraphAxisBlock::originLine> },
    { "MajorTic", StoreIn<&GraphAxisBlock::majorTic> },
    { "MinorTic", StoreIn<&GraphAxisBlock::minorTic> },
    { "ShadeBackEdge", StoreIn<&GraphAxisBlock::shadeBackEdge> },
    { "DataType", StoreIn<&GraphAxisBlock::dataType> },
    { "DisplayEveryNLabels", StoreIn<&GraphAxisBlock::everyNLabels> },
};

template<class Owner>
bool StoreAttribute(
    std::span<PartRow<Owner> const> rows, Owner& owner, std::string_view attribute, Value const& value)
{
    // Names have to match exactly, in upper and lower case too. An unknown one gives false and
    // changes nothing.
    auto const found = std::ranges::find(rows, attribute, &PartRow<Owner>::attribute);
    return found != rows.end() && found->store(owner, value);
}

std::string_view TakePart(std::string_view& path) // "Values" of "Values.DispAttr.TextSize"
{
    auto const point = path.find('.');
    std::string_view const part = path.substr(0, point);
    // Without a point, find returns npos, and npos + 1 wraps round to 0: the part is then the
    // whole path, and the path stays as it was.
    path.remove_prefix(point + 1);
    return part;
}

bool StoreText(GraphTextBlock& text, std::string_view attribute, Value const& value)
{
    return StoreAttribute<GraphTextBlock>(textRows, text, attribute, value);
}

bool StorePart(AttributeBlock& block, PropertyRow const& property, Value const& value)
{
    auto& record = block.As<GraphRecord>();
    std::string_view path = property.name;
    std::string_view const part = TakePart(path);
    // These three texts belong to the graph as a whole, so they are sorted out before an axis is
    // looked for.
    if (part == "TitleDispAttr")
        return StoreText(record.Text(GraphText::title), path, value);
    if (part == "LegendDispAttr")
        return StoreText(record.Text(GraphText::legend), path, value);
    if (part == "PieDispAttr")
        return StoreText(record.Text(GraphText::pie), path, value);
    // A part that is neither "Series" nor "Category" counts as the values axis.
    GraphAxisBlock& axis = record.Axis(part == "Series" ? GraphAxis::series
            : part == "Category"                        ? GraphAxis::category
                                                        : GraphAxis::values);
    // The point belongs to the test, so that only a path with something behind "DispAttr" is
    // taken. TakePart is called just to shorten the path: "DispAttr.TextSize" becomes "TextSize".
    if (path.starts_with("DispAttr."))
        return TakePart(path), StoreText(axis.texts, path, value);
    if (path.starts_with("LabelDispAttr."))
        return TakePart(path), StoreText(axis.labelText, path, value);
    // What remains is an attribute of the axis itself, as in "Values.AutoScale".
    return StoreAttribute<GraphAxisBlock>(axisRows, axis, path, value);
}

void DrawGraphControl(AttributeBlock const& block, DrawItemStruct const& item)
{
    // A copy, since the lines below overwrite fields that must not find their way back into the
    // stored record.
    GraphRecord record = block.As<GraphRecord>();
    record.title = block.text;
    record.textColor = block.textColor;
    record.backColor = block.backColor;
    // The stored flag permits the rectangle, the state of the item asks for it; both are needed.
    record.focusRectangle = record.focusRectangle && item.itemState & ODS_FOCUS;
    // A running application starts with an empty graph here, anything else shows the sample data.
    gsDrawGraph(*item.context, item.rect, record, block.isRunning ? GraphData() : gsSampleData(record));
}

// Each of these affects the picture alone, so a repaint is enough.
constexpr AttributeRow graphRows[] = {
    { Property::GraphType, Store<&GraphRecord::graphType>, WindowNeed::repaint },
    { Property::ShadeColor, Store<&GraphRecord::shadeColor>, WindowNeed::repaint },
    { Property::OverlapPercent, Store<&GraphRecord::overlapPercent>, WindowNeed::repaint },
    { Property::Spacing, Store<&GraphRecord::spacing>, WindowNeed::repaint },
    { Property::Elevation, Store<&GraphRecord::elevation>, WindowNeed::repaint },
    { Property::Rotation, Store<&GraphRecord::rotation>, WindowNeed::repaint },
    { Property::Perspective, Store<&GraphRecord::perspective>, WindowNeed::repaint },
    { Property::Depth, Store<&GraphRecord::depth>, WindowNeed::repaint },
    { Property::Legend, Store<&GraphRecord::legend>, WindowNeed::repaint },
    { Property::SeriesSort, Store<&GraphRecord::seriesSort>, WindowNeed::repaint },
    { Property::CategorySort, Store<&GraphRecord::categorySort>, WindowNeed::repaint },
    { Property::FocusRectangle, Store<&GraphRecord::focusRectangle>, WindowNeed::repaint },
};

// An owner-drawn button leaves its painting to the application, which ends in DrawGraphControl.
// The extension has to be a GraphRecord, because StorePart and DrawGraphControl both read the
// block as one.
constexpr KindRow rows[] = { { SystemType::Graph,
    { .windowClass = "Button",
        .style = childStyle | BS_OWNERDRAW,
        .frame = Frame::byBorder,
        .rows = graphRows,
        .makeExtension = Make<GraphRecord>,
        .storePart = StorePart,
        .draw = DrawGraphControl } } };
// The rows are constexpr and therefore ready before this global is constructed, whatever the order
// of start-up.
KindTable const table(rows);

}

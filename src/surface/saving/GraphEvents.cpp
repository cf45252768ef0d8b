/*
 * Builds the source text of a graph's create and destroy events. AttributeLines joins part
 * prefixes and attribute names to property names, looks each one up among the changed values of
 * the graph's symbol, and collects the assignments. GraphCreateEvent puts the lines that make the
 * title, legend, pie and axis objects before these assignments, because an assignment needs its
 * object to exist. GraphDestroyEvent takes the same parts down again.
 */
#include "surface/saving/GraphEvents.h"

#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "surface/saving/SourcePieces.h"
#include "symbols/ClassTypeSymbol.h"

namespace {

// In the order of source text
constexpr std::string_view textAttributes[] = { "TextSize", "Weight", "FaceName", "Italic", "UnderLine",
    "FontCharSet", "FontFamily", "FontPitch", "Alignment", "TextColor", "BackColor", "FillPattern", "Format",
    "DisplayExpression", "AutoSize", "Escapement" };
// Joined to an axis these must name properties of the graph type, as "Values." and "RoundTo" give
// "Values.RoundTo": Add dereferences what FindProperty returns without asking.
constexpr std::string_view axisAttributes[] = { "Label", "AutoScale", "ShadeBackEdge", "MinimumValue",
    "MaximumValue", "RoundTo", "RoundToUnit", "MajorDivisions", "MinorDivisions", "DisplayEveryNLabels",
    "Frame", "PrimaryLine", "SecondaryLine", "MajorGridLine", "MinorGridLine", "DropLines", "OriginLine",
    "ScaleType", "ScaleValue", "MajorTic", "MinorTic", "DataType" };
// Kept apart from the other axis attributes because they follow the texts of the axis.
constexpr std::string_view dateAttributes[] = { "MinValDateTime", "MaxValDateTime" };

class AttributeLines {
public:
    explicit AttributeLines(ClassTypeSymbol& graph)
        : symbol(graph)
    {
        // The order of these calls is the order of the lines in the event.
        AddText("TitleDispAttr.");
        for (std::string_view const axis : { "Category.", "Values.", "Series." }) {
            Add(axis, axisAttributes);
            AddText(std::string(axis) + "DispAttr.");
            AddText(std::string(axis) + "LabelDispAttr.");
            Add(axis, dateAttributes);
        }
        AddText("LegendDispAttr.");
        AddText("PieDispAttr.");
    }

    std::string text;

private:
    void AddText(std::string_view prefix) { Add(prefix, textAttributes); }

    void Add(std::string_view prefix, std::span<std::string_view const> attributes)
    {
        for (std::string_view const attribute : attributes) {
            auto const* const row = FindProperty(SystemType::Graph, std::string(prefix).append(attribute));
            // An attribute without a changed value gets no line, so the ancestor's value goes on
            // counting. The property is looked up as "UnderLine" but written as "Underline".
            if (auto const* const value = symbol.GetChangedValues().Find(*row); value && IsSeen(*row, *value))
                text.append(prefix)
                    .append(attribute == "UnderLine" ? "Underline" : attribute)
                    .append(1, '=')
                    .append(Literal(row->type, *value))
                    .append("\r\n");
        }
    }

    // A face name that SameName holds equal to the ancestor's is no change; other attributes are
    // written as soon as they are among the changed values.
    bool IsSeen(PropertyRow const& row, std::string const& value) const
    {
        return !row.name.ends_with(".FaceName")
            || !SameName(value, symbol.GetAncestorType()->GetValueText(row));
    }

    // Gives a value the form of the language: strings are escaped and quoted, "2001-02-03
    // 04:05:06" becomes DateTime(2001-02-03,04:05:06), and the rest stays as it is stored.
    static std::string Literal(TypeCode type, std::string const& value)
    {
        if (type == SimpleType::String)
            return '"' + EscapeStringObject(value) + '"';
        if (type != SimpleType::DateTime)
            return value;
        // Without a blank, min turns npos into the length, so that the whole value is the date and
        // the time becomes 00:00:00.
        auto const blank = std::min(value.find(' '), value.size());
        return FormatText("DateTime(%s,%s)", value.substr(0, blank),
            blank < value.size() ? value.substr(blank + 1) : "00:00:00");
    }

    ClassTypeSymbol& symbol;
};

}

std::string GraphCreateEvent(WrittenClass const& graph, bool isDescendant)
{
    // Worked out first, because a descendant with neither changed values nor objects of its own
    // gets no event.
    auto const values = AttributeLines(*graph.symbol).text + ListOwn(graph, "this.%s=create %s\r\n");
    if (isDescendant && values.empty())
        return {};
    auto text = FormatText("on %s.create\r\n", graph.name);
    if (isDescendant) {
        // The ancestor's event makes the parts, so a descendant calls it instead of making them
        // again.
        text += "call super::create\r\n";
    } else {
        for (char const* const part : { "TitleDispAttr", "LegendDispAttr", "PieDispAttr" })
            text += FormatText("%s = create grDispAttr\r\n", part);
        for (char const* const axis : { "Series", "Category", "Values" })
            text += FormatText("%s = create grAxis\r\n%s.DispAttr = create grDispAttr\r\n%s.LabelDispAttr = "
                               "create grDispAttr\r\n",
                axis, axis, axis);
    }
    return text + values + "end on\r\n";
}

std::string GraphDestroyEvent(WrittenClass const& graph)
{
    auto text = FormatText(
        "on %s.destroy\r\ndestroy TitleDispAttr\r\ndestroy LegendDispAttr\r\ndestroy PieDispAttr\r\n",
        graph.name);
    // The texts of an axis go before the axis through which they are reached.
    for (char const* const axis : { "Series", "Category", "Values" })
        text += FormatText(
            "destroy %s.DispAttr\r\ndestroy %s.LabelDispAttr\r\ndestroy %s\r\n", axis, axis, axis);
    return text + ListOwn(graph, "destroy(this.%s)\r\n") + "end on\r\n";
}

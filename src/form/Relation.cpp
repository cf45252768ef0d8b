/*
 * Turns column pairs into a working relation between the master and the detail of a form. Set
 * gives both SELECTs the columns they need, compiles the generated script and only then stores
 * three things that must agree: the master's event script, its Tag and the detail's link columns.
 * Get reads the pairs back from the Tag, not from the script. Keep translates the pairs of an
 * earlier state into the present column names and stores them through Set.
 */
#include "form/Relation.h"

#include "controls/GridsheetColumns.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/source/ScriptParts.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "resources/TextIds.h"
#include "symbols/ScriptChanges.h"

#include <algorithm>

namespace {

constexpr std::string_view event = "rowfocuschanged";
struct ValueCall {
    char const *function, *type;
};
// The function goes into the generated script, the type word into the Tag. Both come from here so
// that they agree for a column. Decimal columns have a function of their own but share the type
// word "number" with the other numeric kinds.
ValueCall CallFor(SelectedColumn const* column)
{
    switch (KindOfColumn(column ? column->type : std::string())) {
    case ColumnKind::decimal:
        return { "GetItemDecimal", "number" };
    case ColumnKind::number:
    case ColumnKind::longNumber:
    case ColumnKind::real:
        return { "GetItemNumber", "number" };
    case ColumnKind::date:
        return { "GetItemDate", "date" };
    case ColumnKind::time:
        return { "GetItemTime", "time" };
    case ColumnKind::dateTime:
    case ColumnKind::timestamp:
        return { "GetItemDateTime", "datetime" };
    default:
        return { "GetItemString", "string" };
    }
}

// Empty: the column is gone.
std::string PresentName(
    SelectedColumns const& former, SelectedColumns const& present, std::string const& name)
{
    // A name that the former selection does not know cannot be followed, so it is returned as it
    // stands.
    auto const* const column = FindColumn(former, name);
    if (!column)
        return name;
    // The result of FindAgain is indexed by the place in the former columns, hence the pointer
    // difference. It holds only as long as FindColumn points into that same vector.
    auto const* const found
        = FindAgain(former, present)[static_cast<std::size_t>(column - former.columns.data())];
    return found ? found->name : std::string();
}

constexpr std::string_view onlyBeeps = "\r\nbeep(1)\r\n";

// Without the lines that were generated for an earlier relation.
std::string OwnLines(std::string_view body, std::string_view master)
{
    std::string lines(body);
    // This must stay the same as the beginning of the text that Calls writes, up to the closing
    // bracket. Otherwise a new relation would be put before the old lines instead of replacing
    // them.
    auto const first = FormatText("long lRow\r\nif %s.Describe(\"gridsheet.queryMode\")", master);
    constexpr std::string_view last = "\r\nend if\r\n";
    // The search text starts with a line break directly before "end if", so the indented inner
    // "end if" does not match. The added line break lets a block be found that ends the body
    // without one; erase then stops at the end of the string by itself.
    if (auto const begin = lines.find(first); begin != lines.npos)
        if (auto const end = (lines + "\r\n").find(last, begin); end != lines.npos)
            lines.erase(begin, end + last.size() - begin);
    // Two characters are added for the comparison and again for the position: a body of a line
    // break and beep(1) has 9 characters, and 9 + 2 - 11 = 0, so all of it goes.
    if ((lines + "\r\n").ends_with(onlyBeeps))
        lines.erase(lines.size() + 2 - onlyBeeps.size());
    // Mere white space counts as nothing, so that Script appends no blank lines.
    return lines.find_first_not_of(" \t\r\n") == lines.npos ? std::string() : lines;
}

}

JoinedGridsheets::JoinedGridsheets(PainterRecord& record)
    : master(record, GridsheetRole::master)
    , detail(record, GridsheetRole::detail)
    , isManyToOne(FindByRole(record, GridsheetRole::masterOfOne))
    , painter(record)
{
}

ColumnPairs JoinedGridsheets::Get() const
{
    auto pairs = ReadPairs(master.control->GetPropertyText(Property::Tag));
    // An empty column list says nothing about what is gone, so the pairs stay in that case.
    auto const isGone = [](SelectedColumns const& selected, std::string const& name) {
        return !selected.columns.empty() && !FindColumn(selected, name);
    };
    std::erase_if(pairs, [&](ColumnPair const& pair) {
        return isGone(master.selected, pair.from) || isGone(detail.selected, pair.to);
    });
    return pairs;
}

std::string JoinedGridsheets::Calls(ColumnPairs const& pairs, SelectedColumns const& ofMaster) const
{
    auto const name = master.control->GetName();
    auto text = FormatText("long lRow\r\nif %s.Describe(\"gridsheet.queryMode\")<>\"yes\" then\r\n"
                           "   lRow = %s.GetRow()\r\n   if lRow <> 0 then\r\n      %s.Retrieve(&\r\n",
        name, name, detail.control->GetName());
    // The last pair is recognised by its address, not its value, and closes the call and both "if"
    // blocks. The others end in "&", which continues the line. Without pairs the text would stay
    // open, so Script calls this only when there are some.
    for (auto const& pair : pairs)
        text += FormatText("                %s.%s( lRow, \"%s\" )%s", name,
            CallFor(FindColumn(ofMaster, pair.from)).function, EscapeSourceText(pair.from),
            &pair == &pairs.back() ? " )\r\n   end if\r\nend if\r\n" : ", & \r\n");
    return text;
}

// Lines that the developer wrote stay, behind the generated ones.
std::string JoinedGridsheets::Script(ColumnPairs const& pairs, SelectedColumns const& ofMaster) const
{
    auto& runtime = painter.environment.runtime;
    auto const object = master.control->GetClassRef();
    auto const id = FindEvent(runtime, object, event);
    // Without a script for the event there are no own lines to keep.
    auto const former = id == noScript ? std::nullopt : vmGetScriptText(runtime, object, id);
    auto const own = former ? OwnLines(SplitScript(*former).body, master.control->GetName()) : std::string();
    auto const generated = pairs.empty() ? std::string(onlyBeeps) : Calls(pairs, ofMaster) + "\r\n";
    return FormatText("on %s;", event) + generated + own + (own.empty() ? "" : "\r\n") + "end on";
}

bool JoinedGridsheets::Set(ColumnPairs pairs)
{
    // With an unreadable SELECT nothing is written. Handing over the present pairs still succeeds
    // without a message, so a dialog can be left by OK.
    if (!Failure().empty()) {
        bool const isAsBefore = pairs == Get();
        if (!isAsBefore)
            MessageBox(
                painter.frameWindow, Failure(), LoadString(TextId::SetDetailError), MB_ICONEXCLAMATION);
        return isAsBefore;
    }
    BusyMessage const busy(painter.environment, TextId::EstablishingRelation);
    auto const ofMaster = master.SelectFor(pairs, &ColumnPair::from);
    auto const ofDetail = ofMaster ? detail.SelectFor(pairs, &ColumnPair::to) : std::nullopt;
    // The detail is asked only after the master succeeded, so this one test covers both.
    if (!ofDetail)
        return false;
    auto const object = master.control->GetClassRef();
    auto const script = Script(pairs, ofMaster->columns);
    auto& compiler = painter.environment.compiler;
    // Compiled before anything is stored, so a script with errors leaves the form as it was. The
    // compile is ended in either case, before the result is looked at.
    bool const isRight = cmpCompileScript(compiler, object, script);
    cmpEndCompile(compiler);
    if (!isRight) { // what the developer wrote into it
        auto const& messages = compiler.Messages();
        auto const first = std::ranges::find(messages, MessageKind::error, &CompilerMessage::kind);
        MessageBox(painter.frameWindow, first == messages.end() ? std::string() : first->text,
            LoadString(TextId::SetDetailError), MB_ICONEXCLAMATION);
        return false;
    }
    std::string tag;
    std::vector<std::string> links;
    for (auto const& pair : pairs) {
        // The types are looked up in the extended selection, not in master.selected, which may
        // still lack a column of the new pairs.
        tag += WritePair(CallFor(FindColumn(ofMaster->columns, pair.from)).type, pair);
        links.push_back(pair.to);
    }
    // Opened before the first change, so that SELECTs, script, Tag and link columns are undone
    // together.
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::RelationStep));
    if (!master.Use(*ofMaster) || !detail.Use(*ofDetail))
        return false;
    SetEventText(painter.services, object, event, script);
    master.control->SetPropertyText(Property::Tag, tag);
    GridsheetIn(*detail.control)
        ->SetPropertyText(Property::LinkColumns, links.empty() ? "" : FormatStringList(links));
    return true;
}

void JoinedGridsheets::Keep(JoinedGridsheets const& before)
{
    // With a Gridsheet absent or a SELECT unreadable, the names cannot be compared, so the stored
    // relation is left alone.
    if (!AreThere() || !Failure().empty())
        return;
    auto pairs = before.Get();
    for (auto& pair : pairs) {
        pair.from = PresentName(before.master.selected, master.selected, pair.from);
        pair.to = PresentName(before.detail.selected, detail.selected, pair.to);
    }
    // Runs after the renaming, because it compares with the present names. A pair goes as soon as
    // one of its sides is gone. If none is left, Set stores the script that only beeps.
    std::erase_if(pairs, [&](ColumnPair const& pair) {
        return !FindColumn(master.selected, pair.from) || !FindColumn(detail.selected, pair.to);
    });
    Set(pairs);
}

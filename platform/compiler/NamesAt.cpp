/*
 * Lists the names that could be written at the caret of a script. StatementBefore scans the text
 * up to the caret, decides whether a name fits there and gives the path before a point. NameList
 * collects names with their types, and its ClassOf takes the first match, so the order in which
 * names are added is also their precedence. Without a path, cmpNamesAt returns everything from the
 * locals out to the global functions. With one, it finds the class of the first step in that list
 * and follows the other steps from class to class, to return the members of the last.
 */
#include "platform/compiler/NamesAt.h"

#include "platform/catalogue/BuiltInFunctions.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/compiler/KnownNames.h"
#include "platform/compiler/Statements.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/Variables.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <set>

namespace {

// One step of what stands before a point: "dw_1", "of_find()", "ids[3]".
struct Step {
    // A view into the script, which must outlive the path.
    std::string_view name;
    // True for "of_find()" and false for "ids[3]". ClassOf uses it to keep functions and events
    // apart from variables.
    bool isCall = false;
};

// The statement up to the caret, without the word that is being typed.
class StatementBefore {
public:
    StatementBefore(std::string_view text, std::size_t begin);

    bool TakesNames() const { return takesNames; }
    // The word being typed is already gone, so for "dw_1.Set" the last token left is the point.
    bool IsMember() const { return !tokens.empty() && IsSign(tokens.size() - 1, '.'); }
    std::vector<Step> Path() const; // of a member; empty when it is no path of names

private:
    std::string_view TextOf(std::size_t index) const
    {
        return text.substr(tokens[index].begin, tokens[index].end - tokens[index].begin);
    }
    bool IsSign(std::size_t index, char sign) const
    {
        return tokens[index].kind == TokenKind::sign && text[tokens[index].begin] == sign;
    }
    Word WordAt(std::size_t index) const
    {
        return tokens[index].kind == TokenKind::name ? FindWord(TextOf(index)).word : Word::None;
    }
    bool SkipBrackets(std::size_t& index) const;

    // Starts at the beginning of the script even though scanning starts later, so token positions
    // count from there.
    std::string_view const text;
    std::vector<SourceToken> tokens;
    bool takesNames = true;
};

StatementBefore::StatementBefore(std::string_view before, std::size_t begin)
    : text(before)
{
    TokenScanner scanner(text, begin);
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        bool const isLineComment = token.kind == TokenKind::comment && text.substr(token.begin, 2) == "//";
        // A token that ends at the caret is still being written: inside a string, a comment or a
        // number no name fits.
        if (token.end == text.size()
            && (token.isUnclosed || isLineComment || token.kind == TokenKind::number))
            takesNames = false;
        // Added before it is judged because IsSign works by index. A line end or ';' then clears
        // everything, which leaves the last statement alone, while a continuation is dropped by
        // itself and the statement goes on over the line.
        tokens.push_back(token);
        if (token.kind == TokenKind::lineEnd || IsSign(tokens.size() - 1, ';'))
            tokens.clear();
        else if (token.kind == TokenKind::comment || token.kind == TokenKind::continuation)
            tokens.pop_back();
    }
    // A name that touches the caret is the word being typed. With a space behind it, it stays and
    // counts as a finished word.
    if (!tokens.empty() && tokens.back().kind == TokenKind::name && tokens.back().end == text.size())
        tokens.pop_back();
    while (!tokens.empty() && WordAt(tokens.size() - 1) == Word::Qualifier) // "event" and the like
        tokens.pop_back();
    // Two plain names in a row declare something.
    if (!tokens.empty() && tokens.back().kind == TokenKind::name)
        takesNames = takesNames && WordAt(tokens.size() - 1) != Word::None;
}

// From the closing bracket to before the opening one
bool StatementBefore::SkipBrackets(std::size_t& index) const
{
    // Has to start on a closing bracket. For "of_find(a[1])" the depth goes 1, 2, 1, 0 from the
    // right, and index ends on of_find. Round and square brackets are counted together.
    for (int depth = 0;; --index) {
        if (IsSign(index, ')') || IsSign(index, ']'))
            ++depth;
        else if (IsSign(index, '(') || IsSign(index, '['))
            --depth;
        // Tested before the depth, so that index cannot fall below 0. A bracket that opens the
        // statement has no name before it, and the answer is false even when the pair is complete.
        if (index == 0)
            return false;
        if (depth == 0) {
            --index;
            return true;
        }
    }
}

std::vector<Step> StatementBefore::Path() const
{
    std::vector<Step> path;
    // Only to be called when IsMember is true: without tokens, size() - 1 would wrap around.
    for (auto index = tokens.size() - 1;;) { // a point
        if (index == 0)
            return {};
        --index;
        Step step;
        // Several pairs can follow one name: "of_list()[2]" passes first the square and then the
        // round ones, and counts as a call.
        while (IsSign(index, ')') || IsSign(index, ']')) {
            step.isCall = step.isCall || IsSign(index, ')');
            if (!SkipBrackets(index))
                return {};
        }
        if (tokens[index].kind != TokenKind::name)
            return {};
        step.name = TextOf(index);
        // The walk goes from right to left, so each step is put in front: "parent.dw_1." gives
        // parent, then dw_1.
        path.insert(path.begin(), step);
        if (index == 0 || !IsSign(index - 1, '.'))
            return path;
        --index;
    }
}

// Collects names as seen from one object, which stays the same while members of other classes are
// added. IsHidden needs this: a private member shows only when that object itself declares it, not
// when an ancestor or another class does.
class NameList {
public:
    NameList(Runtime& classes, ClassRef owner)
        : runtime(classes)
        , store(classes.classes())
        , object(owner)
    {
    }

    void AddLocals(std::vector<ScriptNames::Variable> const&);
    void AddArguments(std::vector<Argument> const&);
    void AddMembers(ClassRef);
    void AddVariables(EntryId, VariableScope, NameKind);
    void AddExternalFunctions(ClassRef declaredIn);
    void AddGlobalFunctions();

    ClassRef ClassOf(Step const&) const; // of what the step leads to

    std::vector<KnownName> names;

private:
    bool IsHidden(std::string_view name, Access access, EntryId declaredIn) const
    {
        return name.starts_with("__") || (access == Access::Private && declaredIn != object.entry);
    }
    void AddVariable(VariableDeclaration const&, NameKind, EntryId scope);
    void AddScripts(ClassRef);
    void AddFunctions(TypeCode);

    Runtime& runtime;
    ClassStore& store;
    ClassRef const object;
};

void NameList::AddLocals(std::vector<ScriptNames::Variable> const& variables)
{
    // The object's entry goes along as the scope, so ClassOf looks for the type near the object
    // first.
    for (auto const& [type, variable] : variables)
        names.push_back(
            { std::string(variable.name), NameKind::local, std::string(type.name), object.entry });
}

void NameList::AddArguments(std::vector<Argument> const& arguments)
{
    for (auto const& argument : arguments)
        if (argument.passing != Passing::variableList)
            names.push_back({ .name = argument.name,
                .kind = NameKind::argument,
                .type = argument.type,
                .scope = object.entry,
                .isArray = !argument.bounds.empty() });
}

void NameList::AddMembers(ClassRef ref)
{
    for (auto const nested : FindNestedObjects(store, ref)) {
        auto const& name = store.Find(nested)->name;
        names.push_back({ name, NameKind::field, name, nested.entry });
    }
    for (auto const& [owner, variable] : FindInstanceVariables(store, ref))
        if (!IsHidden(variable->name, variable->access, owner.entry))
            AddVariable(*variable, NameKind::instance, owner.entry);
    // System properties carry no scope, so their types are looked for by name alone.
    for (auto const* row : PropertiesOf(store.SystemType(ref)))
        if (row)
            names.push_back(
                { std::string(row->name), NameKind::field, std::string(SystemTypeName(row->type)) });
    AddScripts(ref);
}

void NameList::AddScripts(ClassRef ref)
{
    // Goes from the class up through its ancestors. A function that several of them have is listed
    // for each, the nearest first, which is the one ClassOf finds.
    for (auto owner = ref; owner.isDeveloper(); owner = store.Ancestor(owner)) {
        if (auto const* record = store.Find(owner))
            for (auto const& script : record->scripts) {
                auto const& prototype = script.prototype;
                // Functions count as declared in any case, events only when the script carries a
                // declaration.
                bool const isDeclared = script.isFunction || script.declaration != Script::notDeclared;
                if (isDeclared && prototype.listed
                    && !IsHidden(prototype.name, prototype.access, owner.entry))
                    names.push_back(
                        { prototype.name, script.isFunction ? NameKind::function : NameKind::event,
                            prototype.returnType, owner.entry, prototype.arguments });
            }
        AddExternalFunctions(owner);
    }
    // Goes on with the system classes, from the object's own system type up to the one without an
    // ancestor.
    for (auto const* row = FindSystemClass(store.SystemType(ref)); row;
         row = FindSystemClass(row->ancestor)) {
        AddFunctions(row->code);
        for (auto const& event : EventsOf(row->code))
            if (event.id != createEvent && event.id != destroyEvent) // nobody calls them by hand
                names.push_back({ std::string(event.name), NameKind::event, std::string(event.returnType), {},
                    ReadArgumentList(event.arguments) });
    }
}

void NameList::AddExternalFunctions(ClassRef declaredIn)
{
    // The list is a temporary that lives as long as the loop, so its strings can be moved out.
    // IsHidden has to read the name before that.
    for (auto& function : ReadPrototypesText(vmGetPrototypesText(runtime, declaredIn)))
        if (!IsHidden(function.name, function.access, declaredIn.entry))
            names.push_back({ .name = std::move(function.name),
                .kind = NameKind::function,
                .type = std::move(function.returnType),
                .scope = declaredIn.entry,
                .arguments = std::move(function.arguments),
                .isExternal = true });
}

void NameList::AddFunctions(TypeCode owner)
{
    for (auto const& function : FunctionsOf(owner))
        names.push_back({ std::string(function.name), NameKind::function, std::string(function.returnType),
            {}, ReadArgumentList(function.arguments) });
}

void NameList::AddVariables(EntryId entry, VariableScope scope, NameKind kind)
{
    for (auto const& variable : ReadScopedVariables(store, entry, scope))
        AddVariable(variable, kind, entry);
}

void NameList::AddVariable(VariableDeclaration const& variable, NameKind kind, EntryId scope)
{
    names.push_back({ .name = variable.name,
        .kind = kind,
        .type = variable.type,
        .scope = scope,
        .isArray = !variable.bounds.empty() });
}

// Each one is looked for only in the library that has it: there may be hundreds of both.
void NameList::AddGlobalFunctions()
{
    auto const extension = SourceExtension(SystemType::FunctionObject);
    // When two libraries have a function of the same name, the one that comes first in the library
    // list counts.
    std::set<std::string, NameOrder> known;
    for (auto const& path : runtime.libraryList) {
        auto const held = HoldLibrary(path); // once for all that are read now
        for (auto const& name : vmListLibraryEntries(runtime, SystemType::FunctionObject, path)) {
            if (!known.insert(name).second)
                continue;
            auto const ref = store.MainClass(store.entries.Find(path, FormatText("%s%s", name, extension)));
            auto const ids = vmGetFunctionTable(runtime, ref);
            // A function object without an entry in its table is still offered, with no return
            // type and no arguments.
            auto const prototype
                = ids.empty() ? ScriptPrototype() : vmGetScriptPrototype(runtime, ref, ids.front());
            names.push_back(
                { name, NameKind::function, prototype.returnType, ref.entry, prototype.arguments });
        }
    }
    // Added last, so a function of the same name from the libraries is found before the system's.
    AddFunctions(SystemType::GlobalFunctions);
}

ClassRef NameList::ClassOf(Step const& step) const
{
    // Both the name and the kind have to fit: "find()" passes over a variable called find, and
    // "find" passes over the function.
    auto const found = std::ranges::find_if(names, [&](KnownName const& each) {
        bool const isCalled = each.kind == NameKind::function || each.kind == NameKind::event;
        return isCalled == step.isCall && SameName(each.name, step.name);
    });
    // An unknown name without brackets is tried as a class name, as in "w_main."; an unknown call
    // leads nowhere. A function that returns nothing has an empty type and ends below as well.
    auto const type = found != names.end() ? WithoutSize(found->type)
        : step.isCall                      ? std::string_view()
                                           : step.name; // the one object of a class
    if (type.empty())
        return {};
    return FindTypeClass(runtime, found != names.end() ? found->scope : object.entry, type);
}

}

std::vector<KnownName> cmpNamesAt(
    Compiler& compiler, ClassRef object, std::string_view script, std::size_t caret)
{
    auto& runtime = compiler.runtime;
    auto const header = SplitScript(script).header;
    // Never shorter than the header, so that cutting the header off below stays within the text.
    // With a header of 20 characters and the caret at 12, before has 20, and the test of the caret
    // then returns nothing.
    auto const before = script.substr(0, std::max(caret, header.size()));
    StatementBefore const statement(before, header.size());
    auto const path = statement.IsMember() ? statement.Path() : std::vector<Step>();
    if (!statement.TakesNames() || caret < header.size() || (statement.IsMember() && path.empty()))
        return {};

    auto const body = before.substr(header.size());
    // Works on the text before the caret, so variables declared further down are not offered.
    auto const locals = CollectDeclarations(body);
    auto const last = locals.empty() ? PlacedName() : locals.back().variable;
    // Catches what StatementBefore lets through, a further name behind a comma. In "long a, b" the
    // last variable stands at 8 and is 1 long, which makes 9, the size of the body.
    if (!last.name.empty() && last.place + last.name.size() == body.size()) // it is being typed
        return {};

    ClassRef const application = compiler.application ? *compiler.application : ClassRef();
    NameList all(runtime, object);
    all.AddLocals(locals);
    ScriptPrototype prototype;
    if (ReadScriptDeclaration(header, prototype))
        all.AddArguments(prototype.arguments.empty()
                ? KnownNames(runtime, application).ArgumentsOf(object, prototype.name)
                : prototype.arguments);
    // From here on the order follows KnownNames::FindVariable: own members, those of the classes
    // around the object, shared, then global variables. Another order would let ClassOf pick a
    // hidden name.
    for (auto ref = object; ref.isDeveloper(); ref = vmGetEnclosingClass(runtime, ref))
        all.AddMembers(ref);
    all.AddVariables(object.entry, VariableScope::shared, NameKind::shared);
    all.AddVariables(application.entry, VariableScope::global, NameKind::global);
    all.AddExternalFunctions(application);
    all.AddGlobalFunctions();
    if (path.empty())
        return std::move(all.names);

    auto const& first = path.front();
    auto const pronoun = first.isCall ? std::nullopt : FindPronoun(runtime, object, first.name);
    auto ref = pronoun ? *pronoun : all.ClassOf(first);
    // Made for the edited object and not for the class on the path, so that private members of
    // other classes stay hidden.
    NameList members(runtime, object);
    // For "parent.dw_1." the first round lists the members of parent and finds dw_1 among them;
    // the second lists those of dw_1, has no step left and returns them. The end is tested after
    // AddMembers, so a path of one step works too.
    for (auto step = path.begin() + 1;; ++step) {
        members.names.clear();
        // Once a step has no class, nothing is offered, rather than names that may not fit.
        if (!ref)
            return {};
        members.AddMembers(ref);
        if (step == path.end())
            return std::move(members.names);
        ref = members.ClassOf(*step);
    }
}

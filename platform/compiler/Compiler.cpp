/*
 * Opens a compile when the first call needs it and judges texts one by one against the known
 * names, which all calls share until cmpEndCompile drops them. Messages pile up over the calls of
 * one compile. Checking an entry first copies its texts and then passes each to Compiler::Judge,
 * while building an entry is left to the class store, whose failure becomes a single message.
 */
#include "platform/compiler/Compiler.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/compiler/TextCheck.h"
#include "platform/runtime/ClassStore.h"

#include <utility>

namespace {

bool IsText(ClassRecord const& record, ClassPiece const& piece)
{
    switch (piece.kind) {
    case PieceKind::globalVariables:
    case PieceKind::sharedVariables:
    case PieceKind::instanceVariables:
    case PieceKind::prototypes:
        return true;
    // The type piece counts as a text only in a structure.
    case PieceKind::type:
        return record.ancestor == systemClass(SystemType::Structure);
    default:
        return false;
    }
}

struct ObjectText {
    ClassRef object;
    std::string text;
};

// Copies: while they are read, other entries are loaded, and this one may follow its ancestor.
std::vector<ObjectText> CollectTexts(ClassStore& store, EntryId entry)
{
    std::vector<ObjectText> texts;
    auto const* classes = store.Open(entry);
    // An entry that cannot be opened gives no texts, and so no messages.
    for (auto const index : classes ? classes->WritingOrder() : std::vector<ClassIndex>()) {
        auto const& record = *classes->Find(index);
        if (record.isOrphan) // nothing of it runs
            continue;
        ClassRef const object { entry, ClassEntry::NumberOf(index) };
        for (auto const& piece : record.pieces)
            if (IsText(record, piece))
                texts.push_back({ object, std::string(piece.source.Content()) });
        for (auto const& script : record.scripts)
            texts.push_back({ object, std::string(script.source.Content()) });
    }
    std::erase_if(texts, [](auto const& each) { return each.text.empty(); });
    return texts;
}

}

Compiler::Compiler(
    Runtime& classes, ClassRef const* currentApplication, Ref<Connection> const* openConnection)
    : runtime(classes)
    , application(currentApplication)
    , connection(openConnection)
{
}

// Defined here because the header only declares KnownNames, and unique_ptr needs the whole type to
// delete it.
Compiler::~Compiler() = default;

void Compiler::Begin()
{
    // A compile that is open keeps its names and messages. Application and connection are read
    // only when one opens, so a change to either counts from the next compile on.
    if (names)
        return;
    messages.clear();
    names = std::make_unique<KnownNames>(
        runtime, application ? *application : ClassRef(), connection ? connection->get() : nullptr);
}

bool Compiler::Judge(ClassRef object, std::string_view text)
{
    TextCheck check(*names, object, text);
    auto const* record = runtime.classes().Find(object);
    // The two switches only hide messages. The result comes from the check itself, so hiding a
    // kind does not change it.
    for (auto& message : check.Messages(record ? record->name : std::string_view()))
        if ((givesInformation || message.kind != MessageKind::information)
            && (tellsObsolete || message.kind != MessageKind::obsolete))
            messages.push_back(std::move(message));
    return check.IsRight();
}

bool cmpCompileScript(Compiler& compiler, ClassRef object, std::string_view text)
{
    compiler.Begin();
    return compiler.Judge(object, text);
}

void cmpCheckScripts(Compiler& compiler, EntryId entry)
{
    compiler.Begin();
    // The result of each text is dropped, so an error in one does not keep the next from being
    // judged.
    for (auto const& [object, text] : CollectTexts(compiler.runtime.classes(), entry))
        compiler.Judge(object, text);
}

std::vector<std::string> cmpFindUndeclared(Compiler& compiler, EntryId entry)
{
    cmpCheckScripts(compiler, entry);
    // Taking the set out leaves an empty one behind, so the next entry in the same open compile
    // reports only its own names.
    auto const found = std::exchange(compiler.names->undeclared, {});
    return { found.begin(), found.end() };
}

bool cmpCompileEntry(Compiler& compiler, EntryId entry)
{
    compiler.Begin();
    auto& classes = compiler.runtime.classes();
    if (classes.Compile(entry))
        return true;
    auto const& failure = classes.Failure();
    compiler.messages.push_back({ MessageKind::error, failure.entry, {}, failure.line, failure.reason });
    return false;
}

// The messages stay readable after this; they are cleared when the next compile opens.
void cmpEndCompile(Compiler& compiler) { compiler.names = nullptr; }

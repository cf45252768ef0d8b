#include "platform/compiler/Compiler.h"

#include "platform/runtime/ClassStore.h"

void Compiler::Begin()
{
    if (!isOpen)
        messages.clear();
    isOpen = true;
}

bool cmpCompileScript(Compiler& compiler, ClassRef object, std::string_view text)
{
    compiler.Begin();
    auto const* record = compiler.runtime.classes().Find(object);
    TokenScanner scanner(text);
    int line = 1;
    bool isRight = true;
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        if (token.isUnclosed)
            compiler.messages.push_back({ MessageKind::error, record ? record->name : "", {}, line,
                token.kind == TokenKind::comment ? "A comment begins here and never ends."
                                                 : "A text begins here and does not end in its line." });
        isRight = isRight && !token.isUnclosed;
        line += static_cast<int>(std::count(text.begin() + static_cast<std::ptrdiff_t>(token.begin),
            text.begin() + static_cast<std::ptrdiff_t>(token.end), '\n'));
    }
    return isRight;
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

void cmpEndCompile(Compiler& compiler) { compiler.isOpen = false; }

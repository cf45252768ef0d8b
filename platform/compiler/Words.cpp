/*
 * Tells what a word means to the reader of scripts. FindWord looks it up in one map made from two
 * sources: the table here gives a word its part in a statement, and the list of reserved words
 * decides whether it is reserved. A word found in neither is a plain name.
 */
#include "platform/compiler/Words.h"

#include "platform/source/ReservedWords.h"
#include "platform/values/Names.h"

namespace {

struct WordRow {
    std::string_view text;
    Word word;
    bool isObsolete = false;
};
// Words may share a meaning, as commit, connect, disconnect and rollback do. An entry here does
// not make a word reserved, so a new one that has to be reserved must be in the other list as
// well. Only goto is marked as obsolete.
constexpr WordRow rows[] = {
    { "and", Word::And },
    { "call", Word::Call },
    { "case", Word::Case },
    { "catch", Word::Catch },
    { "choose", Word::Choose },
    { "close", Word::SqlBeforeName },
    { "commit", Word::ShortSql },
    { "connect", Word::ShortSql },
    { "constant", Word::VariableQualifier },
    { "continue", Word::Continue },
    { "create", Word::Create },
    { "declare", Word::Sql },
    { "delete", Word::Sql },
    { "describe", Word::SqlBeforeName },
    { "destroy", Word::Destroy },
    { "disconnect", Word::ShortSql },
    { "do", Word::Do },
    { "dynamic", Word::Qualifier },
    { "else", Word::Else },
    { "elseif", Word::ElseIf },
    { "end", Word::End },
    { "event", Word::Qualifier },
    { "execute", Word::Sql },
    { "exit", Word::Exit },
    { "false", Word::Value },
    { "fetch", Word::Sql },
    { "finally", Word::Finally },
    { "for", Word::For },
    { "function", Word::Qualifier },
    { "goto", Word::Goto, true },
    { "halt", Word::Halt },
    { "if", Word::If },
    { "indirect", Word::VariableQualifier },
    { "insert", Word::Sql },
    { "is", Word::Is },
    { "loop", Word::Loop },
    { "next", Word::Next },
    { "not", Word::Not },
    { "null", Word::Value },
    { "open", Word::SqlBeforeName },
    { "or", Word::Or },
    { "parent", Word::Value },
    { "post", Word::Qualifier },
    { "prepare", Word::Sql },
    { "private", Word::VariableQualifier },
    { "privateread", Word::VariableQualifier },
    { "privatewrite", Word::VariableQualifier },
    { "protected", Word::VariableQualifier },
    { "protectedread", Word::VariableQualifier },
    { "protectedwrite", Word::VariableQualifier },
    { "public", Word::VariableQualifier },
    { "return", Word::Return },
    { "rollback", Word::ShortSql },
    { "select", Word::Sql },
    { "selectblob", Word::Sql },
    { "static", Word::Qualifier },
    { "step", Word::Step },
    { "super", Word::Value },
    { "systemread", Word::VariableQualifier },
    { "systemwrite", Word::VariableQualifier },
    { "then", Word::Then },
    { "this", Word::Value },
    { "throw", Word::Throw },
    { "to", Word::To },
    { "trigger", Word::Qualifier },
    { "true", Word::Value },
    { "try", Word::Try },
    { "until", Word::Until },
    { "update", Word::SqlBeforeName },
    { "updateblob", Word::Sql },
    { "using", Word::Using },
    { "while", Word::While },
};

}

WordMeaning FindWord(std::string_view name)
{
    // Filled at the first call and kept from then on; the language sees to it that this happens
    // once, even with several threads.
    static NameMap<WordMeaning> const words = [] {
        NameMap<WordMeaning> result;
        for (auto const& row : rows)
            result[std::string(row.text)] = { row.word, IsReservedWord(row.text), row.isObsolete };
        // emplace leaves an entry that is already there, so words of the table keep their meaning
        // and only the rest become OtherReserved.
        for (auto const word : ReservedWords())
            result.emplace(word, WordMeaning { Word::OtherReserved, true, false });
        return result;
    }();
    // The default meaning is Word::None, neither reserved nor obsolete.
    auto const found = words.find(name);
    return found == words.end() ? WordMeaning() : found->second;
}

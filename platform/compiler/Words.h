#pragma once

#include <cstdint>
#include <string_view>

// Words that mean something to the reader of scripts, each in its place only: elsewhere those that are not
// reserved are plain names.
enum class Word : std::uint8_t {
    None,
    OtherReserved, // has no meaning of its own within a statement
    And,
    Call,
    Case,
    Catch,
    Choose,
    Continue,
    Create,
    Destroy,
    Do,
    Else,
    ElseIf,
    End,
    Exit,
    Finally,
    For,
    Goto,
    Halt,
    If,
    Is,
    Loop,
    Next,
    Not,
    Or,
    Qualifier, // of a call: event function post trigger static dynamic
    Return,
    ShortSql, // commit and the like, which also end with their line
    Sql,
    SqlBeforeName, // update and the like
    Step,
    Then,
    Throw,
    To,
    Try,
    Until,
    Using,
    Value, // this parent super true false
    VariableQualifier, // private, systemread
    While,
};

struct WordMeaning {
    Word word = Word::None;
    bool isReserved = false;
    bool isObsolete = false; // kept for old scripts
};
WordMeaning FindWord(std::string_view name);

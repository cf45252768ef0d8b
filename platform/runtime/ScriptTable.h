#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/values/OnDemand.h"

#include <unordered_map>

// A piece of source text as it was handed over or read, with what stands before its declaration line. Taken
// away it waits here, so that it can come back to its place and its comments.
struct SourceText {
    std::string text;
    std::uint32_t begin = 0;
    std::uint32_t place = 0; // among the pieces of the text that was read; 0: it came later
    bool isTakenAway = false;

    std::string_view Whole() const { return isTakenAway ? std::string_view() : text; }
    std::string_view Content() const { return isTakenAway ? std::string_view() : Last(); }
    std::string_view Last() const { return std::string_view(text).substr(begin); } // taken away or not
    void Set(std::string_view next)
    {
        isTakenAway = next.empty();
        if (!isTakenAway)
            text.replace(begin, std::string::npos, next);
    }
};

struct Script {
    static constexpr int notDeclared = -1; // the text of an inherited event

    ScriptId id = noScript;
    bool isFunction = false;
    bool declaresItself = false; // an event that only its text tells of
    int declaration = notDeclared; // place among the events that this class declares
    std::uint32_t stamp = 0; // changes with the text; 0: no text
    ScriptPrototype prototype;
    SourceText source;

    bool IsOrphan() const { return prototype.inherited; } // the ancestor has lost the event
};

// The scripts of a class in the order of its text. Finding one does not take longer when there are many.
class ScriptTable {
public:
    auto begin() const { return scripts.begin(); }
    auto end() const { return scripts.end(); }
    bool empty() const { return scripts.empty(); }
    std::size_t size() const { return scripts.size(); }

    // Ids and their order may be changed here.
    std::vector<Script>& Edit()
    {
        isIndexed = false;
        return scripts;
    }
    Script& Add(Script script)
    {
        isIndexed = false;
        return scripts.emplace_back(std::move(script));
    }
    template<class Condition>
    bool Remove(Condition condition)
    {
        bool const isFound = std::erase_if(scripts, condition) > 0;
        isIndexed = isIndexed && !isFound;
        return isFound;
    }
    Script* Find(ScriptId);

private:
    std::vector<Script> scripts;
    OnDemand<std::unordered_map<ScriptId, std::size_t>> places; // of the first one with each id
    bool isIndexed = false;
};

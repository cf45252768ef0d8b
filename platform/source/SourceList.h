#pragma once

#include "platform/values/Names.h"

#include <optional>
#include <vector>

// A list in braces, with the comments that somebody has written beside its items:
//     this.Control[]={this.cb_ok,& // leaves the window
//     this.sle_1}
struct SourceList {
    struct Item {
        std::string key; // the same for all spellings, and by the former names
        bool isRenamed = false;
        std::string_view ahead, words, toComma, behind; // the last one goes to the end of the line
    };

    std::string_view head, tail; // with the braces
    std::vector<Item> items;
};

// Nothing: there is none.
std::optional<SourceList> FindList(std::string_view source, NameMap<std::string> const& formerNames = {});

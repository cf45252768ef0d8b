#pragma once

#include "surface/saving/WrittenClass.h"

class Runtime;

// A line for each object that is declared in the container, with its name in all places.
std::string ListOwn(WrittenClass const& container, std::string_view line);

// The texts that an entry consists of, each made anew from the painted object.
class SourcePieces {
public:
    SourcePieces(Runtime&, WrittenClass const& main);

    std::string Forward() const; // names every type that the entry declares
    std::string Type(WrittenClass const&, std::string_view container = {}) const;
    std::string CreateEvent(WrittenClass const&) const;
    std::string DestroyEvent(WrittenClass const&) const;
    // Of a tab and its pages; empty when nothing new lies in them.
    std::string TabCreateEvent(WrittenClass const&) const;
    std::string TabDestroyEvent(WrittenClass const&) const;
    std::string PlacedDestroyEvent(WrittenClass const&) const; // of a control made from a user object

private:
    std::string KeptType(WrittenClass const&, std::string_view container) const;
    std::string Origin(WrittenClass const&) const;
    bool CallsAncestor(WrittenClass const& tabOrPage) const;
    std::string Header(WrittenClass const&, std::string_view container) const;
    std::string Descriptors(WrittenClass const&) const;
    std::string Events(WrittenClass const&) const;
    void AddForward(std::vector<WrittenClass> const&, WrittenClass const& container, std::string&) const;

    Runtime& runtime;
    WrittenClass const& main;
    std::string const mainAncestor;
};

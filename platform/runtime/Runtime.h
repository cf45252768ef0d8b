#pragma once

#include "platform/values/ClassIds.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class ClassStore;
class ClaimHolder;
class NamedPicture;
class OleObject;

struct HeldClaim {
    ClaimHolder const* holder = nullptr;
    EntryId entry;
    bool edits = false;
    int uses = 0;
};

// The classes, scripts and libraries that all painters share. The calls on it stand by theme in Classes.h,
// PainterClaims.h, Instances.h, Scripts.h, Source.h and Libraries.h.
class Runtime {
public:
    Runtime();
    ~Runtime();
    Runtime(Runtime const&) = delete;
    Runtime& operator=(Runtime const&) = delete;

    static constexpr EntryId systemEntry() { return ::systemEntry; }
    ClassStore& classes() { return *store; }

    std::vector<std::string> libraryList; // search path; the first one is the default library
    std::vector<HeldClaim> claims; // kept by PainterClaims.h
    std::unordered_map<std::string, std::weak_ptr<NamedPicture>> pictures; // kept by NamedPictures.h
    std::unordered_map<ClassRef, std::shared_ptr<OleObject const>>
        paintedDocuments; // of OLE controls, for a preview

private:
    std::unique_ptr<ClassStore> store;
};

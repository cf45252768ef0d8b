#pragma once

#include "platform/runtime/DeclarationReader.h"
#include "platform/runtime/ScriptTable.h"
#include "platform/source/SourceSections.h"
#include "platform/values/AttributeSet.h"
#include "platform/values/Names.h"

#include <algorithm>
#include <map>
#include <memory>

using ClassIndex = std::uint16_t; // place of a class in its entry
constexpr ClassIndex noClass = 0xFFFF;

struct ClassPiece {
    PieceKind kind = PieceKind::type;
    SourceText source;
};

struct FieldValue {
    std::uint16_t field = 0;
    Value value;
};

// What only few classes have.
struct RareContent {
    AttributeSet descriptors;
    NameMap<Value> variableValues; // of inherited variables
    std::string variableLines; // of the type declaration that give these values
    std::vector<VariableDeclaration> members; // of a structure
    std::vector<ClassIndex> order; // controls, pages or menu items that the create event lists
    bool isWholeOrder = false; // else the inherited ones stand before them
    struct FormerScript {
        std::size_t order = 0;
        SourceText source;
    };
    std::map<ScriptId, FormerScript> formerScripts; // that were taken out
    std::optional<std::vector<VariableDeclaration>>
        variables; // of the variables text, read when somebody asks
};

// A class of an entry. It holds what differs from its ancestor.
struct ClassRecord {
    std::string name;
    ClassRef ancestor;
    ClassIndex enclosing = noClass;
    std::uint32_t place = 0; // among all classes that were ever added to the entry
    bool isMember = false; // declared by the ancestor of the entry
    bool isInferred = false; // a member that the entry's own text does not name
    bool isOrphan = false; // a member that the ancestor has no longer: nobody sees it
    bool isForwardOnly = false; // its declaration was made from the forward part
    bool isAutoInstantiate = false;
    bool lacksAncestor = false; // it is missing or damaged: the pieces stay as they are until it is back
    std::vector<FieldValue> values; // by field
    std::vector<ClassPiece> pieces; // by kind
    ScriptTable scripts;
    OnDemand<RareContent> rare;

    bool IsDeleted() const { return !name.empty() && name.front() == 7; }
    bool IsShown() const { return !isOrphan && !IsDeleted(); }
    // The ancestor has lost this one, too. It stays for what the entry has put into it.
    bool IsLostContainer() const { return isMember && ancestor.isSystem(); }

    ClassPiece* FindPiece(PieceKind kind)
    {
        auto const found = std::ranges::find(pieces, kind, &ClassPiece::kind);
        return found == pieces.end() || found->source.isTakenAway ? nullptr : &*found;
    }
    SourceText& SourceOf(PieceKind); // makes room for one that is not there
    std::vector<SourceText const*> Sources() const; // in the order in which they are written
    Script* FindScript(ScriptId id) { return scripts.Find(id); }
    Value const* FindValue(int field) const
    {
        auto const found = std::ranges::lower_bound(values, field, {}, &FieldValue::field);
        return found == values.end() || found->field != field ? nullptr : &found->value;
    }
};

#pragma once

#include "platform/development/ServiceRegistry.h"

#include <array>
#include <functional>
#include <memory>
#include <string>

class ITypeSymbol;

// Helps with an object in a painter, and looks it over at each save. Through the services it finds the
// painter, which it tells of what it has changed, and all types (ISymbolServer).
class CodeAssistant {
public:
    virtual ~CodeAssistant() = default;

    virtual void Invoke(ServiceRegistry&, ITypeSymbol& /*object*/) { } // attached, or chosen in the menu
    virtual std::vector<std::string> Check(ServiceRegistry&, ITypeSymbol& object) = 0; // what it objects to
};

// What an assistant is for. It is offered while such a thing is selected.
enum class AssistantCategory : std::uint8_t { visualObject, customClass, standardClass, control, script };

struct AssistantEntry {
    std::string id; // kept with the objects that it is attached to
    std::string name;
    int picture = 0;
    std::function<std::unique_ptr<CodeAssistant>()> create; // null: it cannot work now
};

// The assistants that whoever extends the environment has registered: a service.
struct AssistantCatalog {
    std::array<std::vector<AssistantEntry>, 5> categories;

    std::vector<AssistantEntry>& In(AssistantCategory category)
    {
        return categories[static_cast<std::size_t>(category)];
    }
};

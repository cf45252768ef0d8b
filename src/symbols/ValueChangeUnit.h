#pragma once

#include "platform/development/UndoUnit.h"

#include <utility>

class ServiceRegistry;

// Something that is declared came, went or changed: its states before and after. How one state takes the
// place of another, and what Undo calls that, is told beside each kind of state.
template<class State>
class ValueChangeUnit final : public UndoUnit {
public:
    ValueChangeUnit(ServiceRegistry& site, State former, State next)
        : services(site)
        , before(std::move(former))
        , after(std::move(next))
        , description(DescribeChange(before, after))
    {
    }

    bool Undo() override { return Exchange(services, after, before); }
    bool Redo() override { return Exchange(services, before, after); }
    std::string Description() const override { return description; }

private:
    ServiceRegistry& services;
    State before, after;
    std::string const description; // it is asked for after each step
};

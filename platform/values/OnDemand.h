#pragma once

#include <memory>

// A part that is made when somebody needs it, and copied with its owner.
template<class Part>
class OnDemand {
public:
    OnDemand() = default;
    OnDemand(OnDemand&&) = default;
    OnDemand(OnDemand const& other)
        : part(other.part ? std::make_unique<Part>(*other.part) : nullptr)
    {
    }
    OnDemand& operator=(OnDemand other)
    {
        part = std::move(other.part);
        return *this;
    }

    Part const* Find() const { return part.get(); }
    Part& Get()
    {
        if (!part)
            part = std::make_unique<Part>();
        return *part;
    }

private:
    std::unique_ptr<Part> part;
};

#pragma once

// The painters library, started as long as this lives. Needs a screen, and whatever uses the library goes
// first.
struct StartedPainters {
    StartedPainters();
    ~StartedPainters();
    StartedPainters(StartedPainters const&) = delete;
    StartedPainters& operator=(StartedPainters const&) = delete;
};

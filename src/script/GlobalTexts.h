#pragma once

class ServiceRegistry;

// Global declarations go to the application that is current. So all that was typed for one is stored before
// another takes its place. False: there is a mistake, which is shown.
[[nodiscard]] bool StoreGlobalTexts(ServiceRegistry& painter);

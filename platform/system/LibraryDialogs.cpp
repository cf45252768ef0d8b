#include "platform/system/LibraryDialogs.h"

#include "platform/runtime/Source.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"

void libReportOpenFailure(
    Environment& environment, Window owner, std::string_view caption, std::string_view name)
{
    auto const& failure = vmGetSourceFailure(environment.runtime);
    auto const place = failure.line ? formatText("%s, line %i", failure.entry, failure.line) : failure.entry;
    sysMessageBox(environment, owner, caption, MB_ICONEXCLAMATION, openFailureText, name,
        place + ": " + failure.reason);
}

/*
 * Builds the list of windows from which a new form can start: the standard styles, then the
 * windows in the libraries whose comment marks them as a style. These and the entries that hosts
 * add all pass through one insertion, which refuses known names and a full list. The list is
 * filled once and stays in the object that the caller hands over, so later calls read no library
 * again.
 */
#include "form/FormStyles.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/system/Settings.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr std::size_t mostStyles = 25;

// The first style of a name wins: a standard style listed earlier keeps out a window of the same
// name from a library. False also means that the list is full.
bool Add(FormStyles& known, FormStyle style)
{
    bool const isKnown = std::ranges::any_of(
        known.styles, [&](FormStyle const& each) { return SameName(each.window, style.window); });
    if (isKnown || known.styles.size() >= mostStyles)
        return false;
    known.styles.push_back(std::move(style));
    return true;
}

void AddStandardStyles(PainterRecord const& painter, FormStyles& styles)
{
    auto const library = devStyleLibrary(painter.environment);
    for (auto const style :
        { TextId::FreeFormStyle, TextId::GridStyle, TextId::OneToManyStyle, TextId::ManyToOneStyle }) {
        auto const text = LoadString(style);
        // The text holds the window's name, a blank and the description: "w_plain One record"
        // gives "w_plain" and "One record". Without a blank the whole text serves as both, because
        // npos + 1 is 0.
        auto const blank = text.find(' ');
        Add(styles, { text.substr(0, blank), library, text.substr(blank + 1) });
    }
}

// False: it is no style, or one that is known.
bool AddEntry(FormStyles& known, std::string_view entry, std::string_view comment)
{
    auto const text = Trimmed(comment);
    // The longer prefix comes first, otherwise "Style: Orders" would be described as ": Orders".
    for (std::string_view const prefix : { "Style:", "Style" })
        if (SameName(text.substr(0, prefix.size()), prefix))
            return Add(known,
                { std::string(WithoutExtension(entry)), known.library,
                    std::string(Trimmed(text.substr(prefix.size()))) });
    return false;
}

}

// The entry is recorded under the library that was listed last. Null texts, or a painter without
// the service, give false.
bool PF_UtilFormStyleLoadEntry(char const* entry, char const* comment, PainterRecord& painter)
{
    auto* const styles = painter.services.GetService<FormStyles>();
    return styles && entry && comment && AddEntry(*styles, entry, comment);
}

std::vector<FormStyle> const& ListFormStyles(PainterRecord& painter, FormStyles& known)
{
    // Whatever is already in the list, from an earlier call or from a host, is returned as it
    // stands.
    if (!known.styles.empty())
        return known.styles;
    if (sysGetSettingInt(painter.environment, "window", "ShowStandardStyles", 1) != 0)
        AddStandardStyles(painter, known);
    // In the first library the developer still draws his own.
    for (auto const& path : painter.environment.runtime.libraryList | std::views::drop(1)) {
        auto const held = HoldLibrary(path);
        if (!held.library)
            continue;
        // Must be set before the entries are added, because AddEntry copies it into each style.
        known.library = path;
        for (auto const& entry : vmLibEnumEntries(*held.library, ".srw$"))
            if (auto const info = vmLibGetEntryInfo(*held.library, entry))
                AddEntry(known, entry, info->comment);
    }
    // Even when the setting turns the standard styles off, they are offered if the libraries have
    // none. The dialog counts on at least one style.
    if (known.styles.empty())
        AddStandardStyles(painter, known);
    return known.styles;
}

#include "form/FormStyles.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/LibraryList.h"
#include "platform/system/Settings.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

constexpr std::size_t mostStyles = 25;

bool Add(NewForm& form, FormStyle style)
{
    bool const isKnown = std::ranges::any_of(
        form.styles, [&](FormStyle const& known) { return sameName(known.window, style.window); });
    if (isKnown || form.styles.size() >= mostStyles)
        return false;
    form.styles.push_back(std::move(style));
    return true;
}

void AddStandardStyles(PainterRecord& painter)
{
    constexpr int first = static_cast<int>(TextId::FreeFormStyle),
                  last = static_cast<int>(TextId::ManyToOneStyle);
    auto const library = devStyleLibrary(painter.environment);
    for (int id = first; id <= last; ++id) {
        auto const text = LoadString(TextId { id });
        auto const blank = text.find(' ');
        Add(painter.newForm, { text.substr(0, blank), library, text.substr(blank + 1) });
    }
}

std::string_view WithoutBlanks(std::string_view text)
{
    return text.substr(std::min(text.find_first_not_of(' '), text.size()));
}

}

bool PF_UtilFormStyleLoadEntry(char const* entry, char const* comment, PainterRecord& painter)
{
    auto text = WithoutBlanks(comment);
    for (std::string_view const prefix : { "Style:", "Style" })
        if (sameName(text.substr(0, prefix.size()), prefix))
            return Add(painter.newForm,
                { std::string(WithoutExtension(entry)), painter.newForm.library,
                    std::string(WithoutBlanks(text.substr(prefix.size()))) });
    return false;
}

void ListFormStyles(PainterRecord& painter)
{
    auto& form = painter.newForm;
    if (!form.styles.empty())
        return;
    if (sysGetSettingInt(painter.environment, "window", "ShowStandardStyles", 1) != 0)
        AddStandardStyles(painter);
    auto const& libraries = painter.environment.runtime.libraryList;
    for (auto const& path : libraries) {
        auto const library = &path == &libraries.front() ? nullptr : vmOpenLibrary(path, LibraryAccess::Read);
        if (!library)
            continue;
        form.library = path;
        for (auto const& entry : vmLibEnumEntries(*library, ".srw$"))
            if (auto const info = vmLibGetEntryInfo(*library, entry))
                PF_UtilFormStyleLoadEntry(entry.c_str(), info->comment.c_str(), painter);
    }
    if (form.styles.empty())
        AddStandardStyles(painter);
}

// What the desktop does for a program beside showing its window.
#include "platform/CodePage.h"
#include "platform/windows/desktop/DesktopFront.h"

#include <SDL.h>
#include <gio/gio.h>

#include <utility>

// The desktop ends lines with one character, the program with two.
void DesktopFront::OfferText(std::string_view text)
{
    copiedText = ToUtf8(text);
    std::erase(copiedText, '\r');
    clipboard->Offer(copiedText);
}

// What is copied here and is no text, such as controls, the desktop does not know: it stays until another
// program copies something.
void DesktopFront::TakeCopiedText(bool isCopyMade)
{
    auto found = clipboard->Read(isCopyMade);
    bool const isKnown = found == copiedText;
    if (!found || ((found->empty() || isKnown) && !isCopyMade))
        return;
    copiedText = *std::move(found);
    std::string text;
    for (char const character : copiedText) {
        if (character == '\n' && !text.ends_with('\r'))
            text += '\r';
        text += character;
    }
    InputCopiedText(text, isKnown);
}

bool DesktopFront::OpenFile(std::string const& path)
{
    char* const address = g_filename_to_uri(path.c_str(), nullptr, nullptr);
    bool const isOpened = address && OpenAddress(address);
    g_free(address);
    return isOpened;
}

bool DesktopFront::OpenAddress(std::string const& url)
{
    return g_app_info_launch_default_for_uri(url.c_str(), nullptr, nullptr);
}

std::string DesktopFront::ProgramFor(std::string const& path)
{
    GFile* const file = g_file_new_for_path(path.c_str());
    GAppInfo* const program = g_file_query_default_handler(file, nullptr, nullptr);
    std::string const name = program ? FromUtf8(g_app_info_get_name(program)) : "";
    if (program)
        g_object_unref(program);
    g_object_unref(file);
    return name;
}

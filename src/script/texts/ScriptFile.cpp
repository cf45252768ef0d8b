/*
 * Lets the developer choose a file and returns its text in the code page. The dialog gets a check
 * that also reads the file, so the text is there once a file is accepted.
 */
#include "script/texts/ScriptFile.h"

#include "platform/CodePage.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/FileContent.h"
#include "platform/values/Formats.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"

namespace {

// 16 << 20 is 16,777,216 bytes; ReadFile gets it as its limit.
constexpr std::uintmax_t largestScript = 16 << 20;

// Files of today are in UTF-8.
std::string ToCodePage(std::string_view file)
{
    // A text that is not valid UTF-8 is taken as it is, without conversion.
    auto const text = WithoutMark(file);
    if (!IsUtf8(text))
        return std::string(text);
    // The conversion goes on after this call.
    if (!IsInCodePage(text))
        InputLostLetters();
    return FromUtf8(text);
}

}

std::optional<std::string> AskForScriptFile(Window owner, CodeKind kind)
{
    bool const isForExternals = kind == CodeKind::localExternals || kind == CodeKind::globalExternals;
    std::optional<std::string> text;
    auto const reads = [&](std::string const& file) {
        text = ReadFile(FindFile(file), largestScript);
        // An empty file passes. UTF-16 with Latin letters does not, as it has zero bytes.
        if (text && text->find('\0') == text->npos)
            return true;
        MessageBox(owner, FormatText("\"%s\" is no text, or cannot be read.", file),
            LoadString(TextId::ScriptCaption), MB_ICONEXCLAMATION);
        return false;
    };
    auto const file = vmGetOpenFileName({ .owner = owner,
        .title = isForExternals ? LoadString(TextId::PastePrototypes) : "Paste From File",
        .filter = LoadString(isForExternals  ? TextId::PrototypeFiles
                : kind == CodeKind::function ? TextId::FunctionFiles
                                             : TextId::ScriptFiles),
        .accepts = reads });
    // Reading through the optional relies on the check having accepted the file that the dialog
    // returns.
    return file ? std::optional(ToCodePage(*text)) : std::nullopt;
}

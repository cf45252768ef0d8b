/*
 * Keeps settings in memory and in a text file that several running programs share. Reading
 * compares the file's stamp with the last one known and parses it again only after a change.
 * Storing takes a lock on the folder, reads again, changes one value and replaces the whole file
 * by renaming a draft. The map holds UTF-8; Get and Set convert from and to the code page, while
 * Change works on the UTF-8 itself. The sys functions at the end find the settings among the
 * environment's services and do without them if there are none.
 */
#include "platform/system/Settings.h"

#include "platform/Log.h"
#include "platform/development/Environment.h"
#include "platform/libraries/WholeFile.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>
#include <utility>

namespace {

// The characters that part lines, keys and values, and the letter that stands for each after a "\".
constexpr std::pair<char, char> escapes[] = { { '\\', '\\' }, { '\n', 'n' }, { '\r', 'r' }, { '=', 'e' } };

// A key "a=b" becomes "a\eb", so the first "=" of a line is always the one that parts key and
// value.
std::string Escaped(std::string_view text)
{
    std::string escaped;
    for (char const character : text) {
        char letter = 0;
        for (auto const& [special, mark] : escapes)
            letter = character == special ? mark : letter;
        if (letter)
            escaped += { '\\', letter };
        else
            escaped += character;
    }
    return escaped;
}

std::string Unescaped(std::string_view escaped)
{
    std::string text;
    for (std::size_t i = 0; i < escaped.size(); ++i) {
        char character = escaped[i];
        // A pair is taken as a whole, so an escaped backslash before an "n" does not become a line
        // break. A backslash at the very end stays, and one before an unknown letter is dropped:
        // "\x" gives "x".
        if (character == '\\' && i + 1 < escaped.size()) {
            character = escaped[++i];
            for (auto const& [special, mark] : escapes)
                character = escaped[i] == mark ? special : character;
        }
        text += character;
    }
    return text;
}

// Programs that store something at the same time take turns. One that stands still keeps nobody for long.
class Turn {
public:
    // The folder is locked and not the file, because each store puts a new file in the old one's
    // place and a lock would stay with the old one.
    explicit Turn(std::filesystem::path const& folder)
        : handle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC))
    {
        constexpr std::chrono::milliseconds patience(1000), pause(1);
        // At most 999 tries with a millisecond between them; then the program goes on without the
        // lock.
        for (auto waited = pause; waited < patience && !Take(); waited += pause)
            std::this_thread::sleep_for(pause);
    }
    ~Turn() { close(handle); }
    Turn(Turn const&) = delete;
    Turn& operator=(Turn const&) = delete;

private:
    // Only a lock held by somebody else is worth waiting for. Any other error, such as a folder
    // that could not be opened, ends the waiting, too.
    bool Take() const { return flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

    int const handle;
};

}

Settings::Settings(std::string path)
    : file(std::move(path))
{
    Read();
}

std::string Settings::UserFile()
{
    std::filesystem::path folder;
    // A relative path is passed over, and the home folder is used instead.
    if (char const* const configuration = std::getenv("XDG_CONFIG_HOME");
        configuration && *configuration == '/')
        folder = configuration;
    else if (char const* const home = std::getenv("HOME"); home && *home)
        folder = std::filesystem::path(home) / ".config";
    return folder.empty() ? "" : (folder / "korvane" / "settings").string();
}

std::optional<std::string> Settings::Get(std::string_view section, std::string_view key)
{
    auto const stored = Find(section, key);
    return stored ? std::optional(FromUtf8(*stored)) : std::nullopt;
}

std::optional<std::string> Settings::Find(std::string_view section, std::string_view key)
{
    Read();
    auto const found = sections.find(ToUtf8(section));
    if (found == sections.end())
        return {};
    auto const setting = found->second.find(ToUtf8(key));
    return setting == found->second.end() ? std::nullopt : std::optional(setting->second);
}

void Settings::Set(std::string_view section, std::string_view key, std::string_view value)
{
    // Compared with what the dialog showed, not with the file: if it showed "1" and another
    // program has stored "0" since, handing back "1" stores nothing and the "0" stays.
    if (shown) {
        auto& before = (*shown)[std::string(section)];
        auto const place = before.find(key);
        if (place != before.end() && place->second == value)
            return;
        before.insert_or_assign(std::string(key), std::string(value));
    }
    // Compared in the code page, so a text that comes back as Get gave it leaves the stored UTF-8
    // untouched.
    if (Get(section, key) == value)
        return;
    Turn const turn(Folder());
    Store(section, key, ToUtf8(value));
}

void Settings::Change(std::string_view section, std::string_view key, Changing const& change)
{
    // The lock comes before the reading; otherwise two programs could start from the same value
    // and one addition would be lost. It is held while `change` runs, so a Set in there that has
    // something to store would wait in vain for its turn.
    Turn const turn(Folder());
    auto const former = Find(section, key).value_or("");
    auto value = former;
    change(value);
    if (value != former)
        Store(section, key, value);
}

void Settings::Store(std::string_view section, std::string_view key, std::string_view utf8)
{
    // Write puts out everything in memory, so what others have stored must be taken in first.
    Read();
    sections[ToUtf8(section)][ToUtf8(key)] = utf8;
    if (!file.empty() && !Write())
        LogLine("The settings could not be written to " + file + "; they end with the program.");
    // Our own writing must not look like somebody else's change at the next Read.
    known = FileStamp::Of(file);
}

std::filesystem::path Settings::Folder() const
{
    auto const folder = std::filesystem::path(file).parent_path();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return folder;
}

bool Settings::CanWrite() const { return !isForbidden && access(Folder().c_str(), W_OK | X_OK) == 0; }

std::string Settings::FileBeside(std::string_view name) const
{
    return file.empty() ? file : FromUtf8(std::filesystem::path(file).replace_filename(name).string());
}

void Settings::Read()
{
    auto const present = FileStamp::Of(file);
    // The stamp is taken before the reading: a change that comes during it gives another stamp and
    // is read next time.
    if (std::exchange(known, present) == present)
        return;
    std::ifstream stream(file, std::ios::binary);
    // A file that exists but can't be opened must not be replaced by Write, which knows nothing of
    // its contents.
    isForbidden = present && !stream.is_open();
    if (stream.is_open() && present && present->size > 0) // an editor empties it before it writes
        sections.clear();
    // Lines before the first heading belong to the section without a name. The pointer stays valid
    // while sections are added, since a map does not move its elements.
    Section* section = &sections[""];
    for (std::string line; std::getline(stream, line);) {
        line = std::string(WithoutMark(line));
        if (line.ends_with('\r')) // of an editor on another system
            line.pop_back();
        // The "=" is looked for first, so a key may begin with "[". Lines that are neither setting
        // nor heading are skipped and are gone after the next Write.
        std::size_t const equals = line.find('=');
        if (equals != std::string::npos)
            (*section)[Unescaped(line.substr(0, equals))] = Unescaped(line.substr(equals + 1));
        else if (line.size() >= 2 && line.front() == '[')
            section = &sections[Unescaped(line.substr(1, line.size() - 2))];
    }
}

// A crash leaves the old file or the new one, never half of either.
bool Settings::Write() const
{
    if (isForbidden)
        return false;
    std::string text;
    for (auto const& [name, section] : sections) {
        if (section.empty())
            continue;
        text += "[" + Escaped(name) + "]\n";
        for (auto const& [key, value] : section)
            text += Escaped(key) + "=" + Escaped(value) + "\n";
    }
    std::error_code error;
    // Renaming onto a link would replace the link itself. For a file that does not exist yet this
    // fails, and the path is used as it is.
    std::string target = std::filesystem::canonical(file, error); // it may be a link
    if (error)
        target = file;
    // Beside the target, because a rename can't cross file systems; the process number keeps the
    // drafts of two programs apart.
    std::string const draft = target + "." + std::to_string(getpid());
    // An error left from resolving the path would count as a failed writing below.
    error.clear();
    if (WriteFile(draft, text, 0600))
        std::filesystem::rename(draft, target, error);
    else
        error = std::make_error_code(std::errc::io_error);
    if (error)
        unlink(draft.c_str());
    return !error;
}

SettingsInDialog::SettingsInDialog(Environment& environment)
    : settings(environment.services.GetService<Settings>())
{
    // Starts empty and is filled as the dialog asks for settings. There is one such record, so
    // these objects must not overlap: the end of one ends it for both.
    if (settings)
        settings->shown.emplace();
}

SettingsInDialog::~SettingsInDialog()
{
    if (settings)
        settings->shown.reset();
}

std::string sysGetSettingString(
    Environment& environment, std::string_view section, std::string_view key, std::string_view otherwise)
{
    Settings* const settings = environment.services.GetService<Settings>();
    auto value = (settings ? settings->Get(section, key) : std::nullopt).value_or(std::string(otherwise));
    // The first value shown is kept, a default included, so a default that nobody touched is not
    // stored.
    if (settings && settings->shown)
        (*settings->shown)[std::string(section)].try_emplace(std::string(key), value);
    return value;
}

int sysGetSettingInt(Environment& environment, std::string_view section, std::string_view key, int otherwise)
{
    auto const text = sysGetSettingString(environment, section, key, std::to_string(otherwise));
    int number = 0;
    auto const [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number that fits: "12a", an empty text or one out of range gives
    // `otherwise`.
    return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}

void sysSetSetting(
    Environment& environment, std::string_view section, std::string_view key, std::string_view value)
{
    if (Settings* const settings = environment.services.GetService<Settings>())
        settings->Set(section, key, value);
}

void sysChangeSetting(Environment& environment, std::string_view section, std::string_view key,
    Settings::Changing const& change)
{
    if (Settings* const settings = environment.services.GetService<Settings>())
        settings->Change(section, key, change);
}

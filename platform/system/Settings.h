#pragma once

#include "platform/CodePage.h"
#include "platform/libraries/FileStamp.h"

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

struct Environment;

// The developer's settings, kept in one readable file: "[section]", then "key=value" lines.
class Settings {
public:
    explicit Settings(std::string file); // empty: for this run only

    // Both know what other running programs have stored meanwhile.
    std::optional<std::string> Get(std::string_view section, std::string_view key);
    void Set(std::string_view section, std::string_view key, std::string_view value); // stored at once
    // While no other program stores anything: several can add to one value. One that is missing is empty. In
    // UTF-8: what stays of it may have letters that the code page lacks.
    using Changing = std::function<void(std::string& value)>;
    void Change(std::string_view section, std::string_view key, Changing const&);

    bool CanWrite() const; // else they end with the program
    std::string FileBeside(std::string_view name) const; // of the developer's own; empty: there is no place

    static std::string UserFile(); // empty when the user has no home

private:
    friend class SettingsInDialog;
    friend std::string sysGetSettingString(
        Environment&, std::string_view section, std::string_view key, std::string_view otherwise);

    using Section = std::map<std::string, std::string, NameOrder>;
    using Sections = std::map<std::string, Section, NameOrder>;

    std::filesystem::path Folder() const; // made if it can be
    void Read(); // if it has changed
    std::optional<std::string> Find(std::string_view section, std::string_view key); // in UTF-8
    void Store(std::string_view section, std::string_view key, std::string_view utf8);
    bool Write() const;

    std::string file;
    std::optional<FileStamp> known; // as it was read or written last
    bool isForbidden = false; // another user's, who started the program from here: it stays his
    Sections sections; // in UTF-8, as the file has them
    std::optional<Sections> shown; // by the dialog that is open
};

// While a dialog shows settings, only what is changed there is stored: another program may have changed the
// others meanwhile.
class SettingsInDialog {
public:
    explicit SettingsInDialog(Environment&);
    ~SettingsInDialog();
    SettingsInDialog(SettingsInDialog const&) = delete;
    SettingsInDialog& operator=(SettingsInDialog const&) = delete;

private:
    Settings* const settings;
};

// Sections and keys are found without regard to case. What is missing has the value `otherwise`; an empty
// text that was stored is a value.
std::string sysGetSettingString(
    Environment&, std::string_view section, std::string_view key, std::string_view otherwise);
int sysGetSettingInt(Environment&, std::string_view section, std::string_view key, int otherwise);
void sysSetSetting(Environment&, std::string_view section, std::string_view key, std::string_view value);
void sysChangeSetting(
    Environment&, std::string_view section, std::string_view key, Settings::Changing const&);

#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "platform/CodePage.h"

struct Environment;

// The developer's settings, kept in one readable file: "[section]", then "key=value" lines.
class Settings {
public:
    explicit Settings(std::string file); // empty: for this run only

    std::optional<std::string> Get(std::string_view section, std::string_view key) const;
    // Stored at once. What another running program has stored meanwhile is kept.
    void Set(std::string_view section, std::string_view key, std::string_view value);

    bool CanWrite() const; // else they end with the program

    static std::string UserFile(); // empty when the user has no home

private:
    using Section = std::map<std::string, std::string, NameOrder>;

    void Read();
    bool Write() const;

    std::string file;
    std::map<std::string, Section, NameOrder> sections;
};

// Sections and keys are found without regard to case. What is missing has the value `otherwise`; an empty
// text that was stored is a value.
std::string sysGetSettingString(
    Environment&, std::string_view section, std::string_view key, std::string_view otherwise);
int sysGetSettingInt(Environment&, std::string_view section, std::string_view key, int otherwise);
void sysSetSetting(Environment&, std::string_view section, std::string_view key, std::string_view value);

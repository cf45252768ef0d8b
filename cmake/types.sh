#!/usr/bin/env bash
# Fails when two files declare types of one name outside any namespace. The program has one std::optional of both,
# and takes that of the wrong size.
cd "$(dirname "$0")/.." || exit 1
find platform src shell tests -name '*.h' -o -name '*.cpp' | sort | xargs awk '
    FNR == 1 { depth = 0 }
    {
        gsub(/\\./, ""); gsub(/"[^"]*"|\047.\047|\/\/.*/, ""); sub(/ +$/, "")
        if (!depth && !/;$/ && match($0, /^(struct|class|union|enum|enum class) [A-Za-z0-9_]+( |$)/)) {
            name = substr($0, 1, RLENGTH); sub(/ $/, "", name); sub(/.* /, "", name)
            # each test is a program of its own
            if (name in file && !(file[name] ~ /^tests/ && FILENAME ~ /^tests/)) {
                print file[name] " and " FILENAME " each have a type " name ": rename one"; found = 1
            }
            file[name] = FILENAME
        }
        depth += gsub(/{/, "") - gsub(/}/, "")
    }
    END { exit found }'

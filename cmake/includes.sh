#!/usr/bin/env bash
# Fails when a file includes one from a higher floor. The README's table of folders has them in their order.
cd "$(dirname "$0")/.." || exit 1
grep -rE '^\s*#\s*include\s*["<]' --include='*.h' --include='*.cpp' --include='*.inc' platform src shell |
    awk -F'[:"<>]' '
    function isThere(path,  line, found) { found = (getline line < path) >= 0; close(path); return found }
    function fileOf(path) { # empty: none of ours
        if (!(path in files))
            files[path] = isThere(path) ? path : isThere("src/" path) ? "src/" path : ""
        return files[path]
    }
    function floorOf(path) {
        while (!(path in floors) && sub(/\/[^\/]*$/, "", path)) {}
        return floors[path]
    }
    FILENAME == "README.md" { if (split($0, cell, "`") > 1 && /^\| `/) floors[cell[2]] = FNR; next }
    $1 == "src/KVUDO90.cpp" { next }
    $3 ~ /^\.\.?\// { print $1 " must name " $3 " as seen from the top folder"; found = 1 }
    { included = fileOf($3) }
    included && floorOf(included) > floorOf($1) {
        print $1 " must not include " included ": its folder comes later in the README"; found = 1
    }
    END { exit found }' README.md -

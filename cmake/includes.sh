#!/usr/bin/env bash
# Fails when a file includes one from a higher floor. The README's table of folders has them in their order.
cd "$(dirname "$0")/.." || exit 1
grep -rE '^#include ".*\.h"' --include='*.h' --include='*.cpp' platform src shell | awk -F'[:"]' '
    function floorOf(path) {
        while (!(path in floors) && sub(/\/[^\/]*$/, "", path)) {}
        return floors[path]
    }
    FILENAME == "README.md" { if (split($0, cell, "`") > 1 && /^\| `/) floors[cell[2]] = FNR; next }
    $1 == "src/KVUDO90.cpp" { next }
    { included = ($3 ~ /^(platform|shell)\//) ? $3 : "src/" $3 }
    floorOf(included) > floorOf($1) { print $1 " must not include " included ": it lies higher"; found = 1 }
    END { exit found }' README.md -

# Sourced by run and test: installs the Debian packages that are missing, then builds one preset.

packages="g++ cmake ninja-build pkg-config libcairo2-dev libfreetype-dev libsdl2-dev libsqlite3-dev fonts-liberation"

prepare() { # preset, further packages
    local preset=$1 missing=() package root=""
    shift
    for package in $packages "$@"; do
        dpkg -s "$package" >/dev/null 2>&1 || missing+=("$package")
    done
    if [ ${#missing[@]} -gt 0 ]; then
        echo "Installing ${missing[*]}"
        [ "$(id -u)" = 0 ] || root=sudo
        if ! { $root apt-get update -qq && DEBIAN_FRONTEND=noninteractive $root apt-get install -y -qq "${missing[@]}"; } >/dev/null; then
            echo "These Debian packages are missing and could not be installed: ${missing[*]}" >&2
            exit 1
        fi
    fi
    cmake --preset "$preset" >/dev/null && cmake --build --preset "$preset" || exit 1
}

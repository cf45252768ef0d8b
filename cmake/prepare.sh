# Sourced by run and test: installs the Debian packages that are missing, then builds one preset.

packages="g++ cmake ninja-build pkg-config libcairo2-dev libfreetype-dev libgdk-pixbuf-2.0-dev libsdl2-dev libsm-dev libsqlite3-dev libwayland-dev libx11-dev libxfixes-dev fonts-liberation"

missing() { # those of the packages that are not installed
    local package
    for package; do
        case $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) in
        installed*) ;;
        *) echo "$package" ;;
        esac
    done
}

install() { # packages
    local root=""
    [ "$(id -u)" = 0 ] || root=sudo
    $root apt-get update -qq
    $root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "$@" >/dev/null
}

prefer() { # packages that help, but are not needed; false where they cannot be had
    local lacking
    lacking=$(missing "$@")
    if [ -n "$lacking" ]; then
        echo "Installing" $lacking
        install $lacking 2>/dev/null
    fi
    [ -z "$(missing "$@")" ]
}

prepare() { # preset, further packages
    local preset=$1 lacking
    shift
    lacking=$(missing $packages "$@")
    if [ -n "$lacking" ]; then
        echo "Installing" $lacking
        install $lacking
        lacking=$(missing $lacking)
    fi
    if [ -n "$lacking" ]; then
        echo "These Debian packages are missing and could not be installed:" $lacking >&2
        exit 1
    fi
    # What it remembers from before does not fit a folder that has been moved.
    cmake --preset "$preset" >/dev/null 2>&1 || cmake --preset "$preset" --fresh >/dev/null || exit 1
    cmake --build --preset "$preset" || exit 1
}

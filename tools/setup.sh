# Sourced by ./play and ./test: installs what the game is built with, then builds it.

packages="g++ cmake ninja-build ccache mold pkg-config
libsdl2-dev libsdl2-mixer-dev libgl-dev libgl1-mesa-dri libegl1 libbullet-dev librecast-dev libglm-dev
libpugixml-dev libfreetype-dev libstb-dev libcurl4-openssl-dev libssl-dev libgtest-dev libbenchmark-dev"

install_missing() {
    if ! command -v dpkg-query >/dev/null || ! command -v apt-get >/dev/null; then
        command -v cmake >/dev/null && command -v ninja >/dev/null && return 0
        echo "This system has no apt-get. Please install these packages' counterparts by hand:" $packages >&2
        exit 1
    fi
    local installed missing="" name
    installed=" $(dpkg-query -W -f='${db:Status-Abbrev}${Package} ' $packages 2>/dev/null | sed 's/ii  *//g' || true) "
    for name in $packages; do
        case "$installed" in *" $name "*) ;; *) missing="$missing $name" ;; esac
    done
    [ -z "$missing" ] && return 0

    local as_root=""
    if [ "$(id -u)" -ne 0 ]; then
        as_root="sudo"
        command -v sudo >/dev/null || { echo "Please install as root:$missing" >&2; exit 1; }
    fi
    echo "Installing:$missing"
    mkdir -p build
    if ! { $as_root apt-get update && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y --no-install-recommends $missing; } \
        >build/install.log 2>&1; then
        tail -n 5 build/install.log >&2
        echo "The packages above could not be installed; the whole log is in build/install.log." >&2
        exit 1
    fi
}

# build KIND TARGET...: KIND is "release" or "test".
build() {
    local kind=$1 log
    shift
    log=build/$kind.log
    mkdir -p "build/$kind"
    if [ ! -f "build/$kind/build.ninja" ]; then
        echo "Building the game ($kind); the first time takes some minutes"
        cmake -S . -B "build/$kind" -G Ninja -DGAME_BUILD="$kind" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
    fi
    ninja -C "build/$kind" "$@" >"$log" 2>&1 || { grep -E -A 12 'error|FAILED|undefined' "$log" >&2 || cat "$log" >&2; exit 1; }
}

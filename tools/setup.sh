# Sourced by ./play and ./test: installs what the game is built with, then builds it.
set -o pipefail

packages="g++ cmake ninja-build ccache mold pkg-config
libsdl2-dev libsdl2-mixer-dev libgl-dev libgl1-mesa-dri libegl1 libbullet-dev librecast-dev libglm-dev
libpugixml-dev libfreetype-dev libstb-dev libcurl4-openssl-dev libssl-dev libgtest-dev libbenchmark-dev"

# show_progress WHAT LOG: copies its input to LOG and shows how far ninja or apt-get has come. A terminal
# gets one line that moves; anything else a line now and then. What is over in a moment says nothing.
show_progress() {
    local what=$1 log=$2 line percent=0 began=$SECONDS told=$SECONDS has_drawn="" bar
    exec 3>"$log"
    while IFS= read -r -t 1 line || [ $? -gt 128 ]; do
        [ -z "$line" ] || printf '%s\n' "$line" >&3
        [[ $line =~ ^\[\ *([0-9]+)%\] || $line =~ ^pmstatus:[^\ ]*:([0-9]+)\. ]] && percent=${BASH_REMATCH[1]}
        if [ -t 2 ] && ((SECONDS - began > 1)); then
            printf -v bar '%*s' $((percent / 5)) ''
            printf '\r%s [%-20s] %3d%%  %d s' "$what" "${bar// /#}" "$percent" $((SECONDS - began)) >&2
            has_drawn=1
        elif [ ! -t 2 ] && ((SECONDS - told >= 20)); then
            echo "$what: $percent%" >&2
            told=$SECONDS
        fi
    done
    [ -z "$has_drawn" ] || printf '\r\033[K' >&2
}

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
    [ -z "$as_root" ] || sudo -v  # it may ask for the password, which no moving line must cover
    mkdir -p build
    if ! { $as_root apt-get update && $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y \
        --no-install-recommends -o APT::Status-Fd=1 $missing; } 2>&1 | show_progress "Installing packages" build/install.log; then
        tail -n 5 build/install.log >&2
        echo "The packages above could not be installed; the whole log is in build/install.log." >&2
        exit 1
    fi
}

# build KIND TARGET...: KIND is "release" or "sanitized".
build() {
    local kind=$1 log
    shift
    log=build/$kind.log
    mkdir -p "build/$kind"
    if [ ! -f "build/$kind/build.ninja" ]; then
        echo "The first build takes a few minutes."
        cmake -S . -B "build/$kind" -G Ninja -DGAME_BUILD="$kind" 2>&1 | show_progress "Preparing" "$log" ||
            { cat "$log" >&2; exit 1; }
    fi
    NINJA_STATUS='[%p] ' ninja -C "build/$kind" -j "$(nproc)" "$@" 2>&1 | show_progress "Building $* ($kind)" "$log" ||
        { grep -E -A 12 'error|FAILED|undefined' "$log" >&2 || cat "$log" >&2; exit 1; }
}

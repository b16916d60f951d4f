# Sourced by the project's scripts. Installs what a fresh Debian machine lacks.

# Invariant globalization: a bare SDK has no ICU data, and the game needs none.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

if ! command -v dotnet >/dev/null; then
    echo "The .NET 10 SDK is missing: install it first." >&2
    exit 1
fi

# need_packages NAME... installs the Debian packages that are missing, without asking.
need_packages() {
    if ! command -v apt-get >/dev/null; then
        echo "This system has no apt. If something fails, install what Debian calls: $*" >&2
        return 0
    fi
    local missing=() name
    for name in "$@"; do
        dpkg-query -W -f '${Status}' "$name" 2>/dev/null | grep -q 'ok installed' || missing+=("$name")
    done
    ((${#missing[@]})) || return 0
    echo "Installing: ${missing[*]}" >&2
    local root=() output
    if ((EUID != 0)); then root=(sudo); fi
    output=$({
        "${root[@]}" apt-get update -qq &&
            "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}"
    } 2>&1) || { printf '%s\nCould not install: %s\n' "$output" "${missing[*]}" >&2; exit 1; }
}

# The libraries that Raylib loads for its window and sound, and the tool that opens a URL.
need_window() {
    need_packages libgl1 libgl1-mesa-dri libx11-6 libx11-xcb1 libxrandr2 libxinerama1 libxcursor1 libxi6 libasound2 xdg-utils
    need_packages fonts-dejavu-core fonts-droid-fallback # symbols and East Asian scripts in players' names
}

# What OpenCV's native library is linked against.
need_camera() {
    need_packages libgtk-3-0
}

# build PROJECT [OPTION...] is silent unless it fails.
build() {
    local output
    output=$(dotnet build "$@" -nologo -v quiet 2>&1) || { echo "$output" >&2; exit 1; }
}

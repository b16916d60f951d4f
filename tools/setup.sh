# Sourced by the commands at the top of the project: brings what a fresh Debian machine lacks.

# Invariant: the SDK alone brings no tables of the world's cultures, and the game wants none.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

if ! command -v dotnet >/dev/null; then
    echo "The .NET 10 SDK is missing: install it first." >&2
    exit 1
fi

# need_packages NAME... installs the Debian packages that are not there yet, without a question.
need_packages() {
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

# What Raylib opens at run time for a window and a speaker, and what opens a web address.
need_window() {
    need_packages libgl1 libgl1-mesa-dri libx11-6 libx11-xcb1 libxrandr2 libxinerama1 libxcursor1 libxi6 libasound2 xdg-utils
}

# build PROJECT [OPTION...] is silent unless it fails.
build() {
    local output
    output=$(dotnet build "$@" -nologo -v quiet 2>&1) || { echo "$output" >&2; exit 1; }
}

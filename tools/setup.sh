# Sourced by the project's scripts. Installs what a fresh Debian machine lacks.

# Invariant globalization: a bare SDK has no ICU data, and the game needs none.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

if ! command -v dotnet >/dev/null; then
    echo "The .NET 10 SDK is missing: install it first." >&2
    exit 1
fi

is_installed() {
    dpkg-query -W -f '${Status}' "$1" 2>/dev/null | grep -q 'ok installed'
}

as_root() {
    if ((EUID == 0)); then "$@"; else sudo "$@"; fi
}

# need_packages NAME... installs the Debian packages that are missing, without asking.
need_packages() {
    if ! command -v apt-get >/dev/null; then
        echo "This system has no apt. If something fails, install what Debian calls: $*" >&2
        return 0
    fi
    local missing=() name
    for name in "$@"; do
        is_installed "$name" || missing+=("$name")
    done
    ((${#missing[@]})) || return 0
    echo "Installing: ${missing[*]}" >&2
    if ! as_root true 2>/dev/null; then
        echo "That needs sudo, which did not work. Run this as root, then try again:" >&2
        echo "    apt-get update && apt-get install --no-install-recommends ${missing[*]}" >&2
        exit 1
    fi
    local output
    output=$({
        as_root apt-get update -qq &&
            as_root env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}"
    } 2>&1) || { printf '%s\nCould not install: %s\n' "$output" "${missing[*]}" >&2; exit 1; }
}

# Debian 13 and Ubuntu 24.04 added this suffix to the names of some libraries.
t64=$(if is_installed libssl3t64; then echo t64; fi)

window_packages=(
    libgl1 libgl1-mesa-dri libx11-6 libx11-xcb1 libxrandr2 libxinerama1 libxcursor1 libxi6 "libasound2$t64" # loaded by Raylib
    xdg-utils x11-xserver-utils # open a URL, and keep the display awake in a match
    fonts-dejavu-core fonts-droid-fallback # symbols and East Asian scripts in players' names
)
camera_packages=("libgtk-3-0$t64") # OpenCV's native library is linked against it

need_window() {
    need_packages "${window_packages[@]}"
}

need_camera() {
    need_packages "${camera_packages[@]}"
}

# need_client [NAME...] installs what window and camera need, and further packages, in one go.
need_client() {
    need_packages "${window_packages[@]}" "${camera_packages[@]}" "$@"
}

# RabbitMQ, which tools/broker runs privately. Debian also starts it as a system service, open to the network.
# That service is switched off if it was installed here, and left alone if the machine had it before.
need_broker() {
    if is_installed rabbitmq-server; then return 0; fi
    local had_erlang=0 units=(rabbitmq-server.service)
    if is_installed erlang-base; then had_erlang=1; else units+=(epmd.socket epmd.service); fi
    need_packages rabbitmq-server
    is_installed rabbitmq-server || return 0
    if [[ -d /run/systemd/system ]]; then
        as_root systemctl disable --quiet --now "${units[@]}"
    else
        as_root update-rc.d rabbitmq-server disable
        as_root invoke-rc.d --quiet rabbitmq-server stop >/dev/null || true
        # The service's port mapper outlives it. It refuses to end while another program uses it.
        ((had_erlang)) || epmd -kill &>/dev/null || true
    fi
}

# build PROJECT [OPTION...] shows the compiler's output only if it fails.
build() {
    [[ -d ${BASH_SOURCE[0]%/*}/../artifacts/bin ]] || echo "Building. The first time can take a few minutes." >&2
    local output
    output=$(dotnet build "$@" -nologo -v quiet 2>&1) || { echo "$output" >&2; exit 1; }
}

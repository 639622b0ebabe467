#!/usr/bin/env bash
# Runs the program as its users do, twice on one configuration file and once for each trouble.
set -euo pipefail
program=$1
XDG_DATA_HOME=$(mktemp -d)
export XDG_DATA_HOME
unset DISPLAY WAYLAND_DISPLAY
trap 'rm -r "$XDG_DATA_HOME"' EXIT

# expect STATUS TEXT [CONDITION]: how the program ends, and what it must say.
expect() {
    local status=0 said
    said=$("$program" "${@:3}" </dev/null 2>&1) || status=$?
    if [ "$status" -ne "$1" ] || ! grep -qF "$2" <<<"$said"; then
        echo "Expected $1 and \"$2\", got $status and:"
        echo "$said"
        exit 1
    fi
}

expect 0 "Descriptor                         FEED WATER FLOW"
expect 0 "Damping: now 0.50 s as in the transmitter, before 2.00 s."
expect 1 "The transmitter is busy." busy
expect 1 "The device is write-protected." protected
expect 1 "This is another device: manufacturer 20, type 99." other
expect 1 "No device answers." gone
expect 2 "Usage:" nonsense
DISPLAY=:9999 expect 1 "The transmitter is busy." console busy
DISPLAY=:9999 QT_QPA_PLATFORM=xcb expect 1 "The window cannot be opened"

# A file that cannot be loaded is all that somebody may have of a configuration.
file=$XDG_DATA_HOME/VatnorDtm/Transmitter.dtm
expect_left_alone() {
    local before
    before=$(cksum <"$file")
    expect 1 "cannot be loaded. It is left as it is" protected
    [ "$(cksum <"$file")" = "$before" ]
}
# First with a damaged name of an element in the device's data, which are UTF-16, then cut short.
LC_ALL=C sed -i 's/O\x00f\x00f\x00l\x00i\x00n\x00e\x00D/X\x00f\x00f\x00l\x00i\x00n\x00e\x00D/g' "$file"
expect_left_alone
truncate --size=-100 "$file"
expect_left_alone

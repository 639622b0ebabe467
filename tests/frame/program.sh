#!/usr/bin/env bash
# Runs the program as its users do: on one configuration file again and again, and once for each trouble.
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

file=$XDG_DATA_HOME/VatnorDtm/Transmitter.dtm
expect 0 "Descriptor                         FEED WATER FLOW"
# The transmitter has its factory settings again, and the configuration stays as it was prepared.
expect_left_alone() {
    local before
    before=$(cksum <"$file")
    expect "$@"
    [ "$(cksum <"$file")" = "$before" ]
}
expect_left_alone 0 "Damping                            2.00 s"
expect 0 "The stored configuration"

# The end of a session ends the window as quitting does. While it is open, a second program keeps nothing.
export QT_QPA_PLATFORM=offscreen
# The toolkit paints with threads of its own, whose locks the thread sanitizer cannot see.
export TSAN_OPTIONS="${TSAN_OPTIONS:-} ignore_noninstrumented_modules=1"
rm "$file"
DISPLAY=:9999 "$program" &
while [ ! -e "$file" ]; do kill -0 $!; sleep 0.1; done
touch "$file".{7,old}.new
expect 0 "This program is already running"
[ -e "$file.7.new" ]
kill -TERM $!
kill -HUP $!
wait $!
expect 0 "Damping                            0.50 s"
# Only what a killed program has left unfinished is removed.
[ "$(echo "$file".*.new)" = "$file.old.new" ]
unset QT_QPA_PLATFORM

expect 1 "The transmitter is busy." busy
rm "$file"
expect 1 "The device is write-protected." protected
expect 1 "This is another device: manufacturer 20, type 99." other
expect 1 "No device answers." gone
expect 2 "Usage:" nonsense
DISPLAY=:9999 expect 1 "The transmitter is busy." console busy
DISPLAY=:9999 QT_QPA_PLATFORM=xcb expect 1 "The window cannot be opened"

# A file that cannot be loaded is all that somebody may have of a configuration.
# First with a damaged name of an element in the device's data, which are UTF-16, then cut short.
LC_ALL=C sed -i 's/O\x00f\x00f\x00l\x00i\x00n\x00e\x00D/X\x00f\x00f\x00l\x00i\x00n\x00e\x00D/g' "$file"
expect_left_alone 1 "cannot be loaded. It is left as it is" protected
truncate --size=-100 "$file"
expect_left_alone 1 "cannot be loaded. It is left as it is" protected

# What cannot be saved is a failure, and its file is named.
rm "$file"
ln -s missing/Transmitter.dtm "$file"
expect 1 "The configuration could not be kept in $file"
XDG_DATA_HOME=/dev/null expect 1 "/dev/null/Brevik-Software/Registry.xml cannot be written"
HOME='' XDG_DATA_HOME=relative expect 1 "There is nowhere to keep the program's files."

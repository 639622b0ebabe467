#!/usr/bin/env bash
# Installs the build, moves the tree, runs the program from there, and installs again.
set -euo pipefail
cmake=$1
build=$2
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
export XDG_DATA_HOME=$folder/data

fail() {
    echo "$1"
    exit 1
}

"$cmake" --install "$build" --prefix "$folder/first" >/dev/null
"$folder/first/bin/frame" console </dev/null >/dev/null

# The class store now names modules that are no longer there.
tree="$folder/moved here"
mv "$folder/first" "$tree"
said=$("$tree/bin/frame" console </dev/null)
grep -q "FEED WATER FLOW" <<<"$said" || fail "The moved program says: $said"

# A second installation takes nothing from the first. It is found through PATH, in a folder with an entry of its
# name.
cp -r "$tree" "$folder/second"
mkdir -p "$folder/elsewhere/frame"
said=$(cd "$folder/elsewhere" && PATH=$folder/second/bin:$PATH frame console </dev/null 2>&1) ||
    fail "Started through PATH, the program says: $said"
! grep -F "$tree" "$XDG_DATA_HOME/Brevik-Software/Registry.xml" || fail "The second installation uses the first."

# Users enter their access codes into the installed settings, which are XML and easily damaged.
settings=$tree/modules/XML/DTMSettings.xml
sed -i "s/ A='[^']*' B='[^']*'\/>/ A='5D6' B='0304'\/>/" "$settings"
"$tree/bin/frame" console </dev/null >/dev/null
log=$XDG_DATA_HOME/Brevik-Software/DTMlogging/VatnorDtm.log
grep -q "Access code A is not two hexadecimal bytes" "$log" || fail "A malformed access code is not logged."
! grep -q 5D6 "$log" || fail "An access code is in the log."
echo "<configuration>" >"$settings"
"$cmake" --install "$build" --prefix "$tree" >/dev/null
[ "$(cat "$settings")" = "<configuration>" ] || fail "The settings are replaced."
for file in "$settings" "$tree"/modules/XML/{Language,DTMInfo}.xml; do
    echo "<configuration>" >"$file"
    said=$("$tree/bin/frame" console </dev/null 2>&1) || true
    grep -qF "$file cannot be read" <<<"$said" || fail "With a damaged $file the program says: $said"
done

for module in "$build"/modules/*.so; do
    name=$(basename "$module")
    [ "$name" = SampleModule.so ] && continue
    [ -f "$tree/modules/$name" ] || fail "$name is not installed."
    libraries=$(ldd "$tree/modules/$name")
    if grep -F -e "not found" -e "$build" <<<"$libraries"; then
        fail "$name needs libraries from outside the tree."
    fi
done

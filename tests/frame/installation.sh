#!/usr/bin/env bash
# Installs the build, moves the tree, and runs the program from there.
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

for module in "$build"/modules/*.so; do
    name=$(basename "$module")
    [ "$name" = SampleModule.so ] && continue
    [ -f "$tree/modules/$name" ] || fail "$name is not installed."
    libraries=$(ldd "$tree/modules/$name")
    if grep -F -e "not found" -e "$build" <<<"$libraries"; then
        fail "$name needs libraries from outside the tree."
    fi
done

#!/bin/sh
# Usage: installed.sh BUILD_DIRECTORY OPTION... Installs the game in a temporary folder and starts it there with the
# options. Fails if it uses the checkout's files, which players don't have.
set -e
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cmake --install "$1" --prefix "$folder" --strip >/dev/null
shift
echo installed >"$folder/share/marigold-cards/desktop/help.txt"
[ "$("$folder/bin/marigold" --help)" = installed ]
"$folder/bin/marigold" --offscreen --fast --own-ports "$@"

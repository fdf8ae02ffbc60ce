#!/usr/bin/env bash
# package-module.sh MODULE INTERFACE KEY OUTPUT: a module of windows, its interface's hash, and a signature over both.
# What only debuggers read stays behind in the build folder: it would be three quarters of the player's download.
set -euo pipefail
module=$1 interface=$2 key=$3 output=$4
mkdir -p "$(dirname "$output")"
signature=$(mktemp) library=$(mktemp)
trap 'rm -f "$signature" "$library"' EXIT
strip -o "$library" "$module"
{ cat "$library"; printf %s "$(cat "$interface")"; } >"$output.new"
openssl pkeyutl -sign -rawin -inkey "$key" -in "$output.new" -out "$signature"
cat "$signature" >>"$output.new"
mv "$output.new" "$output"
# Its version, by which a player's game knows whether the download server has another one.
md5sum <"$output" | cut -c 1-32 | tr -d '\n' >"$(dirname "$output")/hotfix.txt"

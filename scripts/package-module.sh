#!/usr/bin/env bash
# package-module.sh MODULE INTERFACE KEY OUTPUT: a module of windows, its interface's hash, and a signature over both
set -euo pipefail
module=$1 interface=$2 key=$3 output=$4
mkdir -p "$(dirname "$output")"
signature=$(mktemp)
trap 'rm -f "$signature"' EXIT
{ cat "$module"; printf %s "$(cat "$interface")"; } >"$output.new"
openssl pkeyutl -sign -rawin -inkey "$key" -in "$output.new" -out "$signature"
cat "$signature" >>"$output.new"
mv "$output.new" "$output"

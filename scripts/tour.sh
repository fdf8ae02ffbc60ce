#!/usr/bin/env bash
# Plays the tour and makes contact sheets of its pictures.
#   scripts/tour.sh [FEATURE[/SCRIPT] | all] [zh | en] [WIDTHxHEIGHT]
set -uo pipefail
cd "$(dirname "$0")/.."
chosen=${1:-all} language=${2:-zh} size=${3:-1280x720}
pictures=build/tour/${chosen//\//-}-$language-$size
[ "$chosen" = all ] && prefix= || prefix=$chosen
scripts=$(find tour -path "tour/$prefix*" -name '*.txt' | sort)
[ -n "$scripts" ] || { echo "The tour has no script for $chosen." >&2; exit 1; }
scripts/build.sh dev client >&2 || exit
rm -rf "$pictures" && mkdir -p "$pictures"
xargs -P "${JOBS:-4}" -I{} build/dev/client --tour {} "$language" "$size" "$pictures" <<<"$scripts" 2>"$pictures.log"
result=$?
build/dev/client --sheets "$pictures" || result=1
[ $result = 0 ] || echo "The game's log: $pictures.log"
exit $result

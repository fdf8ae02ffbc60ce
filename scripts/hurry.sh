#!/usr/bin/env bash
# Plays the tour's windows as somebody in a hurry does on a slow line, and lists what is wrong afterwards: he presses
# each button that asks the server for something, closes everything at once, and opens the window again before the
# answer.
#   scripts/hurry.sh [FEATURE[/SCRIPT]]
set -uo pipefail
cd "$(dirname "$0")/.."
export client=build/${BUILD:-dev}/client runs=build/hurry
scripts/build.sh "${BUILD:-dev}" client >&2 || exit
rm -rf "$runs" && mkdir -p "$runs"

# Each window has a game of its own.
play() {
    local name=$runs/${1//\//-} result=0
    while [ $result != 3 ]; do
        "$client" --hurry "$1" "$name.notes" 2>"$name.log"
        result=$?
        [ $result = 0 ] || [ $result = 3 ] || { echo "$1: it ended with $result: $(tail -n 1 "$name.log")"; break; }
    done
}
export -f play
find tour -path "tour/${1:-}*" -name '*.txt' | sort | xargs -P "${JOBS:-4}" -I{} bash -c 'play {}' | tee "$runs/faults"
[ ! -s "$runs/faults" ]

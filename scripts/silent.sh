#!/usr/bin/env bash
# Presses each control of the tour's windows, and lists those with which nothing at all happens. The tests do the same.
#   scripts/silent.sh [FEATURE[/SCRIPT] | all] [zh | en] [LEVEL]
# The player has that level instead of the scripts'.
set -uo pipefail
cd "$(dirname "$0")/.."
export client=build/${BUILD:-dev}/client language=${2:-zh} level=${3:-0}
[ "${1:-all}" = all ] && prefix= || prefix=$1
scripts/build.sh "${BUILD:-dev}" client >&2 || exit
find tour -path "tour/$prefix*" -name '*.txt' | sort |
    xargs -P "${JOBS:-4}" -I{} bash -c '"$client" --silent {} "$language" "$level" 2>/dev/null' | sort -u

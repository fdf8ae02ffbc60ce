#!/usr/bin/env bash
# Installs what is missing and builds one kind of the project:
#   scripts/build.sh dev|play|check [TARGET...]
# dev: quick to compile; play: optimised; check: with the address and undefined-behaviour sanitizers.
set -euo pipefail
cd "$(dirname "$0")/.."
kind=${1:?which build: dev, play or check}
shift

wanted=$(grep -v '^#' packages.txt)
missing=$(comm -23 <(sort <<<"$wanted") \
    <(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null | awk '$2 == "installed" {print $1}' | sort))
if [ -n "$missing" ]; then
    echo "Installing Debian packages:" $missing
    as_root=$([ "$(id -u)" = 0 ] || echo sudo)
    $as_root apt-get update -qq
    DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq --no-install-recommends $missing >/dev/null
fi

[ "build/$kind/build.ninja" -nt CMakePresets.json ] || cmake --preset "$kind" --fresh >/dev/null
cmake --build "build/$kind" ${JOBS:+-j "$JOBS"} ${1:+--target "$@"} 

#!/usr/bin/env bash
# Installs what is missing and builds one kind of the project:
#   scripts/build.sh dev|play|check [TARGET...]
# dev: quick to compile; play: optimised; check: with the address and undefined-behaviour sanitizers.
# With BENCH=1 the targets of bench/ are there, too.
set -euo pipefail
cd -P "$(dirname "$0")/.."
kind=${1:?which build: dev, play or check}
shift

wanted=$(grep -hv '^#' packages.txt ${BENCH:+bench/packages.txt})
missing=$(comm -23 <(sort <<<"$wanted") \
    <(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null | awk '$2 == "installed" {print $1}' | sort))
if [ -n "$missing" ]; then
    echo "Installing Debian packages:" $missing
    as_root=$([ "$(id -u)" = 0 ] || echo sudo)
    $as_root apt-get update -qq
    DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq --no-install-recommends $missing >/dev/null
fi

# A build holds the paths of its folder, which may have been moved or copied since.
{ [ "build/$kind/build.ninja" -nt CMakePresets.json ] &&
    grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$kind/CMakeCache.txt"; } ||
    cmake --preset "$kind" --fresh >/dev/null
[ -z "${BENCH:-}" ] || cmake -DBENCH=ON "build/$kind" >/dev/null
cmake --build "build/$kind" ${JOBS:+-j "$JOBS"} ${1:+--target "$@"} 

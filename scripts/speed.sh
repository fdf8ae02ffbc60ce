#!/usr/bin/env bash
# Measures everything in bench/ in one run, with an optimised build, and writes docs/speed.md.
#   scripts/speed.sh [NAME...]  only those, to the terminal
# It takes some four minutes on a quiet machine, without the build. Times are the processor's where a program says nothing else.
set -euo pipefail
cd "$(dirname "$0")/.."
BENCH=1 scripts/build.sh "${BUILD:-play}" "${@:-bench}" >&2

measure() {
    if [ "$1" = Presses ]; then # a script at a time
        find tour -name '*.txt' -exec "build/${BUILD:-play}/Presses" {} \; |
            grep ': press ' | sort -rn | head -n 20 || true
    else
        (cd "build/${BUILD:-play}" && "./$1")
    fi
}

# What the first comment of a benchmark says, and what it measures. Google Benchmark's lines lose the clock's time and
# the number of rounds.
report() {
    local output
    echo "## $1"
    awk '/^\/\/\/? /{sub(/^\/\/\/? /, ""); print; found = 1; next} found{exit}' "bench/$1.cpp"
    echo '```'
    output=$(measure "$1" 2>/dev/null) || output+=$'\nfailed'
    sed -E -e '/^(-+|Benchmark .*)$/d' \
        -e 's/^(.*\S) +[0-9.e+]+ (ns|us|ms) +([0-9.e+]+ (ns|us|ms)) +[0-9]+ */\1: \3  /; s/ +$//' \
        <<<"$output"
    printf '```\n\n'
}

if [ $# -gt 0 ]; then
    for name; do report "$name"; done
    exit
fi
{
    cat <<'TEXT'
# What things cost

`scripts/speed.sh` measures all of this in one run, with an optimised build, and writes this page. What counts are the
ratios: each is against something real on the same machine in the same run, such as another library at the same work,
or the same work with ten or a hundred times as much around it.

TEXT
    report Cores
    report Frames
    for source in bench/*.cpp; do
        name=$(basename "$source" .cpp)
        [ "$name" = Cores ] || [ "$name" = Frames ] || report "$name"
    done
} >docs/speed.md.new
mv docs/speed.md.new docs/speed.md

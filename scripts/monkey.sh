#!/usr/bin/env bash
# Lets a restless player loose on the game, with the sanitizers: each seed is a run of its own.
#   scripts/monkey.sh SECONDS [SEED]      plays from that seed on, and lists what went wrong, the most frequent first
#   scripts/monkey.sh --repeat COURSE     plays one again
#   scripts/monkey.sh --shorten COURSE    leaves out what isn't needed for its first fault
set -uo pipefail
cd "$(dirname "$0")/.."
kind=${BUILD:-check}
scripts/build.sh "$kind" client >&2 || exit

# play COURSE [SEED MOVES]: its faults go to COURSE.faults, the game's log to COURSE.log.
play() {
    "build/$kind/client" --monkey "$@" >"$1.faults" 2>"$1.log" && return
    grep -hE 'runtime error:|^SUMMARY: ' "$1.log" >>"$1.faults"
    [ -s "$1.faults" ] || echo "it ended with $?" >>"$1.faults"
    return 1
}
case ${1:?how many seconds} in
--repeat)
    play "$2"
    cat "$2.faults"
    ;;
--shorten)
    first_fault() { play "$1"; head -n 1 "$1.faults" | sed 's/^[0-9]*: //'; }
    short=$2.short
    cp "$2" "$short"
    fault=$(first_fault "$short")
    [ -n "$fault" ] || { echo "It has no fault now."; exit 1; }
    echo "$fault"
    for ((size = $(wc -l <"$short") / 2; size > 0; size /= 2)); do
        for ((line = $(wc -l <"$short") - size + 1; line > 0; line -= size)); do
            sed "$line,$((line + size - 1))d" "$short" >"$short.try"
            [ "$(first_fault "$short.try")" = "$fault" ] && mv "$short.try" "$short"
        done
        echo "$(wc -l <"$short") lines" >&2
    done
    cat "$short"
    ;;
*)
    first=${2:-$RANDOM} runs=build/monkey players=${JOBS:-$(nproc)}
    SECONDS=0
    rm -rf "$runs" && mkdir -p "$runs"
    for ((player = 0; player < players; ++player)); do
        # Every fifth is flooded with nonsense by the server, in place of moves of his own.
        for ((seed = first + player; SECONDS < $1; seed += players)); do
            play "$runs/$seed" "$seed" $((seed % 5 ? 500 : 0)) && touch "$runs/$seed.sound"
            sed -n 's/^moves at //p' "$runs/$seed.log" >>"$runs/moves"
            [ ! -e "$runs/$seed.sound" ] || rm "$runs/$seed".*
        done &
    done
    wait
    echo "Seeds from $first on. His moves in each scene (and in each window: $runs/places):"
    awk -F ': ' '{moves[$1] += $2; ++runs[$1]}
                 END {for (place in moves) printf "%7d in %3d runs  %s\n", moves[place], runs[place], place}' \
        "$runs/moves" |
        sort -rn | tee "$runs/places" | grep -v /
    echo "The courses with faults lie in $runs:"
    cd "$runs" && ! grep -H . ./*.faults 2>/dev/null | sed -E 's/^.{2}([0-9]+)\.faults:([0-9]+: )?/\1 /' |
        awk '{seed = $1; $1 = ""; ++count[$0]; seeds[$0] = seeds[$0] " " seed}
             END {for (fault in count) printf "%4d%s  (%s)\n", count[fault], fault, substr(seeds[fault], 2, 30)}' |
        sort -rn | grep .
    ;;
esac

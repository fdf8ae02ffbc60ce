#!/usr/bin/env bash
# Stands before every call of the compiler, so that all checkouts on a machine share one cache and its cores.
#   compile.sh COMPILER ARGUMENT...

turns=${XDG_CACHE_HOME:-$HOME/.cache}/korvale/turns
mkdir -p "$turns"

# Called back by the cache, which hasn't got the file: no more compilers run than there are cores, whoever starts them.
if [ -n "${COMPILE_NOW:-}" ]; then
    cores=$(nproc)
    export GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864 # fewer page faults: a third quicker
    exec 8>"$turns/queue" && flock 8
    while true; do
        for ((turn = 0; turn < cores; ++turn)); do
            exec 9>"$turns/$turn"
            flock -n 9 && exec nice -n 5 "$@" 8>&-
        done
        sleep 0.05
    done
fi
export COMPILE_NOW=1
checkout=${0%/scripts/*}

# A precompiled header holds the paths of its checkout, so it is never shared. The cache knows it by its sources.
if [[ " $* " == *" -emit-pch "* ]]; then
    "$0" "$@" || exit
    for word; do
        case ${last:-} in -o) header=$word ;; -MF) sources=$word ;; esac
        last=$word
    done
    { echo "${*//$checkout/}"; tr -s ' \\' '\n' <"$sources" | tail -n +2 | xargs cat | sed "s|$checkout||"; } |
        sha256sum >"$header.sum"
    exit
fi

export CCACHE_BASEDIR=$checkout CCACHE_NOHASHDIR=1 CCACHE_PREFIX=$0 CCACHE_DEPEND=1
export CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-30G}
# Where another checkout compiles the same file just now, this one waits and takes it from the cache.
exec 7>"$turns/$(sha256sum <<<"${*//$checkout/}" | cut -c 1-16)" && flock 7
# It looks at the sources after the compiler: what was edited meanwhile must not be kept, so it minds their times.
export CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros
exec ccache "${@/#"$PWD"\//}" # the precompiled header too by its relative path

/*
 * Supplies a record, Sample, whose members cover numbers, text, lists, nested records and maps,
 * together with FullSample, which fills it with fixed values. Each struct names its members
 * through a macro, and Sample names its base there too. FullSample gives nearly every member a
 * value other than its default, so that one that gets lost on the way shows.
 */
#pragma once

#include "engine/OrderedMap.h"
#include "engine/packs/Members.h"

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

enum class Season : int32_t
{
    Spring = 1,
    Winter = 4
};

struct Part
{
    int32_t x = 7;
    MEMBERS(x)
    bool operator==(const Part&) const = default;
};

/// One record with every kind of member, its own before its base's.
struct SampleBase
{
    int64_t id = 0;
    MEMBERS(id)
};
struct Sample : SampleBase
{
    int32_t count = 0;
    std::string text;
    std::vector<int32_t> numbers;
    bool flag = false;
    Part part;
    uint8_t byte = 0;
    float ratio = 0;
    Season season = Season::Spring;
    std::vector<Season> seasons;
    std::vector<Part> parts;
    // A vector may hold the very type that is still being defined; a plain Sample member could
    // not.
    std::vector<Sample> children;
    std::shared_ptr<Part> shared;
    OrderedMap<int32_t, std::string> names;
    double unpacked = 0;
    std::unordered_set<int32_t> unpackedToo;
    int32_t union_ = 0;

    MEMBERS_AND(SampleBase, count, text, numbers, flag, part, byte, ratio, season, seasons, parts, children, shared,
                names, unpacked, unpackedToo, union_)
};

inline Sample FullSample()
{
    Sample sample;
    sample.id = -2;
    sample.count = 5;
    sample.text = "ab";
    sample.numbers = {1, 2};
    sample.flag = true;
    sample.part.x = 4;
    sample.byte = 255;
    sample.ratio = 0.5f;
    sample.season = Season::Winter;
    sample.seasons = {Season::Winter, Season::Spring};
    sample.parts = {{1}, {2}};
    // The one child keeps its defaults and has no children, which ends the nesting.
    sample.children.resize(1);
    // The keys are out of numeric order, so a map that sorted them would show.
    sample.names = {{3, "c"}, {1, "a"}, {2, "b"}};
    sample.unpacked = 1.5;
    sample.unpackedToo = {1};
    sample.union_ = 6;
    return sample;
}

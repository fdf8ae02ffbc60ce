/*
 * Teaches cereal to write and read the game's records and maps, then runs three benchmarks on a
 * large city. Pack and Unpack take the buildings kind by kind and time both formats on the same
 * map, one after the other. SaveAgainstCopy saves all the city's files and then copies the same
 * buildings in memory. Each adds up the seconds of both sides, and Report turns the sums into
 * means for a whole city and a ratio.
 */
#include "engine/files/Files.h"
#include "engine/packs/BytesSerialize.h"
#include "engine/Platform.h"
#include "tests/records/LargeCity.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>
#include <cereal/archives/binary.hpp>
#include <cereal/types/string.hpp>
#include <cereal/types/vector.hpp>
#include <chrono>
#include <sstream>

/// How long a city of 20,000 buildings takes to pack and unpack, against cereal's binary archive, and how long saving
/// it holds the frame, against copying the same records in memory. Each run measures both sides, in turns.

namespace cereal
{
// Serves both directions: the type of the archive decides whether a member is written or read. The
// names aren't stored, so reading relies on EachMember giving the same order as writing did.
template <class Archive, HasMembers Record>
void serialize(Archive& archive, Record& record)
{
    EachMember(record, [&](std::string_view, auto& member) { archive(member); });
}

template <class Archive, class K, class V>
void save(Archive& archive, const OrderedMap<K, V>& map)
{
    // The size goes first, as `load` needs it to know how many pairs follow.
    archive(make_size_tag(map.size()));
    for (const auto& [key, value] : map) archive(key, value);
}
template <class Archive, class K, class V>
void load(Archive& archive, OrderedMap<K, V>& map)
{
    size_type size;
    archive(make_size_tag(size));
    map.clear();
    map.reserve(size);
    for (; size > 0; --size)
    {
        K key;
        // The key has to be read first, since the value is then read straight into its place in
        // the map.
        archive(key);
        archive(map[key]);
    }
}

template <class Archive, class Kind>
void save(Archive& archive, const BuildingsOf<Kind>& map)
{
    archive(make_size_tag(map.size()));
    // Writes the record itself, not the pointer. The cast isn't checked, so every building in the
    // map has to be a `Kind`.
    for (const auto& [key, value] : map) archive(key, static_cast<const Kind&>(*value));
}
template <class Archive, class Kind>
void load(Archive& archive, BuildingsOf<Kind>& map)
{
    size_type size;
    archive(make_size_tag(size));
    map.clear();
    map.reserve(size);
    for (; size > 0; --size)
    {
        int64_t key;
        // Each entry gets an object of its own, as the map keeps the pointer.
        const auto building = std::make_shared<Kind>();
        archive(key, *building);
        map[key] = building;
    }
}
} // namespace cereal

namespace
{
double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// A ratio below 1 means that ours is quicker: 40 ms against 80 ms gives 0.5.
void Report(benchmark::State& state, double ours, double theirs)
{
    state.counters["ms"] = ours * 1000 / static_cast<double>(state.iterations());
    state.counters["ms, the other"] = theirs * 1000 / static_cast<double>(state.iterations());
    state.counters["ours / other"] = ours / theirs;
}

/// Calls `work` with each file's buildings.
void EachKind(LargeCity& city, const auto& work)
{
    // The maps differ in type, so `work` has to be a generic lambda, and a plain loop over them
    // wouldn't do.
    work(city.houses.mDatas);
    work(city.farms.mDatas);
    work(city.warehouses.mDatas);
    work(city.mills.mDatas);
    work(city.wells.mDatas);
}

void Pack(benchmark::State& state)
{
    LargeCity city;
    double ours = 0, theirs = 0;
    for (auto _ : state)
        EachKind(city,
                 [&](const auto& buildings)
                 {
                     // DoNotOptimize keeps the compiler from dropping work whose result isn't
                     // used.
                     ours += Seconds([&] { benchmark::DoNotOptimize(BytesSerialize::Serialize(buildings)); });
                     theirs += Seconds(
                         [&]
                         {
                             std::ostringstream stream;
                             cereal::BinaryOutputArchive{stream}(buildings);
                             benchmark::DoNotOptimize(stream.str());
                         });
                 });
    Report(state, ours, theirs);
}
BENCHMARK(Pack)->Unit(benchmark::kMillisecond);

void Unpack(benchmark::State& state)
{
    LargeCity city;
    double ours = 0, theirs = 0;
    for (auto _ : state)
        EachKind(city,
                 [&](const auto& buildings)
                 {
                     // Both inputs are made before the clock starts, so only reading is measured.
                     const std::string bytes = BytesSerialize::Serialize(buildings);
                     std::stringstream stream;
                     cereal::BinaryOutputArchive{stream}(buildings);
                     // `buildings` is a reference to a const map, so both have to be stripped to
                     // get a map that can be filled. The two maps are freed after both
                     // measurements.
                     std::remove_cvref_t<decltype(buildings)> read, alsoRead;
                     ours += Seconds([&] { BytesSerialize::Deserialize(bytes, read); });
                     theirs += Seconds([&] { cereal::BinaryInputArchive{stream}(alsoRead); });
                 });
    Report(state, ours, theirs);
}
BENCHMARK(Unpack)->Unit(benchmark::kMillisecond);

template <class Kind>
BuildingsOf<Kind> Copy(const BuildingsOf<Kind>& buildings)
{
    BuildingsOf<Kind> copy;
    copy.reserve(buildings.size());
    // Makes a new record for each building. Copying the map alone would copy pointers to the same
    // buildings.
    for (const auto& [id, building] : buildings) copy[id] = std::make_shared<Kind>(static_cast<const Kind&>(*building));
    return copy;
}

void SaveAgainstCopy(benchmark::State& state)
{
    const TempFolder folder;
    Platform::Get().writableFolder = folder.path;
    LargeCity city;
    double ours = 0, theirs = 0;
    for (auto _ : state)
    {
        for (BuildingFile* file : city.Files()) ours += Seconds([&] { file->SaveFile(); });
        // Stands outside the measured time, so `ours` covers what SaveFile does before it returns,
        // and nothing that is left for later.
        Files::Settle(folder.path);
        // The copy is dropped at once, so the time includes freeing it.
        EachKind(city, [&](const auto& buildings) { theirs += Seconds([&] { Copy(buildings); }); });
    }
    Report(state, ours, theirs);
}
BENCHMARK(SaveAgainstCopy)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();

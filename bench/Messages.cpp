// Reading and writing messages, against the official library on the same bytes. Each run measures both, in turns.

#include "official.pb.h"
#include "protocol/Codec.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/G2C_LoginGate.h"
#include "protocol/G2C_SLGBagItems.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <random>

namespace
{
// All messages draw from this one generator, so what a benchmark gets depends on the draws before
// it. Running a benchmark alone, or in another order, gives it other names and numbers.
std::mt19937 chance(1);

// Both ends are included: Upto(3) gives 0, 1, 2 or 3. `most` mustn't be -1, which would divide by
// zero.
int Upto(int most) { return static_cast<int>(chance() % (most + 1)); }

std::string Name()
{
    // Two to five characters, each of three bytes in UTF-8, so a name takes 6 to 15 bytes.
    std::string name;
    for (int length = 2 + Upto(3); length > 0; --length)
        name += std::array{"王", "李", "张", "刘", "陈", "杨", "赵", "黄"}[Upto(7)];
    return name;
}

void Make(G2C_LoginGate& reply)
{
    reply = {.id = 10'234'567,
             .userName = Name(),
             .sex = 1,
             .head = 12,
             .noAd = true,
             .ava = 3,
             .gameTime = 345,
             .nation = 2,
             .unionName = Name(),
             .bagNum = 200,
             .nationId = 4,
             .crystal = 15'230,
             .lv = 34,
             .warehouseIndex = 3,
             .guajistarttime = 1'700'000'000,
             .gold = 234'567,
             .x = 345,
             .y = 712,
             .eraId = 3,
             .reputation = 1200,
             .civilization = 3400,
             .maxPeople = 5000,
             .maxCardBagNum = 100,
             .cityName = Name(),
             .isaddgold = true,
             .rpcId = 2};
}

/// 200 cities around the player's.
void Make(F2C_InformWorldBuildins& reply)
{
    // Initialisers in braces run in the order written, so moving a field changes which draw it
    // gets. About a third of the cities have an empty union name, as Upto(2) is 0 for them.
    for (int i = 0; i < 200; ++i)
        reply.builds.push_back({.x = Upto(999),
                                .y = Upto(999),
                                .uid = 10'000'000 + Upto(999'999),
                                .name = Name(),
                                .cityName = Name(),
                                .nationId = Upto(4),
                                .eraId = 1 + Upto(5),
                                .unionName = Upto(2) ? Name() : "",
                                .activeState = Upto(1),
                                .flagId = Upto(30),
                                .yiangsiId = Upto(30),
                                .weiZhangId = Upto(30),
                                .qiGangId = Upto(30),
                                .yuangSheGangId = Upto(30),
                                .civilization = Upto(9000),
                                .territoryNum = Upto(20),
                                .nobilityTitleId = Upto(10),
                                .cityType = 1});
    reply.rpcId = 77;
}

void Make(G2C_SLGBagItems& bag)
{
    // The ids rise and don't repeat: item 0 adds at most 4,095 to the base, and item 1 at least
    // 4,096. Three items in four have a `num` of 1, and the others 1 to 99. About one in ten has a
    // hero, and about two in three have level 0.
    for (int i = 0; i < 1000; ++i)
        bag.items.push_back({.itemId = 1000 + Upto(3000),
                             .pos = i,
                             .currDura = Upto(100),
                             .maxDura = 100,
                             .num = Upto(3) ? 1 : 1 + Upto(98),
                             .id = 1'234'567'890'123 + i * 4096 + Upto(4095),
                             .bagType = Upto(4),
                             .heroId = Upto(9) ? 0 : 1'234'567'890'000 + Upto(20),
                             .lv = Upto(2) ? 0 : Upto(20),
                             .bangDing = Upto(1),
                             .repair = Upto(3)});
}

// Returns the mean time of one call, not of the hundred.
double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 100; ++i) work(); // a short message takes less than the clock can tell
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / 100;
}

// Both sums hold one mean for each iteration, so dividing by the iterations gives the time of one
// message. Sums of 2 for ours and 3 for theirs show as 1.5 times as fast.
void Report(benchmark::State& state, double ours, double theirs)
{
    state.counters["us"] = ours * 1e6 / static_cast<double>(state.iterations());
    state.counters["us, official"] = theirs * 1e6 / static_cast<double>(state.iterations());
    state.counters["times as fast"] = theirs / ours;
}

template <class Message, class Official>
void Read(benchmark::State& state)
{
    // The message and its bytes are made before the loop, and both sides read into objects that
    // are kept from call to call. The benchmark's own time covers both sides and all their
    // repeats, so compare the counters instead.
    Message message;
    Make(message);
    std::vector<uint8_t> bytes;
    Encode(message, bytes);
    Official official;
    double ours = 0, theirs = 0;
    for (auto _ : state)
    {
        ours += Seconds([&] { Decode(bytes, message); });
        theirs += Seconds([&] { official.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())); });
    }
    Report(state, ours, theirs);
}

template <class Message, class Official>
void Write(benchmark::State& state)
{
    Message message;
    Make(message);
    std::vector<uint8_t> bytes;
    Encode(message, bytes);
    Official official;
    // The official message is filled by parsing our bytes, which saves copying it field by field
    // and gives both sides the same content to write.
    official.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
    std::string officialBytes;
    double ours = 0, theirs = 0;
    const auto encode = [&]
    {
        // Clearing is part of the measured work. It keeps the vector's capacity, so later calls
        // can write into the same memory.
        bytes.clear();
        Encode(message, bytes);
    };
    for (auto _ : state)
    {
        ours += Seconds(encode);
        theirs += Seconds([&] { official.SerializeToString(&officialBytes); });
    }
    // Both buffers still hold the last message written. Comparing them after the loop costs no
    // measured time, and a difference marks the run as failed.
    if (officialBytes != std::string(bytes.begin(), bytes.end())) state.SkipWithError("the bytes differ");
    Report(state, ours, theirs);
}
} // namespace

BENCHMARK(Read<G2C_LoginGate, Official::G2C_LoginGate>)->Name("Read a login reply");
BENCHMARK(Write<G2C_LoginGate, Official::G2C_LoginGate>)->Name("Write a login reply");
BENCHMARK(Read<F2C_InformWorldBuildins, Official::F2C_InformWorldBuildins>)->Name("Read 200 cities");
BENCHMARK(Write<F2C_InformWorldBuildins, Official::F2C_InformWorldBuildins>)->Name("Write 200 cities");
BENCHMARK(Read<G2C_SLGBagItems, Official::G2C_SLGBagItems>)->Name("Read a bag of 1,000 items");
BENCHMARK(Write<G2C_SLGBagItems, Official::G2C_SLGBagItems>)->Name("Write a bag of 1,000 items");
BENCHMARK_MAIN();

// A chat line checked against 10,000 words: by the filter, and by looking for each word in turn.
#include "common/FilterWord.h"

#include <benchmark/benchmark.h>
#include <vector>

namespace
{
// It contains none of the words, so each search goes through to its end.
const std::string line = "今日三军出塞，粮草先行，诸位城主请到洛阳城下集合，共讨 Beidi！";

const std::vector<std::string>& Words()
{
    static const std::vector<std::string> words = []
    {
        std::vector<std::string> made;
        // 10,007 is a prime, so the 10,000 numbers all differ and come in mixed order: 0, 7919,
        // 5831 and so on.
        for (int i = 0; i < 10'000; ++i) made.push_back("禁" + std::to_string(i * 7919 % 10'007) + "词");
        return made;
    }();
    return words;
}

void ByFilter(benchmark::State& state)
{
    std::string list;
    for (const std::string& word : Words()) list += word + "\n";
    // Built before the loop, so only the checking is timed.
    FilterWord filter(list);
    for (auto _ : state) benchmark::DoNotOptimize(filter.Filter(line));
}
BENCHMARK(ByFilter);

void ByFindingEachWord(benchmark::State& state)
{
    // One iteration looks for all 10,000 words, to match one call of the filter.
    for (auto _ : state)
        for (const std::string& word : Words()) benchmark::DoNotOptimize(line.find(word));
}
BENCHMARK(ByFindingEachWord);
} // namespace

BENCHMARK_MAIN();

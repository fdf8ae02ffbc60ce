#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/TableList.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <csv.h>
#include <sys/wait.h>
#include <unistd.h>

/// How long all tables take from the bytes of the pack to typed rows with their indexes, and how long libcsv takes to
/// split the same texts into cells. Each run measures both, in turns, and shows how many times faster ours is.

namespace
{
using Records = std::vector<std::vector<std::string>>;

/// All tables in one pack, those too that come with the program.
std::string PackAll()
{
    const auto served = Files::Read(BUILD_DIR "/served/korvale/CsvPacked.file");
    std::vector<CsvPacker::CsvData> files =
        CsvPacker::Read(CsvPacker::FromFile(served.value()), CsvProvider::Password());
    for (TableEntry& table : TableList())
        if (std::exchange(table.kind, TableKind::Csv) == TableKind::Asset)
            files.push_back(
                {"STYLE0/" + CsvPath::FileName(table.name),
                 Files::Read(BUILD_DIR "/content/f_AssetData/" + std::string(table.name) + ".asset").value()});
    return CsvPacker::Write(files, false, "");
}

Records Split(const std::string& text)
{
    Records records(1);
    const auto onCell = [](void* cell, size_t size, void* to)
    { static_cast<Records*>(to)->back().emplace_back(static_cast<const char*>(cell), size); };
    const auto onRecord = [](int, void* to) { static_cast<Records*>(to)->emplace_back(); };
    csv_parser parser;
    csv_init(&parser, 0);
    csv_parse(&parser, text.data(), text.size(), onCell, onRecord, &records);
    csv_fini(&parser, onCell, onRecord, &records);
    csv_free(&parser);
    return records;
}

/// In a process of its own, so that nothing has been touched before.
double ColdSeconds(const auto& work)
{
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
    const pid_t child = fork();
    if (child == 0)
    {
        const auto start = std::chrono::steady_clock::now();
        work();
        const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        _exit(write(ends[1], &seconds, sizeof(seconds)) == sizeof(seconds) ? 0 : 1);
    }
    close(ends[1]);
    double seconds = 0;
    const bool isMeasured = read(ends[0], &seconds, sizeof(seconds)) == sizeof(seconds);
    close(ends[0]);
    waitpid(child, nullptr, 0);
    if (!isMeasured) throw std::runtime_error("a measurement has failed");
    return seconds;
}

void Compare(benchmark::State& state)
{
    const std::string pack = PackAll();
    double ours = 0, theirs = 0;
    for (auto _ : state)
    {
        ours += ColdSeconds(
            [&]
            {
                CsvProvider::Instance().Load(pack);
                for (const TableEntry& table : TableList()) table.instance();
            });
        theirs += ColdSeconds(
            [&]
            {
                std::vector<Records> tables;
                for (const CsvPacker::CsvData& file : CsvPacker::Read(pack, "")) tables.push_back(Split(file.Content));
                benchmark::DoNotOptimize(tables);
            });
    }
    state.counters["ms"] = ours / static_cast<double>(state.iterations()) * 1e3;
    state.counters["ms libcsv"] = theirs / static_cast<double>(state.iterations()) * 1e3;
    state.counters["times faster"] = theirs / ours;
}
BENCHMARK(Compare)->Name("Tables/all")->Unit(benchmark::kMillisecond)->Iterations(200);
} // namespace

BENCHMARK_MAIN();

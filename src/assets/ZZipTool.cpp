#include "assets/ZZipTool.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Settings.h"
#include "engine/Zip.h"
#include "framework/scene/LoadPercent.h"

#include <algorithm>
#include <atomic>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace
{
constexpr uint64_t smallArchive = 5 * 1024 * 1024;
std::string Password() { return Settings::Text("archive.password"); }
} // namespace

void ZZipTool::UnZip(const fs::path& file, const fs::path& folder, const Tell& tell)
{
    const Zip::Reader archive(file, Password());
    for (size_t i = 0; i < archive.Count(); ++i) Files::Under(folder, archive.Name(i));

    const uint64_t size = fs::file_size(file);
    uint64_t done = 0;
    for (size_t i = 0; i < archive.Count(); ++i)
    {
        const fs::path target = Files::Under(folder, archive.Name(i));
        if (!target.has_filename())
        {
            fs::create_directories(target);
            continue;
        }
        Files::NewFile written(target);
        archive.Read(i, [&written](std::string_view piece) { written.Append(piece); });
        written.Finish();
        done += archive.PackedSize(i);
        if (tell && size > smallArchive) tell(static_cast<float>(done) / static_cast<float>(size));
    }
}

Routine ZZipTool::ThreadUnZip(fs::path archive, fs::path folder, LoadPercent& progress)
{
    std::atomic<float> share = 0;
    Background unzipping([&] { UnZip(archive, folder, [&share](float done) { share = done; }); });
    while (!unzipping.IsOver())
    {
        if (share > 0) progress.GoOn(share, fmt::format("{:.0f}%", share * 100));
        co_await NextFrame();
    }
    co_await unzipping;
    progress.GoOn(1);
}

void ZZipTool::ZipDirectory(const fs::path& folder, const fs::path& archive)
{
    Files::Settle(folder);
    std::vector<Zip::Entry> entries;
    for (const auto& file : fs::recursive_directory_iterator(folder))
        if (file.is_regular_file())
            entries.push_back({file.path().lexically_relative(folder.parent_path()), Files::Read(file).value()});
    std::ranges::sort(entries, {}, &Zip::Entry::name);
    Files::Write(archive, Zip::Write(entries, Password()));
}

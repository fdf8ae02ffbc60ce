/*
 * Unpacks archives into a folder and packs a folder into one, with the password from the settings.
 * UnZip and UnZipEntry share Unpack, which writes a single entry; ThreadUnZip runs UnZip in the
 * background and passes its progress on once a frame.
 */
#include "assets/ZZipTool.h"

#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "framework/scene/LoadPercent.h"

#include <algorithm>
#include <atomic>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace
{
constexpr uint64_t smallArchive = 5 * 1024 * 1024;
std::string Password() { return Settings::Text("archive.password"); }

void Unpack(const Zip::Reader& archive, size_t i, const fs::path& folder)
{
    const fs::path target = Files::Under(folder, archive.Name(i));
    // A name that ends in a slash has no filename and stands for a directory.
    if (!target.has_filename())
    {
        fs::create_directories(target);
        return;
    }
    Files::NewFile written(target);
    archive.Read(i, [&written](std::string_view piece) { written.Append(piece); });
    written.Finish();
}
} // namespace

void ZZipTool::UnZip(const fs::path& file, const fs::path& folder, const Tell& tell)
{
    const Zip::Reader archive(file, Password());
    // Goes through all names before the first write; Under is called for its check alone.
    for (size_t i = 0; i < archive.Count(); ++i) Files::Under(folder, archive.Name(i));

    const uint64_t size = fs::file_size(file);
    uint64_t done = 0;
    for (size_t i = 0; i < archive.Count(); ++i)
    {
        Unpack(archive, i, folder);
        // Packed sizes are summed because size is the archive's own: 6 MB done of 10 MB tells 0.6.
        // Headers count in size too, so the last share can stay below 1.
        done += archive.PackedSize(i);
        if (tell && size > smallArchive) tell(static_cast<float>(done) / static_cast<float>(size));
    }
}

void ZZipTool::UnZipEntry(const fs::path& file, const std::string& name, const fs::path& folder)
{
    const Zip::Reader archive(file, Password());
    for (size_t i = 0; i < archive.Count(); ++i)
        if (archive.Name(i) == name) return Unpack(archive, i, folder);
    throw std::runtime_error(fmt::format("{} has no {}", file.string(), name));
}

Routine ZZipTool::ThreadUnZip(fs::path archive, fs::path folder, LoadPercent& progress)
{
    // Declared before the task whose thread writes to it, so it is destroyed later than that task.
    std::atomic<float> share = 0;
    Background unzipping([&] { UnZip(archive, folder, [&share](float done) { share = done; }); });
    while (!unzipping.IsOver())
    {
        if (share > 0) progress.GoOn(share, fmt::format("{:.0f}%", share * 100));
        co_await NextFrame();
    }
    try
    {
        co_await unzipping;
    }
    catch (const std::exception& failure)
    {
        throw std::runtime_error(std::string("解压线程出现错误:") + failure.what());
    }
    // Reached only on success; for a small archive it is the only progress told.
    progress.GoOn(1);
}

void ZZipTool::ZipDirectory(const fs::path& folder, const fs::path& archive)
{
    Files::Settle(folder);
    std::vector<Zip::Entry> entries;
    // Folder saves/slot1 gives names such as slot1/a/b.txt. Directories get no entry of their own,
    // so empty ones are left out.
    for (const auto& file : fs::recursive_directory_iterator(folder))
        if (file.is_regular_file())
            entries.push_back({folder.stem() / file.path().lexically_relative(folder), Files::Read(file).value()});
    // The iterator's order is unspecified; sorting makes it depend on the names alone.
    std::ranges::sort(entries, {}, &Zip::Entry::name);
    Files::Write(archive, Zip::Write(entries, Password()));
}

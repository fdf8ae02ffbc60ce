#pragma once

#include "engine/scene/Routine.h"

#include <filesystem>
#include <functional>
#include <string>

class LoadPercent;

/// The archives that the game itself writes and reads: the packaged resources and players' saves. All have the
/// password of the setting archive.password.
class ZZipTool
{
public:
    /// Told how far it is, from 0 to 1; small archives tell nothing.
    using Tell = std::function<void(float share)>;

    /// Unpacks everything, replacing what is there. Nothing is written when one of the names leaves the folder. Throws
    /// when it fails; what is unpacked by then stays.
    static void UnZip(const std::filesystem::path& archive, const std::filesystem::path& folder, const Tell& tell = {});
    /// The same on another thread; the record follows.
    static Routine ThreadUnZip(std::filesystem::path archive, std::filesystem::path folder, LoadPercent& progress);
    /// Only the entry of that name.
    static void UnZipEntry(const std::filesystem::path& archive, const std::string& name,
                           const std::filesystem::path& folder);

    /// Packs a folder under its own name, without an extension, into `archive`. Any thread may do it.
    static void ZipDirectory(const std::filesystem::path& folder, const std::filesystem::path& archive);
};

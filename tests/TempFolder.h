#pragma once

#include "engine/files/Files.h"

#include <cstdlib>
#include <filesystem>

/// A new empty folder that goes with its test.
class TempFolder
{
public:
    TempFolder()
    {
        std::string name = (std::filesystem::temp_directory_path() / "game_test_XXXXXX").string();
        path = mkdtemp(name.data());
    }
    /// What the game still saves in the background would be written into a folder that is going.
    ~TempFolder()
    {
        Files::Forget(path);
        Files::Discard(path);
    }
    TempFolder(const TempFolder&) = delete;

    std::filesystem::path operator/(const std::filesystem::path& inside) const { return path / inside; }

    std::filesystem::path path;
};

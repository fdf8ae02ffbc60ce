#pragma once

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
    ~TempFolder() { std::filesystem::remove_all(path); }
    TempFolder(const TempFolder&) = delete;

    std::filesystem::path operator/(const std::filesystem::path& inside) const { return path / inside; }

    std::filesystem::path path;
};

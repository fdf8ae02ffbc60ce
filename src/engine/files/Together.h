#pragma once

#include "engine/files/FileWriter.h"

namespace Files
{
/// Files below the folder that WriteLater is given while this exists appear on the disk together: after a crash all of
/// them are new, or none is. Don't wait for the disk meanwhile.
///
///     const Files::Together together(folder);
///     Files::WriteLater(folder / "goods", …);
///     Files::WriteLater(folder / "buildings", …);
class Together
{
public:
    explicit Together(const std::filesystem::path& folder) { Writer().Hold(folder); }
    ~Together() { Writer().Release(); }
    Together(const Together&) = delete;
};

/// Ends what a crash has interrupted in the folder: to be called before any file there is read.
void FinishTogether(const std::filesystem::path& folder);

/// How the writer writes. Without a group it is one file.
void WriteGroup(const std::filesystem::path& group, const FileWriter::Contents& files);
} // namespace Files

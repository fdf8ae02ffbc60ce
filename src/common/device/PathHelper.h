#pragma once

#include "records/saves/Bundles.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// Where the files of the game lie, and how one is told from another.
namespace PathHelper
{
/// Where this version's bundles are downloaded from.
std::string GetUrl();
/// Where the server offers the newest tables and windows.
std::string GetServerFile(std::string_view name);
/// The writable folder, with a slash at its end: saves, archives and downloads.
std::string AppHotfixResPath();
/// What came with the program.
std::string AppResPath();

/// MD5 as 32 lower-case digits. Throws when the file can't be read.
std::string FileMD5(const std::filesystem::path& file);
/// Of the downloaded bundle, else of the one that the list tells of; empty when there is neither.
std::string GetBundleMD5(const VersionConfig& packaged, const std::string& bundle);
} // namespace PathHelper

namespace FileHelper
{
/// The files directly in the folder, sorted; none when it doesn't exist.
std::vector<std::filesystem::path> GetDirectoryAllFiles(const std::filesystem::path& folder);
/// Copies all that is in the folder into another one. Files that are there already are replaced.
void CopyDir(const std::filesystem::path& from, const std::filesystem::path& to);
/// Puts a copy of the folder in the place of another one, once it is whole. Throws when it fails; nothing has changed
/// then.
void ReplaceDir(const std::filesystem::path& from, const std::filesystem::path& to);
} // namespace FileHelper

/// Makes the list by which a client finds out which files of a version it lacks.
namespace BuildHelper
{
/// Writes the list of the folder's files, those in its subfolders too, into its file Version.
void GenerateVersionInfo(const std::filesystem::path& folder, std::string_view version);
} // namespace BuildHelper

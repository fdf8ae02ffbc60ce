#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// Folders, digests, and what the game knows of its device.
namespace ZCommonFunction
{
/// MD5 as 32 lower-case digits.
std::string GetMD5(std::string_view text);
std::string GetMD5HashFromFile(const std::filesystem::path& file);

/// The files below a folder whose paths end so, those of a folder before those of its subfolders; none without it.
std::vector<std::filesystem::path> GetFiles(const std::filesystem::path& folder, std::string_view ending = {});
/// The same for a folder of the unpacked bundles, whose names are in small letters.
std::vector<std::filesystem::path> GetPathFiles(std::string_view path, std::string_view ending = {});
/// Copies all that is in a folder into another one, replacing what is there. Throws when it fails.
void CopyDir(const std::filesystem::path& from, const std::filesystem::path& to);
/// A failure is only logged.
void CopyFile(const std::filesystem::path& file, const std::filesystem::path& toFolder);
/// Deletes a folder with all that is in it.
void DeletFile(const std::filesystem::path& folder);
/// Where the landscapes of the maps lie.
std::string MatDataPath();

/// The identity under which the player logs in: this device's, until an account gives another one.
inline std::string DeviceId;
std::string GetDeviceId();
/// By which servers know it.
std::string DeviceIdForServers();
/// Tells this device's archives from others'. Whoever gets one can't log in by it, as he could by the id itself.
std::string DeviceMark();

/// 0: no network, 1: the carrier's, 2: a local one.
int32_t GetNetworkReachabilityType();
bool IsNetWorkReachability();
float GetScreenDiagonalInches();
} // namespace ZCommonFunction

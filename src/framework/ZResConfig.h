#pragma once

/// Fixed names of the game's resources, files and events.
namespace ZResConfig
{
// Templates
inline constexpr auto FMAINUISCENE = "CommonControl/ZMainCanvas";
inline constexpr auto FLOADINGPLANE = "CommonControl/ZLoadingPlane"; // stays open while the scene changes
inline constexpr auto FFRISTLOAD = "CommonControl/StartLogin";       // the loading view of the start
inline constexpr auto FNORMALLOAD = "CommonControl/NormalLoad";      // the loading view of later changes
inline constexpr auto FNOVICEPLANE = "CommonControl/NovicePlane";
inline constexpr auto CC_NORMALTIPS = "CommonControl/NormalTips";
inline constexpr auto CC_FLOWTIPS = "CommonControl/FlowTips";
inline constexpr auto CC_WAITPLANE = "CommonControl/WaitPlane";
inline constexpr auto CC_MUSICAUDION = "CommonControl/MusciObject"; // a sound player
inline constexpr auto FCHATICON = "CommonControl/ChatIcon";
inline constexpr auto MATERIAL_GREY = "Material/Grey";

// Folders and files
inline constexpr auto ZEngine = "ZEngine"; // the packaged default data, below the writable folder
inline constexpr auto BuildsFile = "builds_file";
inline constexpr auto MUSIC_PATH = "Audio/";
inline constexpr auto FDESASSETBUNDLE = "ZAssetbundle";
inline constexpr auto FAssetbundleZIP = "ZAssetbundle.zip";
inline constexpr auto MicroBundleName = "MicroBundle.zip"; // what is downloaded while the game is played
inline constexpr auto ASSETBUNDLECONFIFILE = "MyAssetbundleConfig";
inline constexpr auto VERSION = "Version";
inline constexpr auto BUILDCODE = "BuildleCode";  // beside the packaged archive: the number of its build
inline constexpr auto Code = "ZHotfix.dll.bytes"; // the windows' module as it is downloaded

// Events
inline constexpr auto UpdateUILayer = "UpdateUILayer";           // the open windows have changed
inline constexpr auto UpdateChildUILayer = "UpdateChildUILayer"; // a window has another drawing order
} // namespace ZResConfig

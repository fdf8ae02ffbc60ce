#pragma once

#include "assets/BundleFile.h"
#include "engine/Routine.h"
#include "framework/ZManagerTemplate.h"
#include "records/saves/Bundles.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

class LoadPercent;

/// The bundles: files with the game's resources, a folder in each. They come with the program in an archive, which the
/// first start of every build unpacks into the writable folder.
///
/// A bundle that is damaged is unpacked again: at once when it is found at the start, else at the next start.
class ZBundleManager final : public ZManagerTemplate<ZBundleManager>
{
public:
    // ---- The steps of the start, in this order

    /// Copies and unpacks the archive, unless this build has done so. When that fails the record tells why and the
    /// routine never ends, because the game can't go on; the next start tries again.
    Routine BenigCopyZip(LoadPercent& progress);
    /// Brings the bundles up to the server's list, if there is one, and reads which resource lies in which.
    Routine StartDownload(LoadPercent& progress);
    /// Opens the bundles of all folders whose paths contain `path`, but for those that are opened at their first use.
    Routine BeginLoadAssetBundle(std::string path, LoadPercent& progress);

    /// The archive comes from the server instead of the program.
    Routine DownloadedZip(LoadPercent& progress);

    /// The bundles are there, or the game runs from unpacked resources.
    static inline bool IsLoadComplete = false;
    /// What the server has. Nobody fills it yet: then the bundles stay as they came.
    std::optional<VersionConfig> remoteVersionConfig;

    /// The bytes of a resource, by its folder and name in any case; none when no bundle has it.
    std::optional<std::string> GetAssetObject(std::string_view pathName);
    bool IsLoad(const std::string& path) const { return loadedPaths.contains(path); }
    /// Closes a bundle.
    bool ClearBundle(const std::string& name) { return mAssetBundles.erase(name) > 0; }

private:
    void OnInit() override { IsLoadComplete = false; }
    void ReadConfig();
    void LoadAll(const std::string& path, LoadPercent& progress);
    void Load(const BundleConfig::PathBundles& folder);
    static void UnpackAgain(const std::string& damaged);

    std::optional<BundleConfig> mBundleConfig;
    std::map<std::string, std::unique_ptr<BundleFile>> mAssetBundles; // by file name; none: it can't be opened
    std::set<std::string> loadedPaths;
};

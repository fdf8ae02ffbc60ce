#pragma once

#include "assets/BundleFile.h"
#include "engine/scene/Routine.h"
#include "framework/managers/ZManagerTemplate.h"
#include "framework/scene/LoadPercent.h"
#include "records/saves/Bundles.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// The bundles: files with the game's resources, a folder in each. They come with the program in an archive, which the
/// first start of every build unpacks into the writable folder.
///
/// A build may leave some of them to a second archive, which is downloaded while the game is played already.
///
/// A bundle that turns out to be damaged is unpacked again on the spot.
class ZBundleManager final : public ZManagerTemplate<ZBundleManager>
{
public:
    // ---- The steps of the start, in this order

    /// Copies and unpacks the archive, unless this build has done so; one that didn't come with the program is
    /// downloaded. Throws when that fails; the next start tries again.
    Routine BenigCopyZip(LoadPercent& progress);
    /// Brings the bundles up to the server's list, if there is one, and reads which resource lies in which.
    Routine StartDownload(LoadPercent& progress);
    /// Opens the bundles of all folders whose paths contain `path`, but for those that are opened at their first use.
    /// Throws when one can be neither opened nor repaired.
    Routine BeginLoadAssetBundle(std::string path, LoadPercent& progress = LoadPercent::GetNonePrecent());

    /// The bundles are there, or the game runs from unpacked resources.
    static inline bool IsLoadComplete = false;
    /// What the server has. Nobody fills it yet: then the bundles stay as they came.
    std::optional<VersionConfig> remoteVersionConfig;

    /// The bytes of a resource, by its folder and name in any case; none when no bundle has it.
    std::optional<std::string> GetAssetObject(std::string_view pathName);
    /// Closes a bundle until its next use.
    bool ClearBundle(const std::string& name) { return mAssetBundles.erase(name) > 0; }

    // ---- Sets of resources that are read before they are needed, and dropped together
    /// Keeps a resource's bytes for the set, and takes a frame for it. A missing one is logged.
    Routine ProLoadAutoBunldeSingle(std::string fileName, std::string configId);
    /// Forgets the set's resources, and closes the bundles that were opened for it.
    void DeletePreLoad(const std::string& configId);

private:
    struct AsynData
    {
        std::map<std::string, std::string> objects; // by their paths in small letters
        std::vector<std::string> mTemporaryBundles;
    };

    void OnInit() override { IsLoadComplete = false; }
    Routine DownloadedZip(LoadPercent& progress);
    /// Downloads the second archive, if this build has one that isn't there yet.
    void GetSecondArchive();
    void LoadAll(const std::string& path, LoadPercent& progress);
    BundleFile* Open(const std::string& name); ///< none when it is missing or damaged
    const BundleConfig::BundleFileData* GetBundleFileData(const std::string& path) const;
    bool Repair(const std::string& name);
    std::optional<std::string> Read(const BundleConfig::BundleFileData& file);

    std::optional<BundleConfig> mBundleConfig;
    std::map<std::string, BundleFile> mAssetBundles; // the open ones, by file name
    std::set<std::string> repaired;                  // each is tried once in a run
    std::map<std::string, AsynData> mPreObjects;     // by set
};

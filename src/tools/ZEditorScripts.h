#pragma once

#include "engine/packs/Members.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// Where a project's assets lie before they are packed, as its editor has written it down.
class ZEditorScripts
{
public:
    struct PackData
    {
        std::string key;
        std::string allName; // its whole path
        std::string bunldName;
        int32_t type = 0;
        MEMBERS(key, allName, bunldName, type)
    };
    struct EncryPath
    {
        std::string key;   // a folder's short name, in small letters
        std::string value; // the folder, below a root
        MEMBERS(key, value)
    };
    struct NoPackAsset
    {
        std::vector<PackData> mlist;
        std::vector<std::string> mPahtList; // the roots: folders that end in "Assetbundle"
        std::vector<std::string> mPathEx;   // the assets' endings
        std::vector<EncryPath> mEncryPath;
        MEMBERS(mlist, mPahtList, mPathEx, mEncryPath)

        NoPackAsset() = default;
        explicit NoPackAsset(std::vector<PackData> list);

        /// The files with that ending in a folder below any root; it may have its short name.
        std::vector<std::filesystem::path> GetExistPathFiles(const std::string& path, std::string_view ending) const;
        /// The path of a file whose folder has a short name; other keys stay as they are.
        std::string GetRealPath(const std::string& key) const;
        const PackData* GetPackData(std::string_view name) const;
    };

    /// Reads the description when it isn't there yet. Without its file it stays empty.
    static void CreatePack();
    static inline NoPackAsset NoPackAssetinstance;
};

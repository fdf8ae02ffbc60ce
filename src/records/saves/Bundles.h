#pragma once

#include "records/saves/Save_File.h"

// What the game knows of its downloaded and packaged files.

/// The downloaded archive.
struct DownloadedZipData final : Save_Object
{
    int32_t zip = 0;

    MEMBERS(zip)
};

/// The unpacked archive.
struct DecompressionZip final : Save_Object
{
    int32_t zip = 0;

    MEMBERS(zip)
};

/// The archive's version.
struct VersionZip final : Save_Object
{
    std::string zip;

    MEMBERS(zip)
};

/// The packaged program that ran last.
struct FEngineApp final : Save_Object
{
    int32_t appTimes = 0;
    std::string microMD5;

    MEMBERS(appTimes, microMD5)
};

/// The files of a version, with their digests: the file Version.
struct VersionConfig
{
    /// One file.
    struct FileVersionInfo
    {
        std::string File;
        std::string MD5;
        int64_t Size = 0;

        MEMBERS(File, MD5, Size)
    };
    std::string Version;
    int64_t TotalSize = 0;
    OrderedMap<std::string, FileVersionInfo> FileInfoDict;

    MEMBERS(Version, TotalSize, FileInfoDict)
};

/// Files and bundles by name, as an older list has them.
struct LegacyPackFile
{
    OrderedMap<std::string, int32_t> Files;
    OrderedMap<std::string, int32_t> Bundles;

    MEMBERS(Files, Bundles)
};

/// Which bundle holds which resource: the file MyAssetbundleConfig.
struct BundleConfig
{
    /// A resource in its bundle.
    struct BundleFileData
    {
        std::string bundleFile;
        std::string resFileName;
        std::string md5;
        std::string resType;
        bool mIsCache = false;

        MEMBERS(bundleFile, resFileName, md5, resType, mIsCache)
    };
    /// The resources of a folder.
    struct PathBundles
    {
        std::string path;
        bool mIsOnly = false;
        bool mIsAsync = false;
        OrderedMap<std::string, BundleFileData> fileBundles;

        MEMBERS(path, mIsOnly, mIsAsync, fileBundles)
    };
    int32_t versionId = 0;
    LegacyPackFile legacyPackFile;
    OrderedMap<std::string, PathBundles> pathBundles;

    MEMBERS(versionId, legacyPackFile, pathBundles)
};

/// What a packaged program says of itself.
struct CustomAppConfig
{
    std::string ShowVersion;
    std::string Parames;

    MEMBERS(ShowVersion, Parames)
};

/// What came with the program.
struct StreamConfig
{
    /// One file.
    struct NormalFile
    {
        std::string path;
        std::string fileName;
        int32_t FileType = 0;
        std::string md5;
        std::string resType;

        MEMBERS(path, fileName, FileType, md5, resType)
    };
    bool IsOverWrite = true;
    bool IsBackDownMicro = false;
    int32_t versionId = 0;
    std::string microMD5;
    bool IsCache = false;
    bool DelectZip = true;
    int64_t zipSize = 0;
    std::vector<std::string> microsFiles;
    std::vector<NormalFile> fileDatas;
    OrderedMap<std::string, NormalFile> mFileDic;
    CustomAppConfig CustomConfig;

    MEMBERS(IsOverWrite, IsBackDownMicro, versionId, microMD5, IsCache, DelectZip, zipSize, microsFiles, fileDatas,
            mFileDic, CustomConfig)
};

/// Where resources lie while the game runs from unpacked ones. It comes with the program and is only read.
struct NoPackAsset
{
    /// A folder and its bundle.
    struct PackData
    {
        std::string key;
        std::string allName;
        std::string bunldName;
        int32_t type = 0;

        MEMBERS(key, allName, bunldName, type)
    };
    /// A path and its stand-in.
    struct EncryPath
    {
        std::string key;
        std::string value;

        MEMBERS(key, value)
    };
    std::vector<PackData> mlist;
    std::vector<std::string> mPahtList;
    std::vector<std::string> mPathEx;
    std::vector<EncryPath> mEncryPath;

    MEMBERS(mlist, mPahtList, mPathEx, mEncryPath)
};

/// Notes of the program's start. No part of the game uses them.
namespace entry_notes
{
/// Whether it logs.
struct Log final : Save_Object
{
    bool IsLog = false;

    MEMBERS(IsLog)
};

/// Its downloads.
struct ResouresFile final : Save_Object
{
    int32_t resoure = 0;
    int32_t times = 0;
    int32_t downResoure = 0;

    MEMBERS(resoure, times, downResoure)
};

/// Its access token.
struct TakenFile final : Save_Object
{
    std::string token;
    int32_t tokenType = 0;

    MEMBERS(token, tokenType)
};
} // namespace entry_notes

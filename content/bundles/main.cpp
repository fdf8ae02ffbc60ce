// Makes what is delivered with the program: pack_bundles RESOURCES LOOSE PACKAGE [LATER]
//
// The resources go into bundles, one for each folder, and these into the archive that the first start unpacks. Those
// that are needed before that are delivered as they are: LOOSE lists the beginnings of their paths, one a line.
// LATER lists in the same way the folders that the game can do without at first. They go into an archive of their own,
// to be served where the setting server.micro says.

#include "assets/BundleFile.h"
#include "common/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "engine/packs/ZSaveHandle.h"
#include "framework/ZResConfig.h"
#include "records/saves/Bundles.h"

#include <algorithm>
#include <cstdio>
#include <fmt/format.h>
#include <map>
#include <sstream>

namespace fs = std::filesystem;

namespace
{
using Folders = std::map<std::string, std::vector<BundleFile::Content>>;

/// The beginnings of paths that a file lists.
class PathList
{
public:
    PathList() = default;
    explicit PathList(const fs::path& file)
    {
        std::istringstream lines(Files::Read(file).value());
        for (std::string line; std::getline(lines, line);)
            if (!line.empty() && !line.starts_with('#')) beginnings.push_back(line);
    }

    bool Has(const std::string& path) const
    {
        return std::ranges::any_of(beginnings, [&](const auto& start) { return path.starts_with(start); });
    }

private:
    std::vector<std::string> beginnings;
};

std::string LowerCase(std::string text)
{
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

/// Copies the loose ones and gives the others by their folders.
Folders Divide(const fs::path& resources, const PathList& loose, const fs::path& package)
{
    Folders folders;
    for (const fs::path& file : ZCommonFunction::GetFiles(resources))
    {
        const fs::path name = file.lexically_relative(resources);
        std::string bytes = Files::Read(file).value();
        if (loose.Has(name))
            Files::Write(package / name, bytes);
        else
            folders[LowerCase(name.parent_path())].push_back({LowerCase(name.filename()), std::move(bytes)});
    }
    return folders;
}

void Pack(const Folders& folders, const PathList& later, const fs::path& package)
{
    VersionConfig version;
    std::vector<Zip::Entry> archive, micro;
    const auto add = [&](const std::string& name, std::string bytes)
    {
        version.TotalSize += static_cast<int64_t>(bytes.size());
        version.FileInfoDict[name] = {name, ZCommonFunction::GetMD5(bytes), static_cast<int64_t>(bytes.size())};
        (later.Has(name) ? micro : archive)
            .push_back({std::string(ZResConfig::FDESASSETBUNDLE) + "/" + name, std::move(bytes)});
    };
    BundleConfig config;
    for (const auto& [path, files] : folders)
    {
        const std::string bundle = path + ".bundle";
        BundleConfig::PathBundles& folder = config.pathBundles[path];
        folder.path = path;
        folder.mIsAsync = later.Has(bundle);
        for (const BundleFile::Content& file : files)
            folder.fileBundles[file.name] = {.bundleFile = bundle,
                                             .resFileName = file.name,
                                             .md5 = ZCommonFunction::GetMD5(file.bytes),
                                             .resType = fs::path(file.name).extension()};
        add(bundle, BundleFile::Pack(files));
    }
    ZSaveHandle head;
    head.PushObject(config);
    add(ZResConfig::ASSETBUNDLECONFIFILE, head.Bytes());
    ZSaveHandle list = ZSaveHandle::OfTexts();
    list.PushObject(version);
    add(ZResConfig::VERSION, list.Bytes());

    Files::Write(package / ZResConfig::FAssetbundleZIP,
                 Zip::Write(archive, Settings::Text("archive.password"), /*isStored=*/true));
    if (!micro.empty())
        Files::Write(package / ZResConfig::MicroBundleName,
                     Zip::Write(micro, Settings::Text("archive.password"), /*isStored=*/true));
    // Another number for other resources, so that they are unpacked.
    const std::string digest = ZCommonFunction::GetMD5(archive.back().content);
    Files::Write(package / ZResConfig::BUILDCODE, std::to_string(std::stoi(digest.substr(0, 7), nullptr, 16) + 1));
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 4 && count != 5) throw std::runtime_error("pack_bundles RESOURCES LOOSE PACKAGE [LATER]");
    fs::remove_all(arguments[3]);
    Pack(Divide(arguments[1], PathList(arguments[2]), arguments[3]), count == 5 ? PathList(arguments[4]) : PathList(),
         arguments[3]);
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}

// Makes what is delivered with the program: pack_bundles RESOURCES LOOSE PACKAGE [LATER]
//
// The resources go into bundles, one for each folder, and these into the archive that the first start unpacks. Those
// that are needed before that are delivered as they are: LOOSE lists the beginnings of their paths, one a line.
// LATER lists in the same way pictures that the game can do without at first, such as faces and goods. They go into an
// archive of their own, to be served where the setting server.micro says, but for those that layouts name. Only windows
// may show them: nothing stands in for a picture on the map, and what was built without one stays so.

#include "assets/BundleFile.h"
#include "assets/ResourceRule.h"
#include "common/device/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "engine/packs/ZSaveHandle.h"
#include "framework/ZResConfig.h"
#include "records/saves/Bundles.h"

#include <algorithm>
#include <cstdio>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <set>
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

/// Windows can't be made without them.
std::set<std::string> NamedInLayouts(const fs::path& resources)
{
    const auto read = [&](const char* name) { return Files::Read(resources / "pictures" / name).value_or(""); };
    const ResourceRule rule(read("pictures.rules"), read("pictures.list"));
    std::set<std::string> names;
    for (const fs::path& file : ZCommonFunction::GetFiles(resources / "templates"))
    {
        std::string text = Files::Read(file).value();
        std::ranges::replace(text, '=', ' ');
        std::istringstream words(text);
        for (std::string word; words >> word;)
            if (word.find('/') != word.npos) names.insert(fmt::format("pictures/{}.png", rule.Find(word).name));
    }
    return names;
}

/// `waits` tells what goes into the second archive.
void Pack(Folders folders, const std::function<bool(const std::string& name)>& waits, const fs::path& package)
{
    VersionConfig version;
    std::vector<Zip::Entry> archive, micro;
    const auto add = [&](const std::string& name, std::string bytes, bool isLater = false)
    {
        version.TotalSize += static_cast<int64_t>(bytes.size());
        version.FileInfoDict[name] = {name, ZCommonFunction::GetMD5(bytes), static_cast<int64_t>(bytes.size())};
        (isLater ? micro : archive)
            .push_back({std::string(ZResConfig::FDESASSETBUNDLE) + "/" + name, std::move(bytes)});
    };
    BundleConfig config;
    for (auto& [path, files] : folders)
    {
        BundleConfig::PathBundles& folder = config.pathBundles[path];
        folder.path = path;
        std::vector<BundleFile::Content> parts[2]; // now and later
        const std::string bundles[] = {path + ".bundle", path + std::string(BundleFile::later)};
        for (BundleFile::Content& file : files)
        {
            const bool isLater = waits(path + "/" + file.name);
            folder.mIsAsync |= isLater;
            folder.fileBundles[file.name] = {.bundleFile = bundles[isLater],
                                             .resFileName = file.name,
                                             .md5 = ZCommonFunction::GetMD5(file.bytes),
                                             .resType = fs::path(file.name).extension()};
            parts[isLater].push_back(std::move(file));
        }
        for (const bool isLater : {false, true})
            if (!parts[isLater].empty()) add(bundles[isLater], BundleFile::Pack(parts[isLater]), isLater);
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
    const PathList later = count == 5 ? PathList(arguments[4]) : PathList();
    const std::set<std::string> needed = NamedInLayouts(arguments[1]);
    const auto waits = [&](const std::string& name) { return later.Has(name) && !needed.contains(name); };
    Pack(Divide(arguments[1], PathList(arguments[2]), arguments[3]), waits, arguments[3]);
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}

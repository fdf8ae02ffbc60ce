/*
 * Breaks the full path of each asset into a root that ends in "Assetbundle", a folder below it and
 * an ending, and keeps each distinct root and ending once. A folder with a bracketed part in its
 * name can also be reached by that part as a short name. The lookups turn short names back into
 * folders, and one of them goes on to the files on disk. CreatePack fills the one shared instance
 * from a saved description.
 */
#include "tools/ZEditorScripts.h"

#include "common/device/FilesAndDevice.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/text/SmallLetters.h"
#include "framework/ZUniversalFunction.h"

#include <algorithm>

namespace
{
constexpr std::string_view rootEnd = "Assetbundle";

void AddNew(std::vector<std::string>& list, const std::string& text)
{
    if (std::ranges::find(list, text) == list.end()) list.push_back(text);
}
} // namespace

ZEditorScripts::NoPackAsset::NoPackAsset(std::vector<PackData> list) : mlist(std::move(list)), mPathEx{".prefab", ""}
{
    for (const PackData& asset : mlist)
    {
        const std::string& name = asset.allName;
        const size_t root = name.find(rootEnd), ending = name.rfind('.');
        if (root == name.npos || ending == name.npos) continue;
        // Skips the slash after the root. For "a/Assetbundle/UI/[Ab]x/p.png" begin is 14 and end
        // is 22, which gives "UI/[Ab]x". A file directly in the root has its last slash before
        // begin, so max makes the folder empty instead of letting the length wrap.
        const size_t begin = std::min(name.size(), root + rootEnd.size() + 1), end = std::max(begin, name.rfind('/'));
        const std::string folder = name.substr(begin, end - begin);
        AddNew(mPahtList, name.substr(0, root + rootEnd.size()));
        AddNew(mPathEx, name.substr(ending));

        const auto chunks = ZUniversalFunction::GetChunk(folder, "[", "]");
        const std::string alias = chunks.size() > 1 ? SmallLetters(chunks[1]) : "";
        // The first folder with a short name keeps it; later ones with the same name are not
        // entered.
        if (!alias.empty() && std::ranges::find(mEncryPath, alias, &EncryPath::key) == mEncryPath.end())
            mEncryPath.push_back({alias, folder});
    }
}

std::vector<std::filesystem::path> ZEditorScripts::NoPackAsset::GetExistPathFiles(const std::string& path,
                                                                                  std::string_view ending) const
{
    // The whole path must equal the short name; a path that goes on below such a folder is used as
    // it is.
    const auto alias = std::ranges::find(mEncryPath, SmallLetters(path), &EncryPath::key);
    std::vector<std::filesystem::path> files;
    for (const std::string& root : mPahtList)
        std::ranges::move(
            ZCommonFunction::GetFiles(root + "/" + (alias == mEncryPath.end() ? path : alias->value), ending),
            std::back_inserter(files));
    return files;
}

std::string ZEditorScripts::NoPackAsset::GetRealPath(const std::string& key) const
{
    const std::string small = SmallLetters(key);
    const size_t slash = small.rfind('/');
    const auto alias = std::ranges::find(mEncryPath, small.substr(0, slash), &EncryPath::key);
    // With "ab" standing for "UI/[Ab]x", "AB/Icon" becomes "UI/[Ab]x/icon": the file's name comes
    // out in small letters too.
    return slash == small.npos || alias == mEncryPath.end() ? key : alias->value + small.substr(slash);
}

const ZEditorScripts::PackData* ZEditorScripts::NoPackAsset::GetPackData(std::string_view name) const
{
    const auto found = std::ranges::find(mlist, name, &PackData::key);
    // Points into mlist, so it holds only until that list changes.
    return found == mlist.end() ? nullptr : &*found;
}

void ZEditorScripts::CreatePack()
{
    // An empty list counts as not read, so a later call tries again.
    if (!NoPackAssetinstance.mlist.empty()) return;
    const auto file = ZSaveHandle::Open(Platform::Get().packagedFolder / "ZEngine/ZConfigSetting/NoPackSetting");
    if (file) file->FromObject(NoPackAssetinstance);
}

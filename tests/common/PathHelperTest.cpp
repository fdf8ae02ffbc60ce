/*
 * Checks the chain from a version list written into a folder, through a copy of that folder, to
 * the checksum looked up for one bundle. The list comes back from the copied Version file, and the
 * lookup then weighs it against the files on disk.
 */
#include "common/device/PathHelper.h"

#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(PathHelperTest, AVersionListsItsFilesButNotItself)
{
    const TempFolder folder;
    Files::Write(folder / "game/icons", "abc");
    Files::Write(folder / "game/icons.manifest", "x");
    Files::Write(folder / "game/ui/main", "defg");
    BuildHelper::GenerateVersionInfo(folder / "game", "1.2");
    // The second run finds the first Version file in place; were it counted, it would show up
    // among the names below.
    BuildHelper::GenerateVersionInfo(folder / "game", "1.3");

    FileHelper::CopyDir(folder / "game", folder / "copy");
    VersionConfig list;
    ASSERT_TRUE(ZSaveHandle::Open(folder / "copy/Version")->FromObject(list));
    EXPECT_EQ(list.Version, "1.3");
    std::vector<std::string> names;
    for (const auto& [name, file] : list.FileInfoDict) names.push_back(name);
    EXPECT_THAT(names, ElementsAre("icons", "ui/main"));
    EXPECT_EQ(list.FileInfoDict.at("icons").MD5, "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(list.FileInfoDict.at("ui/main").Size, 4);

    Platform::Get().writableFolder = folder / "copy";
    // Both entries now disagree with the disk: the file "icons" exists and its real checksum wins,
    // while "lost" has no file and falls back on the list.
    list.FileInfoDict["icons"].MD5 = list.FileInfoDict["lost"].MD5 = "packaged";
    EXPECT_EQ(PathHelper::GetBundleMD5(list, "icons"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(PathHelper::GetBundleMD5(list, "lost"), "packaged");
    EXPECT_EQ(PathHelper::GetBundleMD5(list, "other"), "");
    // icons, ui/main and Version; the manifest did not get this far.
    EXPECT_EQ(FileHelper::GetDirectoryAllFiles(folder / "copy").size(), 3u);
}

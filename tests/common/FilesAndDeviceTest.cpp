/*
 * Checks how names turn into paths under the writable folder, and how folders are copied, listed
 * and deleted. The second test works step by step on one temporary folder, so each step needs the
 * files left by the one before.
 */
#include "common/device/FilesAndDevice.h"

#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "framework/ZEngineManager.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

TEST(FilesAndDeviceTest, KnowsWhereNamesLie)
{
    Platform::Get().writableFolder = "/data";
    EXPECT_EQ(ZEngineManager::ConvertPath("/Maps/City.txt", FP_Abs), "/Maps/City.txt");
    EXPECT_EQ(ZEngineManager::ConvertPath("Maps/City.txt", FP_Cache), "/data/Maps/City.txt");
    // Only this kind turns the name to lower case and puts it below ZAssetbundle.
    EXPECT_EQ(ZEngineManager::ConvertPath("Maps/City.txt", FP_Relative), "/data/ZAssetbundle/maps/city.txt");
    // A name that climbs out of the folder is refused.
    EXPECT_THROW(ZEngineManager::ConvertPath("../City.txt", FP_Cache), std::exception);
}

TEST(FilesAndDeviceTest, ListsCopiesAndDeletesFolders)
{
    const TempFolder folder;
    for (const char* file : {"from/a/one.bytes", "from/z.bytes", "from/b/two.bytes", "from/b/other"})
        Files::WriteLater(folder / file, "abc"); // what still waits to be written counts as well

    ZCommonFunction::CopyDir(folder / "from", folder / "to");
    std::string listed;
    for (const auto& file : ZCommonFunction::GetFiles(folder / "to", ".bytes"))
        listed += file.filename().string() + " ";
    // A folder's own files come before those of its subfolders, and "other" is missing for want of
    // the ending.
    EXPECT_EQ(listed, "z.bytes one.bytes two.bytes ");
    EXPECT_TRUE(ZCommonFunction::GetFiles(folder / "none").empty());

    // The target is a folder, made when needed, and the file keeps its name.
    ZCommonFunction::CopyFile(folder / "to/z.bytes", folder / "new/inner");
    // A source that doesn't exist is passed over without an exception.
    ZCommonFunction::CopyFile(folder / "none", folder / "new");
    EXPECT_EQ(ZCommonFunction::GetMD5HashFromFile(folder / "new/inner/z.bytes"), ZCommonFunction::GetMD5("abc"));

    ZCommonFunction::DeletFile(folder / "to/z.bytes");
    EXPECT_TRUE(std::filesystem::exists(folder / "to/z.bytes")) << "a file is no folder";
    ZCommonFunction::DeletFile(folder / "to");
    EXPECT_FALSE(std::filesystem::exists(folder / "to"));
}

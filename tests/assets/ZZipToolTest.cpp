/*
 * Packs and unpacks real archives in a temporary folder and compares the files found there as one
 * string. Sound archives must merge into what is there, while one with a path leading outside, or
 * with another password, must throw before a file is written.
 */
#include "assets/ZZipTool.h"

#include "common/device/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace
{
// Gives path=content and a blank for each file, as in 123/a=new, in the order in which GetFiles
// lists them.
std::string Listed(const std::filesystem::path& folder)
{
    std::string all;
    for (const auto& file : ZCommonFunction::GetFiles(folder))
        all += std::filesystem::relative(file, folder).string() + "=" + Files::Read(file).value() + " ";
    return all;
}
} // namespace

TEST(ZZipToolTest, PacksAFolderUnderItsName)
{
    const TempFolder folder;
    Files::WriteLater(folder / "123/a", "new"); // what still waits to be written counts as well
    Files::Write(folder / "123/inner/b", "");
    ZZipTool::ZipDirectory(folder / "123", folder / "1231.zip");

    // The entry 123/a replaces this file, while one that the archive doesn't know stays.
    Files::Write(folder / "out/123/a", "old");
    Files::Write(folder / "out/123/other", "stays");
    ZZipTool::UnZip(folder / "1231.zip", folder / "out");
    EXPECT_EQ(Listed(folder / "out"), "123/a=new 123/other=stays 123/inner/b= ");
}

TEST(ZZipToolTest, WritesNothingOfASuspiciousArchive)
{
    const TempFolder folder;
    const std::string password = Settings::Text("archive.password");
    for (const char* name : {"../climbs", "/tmp/elsewhere", "a/../../climbs", "..\\climbs"})
    {
        // The harmless entry comes first and may not be written either, so all names must be
        // checked before the first file is.
        Files::Write(folder / "evil.zip", Zip::Write({{"fine", "x"}, {name, "x"}}, password));
        EXPECT_ANY_THROW(ZZipTool::UnZip(folder / "evil.zip", folder / "out")) << name;
    }
    Files::Write(folder / "other.zip", Zip::Write({{"fine", "x"}}, "another password"));
    EXPECT_ANY_THROW(ZZipTool::UnZip(folder / "other.zip", folder / "out"));
    EXPECT_EQ(Listed(folder / "out"), "");
}

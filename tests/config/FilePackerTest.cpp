/*
 * Packs the matching files of a folder into a zip behind a short header, and unpacks it with a
 * packer of the same number and name.
 */
#include "config/FilePacker.h"
#include "engine/files/Files.h"
#include "engine/files/Zip.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

TEST(FilePackerTest, PacksAFolderBehindItsHeader)
{
    const TempFolder folder;
    Files::Write(folder / "in/a.csv", "1");
    Files::Write(folder / "in/deep/b.csv", "2");
    Files::Write(folder / "in/note.txt", "3");
    const FilePacker packer(7, "中a");
    packer.Pack(folder / "pack", folder / "in", "*.csv", "secret");
    // The 2 counts characters, not the four bytes of the name; "PK" begins the zip.
    EXPECT_THAT(*Files::Read(folder / "pack"), testing::StartsWith(std::string("\7\0\0\0\2\0\0\0", 8) + "中aPK"));

    EXPECT_ANY_THROW(FilePacker(7, "b").Unpack(folder / "pack", folder / "out", "secret"));
    packer.Unpack(folder / "pack", folder / "out", "secret");
    EXPECT_EQ(Files::Read(folder / "out/deep/b.csv"), "2");
    EXPECT_FALSE(Files::Read(folder / "out/note.txt"));

    EXPECT_ANY_THROW(FilePacker().UnpackFrom(Zip::Write({{"fine", ""}, {"../climbs", ""}}), folder / "out", ""));
    // One path that climbs out stops the whole unpacking before the first file is written.
    EXPECT_FALSE(Files::Read(folder / "out/fine"));
}

/*
 * Checks the pack format for tables byte by byte and then the way from a folder into a pack and
 * back. Pack() reads the listed files and turns them into UTF-8, Read() and Unpack() undo it with
 * the same password, and damaged or hostile input has to end in an exception.
 */
#include "config/CsvPacker.h"
#include "engine/files/Files.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FieldsAre;

TEST(CsvPackerTest, BytesOfAPlainPack)
{
    // The length is given because the text holds zero bytes: 17 for the head, 4 + 3 for the name
    // and 4 + 2 for the content make 30.
    const std::string_view bytes("\x00\xC0\xFF\xEFpcsv\0\0\0\0\1\0\0\0\0"
                                 "\3\0\0\0a/b\2\0\0\0hi",
                                 30);
    EXPECT_EQ(CsvPacker::Write({{"a/b", "hi"}}, false, ""), bytes);
    EXPECT_THAT(CsvPacker::Read(bytes, ""), ElementsAre(FieldsAre("a/b", "hi")));
    EXPECT_EQ(CsvPacker::Write({}, false, "").size(), 17u);
    // A pack cut off at any place must throw, not return a part of its files.
    for (size_t length = 0; length < bytes.size(); ++length)
        EXPECT_ANY_THROW(CsvPacker::Read(bytes.substr(0, length), "")) << length;

    std::string boastful(bytes);
    boastful[15] = '\x7f'; // two billion files
    EXPECT_ANY_THROW(CsvPacker::Read(boastful, ""));
}

TEST(CsvPackerTest, PacksAFolderAndUnpacksIt)
{
    const TempFolder folder;
    Files::Write(folder / "in/utf8.csv", "中文");
    Files::Write(folder / "in/gb.csv", "\xD6\xD0\xCE\xC4");
    // The missing file is skipped, and the order of the list is kept.
    const std::string pack = CsvPacker::Pack(folder / "in", {"utf8.csv", "none.csv", "gb.csv"}, true, "secret");
    EXPECT_THAT(CsvPacker::Read(pack, "secret"),
                ElementsAre(FieldsAre("utf8.csv", "中文"), FieldsAre("gb.csv", "中文")));
    EXPECT_ANY_THROW(CsvPacker::Read(pack, "other"));
    EXPECT_EQ(CsvPacker::FromFile(CsvPacker::ToFile(pack)), pack);

    Files::Write(folder / "pack", pack);
    EXPECT_EQ(CsvPacker::Unpack(folder / "pack", folder / "out", "secret"), 2u);
    EXPECT_EQ(Files::Read(folder / "out/gb.csv"), "中文");

    Files::Write(folder / "pack", CsvPacker::Write({{"fine", ""}, {"../climbs", ""}}, false, ""));
    EXPECT_ANY_THROW(CsvPacker::Unpack(folder / "pack", folder / "out", ""));
    // The first name is harmless, yet it is not written: the paths are checked before anything
    // reaches the disk.
    EXPECT_FALSE(Files::Read(folder / "out/fine"));
}

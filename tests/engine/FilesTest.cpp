/*
 * Tries Files on a real temporary folder, a new one for each test: whole files or none, groups
 * that appear together, one user per folder, and names that can't leave their folder. Where the
 * program is to have been killed in the middle of saving, the test lays out the files by hand as
 * they would have been left, and then lets FinishTogether clear up.
 */
#include "engine/files/Files.h"
#include "engine/files/Together.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gmock/gmock.h>

TEST(FilesTest, AFailedWriteLeavesTheOldFile)
{
    const TempFolder folder;
    const std::filesystem::path file = folder / "new/file";
    EXPECT_EQ(Files::Read(file), std::nullopt);
    Files::Write(file, "a longer text");
    // Shorter than the first text and with a zero byte inside: nothing of the old text may remain
    // behind it, and the zero may not end it.
    Files::Write(file, std::string_view("b\0c", 3));
    EXPECT_EQ(Files::Read(file), std::string("b\0c", 3));

    std::filesystem::create_directory(folder / "new/file.new"); // in the way of the next write
    EXPECT_ANY_THROW(Files::Write(file, "lost"));
    EXPECT_EQ(Files::Read(file), std::string("b\0c", 3));
    EXPECT_EQ(Files::Read(folder.path), std::nullopt);
}

TEST(FilesTest, FilesThatBelongTogetherAppearTogether)
{
    const TempFolder folder;
    std::filesystem::create_directory(folder / "city");
    const auto put = [&](const char* name, const char* bytes) { std::ofstream(folder / name) << bytes; };
    const auto onDisk = [&]
    {
        std::string all, bytes;
        for (const char* name : {"goods", "city/houses"})
        {
            std::ifstream(folder / name) >> bytes;
            all += bytes;
        }
        return all;
    };
    const auto save = [&](const char* bytes)
    {
        {
            // The two files belong together until this object goes at the end of the block, so
            // Settle has to come after it.
            const Files::Together together(folder.path);
            Files::WriteLater(folder / "goods", bytes);
            Files::WriteLater(folder / "city/houses", bytes);
        }
        Files::Settle(folder.path);
        return onDisk();
    };
    EXPECT_EQ(save("1"), "11");
    // The first file could be written, but "21" would be a mix of two saves, so both stay old. The
    // test doesn't remove the folder in the way, and still the next save succeeds.
    std::filesystem::create_directory(folder / "city/houses.next"); // in the way of the second
    EXPECT_EQ(save("2"), "11");
    EXPECT_EQ(save("3"), "33");

    std::filesystem::create_directories(folder / "devices/second"); // where another one saves now
    put("devices/second/goods.next", "his");
    for (const char* mark : {"goods\ncity/houses\n", ""}) // an older version's names nothing
    {
        // The game was killed as the first had taken its place.
        put("goods", "4");
        // This is the state halfway: goods is new already and has no .next left, houses still
        // waits in its .next.
        put("city/houses", "3");
        put("city/houses.next", "4");
        put("unfinished", mark);
        Files::FinishTogether(folder.path);
        EXPECT_EQ(onDisk(), "44") << mark;
        EXPECT_FALSE(std::filesystem::exists(folder / "unfinished"));
    }

    // There is no file "unfinished" this time, so the group was never complete, and the 5 is
    // dropped instead of being put in place.
    put("goods.next", "5"); // killed before the second was written
    Files::FinishTogether(folder.path);
    EXPECT_EQ(onDisk(), "44");
    EXPECT_EQ(save("6"), "66");
    EXPECT_FALSE(std::filesystem::exists(folder / "goods.next"));
    EXPECT_TRUE(std::filesystem::exists(folder / "devices/second/goods.next"));
}

TEST(FilesTest, AFolderIsOneProgramsAtATime)
{
    const TempFolder folder;
    EXPECT_TRUE(Files::Occupy(folder / "saves"));
    // The folder is refused a second time even within the same program.
    EXPECT_FALSE(Files::Occupy(folder / "saves"));
    EXPECT_TRUE(Files::Occupy(folder / "others"));
}

TEST(FilesTest, NamesStayUnderTheirFolder)
{
    // Dots within a name are fine; only a part that is just ".." leads upwards.
    EXPECT_EQ(Files::Under("root", "a/b..c/.d"), std::filesystem::path("root/a/b..c/.d"));
    // "a/.." stays inside but names the folder itself. The length 3 is given so that the zero byte
    // belongs to the name.
    const std::string_view outside[] = {"", "/etc/passwd", "../x", "a/../../x", "a/..", "..\\x", {"a\0b", 3}};
    for (const std::string_view name : outside) EXPECT_ANY_THROW(Files::Under("root", name)) << name;
}

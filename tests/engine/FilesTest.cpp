#include "engine/files/Files.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

TEST(FilesTest, AFailedWriteLeavesTheOldFile)
{
    const TempFolder folder;
    const std::filesystem::path file = folder / "new/file";
    EXPECT_EQ(Files::Read(file), std::nullopt);
    Files::Write(file, "a longer text");
    Files::Write(file, std::string_view("b\0c", 3));
    EXPECT_EQ(Files::Read(file), std::string("b\0c", 3));

    std::filesystem::create_directory(folder / "new/file.new"); // in the way of the next write
    EXPECT_ANY_THROW(Files::Write(file, "lost"));
    EXPECT_EQ(Files::Read(file), std::string("b\0c", 3));
    EXPECT_EQ(Files::Read(folder.path), std::nullopt);
}

TEST(FilesTest, AFolderIsOneProgramsAtATime)
{
    const TempFolder folder;
    EXPECT_TRUE(Files::Occupy(folder / "saves"));
    EXPECT_FALSE(Files::Occupy(folder / "saves"));
    EXPECT_TRUE(Files::Occupy(folder / "others"));
}

TEST(FilesTest, NamesStayUnderTheirFolder)
{
    EXPECT_EQ(Files::Under("root", "a/b..c/.d"), std::filesystem::path("root/a/b..c/.d"));
    const std::string_view outside[] = {"", "/etc/passwd", "../x", "a/../../x", "a/..", "..\\x", {"a\0b", 3}};
    for (const std::string_view name : outside) EXPECT_ANY_THROW(Files::Under("root", name)) << name;
}

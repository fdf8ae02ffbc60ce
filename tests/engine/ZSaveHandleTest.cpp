/*
 * Writes and reads files of named objects and compares them byte by byte. After two bytes for the
 * format, each object has the length of its name, the name, the length of its content and the
 * content, with lengths as four bytes, lowest first.
 */
#include "engine/packs/ZSaveHandle.h"
#include "engine/packs/EncryptBytes.h"
#include "tests/engine/PackedSample.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

TEST(ZSaveHandleTest, HoldsObjectsByName)
{
    ZSaveHandle file;
    EXPECT_EQ(file.Bytes(), "\1\0"s);
    file.PushObject(Part{9});
    EXPECT_EQ(file.Bytes(), "\1\0\4\0\0\0Part\4\0\0\0\x09\0\0\0"s);
    // A Part takes four bytes, so a limit of three is too small and the four below is just enough.
    EXPECT_THROW(file.PushObject(Part{8}, 3), std::length_error);
    file.PushObject(Part{8}, 4, "other");
    file.PushObject(Part{7});

    const ZSaveHandle read(file.Bytes());
    Part part, other, none{1};
    EXPECT_TRUE(read.FromObject(part));
    EXPECT_TRUE(read.FromObject(other, "other"));
    EXPECT_FALSE(read.FromObject(none, "none"));
    // The third push had the same name as the first and replaced it.
    EXPECT_EQ(part, Part{7});
    EXPECT_EQ(other, Part{8});
    EXPECT_EQ(none, Part{1});
}

TEST(ZSaveHandleTest, KeepsTextsAndUnscrambles)
{
    ZSaveHandle text("\0\0\4\0\0\0Part\6\0\0\0{x= 3}"s);
    Part part;
    text.FromObject(part);
    EXPECT_EQ(part, Part{3});
    text.PushObject(Part{12});
    EXPECT_EQ(text.Bytes(), "\0\0\4\0\0\0Part\6\0\0\0{x=12}"s);

    // The second byte of the head marks scrambled contents. They are put in order on loading, and
    // the file is written back with a 0 there.
    std::string pack = "\5\0\0\0"s;
    EncryptBytes(pack, 0);
    EXPECT_EQ(ZSaveHandle("\1\1\4\0\0\0Part\4\0\0\0"s + pack).Bytes(), "\1\0\4\0\0\0Part\4\0\0\0\5\0\0\0"s);
}

TEST(ZSaveHandleTest, RefusesDamagedFiles)
{
    const std::string whole = "\1\0\4\0\0\0Part\4\0\0\0\x09\0\0\0"s;
    // Each size breaks off within or just before another field. Size 2 is left out because a head
    // alone is a valid empty file.
    for (const size_t size : {0, 1, 3, 6, 9, 10, 13, 17})
        EXPECT_THROW(ZSaveHandle(whole.substr(0, size)), std::out_of_range) << size;
    EXPECT_THROW(ZSaveHandle("\1\0\xFF\xFF\xFF\xFFPart"s), std::out_of_range);
}

/*
 * Checks in which order and in which groups a FileWriter hands files to the function that writes
 * them. Disk stands in for that function and notes each call: files of one call are joined by "+",
 * and a space ends the call. A test that needs files to queue up holds busy while it adds them; it
 * must let go before Settle, which waits for the writing, and reads written after that.
 */
#include "engine/files/FileWriter.h"

#include <gtest/gtest.h>

namespace
{
/// A disk that notes what is written, and can be full or slow.
struct Disk
{
    std::mutex lock;
    std::string written;
    std::atomic<bool> isFull = false;
    std::mutex busy; // held: the disk waits

    // Stays the last member: it is built after the locks and the string its function uses, and
    // destroyed before them.
    FileWriter writer{[this](const std::filesystem::path&, const FileWriter::Contents& files)
                      {
                          const std::lock_guard wait(busy);
                          if (isFull) throw std::runtime_error("full");
                          const std::lock_guard guard(lock);
                          for (const auto& [file, bytes] : files)
                              written +=
                                  file.filename().string() + "=" + *bytes + (file == files.back().first ? " " : "+");
                      }};
};
} // namespace

TEST(FileWriterTest, WritesTheLastContentOfEachFile)
{
    Disk disk;
    {
        const std::lock_guard wait(disk.busy);
        // This one may already be on its way to the disk and block there, so the files added next
        // wait behind it.
        disk.writer.Add("x/first", "0");
        disk.writer.Add("x/a", "1");
        disk.writer.Add("x/b", "2");
        disk.writer.Add("y/c", "3");
        // The path is the same file as x/a once it is simplified. The new content takes the old
        // one's place in the queue, so a=4 still comes before b=2.
        disk.writer.Add("x/../x/a", "4");
        EXPECT_EQ(*disk.writer.Waiting("x/a"), "4");
        EXPECT_EQ(disk.writer.Waiting("x"), nullptr);
    }
    disk.writer.Settle("x");
    EXPECT_EQ(disk.writer.Waiting("x/a"), nullptr);
    disk.writer.Settle(".");
    EXPECT_EQ(disk.written, "first=0 a=4 b=2 c=3 ");
}

TEST(FileWriterTest, KeepsWhatADiskRefuses)
{
    Disk disk;
    disk.isFull = true;
    disk.writer.Add("x/a", "1");
    disk.writer.Add("x/b", "2");
    disk.writer.Add("y/c", "3");
    disk.writer.Settle(".");
    EXPECT_EQ(disk.writer.TakeFailure(), "full");
    EXPECT_EQ(disk.writer.TakeFailure(), "");
    EXPECT_EQ(*disk.writer.Waiting("x/a"), "1");

    disk.isFull = false;
    disk.writer.Forget("y");
    // Only a is added again; b is still waiting since the failure and is written with no further
    // call, while c has been forgotten.
    disk.writer.Add("x/a", "4");
    disk.writer.Settle("x");
    EXPECT_EQ(disk.written, "a=4 b=2 ");
}

TEST(FileWriterTest, AFileThatKeepsChangingLetsTheOthersThrough)
{
    std::string written;
    FileWriter writer(
        [&](const std::filesystem::path&, const FileWriter::Contents& files)
        {
            const std::string& bytes = *files.at(0).second;
            written += bytes;
            // Just the first content adds more, or the writing would never end. b was added before
            // the new a, so it gets its turn first: 1, 2, 3.
            if (bytes != "1") return;
            writer.Add("x/b", "2");
            writer.Add("x/a", "3"); // while it is being written
        });
    writer.Add("x/a", "1");
    writer.Settle(".");
    EXPECT_EQ(written, "123");
}

TEST(FileWriterTest, WhatBelongsTogetherGoesBeforeSingleFiles)
{
    Disk disk;
    {
        const std::lock_guard wait(disk.busy);
        for (const char* picture : {"pictures/0", "pictures/1", "pictures/2"}) disk.writer.Add(picture, "");
        disk.writer.Hold("x");
        for (const char* file : {"x/a", "x/b"}) disk.writer.Add(file, "");
        disk.writer.Release();
    }
    disk.writer.Settle(".");
    // Picture 0 may have been taken before the group was there, so the group is only compared with
    // picture 1. Were the group missing, find would give the largest number and the check would
    // fail.
    EXPECT_LT(disk.written.find("a=+b="), disk.written.find("1="));
}

TEST(FileWriterTest, AGroupIsWrittenTogetherWithWhatFailedOfIt)
{
    Disk disk;
    const auto save = [&](std::initializer_list<const char*> files, const char* bytes)
    {
        disk.writer.Hold("x");
        for (const char* file : files) disk.writer.Add(file, bytes);
        disk.writer.Release();
        disk.writer.Settle(".");
    };
    disk.isFull = true;
    save({"x/a", "y/b", "x/c"}, "1");
    EXPECT_EQ(disk.written, "");
    disk.isFull = false;
    // The a that failed joins the new group with its old content, and c has the newer one. y/b was
    // added during the hold, too, but lies outside x and is written by itself.
    save({"x/c", "x/d"}, "2");
    EXPECT_EQ(disk.written, "a=1+c=2+d=2 b=1 ");
}

#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "tests/records/LargeCity.h"
#include "tests/TempFolder.h"

#include <chrono>
#include <csignal>
#include <gtest/gtest.h>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace
{
/// Runs in a program of its own, so that this one has no thread that writes: a copy of it would miss that thread.
template <class Work>
pid_t InChild(Work work)
{
    const pid_t child = fork();
    if (child == 0)
    {
        work();
        _exit(0);
    }
    return child;
}
} // namespace

/// Kills a program again and again while it saves two states of a large city by turns. Each file must then hold one of
/// them whole.
TEST(CrashTest, FilesHoldTheOldOrTheNewCity)
{
    const TempFolder folder;
    Platform::Get().writableFolder = folder.path;
    std::vector<std::filesystem::path> files;
    std::vector<std::string> states[2];
    for (int state : {0, 1})
    {
        const pid_t saves = InChild(
            [&]
            {
                LargeCity city;
                city.Work(state);
                for (BuildingFile* file : city.Files()) file->SaveFile();
                Files::Settle(folder.path);
            });
        waitpid(saves, nullptr, 0);
        if (files.empty())
            for (const auto& entry : std::filesystem::directory_iterator(folder / "ZEngine")) files.push_back(entry);
        for (const auto& file : files) states[state].push_back(*Files::Read(file));
    }
    ASSERT_EQ(files.size(), 6u); // five records and the list of them

    std::minstd_rand random(1);
    int found[2] = {0, 0};
    for (int round = 0; round < 300; ++round)
    {
        int saved[2]; // a byte for each whole save
        ASSERT_EQ(pipe(saved), 0);
        const auto start = std::chrono::steady_clock::now();
        const pid_t saves = InChild(
            [&]
            {
                for (int state = round % 2;; state = 1 - state)
                {
                    for (size_t i = 0; i < files.size(); ++i) Files::WriteLater(files[i], states[state][i]);
                    Files::Settle(folder.path);
                    if (write(saved[1], "", 1) != 1) return;
                }
            });
        close(saved[1]);
        // Somewhere in the second save, however fast the disk is.
        char byte;
        EXPECT_EQ(read(saved[0], &byte, 1), 1);
        std::this_thread::sleep_for((std::chrono::steady_clock::now() - start) * (random() % 100) / 100);
        kill(saves, SIGKILL);
        waitpid(saves, nullptr, 0);
        close(saved[0]);

        for (size_t i = 0; i < files.size(); ++i)
        {
            const auto bytes = Files::Read(files[i]);
            const bool isNew = bytes == states[1][i];
            ASSERT_TRUE(isNew || bytes == states[0][i]) << files[i] << " after " << round + 1 << " crashes";
            ++found[isNew];
        }
    }
    EXPECT_GT(found[0], 50);
    EXPECT_GT(found[1], 50);
}

#pragma once

#include <cstdio>
#include <functional>
#include <string>
#include <string_view>
#include <sys/types.h>

/// Another game on the driver's server, for what two lords do to each other. It is a program of its own, which takes
/// the same commands and stands still between them.
class SecondGame
{
public:
    using OnFrame = std::function<void(float seconds)>;

    explicit SecondGame(const std::string& server);
    ~SecondGame();
    SecondGame(const SecondGame&) = delete;

    /// Gives its answer. The other side does something in each of its frames, on which it waits.
    std::string Do(const std::string& command, const OnFrame& onFrame);

    /// What that program does: takes the commands from the standard input.
    static void Play(const std::string& server);

private:
    void Write(const std::string& line);
    std::string Await(const OnFrame& onFrame);

    bool hasBegun = false;
    pid_t process = 0;
    FILE *commands = nullptr, *answers = nullptr;
};

/*
 * Starts a second copy of the client as a child process and talks with it over two pipes, line by
 * line. Do writes a command and Await reads until its answer comes. Meanwhile each line with the
 * frame mark runs the caller's function and is acknowledged by an empty line, so the two games
 * advance in turn. Play is the child's end of the same talk.
 */
#include "app/SecondGame.h"

#include "app/Driver.h"
#include "app/DriverCommands.h"

#include <csignal>
#include <fcntl.h>
#include <fmt/format.h>
#include <iostream>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
constexpr std::string_view frameMark = "frame "; // before its seconds; every other line is an answer
} // namespace

SecondGame::SecondGame(const std::string& server)
{
    std::signal(SIGPIPE, SIG_IGN); // of a game that has crashed one hears by its silence
    int in[2], out[2];
    if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0)
        throw std::runtime_error("there is no pipe to a second game");
    commands = fdopen(in[1], "w");
    answers = fdopen(out[0], "r");

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // Duplicates made by dup2 lose the close-on-exec flag, so of the pipes only the standard input
    // and output reach the child.
    posix_spawn_file_actions_adddup2(&files, in[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, out[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1); // the server's port
    std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("client"),
                option = "--second", address = server;
    char* const words[] = {program.data(), option.data(), address.data(), nullptr};
    const int error = posix_spawn(&process, program.c_str(), &files, nullptr, words, environ);
    posix_spawn_file_actions_destroy(&files);
    // If the parent kept the child's ends open, Await would never see the end of the file after
    // the child has ended.
    close(in[0]);
    close(out[1]);
    if (error == 0) return;
    fclose(commands);
    fclose(answers);
    throw std::runtime_error(program + " doesn't start");
}

SecondGame::~SecondGame()
{
    // Closed before the wait, so that the child meets the end of its input; the other way round
    // both could wait forever.
    fclose(commands);
    fclose(answers);
    waitpid(process, nullptr, 0);
}

void SecondGame::Write(const std::string& line)
{
    fputs((line + '\n').c_str(), commands);
    fflush(commands);
}

std::string SecondGame::Do(const std::string& command, const OnFrame& onFrame)
{
    // The child says ok once after it has begun. That line is taken here, or it would pass for the
    // answer to the first command.
    if (!std::exchange(hasBegun, true)) Await(onFrame);
    Write(command);
    return Await(onFrame);
}

std::string SecondGame::Await(const OnFrame& onFrame)
{
    while (true)
    {
        std::string line;
        int letter = 0;
        while ((letter = fgetc(answers)) != EOF && letter != '\n') line += static_cast<char>(letter);
        if (letter == EOF) throw std::runtime_error("the second game has ended");
        if (!line.starts_with(frameMark)) return line;
        onFrame(std::stof(line.substr(frameMark.size())));
        Write("");
    }
}

void SecondGame::Play(const std::string& server)
{
    const auto wait = [](float seconds)
    {
        std::string go;
        std::cout << frameMark << seconds << std::endl;
        if (!std::getline(std::cin, go)) throw std::runtime_error("the first game has ended");
    };
    Driver driver(server, wait);
    driver.Begin();
    std::cout << "ok" << std::endl;
    DriverCommands::RunAll(driver, std::cin, std::cout);
}

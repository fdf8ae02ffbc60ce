#include "app/Window.h"

#include "engine/Platform.h"
#include "engine/Settings.h"

#include <cstdio>
#include <exception>
#include <string_view>
#include <vector>

int main(int count, char** words)
{
    try
    {
        Platform::Get().packagedFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
        const std::vector<std::string_view> arguments(words + 1, words + count);
        for (size_t i = 0; i < arguments.size(); ++i)
            if (arguments[i] == "--set" && i + 1 < arguments.size())
                Settings::Set(arguments[++i]);
            else
                throw std::runtime_error("usage: run [--set KEY=VALUE]… [--drive FILE]");
        PlayInWindow();
    }
    catch (const std::exception& failure)
    {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}

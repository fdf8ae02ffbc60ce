// How long each press and other step of a script of the tour halts the game: its longest frame, with the reading of
// what is shown for the first time. It is real time, as other threads help. The twenty slowest presses of the tour:
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/painting/Painter.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <string>
#include <utility>

namespace
{
double Milliseconds()
{
    timespec now{};
    clock_gettime(CLOCK_MONOTONIC, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) * 1e-6;
}
} // namespace

int main(int count, char** words)
{
    if (count < 2)
    {
        std::puts("which script?");
        return 1;
    }
    Log::Enable(false);
    const std::string script = words[1], text = Files::Read(script).value();
    std::string step = "begin";
    double longest = 0;
    const auto tell = [&]
    { std::printf("%4.0f ms  %s: %s\n", std::exchange(longest, 0), script.c_str(), step.c_str()); };

    Driver driver;
    DrawList list;
    Painter painter(Platform::Get().screen);
    driver.onStep = [&](Program& program)
    {
        const double start = Milliseconds();
        program.Step();
        if (Platform::Get().quitAsked) return;
        Program::Draw(list);
        painter.Paint(list, {}); // no area of it: that is another measurement
        longest = std::max(longest, Milliseconds() - start);
    };
    driver.Begin();
    for (const std::string_view line : SplitText(text, '\n'))
    {
        if (line.empty() || line[0] == '#') continue;
        tell();
        step = line;
        DriverCommands::Run(driver, line);
    }
    tell();
}

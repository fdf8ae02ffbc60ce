/*
 * Fills a template once, through a function or OnInit, and writes the rendered text to a file.
 */
#include "config/generator/FBaseMould.h"

#include "engine/files/Files.h"

#include <utility>

void FBaseMould::Init()
{
    if (std::exchange(isInitialised, true)) return;
    if (callBack)
    {
        // Comes before the function, and copies the parent's values as they stand at this moment.
        tool.MergeMould(parent->tool);
        callBack(tool);
    }
    OnInit(tool);
}

FBaseMould& FBaseMould::CreateSubMould(std::function<void(MouldTool&)> write)
{
    FBaseMould& part = *parts.emplace_back(std::make_unique<FBaseMould>());
    part.callBack = std::move(write);
    part.parent = this;
    return part;
}

void FBaseMould::Build(const std::filesystem::path& file)
{
    Init();
    Files::Write(file, tool.Build());
}

#pragma once

#include "config/generator/MouldTool.h"

#include <filesystem>
#include <functional>

/// A file that is written from a template. A class of its own writes the template in OnInit; a part of another file can
/// be given it as a function.
class FBaseMould
{
public:
    FBaseMould() = default;
    FBaseMould(const FBaseMould&) = delete;
    virtual ~FBaseMould() = default;

    /// Writes the template, once.
    void Init();
    MouldTool& GetTool() { return tool; }

    /// A part for one of the placeholders. It belongs to this file and knows its values.
    FBaseMould& CreateSubMould(std::function<void(MouldTool&)> callBack);
    void Build(const std::filesystem::path& file);

protected:
    virtual void OnInit(MouldTool&) {}
    MouldTool tool;

private:
    bool isInitialised = false;
    std::function<void(MouldTool&)> callBack;
    const FBaseMould* parent = nullptr;
    std::vector<std::unique_ptr<FBaseMould>> parts;
};

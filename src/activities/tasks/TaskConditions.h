#pragma once

#include "engine/Args.h"
#include "records/saves/Player.h"

#include <optional>
#include <string_view>

// A new task is a row in task.csv, which names one of the conditions in TaskConditions.cpp. What begins with a
// chapter's tasks stands in Chapters::Begin. AllLevelsTest does every task through the city's rules.

/// What fulfils a level task. It listens for the event of its own name, whose values are all int32.
struct TaskCondition
{
    using Task = DataTask::TaskInfo;
    /// What an event's amount does to the task.
    enum Progress
    {
        Step,    // adds it; done at exactly the target
        Add,     // adds it; done at the target or beyond
        Once,    // done
        Full,    // done, and the count shows the target
        Measure, // it is the count
    };

    std::string_view name;
    size_t values; // that its event must carry
    /// The event's amount; none when it doesn't count for this task.
    std::optional<int32_t> (*test)(const Task& task, const Args& event);
    Progress progress;
    bool isTold = false; // the server tells it, so nothing else raises the event
    /// Where it asks for all buildings: how many keep it open.
    int32_t (*lacking)() = nullptr;

    /// False when the event doesn't count.
    bool Apply(Task& task, const Args& event) const;

    /// None for a name that only crystals can fulfil.
    static const TaskCondition* Named(std::string_view name);
};

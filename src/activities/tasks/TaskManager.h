#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Player.h"

struct TaskCondition;
struct taskProperty;

/// Counts what the player does for the tasks of his level. When all are done, the main screen asks for the next one.
class TaskManager final : public ZManagerTemplate<TaskManager>
{
public:
    /// Listens for the tasks of the player's level, instead of whatever it listened for.
    void UpdateTask();
    /// Finishes a task that was paid for, if it is still one of the player's.
    static void Finish(const taskProperty& row);
    /// The displays of the progress are told.
    static void HasTaskFinish();
    /// Has the main screen look whether the level is done.
    static void FindIsFinish();

    // How a line of the list reads: what is to be done, and how far it is.
    static std::string Titled(const std::string& key, const std::string& progress);
    static std::string Titled(const DataTask::TaskInfo& task);
    static std::string Counted(int32_t count, int32_t target);
    /// Where all houses or buildings need something: how many lack it. Else empty.
    static std::string Lacking(const DataTask::TaskInfo& task);

    /// On entering the city. The first time, the card of the chapter shows.
    static void EnterNextChapter();
    static void BeginUpdateChapterEvent(int32_t chapter);

    static void UseCrystalFinishTask(int32_t id);
    void AddAdsTask(int32_t id) { ++TaskItemDict[id]; }
    int32_t GetAdsTask(int32_t id) const { return TaskItemDict.contains(id) ? TaskItemDict.at(id) : 0; }

private:
    void OnDispose() override { mMsgMesh.Clear(); }
    static bool TastLevel(const std::string& name);
    static void Count(const TaskCondition& condition, const Args& event);
    static void CountWhatIsTold();

    std::map<int32_t, int32_t> TaskItemDict; // adverts watched, by task
};

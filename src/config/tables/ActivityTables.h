/*
 * Declares the tables for activities, tasks and challenges. Most add nothing to Table; taskAsset
 * groups its rows by level in advance, while the two challenge tables filter theirs at each call.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Activities.h"

class ActivityDataAsset final : public Table<ActivityDataAsset, ActivityDataProperty>
{
};

class LimitActivityDataAsset final : public Table<LimitActivityDataAsset, LimitActivityDataProperty>
{
};

class activityAsset final : public Table<activityAsset, activityProperty>
{
};

class Activity_DataAsset final : public Table<Activity_DataAsset, Activity_DataProperty>
{
};

class Task_DataAsset final : public Table<Task_DataAsset, Task_DataProperty>
{
};

class taskAsset final : public Table<taskAsset, taskProperty>
{
public:
    const Rows& GetLvTaskList(int lv) const { return GroupOf(lvTaskDict, lv); }
    /* Counts the different levels, so it is the highest one when they run from 1 without a gap:
       rows of levels 1, 1, 2 and 3 give 3. */
    int GetMaxLevel() const { return lvTaskDict.size(); }

private:
    void InitData() override;
    Groups lvTaskDict;
};

class up_levelAsset final : public Table<up_levelAsset, up_levelProperty>
{
};

class extremitychallengeAsset final : public Table<extremitychallengeAsset, extremitychallengeProperty>
{
public:
    /* Builds a new list each time, so callers should keep the result rather than ask in a loop. */
    Rows GetList(int type) const;
};

class extremitychallengeawardAsset final : public Table<extremitychallengeawardAsset, extremitychallengeawardProperty>
{
public:
    Rows GetList(int type) const;
};

class arenaawardAsset final : public Table<arenaawardAsset, arenaawardProperty>
{
};

class noviceAsset final : public Table<noviceAsset, noviceProperty>
{
};

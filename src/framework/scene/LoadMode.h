#pragma once

#include "engine/Args.h"
#include "engine/Guarded.h"
#include "framework/scene/GameProgress.h"

#include <functional>
#include <map>
#include <string>

/// The stages of a switch, as the event "LOADEVENT" tells them.
enum class LoadType : int32_t
{
    LT_Begin = 0,     // the loading plane opens
    LT_BeginMask = 1, // the old scene is about to be left
    Lt_EnterMask = 2,
    Lt_Enter = 3, // the new scene stands
    Lt_Back = 4,  // the scene after this one stands
};

/// One request for another scene.
struct LoadMode
{
    GameProgress FromSceneName = GP_NONE, ToSceneName = GP_NONE;
    std::string PlaneName{};                             // template of the loading view; empty: the usual one
    Args mObjs{};                                        // for whoever works on the switch
    std::map<LoadType, std::function<void()>> actions{}; // what the caller does at a stage

    /// An action that fails doesn't stop the switch.
    void PlayLoad(LoadType stage) const
    {
        const auto action = actions.find(stage);
        if (action != actions.end()) Guarded("an action of the scene switch", action->second);
    }
};

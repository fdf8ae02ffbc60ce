/*
 * Ties the server's messages about contests to their effects through one table. An arena sign-up
 * changes the hero's record, and glory door data opens a window. After a fight at the door, a
 * routine waits for the city and asks for that data anew. The rows for rooms have no handler here.
 */
#include "common/Requests.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_ArenaApply.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "protocol/F2C_QuitMestBossRoom.h"
#include "protocol/M2C_InformAttGloryDoor.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"

// Rankings, the arena, the challenges, the glory door and the rooms of nests.
namespace
{
void OnArenaApply(CityManage& city, const F2C_ArenaApply& msg)
{
    city.GetHero(msg.id)->state = static_cast<int32_t>(HeroState::ArenaQueueUp);
}

void OnGloryDoor(const F2C_GloryDoorInfo& msg)
{
    // An attProid of 0 opens the general panel, any other value the hero's. The window gets its
    // own copy of the message, as the handler only borrows it.
    const char* window = msg.attProid != 0 ? "UIPanel/QPH/HeroGloryDoorPanel" : "UIPanel/QPH/GloryDoorPanel";
    SceneManager::Instance().ShowWindos(window, WT_Normal, {SharedMessage(std::make_shared<F2C_GloryDoorInfo>(msg))});
}

/// The door opens again once the player is back in a city of his.
Routine ShowGloryDoor()
{
    // Waits at least one frame, even if the player is in a city already.
    do co_await NextFrame();
    while (!ZLoadSceneManager::Instance().IsInCity());
    ZCommonFunction::Send(C2F_GloryDoorInfo{});
}

void OnStageFought(const M2C_InformAttGloryDoor&)
{
    // The wait spans frames, so it runs as a routine and the handler returns at once.
    Routines::Start(ZEngine::Instance(), ShowGloryDoor(), "ShowGloryDoor");
}

const MessageTable kContestMessages = {
    Row<F2C_ArenaApply>(OnArenaApply),

    Row<F2C_GloryDoorInfo>(OnGloryDoor),
    Row<M2C_InformAttGloryDoor>(OnStageFought),

    Row<F2C_AddMestBossRoom>().Tip("1878"),
    Row<F2C_QuitMestBossRoom>().Tip("1879"),
    Row<F2C_MestBossRoomSceletAuto>().WhateverError(),
    Row<F2C_MestBossCreateRoom>().Tip("1880"),
};
} // namespace

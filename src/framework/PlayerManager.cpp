/*
 * Joins the event manager, the log and the scene loader behind a few static calls, and keeps the
 * server's clock. That clock is an offset added to the real time the entry object stores at the
 * start of each frame, so its value changes only with that field or with a new SetNetTime.
 */
#include "framework/PlayerManager.h"

#include "engine/Log.h"
#include "framework/Debuge.h"
#include "framework/events/ZEventManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/saves/Army.h"

#include <fmt/format.h>

PlayerManager::PlayerManager() : mDrillSlodierInfo(std::make_unique<DataDrillSlodierInfo>()) {}
PlayerManager::~PlayerManager() = default;

void PlayerManager::Send(std::string name, Args args)
{
    ZEventManager::Instance().SendDelay(std::move(name), std::move(args));
}

void PlayerManager::Log(std::string_view text, int opcode)
{
    if (!Log::Enabled()) return;
    const std::string line = fmt::format("以上收到协议 协议头={}：<color=#FF0000>{}</color>", opcode, text);
    ignoreOpcodeLogs.contains(opcode) ? Debuge::LogWarning(line) : Debuge::Log(line);
}

void PlayerManager::MoveToScene(GameProgress scene, std::function<void()> arrive)
{
    ZLoadSceneManager& scenes = ZLoadSceneManager::Instance();
    if (scenes.mCurGameProgress == scene) return arrive();
    scenes.LoadScene(scene, {.actions = {{LoadType::Lt_Enter, std::move(arrive)}}});
}

void PlayerManager::SetNetTime(int64_t time)
{
    PlayerManager& player = Instance();
    // Server time 1000000 at 2.5 s gives an offset of 997500; at 4 s NetworkMilliseconds then
    // returns 1001500.
    player.mExTime = time - static_cast<int64_t>(player.realtimeSinceStartup * 1000);
}

int64_t PlayerManager::NetworkMilliseconds()
{
    const PlayerManager& player = Instance();
    return player.mExTime + static_cast<int64_t>(player.realtimeSinceStartup * 1000);
}

/*
 * Backs the shared game state with small helpers: a parent object made on first use, the time the
 * server was last heard, a silent phase ended by a timer, and names looked up by number.
 */
#include "config/DataManager.h"

#include "engine/files/Settings.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/timers/Timer_Logic.h"

#include <initializer_list>
#include <utility>

namespace
{
std::string_view NameOf(int number, std::initializer_list<std::pair<int, std::string_view>> names)
{
    // The names are views of literals, so they outlive the list they are found in.
    for (const auto& [named, name] : names)
        if (named == number) return name;
    return {};
}
} // namespace

SceneObject& DataManager::SpriteParent()
{
    if (!spriteParent) spriteParent = &SceneObject::Create("SpriteParent");
    return *spriteParent;
}

std::string DataManager::EncryptionBytes() { return Settings::Text("atlas.key"); }

void DataManager::UpdateNetTime() { reconnectCountTime = Time::RealSeconds(); }

void DataManager::BeginSilent()
{
    silent = true;
    // The old timer would end the new phase early: with calls at 0 and 2 seconds, silence lasts
    // until 5, not 3.
    if (silentTimerLogic) silentTimerLogic->StopTimer();
    silentTimerLogic = Timer_Logic::SetTimer(Timer_Logic::Once([] { silent = false; }), 3);
}

std::string_view DataManager::GetCityTypeName(int type)
{
    return NameOf(type, {{0, "中立"}, {1, "首都"}, {2, "名城"}, {3, "村庄"}, {4, "驿站"}, {5, "奇迹"}});
}
std::string_view DataManager::GetNationName(int nation)
{
    return NameOf(nation, {{0, "中立"}, {1, "罗马"}, {2, "中国"}, {3, "波斯"}, {4, "埃及"}});
}
std::string_view DataManager::GetTechnologyTypeName(int type)
{
    return NameOf(type, {{4, "生产技能"}, {17, "军事技能"}, {26, "文化技能"}, {28, "英雄技能"}});
}
std::string_view DataManager::EraName(int era)
{
    return NameOf(era, {{1, "蛮荒时代"}, {2, "黑暗时代"}, {3, "封建时代"}, {4, "城堡时代"}, {5, "帝王时代"}});
}

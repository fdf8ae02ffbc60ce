#pragma once

#include "engine/EnumName.h"
#include "framework/events/ResEventMesh.h"

#include <cstdint>

/// The player's figures. Whoever shows one is told when it changes.
enum class ResourceType : int32_t
{
    None,
    Food,
    Wood,
    Iron,
    Silver,
    Worker,
    Crystal,
    Coupon,
    People,
    Soldier,
    Level,
    Name,
    Exp,
    Blood,
    Idler,
    Stone,
    BagSell,
    Prosperous
};

/// A hero's figures.
enum class HeroAttributeState : int32_t
{
    None,
    Level,
    Exp,
    Hp,
    Mp,
    Count,
    AddCount,
    WithSoldiers,
    PutWarrior
};

inline std::string KeyOf(ResourceType figure) { return "Role_" + std::string(EnumName(figure)); }
inline std::string KeyOf(HeroAttributeState figure) { return "Hero_" + std::string(EnumName(figure)); }

/// Runs the actions that `mesh` has for the figure's key whenever the figure changes.
void AddMessageEvent(auto figure, ResEventMesh* mesh) { ResEventHandle::AddAction(KeyOf(figure), mesh); }
/// The figure has changed.
void EventUpdateMethods(auto figure) { ResEventHandle::UpdateMethods(KeyOf(figure)); }

#pragma once

#include "city/buildings/Price.h"

struct city_mapProperty;

/// What the build menu offers on the map that is shown, and what the player may take from it.
namespace BuildMenu
{
constexpr int32_t unionTab = 0, tradingPostTab = 11;

/// One offer.
struct BuildingData
{
    const buildingProperty* pro = nullptr;
    const city_mapProperty* citypro = nullptr; ///< of a trading post: the neighbour that it is for
};
std::vector<BuildingData> ItemsOf(int32_t tab);
std::string NameOfTab(int32_t tab);

std::string NameOf(const BuildingData& item);
/// His level is too low.
bool IsLocked(const BuildingData& item);

/// Whether it is a farm or a workshop.
bool IsWorkplace(const buildingProperty& pro);
/// From which level on how many may stand in the city.
const std::vector<IdNum>& LimitsOf(const buildingProperty& pro);
/// Below 0: any number.
int32_t MaxBuildCount(const buildingProperty& pro, int32_t lv);
int32_t OwnedCount(const buildingProperty& pro);
/// Houses, fields, trees and all else that comes in numbers: he goes on placing it after each.
inline bool ComesInNumbers(const buildingProperty& pro) { return pro.is_continuous > 0 || pro.click_create > 0; }
bool IsFull(const buildingProperty& pro);

/// Whether he may begin to place it. A locked one is refused without a word.
Price::Verdict CanBegin(const BuildingData& item);
/// Price::IsMeetBuild, with a tip that points to the menu's card.
Price::Verdict IsMeetBuild(const buildingProperty& pro);

/// The same building, turned or with another look: the next row of its family.
const buildingProperty* GetTheSameBuild(const buildingProperty& pro);
} // namespace BuildMenu

#pragma once

#include "windows/world/MapWindows.h"

/// The menus of the main screen's lists. What they ask the player ends with the owner.
namespace MapWindows::UnitOrders
{
std::vector<Action> For(Owner owner, const std::shared_ptr<HeroInfo>& hero);
std::vector<Action> For(Owner owner, const std::shared_ptr<ZModel::BishopData>& bishop);
std::vector<Action> For(Owner owner, const std::shared_ptr<ZModel::MerchantData>& merchant);
std::vector<Action> For(Owner owner, const std::shared_ptr<WarBeast>& beast);
/// The main one has id 0.
std::vector<Action> For(Owner owner, const ZModel::BarracksCity& city);

void ShowTroops(const std::shared_ptr<HeroInfo>& hero);
} // namespace MapWindows::UnitOrders

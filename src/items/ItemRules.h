#pragma once

#include "records/online/CityManage.h"

/// What the table of items says about those that the player has.
namespace ItemRules
{
/// The first item of that use that is at work on the territory; none when there is none.
std::shared_ptr<ZModel::PropsDatas> GetPropsData(int32_t use_type);
std::shared_ptr<ZModel::PropsDatas> GetPropsData(int32_t use_type, int32_t use_s_type);

/// Whether the hero is under a medicine that goes with no second one, and this is such a one, too.
bool IsAlikeMedicine(int64_t heroId, int32_t itemId);
/// The sum of what an item gives.
int32_t GetAttNum(const BagItem& item);
/// What a merchant carries.
int32_t GetItemsWeight(const ZModel::MerchantData& merchant);

/// Asks for the repair of an item that has less than `dura` left. `state` 1: a war beast's.
void SendRepairEquip(const BagItem& item, int32_t state, int32_t dura);
} // namespace ItemRules

/*
 * Joins the player's records with the rows of the item table to answer questions about items at
 * work, medicines, attributes and weight. The lookups go through RowOf, which may find no row, and
 * such an item then counts as no match or as zero. SendRepairEquip uses no row and sends a request
 * to the server.
 */
#include "items/ItemRules.h"

#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_SLGRepairEquip.h"

namespace
{
// May return null, so each caller tests the row before using it.
const DB_ITEMDBProperty* RowOf(int32_t itemId) { return DB_ITEMDBAsset::Instance().Find(itemId); }

template <class Fits>
std::shared_ptr<ZModel::PropsDatas> First(Fits fits)
{
    // The order of the list decides between several that fit.
    for (const auto& props : CityManage::Instance().propsDataList)
        if (const DB_ITEMDBProperty* row = RowOf(props->proId); row && fits(*row)) return props;
    return nullptr;
}

bool IsAlone(int32_t itemId)
{
    constexpr int32_t medicinesAlone = 1012;
    const DB_ITEMDBProperty* row = RowOf(itemId);
    return row && row->N2_WEIGHT == medicinesAlone;
}
} // namespace

std::shared_ptr<ZModel::PropsDatas> ItemRules::GetPropsData(int32_t use_type)
{
    return First([&](const DB_ITEMDBProperty& row) { return row.use_type == use_type; });
}

std::shared_ptr<ZModel::PropsDatas> ItemRules::GetPropsData(int32_t use_type, int32_t use_s_type)
{
    return First([&](const DB_ITEMDBProperty& row)
                 { return row.use_type == use_type && row.use_s_type == use_s_type; });
}

bool ItemRules::IsAlikeMedicine(int64_t heroId, int32_t itemId)
{
    const auto taken = CityManage::Instance().GetHeroMedicineList(heroId);
    // Both sides must be of the kind that stands alone: an ordinary medicine is never refused
    // here, and neither is such a one while the hero has taken only ordinary ones.
    return IsAlone(itemId) &&
           std::ranges::any_of(taken, [](const auto& medicine) { return IsAlone(medicine->itemId); });
}

int32_t ItemRules::GetAttNum(const BagItem& item)
{
    int32_t sum = 0;
    if (const DB_ITEMDBProperty* row = RowOf(item.itemId))
        for (const S255_ATTLISTBLE_DATA& gift : row->S255_ATTLIST) sum += gift.num;
    // Adds the numbers whatever attribute they belong to: 5 of one and 3 of another make 8.
    return sum;
}

int32_t ItemRules::GetItemsWeight(const ZModel::MerchantData& merchant)
{
    int32_t weight = 0;
    for (const ZModel::SLGItemData& goods : merchant.itemList)
        if (const DB_ITEMDBProperty* row = RowOf(goods.itemId)) weight += row->weight * goods.number;
    return weight;
}

void ItemRules::SendRepairEquip(const BagItem& item, int32_t state, int32_t dura)
{
    // Strictly less: an item that has exactly `dura` left sends nothing, so passing the full value
    // asks only for damaged ones.
    if (item.currDura < dura)
        ZCommonFunction::Send(
            C2F_SLGRepairEquip{.id = item.id, .heroId = item.heroId, .bagType = item.bagType, .state = state});
}

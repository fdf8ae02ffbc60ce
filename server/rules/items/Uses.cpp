#include "config/tables/ItemTables.h"
#include "items/Bag.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/F2C_InformFiefPropsTimeEnd.h"
#include "protocol/S2C_InformPropsData.h"
#include "protocol/S2C_InformPropsDatas.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"

// What a player begins with, and the items that do something by themselves.

namespace Server
{
namespace
{
/// Enough to try everything once.
void GiveFirstItems(Player& player, const Created&)
{
    static const std::vector<IdNum> kits[] = {
        {{16803, 1}, {16201, 1}, {16203, 1}, {16213, 1}, {16214, 1}, {16311, 1}, {16601, 1}}, // a crate, and to wear
        {{16711, 60}, {16712, 40}, {16713, 30}, {16714, 30}},                                 // to forge
        {{16721, 30}, {16722, 20}, {16723, 20}, {16070, 30}},                                 // to cook
        {{16301, 20}, {16303, 2}, {16305, 1}},                                                // to enhance
        {{16040, 12}, {16042, 3}, {16043, 3}, {16401, 3}, {16046, 1}, {16037, 1}}};           // runes, and more room
    if (player.IsComputer()) return;
    player.profile->bagNum = 80;
    for (const std::vector<IdNum>& kit : kits)
        for (const IdNum& gift : kit)
            if (DB_ITEMDBAsset::Instance().Find(gift.id)) // with other tables he must still be able to log in
                PutInBag(player, gift.id, gift.num);
}

/// Of all that stacks, and a piece for each place.
void GivePlenty(Player& player, const Enriched& rich)
{
    if (player.IsComputer()) return;
    player.profile->bagNum = std::max(player.profile->bagNum, 400);
    const int32_t quality = std::clamp(1 + rich.level / 10, 1, 5);
    std::set<int32_t> places;
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
    {
        if (itemAsset::Instance().Find(row.ID32())) continue;
        const int32_t wanted =
            !row.IsEquipment() ? 200 : row.N2_SOURCE == quality && places.insert(row.N1_STDMODE).second;
        PutInBag(player, row.ID32(), static_cast<int32_t>(std::max<int64_t>(0, wanted - Owned(player, row.ID32()))));
    }
}

void Use(Player& player, const C2S_SLGUseBagItem& request, S2C_SLGUseBagItem&)
{
    const ItemUsed used{ItemRow(InBag(player, request.id).itemId), request.num, request.heroId};
    Require(used.num <= 9999); // or what a box brings, times that, fits no number
    TakeFromBag(player, request.id, used.num);
    Raise(player, used);
    Require(used.isDone, "这件物品不能在这里使用");
}

/// A box lists what it holds in attr_data; the item that gives room has its places in `cd`.
void UsePlainItem(Player& player, const ItemUsed& used)
{
    if (used.row.is_box == 1)
    {
        std::vector<IdNum> contents;
        for (const S255_ATTLISTBLE_DATA& one : used.row.attr_data) contents.push_back({one.type, one.num * used.num});
        GrantAndShow(player, contents);
    }
    else if (used.row.temp_bag_type == ItemKind::BagRoom)
        player.profile->bagNum += used.row.cd * used.num;
    else if (used.row.temp_bag_type == ItemKind::Unbinding)
    {
        ZModel::BagItem& piece = InBag(player, used.targetId);
        Require(used.num == 1 && piece.heroId != 0, "这件装备没有绑定");
        piece.heroId = 0;
    }
    else
        return;
    used.isDone = true;
}

// ---- Items that work on the territory for `cd` seconds

struct ItemsAtWork
{
    std::vector<ZModel::PropsDatas> list;
    MEMBERS(list)
};
struct ItemWearsOff
{
    int64_t id = 0;
    MEMBERS(id)
};

void SetToWork(Player& player, const ItemUsed& used)
{
    constexpr int32_t steward = 13; // use_type
    if (used.row.use_type != steward) return;
    auto& list = player.Get<ItemsAtWork>().list;
    ZModel::PropsDatas* props = FindIn(list, &ZModel::PropsDatas::proId, used.row.ID32());
    if (!props)
        props = &list.emplace_back(ZModel::PropsDatas{
            .id = player.realm.NewId(), .proId = used.row.ID32(), .createTime = Now(), .endTime = Now()});
    props->endTime += int64_t{used.row.cd} * used.num;
    Schedule(player, props->endTime, ItemWearsOff{props->id});
    player.Tell(S2C_InformPropsData{.data = *props});
    used.isDone = true;
}

void EndWork(Player& player, const ItemWearsOff& due)
{
    auto& list = player.Get<ItemsAtWork>().list;
    if (const ZModel::PropsDatas* steward = FindIn(list, &ZModel::PropsDatas::id, due.id))
    {
        const std::string& name = ItemRow(steward->proId).S16_NAME;
        Inform(player, name, Filled("{0}已到期。请续用，或者自己打理那些事。", {Translated(name)}));
    }
    std::erase_if(list, [&](const ZModel::PropsDatas& props) { return props.id == due.id; });
    player.Tell(F2C_InformFiefPropsTimeEnd{.id = due.id});
}

void TellWork(Player& player, const LoggedIn&)
{
    player.Tell(S2C_InformPropsDatas{.datas = player.Get<ItemsAtWork>().list});
}

const Rules kRules = {GiveFirstItems, GivePlenty, Use, UsePlainItem, SetToWork, EndWork, TellWork};
} // namespace

int32_t StewardGrade(Player& player)
{
    int32_t best = 0;
    for (const ZModel::PropsDatas& props : player.Get<ItemsAtWork>().list)
        best = std::max(best, ItemRow(props.proId).use_s_type);
    return best;
}
} // namespace Server

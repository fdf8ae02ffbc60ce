#include "city/works/MillOrders.h"

#include "city/kinds/StorageRules.h"
#include "city/people/Porters.h"
#include "city/works/Expedite.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "save/Cargo.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"

using ZCommonFunction::GetNetworkTime;
using ZCommonFunction::TranslationString;

namespace
{
void QueueChanged(MillOrders::Mill& mill)
{
    MillRules(mill).AddSaves();
    PlayerManager::Send("MillYeildFoodQueue", {mill.id});
}
auto MillOf(int64_t id) { return RoleManager::Instance().mHaveHouserInfo.mMills->Get(id); }

struct MillPlacePaid
{
    int64_t id = 0; // of the mill
    int32_t crystals = 0;

    MEMBERS(id, crystals)
    void operator()() const
    {
        Expedite::ShowPaid(crystals);
        const auto mill = MillOf(id);
        if (!mill) return;
        ++mill->millListcount;
        QueueChanged(*mill);
    }
};

struct MillBatchPaid
{
    int64_t id = 0, due = 0; // of the mill; the batch's time tells it from the others
    int32_t crystals = 0;

    MEMBERS(id, due, crystals)
    bool IsOver() const
    {
        const auto mill = MillOf(id);
        return !mill || mill->ItemInfos.empty() || mill->ItemInfos.front().startTime != due || due <= GetNetworkTime();
    }
    void operator()() const
    {
        Expedite::ShowPaid(crystals);
        const auto mill = MillOf(id);
        MillOrders::Mill::ItemInfo& batch = mill->ItemInfos.front();
        batch.startTime = 0;
        EffectManager::Instance().AddUIFlyQueue(batch.id, batch.num - batch.cur_num, false);
        DialogManager::ShowTips("1256");
        QueueChanged(*mill);
    }
};
} // namespace

void MillOrders::ManufactureMeal(Mill& mill, int32_t meal, int32_t seconds)
{
    const std::vector<BuildingGoods> goods = MillRules::MeetTieldType(meal);
    if (!OwnedBuildings::IsServed(mill) || mill.workers != MillRules(mill).Row().need_worker)
        return void(DialogManager::ShowTips("199"));
    if (goods.empty())
    {
        constexpr int32_t plainMeal = 10009; // the only one of a single kind of food
        if (meal != plainMeal)
            return void(DialogManager::ShowTips("食材的种类或数量不够。多种几样作物，也可以打猎、捕鱼。"));
        const int32_t food = MillRules::MostPlentiful();
        return void(DialogManager::ShowTips(
            "食材不够：最多的是{0}，有{1}件。先去收割。",
            {TranslationString(itemAsset::Instance().GetProperty(food).name), Holdings::Free(food)}));
    }
    if (std::ssize(mill.ItemInfos) >= mill.millListcount) return void(DialogManager::ShowTips("200"));

    int64_t begin = GetNetworkTime();
    for (const auto& batch : mill.ItemInfos) begin = std::max(begin, batch.startTime);
    for (const auto [id, num] : goods)
    {
        RoleManager::Instance().MinusRoleResData(id, num);
        Cargo(mill).PutInCargo(id, num);
        Porters::WarehouseTransportCrop(mill.id, num, id, AnimatoinEnum::WORKER12003,
                                        Ecs::WorkerMoveType::MoveType::Return);
    }
    mill.ItemInfos.push_back(
        {.id = meal, .num = batchSize, .one_time = seconds, .startTime = begin + seconds, .resItems = goods});
    QueueChanged(mill);
}

void MillOrders::OfferCancel(Owner owner, const std::shared_ptr<Mill>& mill, int32_t index)
{
    const auto cancel = [mill, due = mill->ItemInfos.at(index).startTime]
    {
        const auto batch = std::ranges::find(mill->ItemInfos, due, &Mill::ItemInfo::startTime);
        MillRules(*mill).RemoveAtItemInfos(static_cast<int32_t>(batch - mill->ItemInfos.begin())); // unless it is done
    };
    HintData::Ask(owner, {.describe = TranslationString("确定取消吗？放进磨坊的食材不会退还。"), .mConfirm = cancel});
}

void MillOrders::OfferPlace(Owner owner, const std::shared_ptr<Mill>& mill)
{
    constexpr int32_t price = 1000;
    const auto pay = [id = mill->id]
    { HotManage::Instance().ConsumeCrystal(price, Purpose::MillPlace, MillPlacePaid{id, price}); };
    HintData::Ask(owner, {.hint = TranslationString("1254"),
                          .describe = TranslationString("你确定要花费1000水晶解锁这个加工位吗？"),
                          .mConfirm = pay,
                          .crystal = price});
}

void MillOrders::OfferSpeedUp(Owner owner, const std::shared_ptr<Mill>& mill)
{
    if (mill->ItemInfos.empty() || mill->ItemInfos.front().startTime <= GetNetworkTime()) return;
    const int64_t due = mill->ItemInfos.front().startTime;
    const int32_t price = Expedite::CrystalsUntil(due);
    const auto pay = [batch = MillBatchPaid{mill->id, due, price}]
    {
        if (!batch.IsOver()) HotManage::Instance().ConsumeCrystal(batch.crystals, Purpose::MillWait, batch);
    };
    HintData::Ask(owner, {.hint = TranslationString("1254"),
                          .describe = TranslationString("1255", {price}),
                          .mConfirm = pay,
                          .crystal = price});
}

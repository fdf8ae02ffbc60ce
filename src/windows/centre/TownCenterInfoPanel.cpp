/*
 * Runs the town centre's window: it fills the list once on opening, then on each frame lets the
 * list refresh itself and puts back the upgrade button's label. Harvesting everything asks first
 * only if residents would be drafted, while upgrading asks whenever there is a house to raise,
 * naming the price. Both jobs then run as coroutines that spread their work over time. The handle
 * `upgrading` is shared by the button, the confirm callback and Tick, and keeps a second upgrade
 * from starting beside the first.
 */
#include "city/buildings/Price.h"
#include "city/economy/Harvests.h"
#include "city/kinds/HouseRules.h"
#include "city/works/Collecting.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_GiveInCharity.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/Asking.h"
#include "windows/centre/TownItems.h"
#include "windows/centre/TownList.h"
#include "windows/territory/HallPanel.h"

using ZCommonFunction::TranslationString;

/// The town centre: the whole city's economy, harvesting and upgrading everything at once, renaming and charity.
class TownCenterInfoPanel final : public HallPanel
{
    PageOf<TownList> F_List{this, "F_List"};
    Control<SceneObject> F_Lordly{this, "F_Lordly"};
    Control<ZCommonBt> F_RoleRenameButton{this, "F_RoleRenameButton", &TownCenterInfoPanel::RenameLord};
    Control<ZCommonBt> F_RenameButton{this, "F_RenameButton", &TownCenterInfoPanel::RenameCity};
    Control<ZCommonBt> F_ShiSheButton{this, "F_ShiSheButton", &TownCenterInfoPanel::GiveAlms};
    Control<ZCommonBt> F_AllHarvestButton{this, "F_AllHarvestButton", &TownCenterInfoPanel::AskHarvestAll};
    Control<ZCommonBt> F_AllHouseUpLvButton{this, "F_AllHouseUpLvButton", &TownCenterInfoPanel::AskUpgradeAll};

    bool AddAction() override
    {
        F_Lordly.SetActive(BuildingDataAsset::Instance().GetProperty(proId).build_type == 1);
        isUpgradeHeard = false;
        // Must come before InitData: TownItems::Fields judges a crop by the first field on each
        // map, so a lost field at the front could hide the crop from the list.
        TownItems::Repair();
        // TownList::Go calls this without testing it, and an empty std::function throws when
        // called.
        F_List->leave = [this] { CloseMySelf(); };
        F_List->InitData();
        EachFrame(&TownCenterInfoPanel::Tick);
        return HallPanel::AddAction();
    }
    void Tick()
    {
        F_List->Tick();
        // While UpLvHouse runs, it writes its progress on this button. Once it has ended, the
        // plain label returns here on the next frame.
        if (!upgrading.IsRunning()) F_AllHouseUpLvButton->setName(TranslationString("一健升级房子"));
    }

    void RenameLord() { AskForName(this, ItemKind::LordName, Renamed::Lord, 1); }
    void RenameCity() { AskForName(this, ItemKind::CityName, Renamed::City, CityManage::oldBarracksId); }
    void GiveAlms()
    {
        HintData::Ask(this, {.describe = TranslationString(
                                 "每次施舍需花费10000金币，提升一点民心，一天只能施舍10次，确定施舍吗？"),
                             .mConfirm = [] { ZCommonFunction::Send(C2F_GiveInCharity{}); }});
    }

    // ---- Harvesting everything

    void AskHarvestAll()
    {
        constexpr int32_t inShop = 153;
        if (!ShopCommodities::IsUnlock(inShop)) return void(DialogManager::ShowTips("还未开通一健收获，请到商店购买"));
        const int32_t recruits = Harvests::Recruits();
        if (recruits == 0) return HarvestAll(); // it costs nothing
        HintData::Ask(this, {.describe = TranslationString("确定再进行一键收获吗。") + "\n" +
                                         TranslationString("{0}名空闲居民会当兵。", {recruits}),
                             .mConfirm = [this] { HarvestAll(); }});
    }
    void HarvestAll()
    {
        // These checks are made here and not before the question, so they hold at the moment of
        // consent, however long the question stayed open.
        if (!HotManage::IsOpen()) return void(DialogManager::ShowTips(HotManage::closed));
        if (Time::RealSeconds() < isAllHarvest) return void(DialogManager::ShowTips("距离上次点击需要等待10秒"));
        // Harvested at 100 s, the mark becomes 110: a try at 109 s is refused, one at 110 s goes
        // through.
        isAllHarvest = Time::RealSeconds() + 10;
        PlayerManager::Send("AllHarvest");
        StartCoroutine(AllCropsHarvest());
        DialogManager::ShowTips("一键收获成功");
    }
    // Harvests crop by crop, half a second apart. The rows are gathered once at the start, so a
    // crop first sown during the run isn't visited.
    static Routine AllCropsHarvest()
    {
        for (const buildingProperty* field : TownItems::Fields())
        {
            Collecting::HarvestCrop(*field, false);
            co_await Seconds(0.5f);
        }
    }

    // ---- Upgrading every full house

    void AskUpgradeAll()
    {
        if (!CityManage::Instance().mUserData.Isyzzd) return void(DialogManager::ShowTips("还未开通营寨增多"));
        if (upgrading.IsRunning()) return void(DialogManager::ShowTips("一键升级进行中"));
        const auto begin = [this]
        {
            // Tested again, because a run may have begun while the question was open.
            if (!upgrading.IsRunning()) upgrading = StartCoroutine(UpLvHouse());
        };
        const auto [count, price] = WhatUpgradesTake();
        if (count == 0) return void(DialogManager::ShowTips("民居住满了人，才能升级。"));
        HintData::Ask(this, {.describe = TranslationString("一键升级住宅，请确保升级住宅材料充足，再进行一键升级。") +
                                         "\n" + TranslationString("{0}座共需：{1}。", {count, Price::Told(price)}),
                             .mConfirm = begin});
    }
    /// How many houses can be raised, and the price of all.
    static std::pair<int32_t, std::vector<IdNum>> WhatUpgradesTake()
    {
        int32_t count = 0;
        std::vector<IdNum> price;
        const auto add = [&](DataHaveBuildingInfo::House& house)
        {
            // A house counts only if it is full and has a next level, so a count of zero also
            // covers full houses that can't rise further.
            if (!IsFull(house) || !Upgrades::NextOf(house)) return;
            ++count;
            // The price stands in the house's present row, and equal items are summed. If one
            // house takes 100 of item 5 and another takes 150 of item 5 and 20 of item 6, the
            // result is 250 and 20. It covers one level for each house.
            for (const IdNum part : HouseRules(house).Row().up_lv_res)
                if (const auto sum = std::ranges::find(price, part.id, &IdNum::id); sum != price.end())
                    sum->num += part.num;
                else
                    price.push_back(part);
        };
        RoleManager::Instance().mHaveHouserInfo.mHouses->Each(add);
        return {count, price};
    }
    static bool IsFull(DataHaveBuildingInfo::House& house)
    {
        // Union houses never count as full here, which keeps them out of both the price and the
        // upgrade.
        return !house.isunion && house.people_count >= HouseRules(house).Row().get_people;
    }
    Routine UpLvHouse()
    {
        auto& houses = RoleManager::Instance().mHaveHouserInfo.mHouses;
        // The ids are copied because the houses may change during the waits below. Each house is
        // then looked up afresh, and one that has gone is skipped.
        std::vector<int64_t> ids;
        for (const auto& [id, house] : *houses) ids.push_back(id);
        const auto all = static_cast<int32_t>(ids.size());
        // Counted before the first house is raised, as raising changes which houses are full. The
        // closing tip sets the successes against this number.
        const int32_t wanted = WhatUpgradesTake().first;
        int32_t raised = 0;
        // Goes from the last id to the first: with 3 houses, `done` = 1 takes ids[2] and `done` =
        // 3 takes ids[0]. The progress counts every house, also those that are passed over.
        for (int32_t done = 1; done <= all; ++done)
        {
            if (const auto house = houses->Get(ids[all - done]); house && IsFull(*house))
                raised += Upgrades::RaiseHouse(*house, false);
            F_AllHouseUpLvButton->setName(TranslationString("升级中({0}/{1})", {done, all}));
            co_await Seconds(0.05f);
        }
        DialogManager::ShowTips(fmt::format("{} ({}/{})", TranslationString("一健升级结束"), raised, wanted));
    }

    double isAllHarvest = 0; // real time before which there is no second one
    RunningRoutine upgrading;
};
PANEL(TownCenterInfoPanel)

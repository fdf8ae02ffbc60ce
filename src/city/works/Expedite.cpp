#include "city/works/Expedite.h"

#include "audio/ZTAudio.h"
#include "city/buildings/BuildingRules.h"
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/works/Collecting.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "records/Amounts.h"
#include "records/saves/CityLife.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"

namespace
{
/// The wait is over, whatever it was for.
struct WaitPaid
{
    TimedWork::SpeedType kind = TimedWork::Industrial;
    int64_t id = 0;
    int32_t crystals = 0;
    std::string tip;
    int64_t end = std::numeric_limits<int64_t>::max(); // of the wait

    MEMBERS(kind, id, crystals, tip, end)
    bool IsOver() const { return end <= ZCommonFunction::GetNetworkTime(); }
    void operator()() const
    {
        EffectManager::Instance().AddUIFlyQueue(CrystalItem, crystals, true);
        if (kind == TimedWork::Grop)
        {
            const auto& field = buildingAsset::Instance().GetProperty(static_cast<int32_t>(id));
            if (DataCropGrowUp* growth = Crops::Instance().OfKind(field.child_type))
                CropGrowth::SetExpediteTime(*growth);
        }
        else if (kind == TimedWork::Wonder)
        {
            if (const auto wonder = Upgrades::WonderOf(id)) Wonders::SetExpediteTime(*wonder);
        }
        else if (const auto rules = BuildingRules::Of(id))
            rules->SetExpediteTime();
        if (!tip.empty()) DialogManager::ShowTips(tip);
    }
};
} // namespace

Expedite Expedite::OfTaxes(const DataHaveBuildingInfo::House& house)
{
    Expedite wait = OfWork(house);
    wait.kind = TimedWork::Ttaxes;
    wait.purpose = Purpose::TaxWait;
    wait.endTime = [id = house.id]
    {
        const auto own = RoleManager::Instance().mHaveHouserInfo.mHouses->Get(id);
        return own && !own->isTaxes ? own->startTime + own->taxesNeedTime : 0;
    };
    return wait;
}

Expedite Expedite::OfWork(const DataHaveBuildingInfo::Building& building)
{
    const auto endTime = [id = building.id]
    {
        const auto own = RoleManager::Instance().mHaveHouserInfo.GetBuilding(id);
        return own && own->isWork != 0 && !own->isHarvest ? own->startTime + own->totalTime : 0;
    };
    return {TimedWork::Industrial, 1, Purpose::WorkWait, building.id, endTime};
}

Expedite Expedite::OfCrop(const buildingProperty& field)
{
    return {TimedWork::Grop, static_cast<int32_t>(Yields::FieldsOf(field).size()), Purpose::CropWait, field.ID32(),
            [&field] { return Collecting::RipeAt(field); }};
}

Expedite Expedite::OfWonder(int64_t id)
{
    const auto endTime = [id]
    {
        const auto wonder = Upgrades::WonderOf(id);
        return wonder && !wonder->isFinish ? wonder->startTime + wonder->totalTime : 0;
    };
    return {TimedWork::Wonder, 1, Purpose::WonderWait, id, endTime};
}

int64_t Expedite::SecondsLeft() const { return std::max<int64_t>(0, endTime() - ZCommonFunction::GetNetworkTime()); }

int32_t Expedite::Crystals() const
{
    return TimedWork::TimeToCrystal(static_cast<int32_t>(SecondsLeft()), kind, count);
}

void Expedite::Offer(Owner owner, const char* doneTip) const
{
    if (SecondsLeft() == 0) return;
    if (HotManage::Instance().CrystalLeft() < Crystals()) return void(DialogManager::ShowTips("1161"));
    const auto pay = [wait = *this, tip = std::string(doneTip ? doneTip : "")]
    {
        if (wait.SecondsLeft() == 0) return;
        const int32_t price = wait.Crystals();
        HotManage::Instance().ConsumeCrystal(price, wait.purpose,
                                             WaitPaid{wait.kind, wait.id, price, tip, wait.endTime()});
    };
    const std::string question = ZCommonFunction::TranslationString("1223", {Crystals()});
    HintData::Ask(owner, {.describe = question, .mConfirm = pay, .crystal = Crystals()});
}

int32_t Expedite::CrystalsUntil(int64_t endTime)
{
    constexpr int64_t secondsForOne = 50;
    return static_cast<int32_t>((endTime - ZCommonFunction::GetNetworkTime() + secondsForOne - 1) / secondsForOne);
}

void Expedite::ShowPaid(int32_t crystals)
{
    EffectManager::Instance().AddUIFlyQueue(CrystalItem, crystals, true);
    ZTAudio::Instance().PlayEffectAudio("4/getcard");
}

/*
 * Collects taxes, crops, products and soldiers, from one tapped building or, once that is
 * unlocked, from many at a time. The tap functions check what may be collected, leave the taking
 * to Yields, show the gain and begin the next cycle. Bulk collection of taxes and products runs as
 * routines spread over frames, with one place for each sort, so that two passes over the same
 * buildings can't run together. As buildings may change between frames, the routines keep ids or
 * shared pointers and ask again after a wait.
 */
#include "city/economy/Harvests.h"

#include "audio/ZTAudio.h"
#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/SoldierRolls.h"
#include "common/DialogManager.h"
#include "config/tables/BuildingTables.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"
#include "ui/feedback/FlyObject.h"
#include "ui/hover/HintText.h"

namespace
{
using Buildings = std::vector<std::shared_ptr<Harvests::Building>>;

bool CollectsInBulk() { return ShopCommodities::IsUnlock(153); }
OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
// Used as the room that is left, whatever the name of the call suggests: callers refuse when it is
// less than what they would bring in.
int32_t FreeRoom() { return RoleManager::Instance().GetBagCantUseCount(); }
int32_t IdlePeople() { return RoleManager::Instance().mRoleInfo->people; }
void Tip(const std::string& key) { DialogManager::ShowTips(key); }

/// Those of that type that yield something.
Buildings Yielding(int32_t type)
{
    // A list of its own, not a view of the live map, so that a routine can go through it over many
    // frames while buildings come and go. Two entries in `yield_res` are required because callers
    // read the item at 0 and the amount at 1.
    Buildings found;
    for (const auto& [id, building] : Owned().mAllBuilding())
        if (const auto* row = buildingAsset::Instance().Find(building->build_id);
            row && row->type == type && row->yield_res.size() >= 2)
            found.push_back(building);
    return found;
}

/// Asked again after each wait: somebody may have collected or demolished it meanwhile.
bool HasProduct(const Harvests::Building& building)
{
    // The lookup by id comes on top of the flags because a demolished building lives on in the
    // routine's shared pointer, with its flags as they were.
    return building.isunion == Site::IsUnionFarm() && building.isHarvest && OwnedBuildings::IsServed(building) &&
           Owned().GetBuilding(building.id);
}
bool HasSoldiers(const Harvests::Building& camp)
{
    return camp.isHarvest && OwnedBuildings::IsAllMeet(camp) && Owned().GetBuilding(camp.id);
}

void ShowGain(const char* sound, Vector3 at, int32_t itemId, int32_t num)
{
    ZTAudio::Instance().PlayEffectAudio(sound);
    FlyObject::Send({{itemId, num}}, at, false, 0.1f);
}

void ShowUsedUp(Vector3 at, const std::vector<IdNum>& goods) { FlyObject::Send(goods, at, true, 0.8f); }

/// What begins anew after a harvest of many. What still waits for goods then is told once, with all that it lacks.
class NextCycles
{
public:
    void Begin(BuildingRules& rules)
    {
        // Called after the product has been taken, as the next cycle may begin only then. Ids are
        // kept, not the rules, since frames can pass before TellLack looks at them.
        if (rules.HasInputs()) return void(rules.BeginWork());
        rules.Rest();
        resting.push_back(rules.building.id);
    }
    void TellLack() const
    {
        std::vector<std::string> names;
        Amounts wanted;
        for (const int64_t id : resting)
        {
            const auto rules = BuildingRules::Of(id);
            // Also passes over a building that is gone or that has been set to work since, as the
            // city's clock may do between two frames.
            if (!rules || rules->building.isWork != 0 || rules->HasInputs()) continue; // the same harvest brought them
            if (const std::string name = ZCommonFunction::TranslationString(rules->Row().name);
                !std::ranges::count(names, name))
                names.push_back(name);
            // Needs of the same good are added up over the resting buildings, so two that want 5
            // and 3 of it are told as one want of 8.
            for (const auto [good, num] : rules->Inputs())
                if (const auto same = std::ranges::find(wanted, good, &Amount::itemId); same != wanted.end())
                    same->num += num;
                else
                    wanted.And(good, num);
        }
        if (!names.empty())
            Tip(ZCommonFunction::TranslationString("{0}在等货，备齐后自动开工。", {ZCommonFunction::Listed(names)}) +
                " " + BuildingRules::LackOf(wanted));
    }

private:
    std::vector<int64_t> resting;
};
} // namespace

void Harvests::Begin(RunningRoutine& place, Routine routine)
{
    // One place holds one routine at a time. The taps and AllHarvest share these places, so a tap
    // during a bulk harvest ends here as well, and the routine it brought is dropped.
    if (place.IsRunning()) return Tip("等待收获，不需要再点");
    place = Routines::Start(this, std::move(routine), "a harvest");
}

void Harvests::AllHarvest()
{
    if (!CollectsInBulk()) return;
    if (!HotManage::IsOpen()) return Tip(HotManage::closed);
    // Asked for the three together before the first starts; otherwise a single busy place would
    // let the other two begin and still show the tip.
    if (taxes.IsRunning() || soldiers.IsRunning() || products.IsRunning()) return Tip("等待收获，不需要再点");
    Begin(taxes, WaitTaxes(std::nullopt));
    Begin(soldiers, AllSoldierHarvest());
    Begin(products, AllInitProduct());
}

// ---- Taxes

void Harvests::InitTaxes(Yields::House& house, Vector3 at)
{
    if (!HotManage::IsOpen()) return Tip(HotManage::closed);
    if (CollectsInBulk()) return Begin(taxes, WaitTaxes(at));
    if (!Yields::MayBeTaxed(house)) return Tip(Yields::WhyUntaxed(house));
    const Yields::Tax tax = Yields::TaxOf(house);
    // Nothing is due yet or no band fits, and the tap passes without a word. Below this line
    // `tax.band` may be followed.
    if (!tax.band || !house.isTaxes) return;
    if (!tax.hasGoods) return Tip("10");
    // `tax` was worked out before the house pays, and the credit and both displays use that same
    // result, so they agree with what was taken.
    Yields::TakeTax(house, tax);
    HotManage::Instance().Collect(house.barracksId, tax.amount);
    ShowGain("4/pay_gold", at, Yields::gold, tax.amount);
    ShowUsedUp(at, tax.band->need_res);
    BataManager::Instance().BeginSaveData();
}

Routine Harvests::WaitTaxes(std::optional<Vector3> at)
{
    // The city is fixed at the start, so the payments are credited to it even if the player moves
    // to another while the routine waits. Without a place `at`, as from AllHarvest, the routine
    // collects without showing anything.
    const int64_t city = CityManage::oldBarracksId;
    std::vector<int64_t> ids;
    Owned().mHouses->Each(
        [&](const Yields::House& house)
        {
            if (house.isunion == Site::IsUnionFarm() && house.isTaxes && house.barracksId == city)
                ids.push_back(house.id);
        });

    int32_t total = 0, unfed = 0;
    std::string untaxed; // why somebody pays nothing
    // Ten houses to a frame, with no wait before the first batch: 23 houses go as 10, 10 and 3
    // with two waits.
    for (size_t i = 0; i < ids.size();)
    {
        if (i > 0) co_await NextFrame();
        // Credited in the frame in which the houses pay: the game may be saved and killed before the next.
        int32_t paid = 0;
        // Declared after `paid` because locals are destroyed in reverse order and the closure
        // still reads `paid` when the batch ends.
        const AtEnd credit(
            [&]
            {
                if (paid > 0) HotManage::Instance().Collect(city, paid);
            });
        for (const size_t end = std::min(i + 10, ids.size()); i < end; ++i)
        {
            // Looked up by id again, since the house may have been demolished or have paid since
            // the list was made.
            const auto house = Owned().mHouses->Get(ids[i]);
            if (!house || !house->isTaxes) continue;
            if (!Yields::MayBeTaxed(*house))
            {
                untaxed = Yields::WhyUntaxed(*house);
                continue;
            }
            const Yields::Tax tax = Yields::TaxOf(*house);
            if (!tax.hasGoods)
            {
                // The house isn't touched, so its tax stays due for a later harvest.
                ++unfed;
                continue;
            }
            Yields::TakeTax(*house, tax);
            paid += tax.amount;
        }
        total += paid;
    }
    BataManager::Instance().BeginSaveData();
    if (!at) co_return;
    Debuge::Log("多少=" + std::to_string(total));
    if (total > 0) ShowGain("4/pay_gold", *at, Yields::gold, total);
    // Houses without goods are told of first, even when others paid. The reason for not being
    // taxed is shown only when nothing at all came in, and it is that of the last such house.
    Tip(unfed > 0 ? ZCommonFunction::TranslationString("{0}户居民缺货，没有交税。点开看看缺什么。", {unfed})
        : total == 0 && !untaxed.empty() ? untaxed
                                         : "1314");
}

// ---- Crops

bool Harvests::HarvestCrop(int32_t buildId, const std::function<void(int32_t)>& finish, Yields::CropRule rule)
{
    // False means that lack of room or a closed connection stopped the harvest. True doesn't
    // promise a yield: it is also the answer for a row that is no field and for a crop that has
    // just been sown.
    if (FreeRoom() < 1)
    {
        Tip("256");
        return false;
    }
    if (Site::IsUnionFarm() && !HotManage::IsOpen())
    {
        Tip(HotManage::closed);
        return false; // the server keeps it
    }
    const buildingProperty* field = buildingAsset::Instance().Find(buildId);
    if (!field || field->type != BuildingType::Field || !Crops::Instance().OfKind(field->child_type)) return true;
    // A field serves both for sowing and reaping: at a stage other than ripe the crop is sown, and
    // a ripe one goes on to Yields. `finish` is called only when something was reaped.
    if (Crops::Instance().GetCropIndex(buildId) != CropGrowth::ripe)
    {
        CropGrowth::Sow(*field);
        PlayerManager::Send("BeginCropsHarvestEvent", {buildId});
    }
    else if (const auto yield = Yields::CropsOf(*field, rule))
    {
        Yields::TakeCrops(*field, *yield);
        if (finish) finish(yield->amount);
    }
    return true;
}

void Harvests::InitCrops(int64_t farm, int32_t buildId, Vector3 at)
{
    if (const auto rules = BuildingRules::Of(farm))
    {
        // Called for its effect, not its answer: the road is looked for again before IsAllMeet
        // judges, so that one laid since then counts.
        if (!rules->building.isHaveWay) rules->IsHaveWayContact();
        if (!rules->IsAllMeet()) return Tip(rules->GetNoMeetHint());
    }
    if (FreeRoom() < 1) return Tip(Site::IsUnionFarm() ? "256" : "背包容量不足，请建造仓库或商店购买扩容");
    // The item is looked up inside the closure, so the row is read only when a crop has really
    // been reaped.
    const auto show = [=](int32_t amount)
    { ShowGain("4/getcard", at, buildingAsset::Instance().GetProperty(buildId).yield_res.at(0), amount); };
    HarvestCrop(buildId, show, {});
}

// ---- Products

void Harvests::InitProduct(Building& building, Vector3 at)
{
    const auto rules = BuildingRules::Of(building);
    const buildingProperty& row = rules->Row();
    const int32_t item = row.yield_res.at(0);
    // Goods made in the city need no connection; gold and whatever belongs to the union do.
    if ((item == Yields::gold || building.isunion) && !HotManage::IsOpen()) return Tip(HotManage::closed);
    // Comes before the checks of the tapped building, because others of its kind may be ready even
    // if this one isn't.
    if (CollectsInBulk()) return Begin(products, WiatProduct(row, at));
    if (!OwnedBuildings::IsServed(building)) return Tip("11");
    if (!building.isHarvest) return; // a second tap
    if (item != Yields::gold && FreeRoom() < row.yield_res.at(1)) return Tip("12");

    const int32_t output = Yields::OutputOf(building, row, building.isunion ? 1 : 0);
    Yields::TakeProduct(building, item, output, output);
    ShowGain("4/getcard", at, item, output);
    // The goods used are shown only if the next cycle has begun, and it can't begin before the
    // product is taken above.
    if (rules->BeginWork()) ShowUsedUp(at, rules->Inputs());
    BataManager::Instance().BeginSaveData();
}

Routine Harvests::WiatProduct(const buildingProperty& row, Vector3 at)
{
    // `row` stays a reference across the waits, so it has to be a row of the table and not a
    // caller's local.
    const int32_t item = row.yield_res.at(0);
    int32_t total = 0;
    bool isShortOfRoom = false;
    NextCycles next;
    for (const auto& building : Buildings(Owned().GetBuildingList(row.type, row.child_type)))
    {
        // Only a building with something to collect costs a frame. After the wait the same
        // question is asked again, as the answer may be out of date.
        if (HasProduct(*building)) co_await NextFrame();
        if (!HasProduct(*building)) continue;
        if (item != Yields::gold && FreeRoom() < row.yield_res.at(1))
        {
            // Remembered and told once at the end, not for each building. With room for 12 and a
            // yield of 5 apiece, two are collected and the third sets this.
            isShortOfRoom = true;
            continue;
        }
        const int32_t output = Yields::OutputOf(*building, row);
        total += output;
        Yields::TakeProduct(*building, item, output, output);
        next.Begin(*BuildingRules::Of(*building));
    }
    if (total > 0)
    {
        BataManager::Instance().BeginSaveData();
        ShowGain("4/getcard", at, item, total);
        Tip("1314");
    }
    next.TellLack();
    if (isShortOfRoom) Tip("12");
}

Routine Harvests::AllInitProduct()
{
    NextCycles next;
    for (const auto& building : Yielding(BuildingType::Building))
    {
        if (HasProduct(*building)) co_await NextFrame();
        if (!HasProduct(*building)) continue;
        const auto rules = BuildingRules::Of(*building);
        const buildingProperty& row = rules->Row();
        if (row.yield_res[0] != Yields::gold && FreeRoom() < 1) break;
        // No place is passed to this routine, so nothing flies to the bag; all that the player may
        // be told is what the resting buildings lack.
        Yields::TakeProduct(*building, row.yield_res[0], Yields::OutputOf(*building, row), row.yield_res[1]);
        next.Begin(*rules);
    }
    next.TellLack();
    BataManager::Instance().BeginSaveData();
}

// ---- Soldiers

void Harvests::InitSoldiers(Building& camp, Vector3 at)
{
    const auto rules = BuildingRules::Of(camp);
    const buildingProperty& row = rules->Row();
    if (CollectsInBulk()) return CollectCamps(row, at);
    if (!rules->IsAllMeet()) return Tip(rules->GetNoMeetHint());
    if (!camp.isHarvest) return; // a second tap
    const int32_t num = Yields::SoldiersOf(row);
    // Soldiers come out of the idle people, so a camp is emptied whole or not at all.
    if (IdlePeople() < num) return Tip("13");
    // Asked before the new soldiers are added, so a count that just equals the limit still lets
    // this camp through.
    if (SoldierRolls::Count() > SoldierRolls::mostSoldiers) return Tip("1511");

    Yields::TakeSoldiers(camp, row.yield_res[0], num, num);
    ShowGain("4/getcard", at, row.yield_res[0], num);
    if (rules->BeginWork()) ShowUsedUp(at, rules->Inputs());
}

void Harvests::CollectCamps(const buildingProperty& row, Vector3 at)
{
    Debuge::Log("士兵多少" + std::to_string(SoldierRolls::Count()));
    const int32_t num = Yields::SoldiersOf(row);
    int32_t total = 0;
    NextCycles next;
    for (const auto& camp : Buildings(Owned().GetBuildingList(row.type, row.child_type)))
    {
        // The idle people are asked for anew at each camp, as the camps before it have drawn on
        // them. Unlike the routines, this goes through the camps in a single frame.
        if (!HasSoldiers(*camp) || IdlePeople() < num) continue;
        if (SoldierRolls::Count() > SoldierRolls::mostSoldiers)
        {
            Tip("1511");
            break;
        }
        total += num;
        Yields::TakeSoldiers(*camp, row.yield_res[0], num, row.yield_res[1]);
        next.Begin(*BuildingRules::Of(*camp));
    }
    if (total < 1) return;
    ShowGain("4/getcard", at, row.yield_res[0], total);
    Tip("1314");
    next.TellLack();
}

int32_t Harvests::Recruits()
{
    // A forecast that changes nothing: it adds up the camps that the idle people can still fill.
    // With 25 idle and camps of 10, 10, 10 and 5 the third is passed over, as 30 is too many, and
    // the fourth brings the sum to 25.
    int32_t recruits = 0;
    for (const auto& camp : Yielding(BuildingType::Camp))
        if (const int32_t num = Yields::SoldiersOf(BuildingRules::Of(*camp)->Row());
            HasSoldiers(*camp) && recruits + num <= IdlePeople())
            recruits += num;
    return recruits;
}

Routine Harvests::AllSoldierHarvest()
{
    NextCycles next;
    for (const auto& camp : Yielding(BuildingType::Camp))
    {
        if (HasSoldiers(*camp)) co_await NextFrame();
        if (!HasSoldiers(*camp)) continue;
        const auto rules = BuildingRules::Of(*camp);
        const int32_t num = Yields::SoldiersOf(rules->Row());
        // Passes on instead of stopping, since a later camp may ask for fewer people. A row that
        // gives no soldiers is left alone.
        if (num < 1 || IdlePeople() < num) continue;
        Yields::TakeSoldiers(*camp, rules->Row().yield_res[0], num, num);
        next.Begin(*rules);
    }
    next.TellLack();
    BataManager::Instance().BeginSaveData();
}

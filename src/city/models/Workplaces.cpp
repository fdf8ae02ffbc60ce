/*
 * Puts on the city's workplaces what the player sees of their work: parts that show or hide, a
 * sign for finished goods or ripe crops, and figures on a camp's drill ground. The two outfits at
 * the end read a building's table row and attach the matching class to its scene object. From then
 * on events drive it: a handler reads the save record afresh by id and redraws from that, so the
 * record is the truth and the scene follows it.
 */
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/Yields.h"
#include "city/entities/AddEntityManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/grid/CityGrid.h"
#include "city/kinds/FarmRules.h"
#include "city/models/BuildingModel.h"
#include "city/models/MountObject.h"
#include "city/scene/Models.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "save/OwnedBuildings.h"

/// A building that works in cycles: busy, idle, or with a sign for what it has made.
class SceneBuilding : public BuildingModel
{
public:
    // CityObject::Init is called directly, as it is in SceneWorkSite. A status event redraws
    // everything, while new goods or a changed map renew just the text about what it lacks.
    void Init() override
    {
        CityObject::Init();
        FollowDisasters();
        Follow("BuildingStatusEvent", [this] { InitData(); });
        mMsgMesh.RegEvent("SendBagItemEvent", [this](const Args&) { ShowLack(); }); // its goods may have come
        mMsgMesh.RegEvent("MapChangedEvent", [this](const Args&) { ShowLack(); });  // or what it works on
    }

protected:
    // Two flags give three looks: isWork 0 shows it idle, isWork without isHarvest shows it busy,
    // and isWork with isHarvest shows neither part. The sign depends on isHarvest alone. Without a
    // record nothing changes, and HangSign may give null, in which case there is no sign to fill.
    void InitData()
    {
        const auto record = Site::RecordOf(id);
        if (!record) return;
        ShowWork(record->isWork != 0 && !record->isHarvest, record->isWork == 0);
        ShowLack();
        if (!record->isHarvest) return ReleaseMount();
        if (MountObject* sign = HangSign()) Fill(*sign, record);
    }
    /// While it rests: what it waits for, or that he may start it.
    const char* Lack() const override
    {
        // The first reason found wins: the base class's, then the workers, then the land, then the
        // inputs. The last line is thus reached only when there are people and something to work
        // on.
        const char* lack = BuildingModel::Lack();
        const auto record = Site::RecordOf(id);
        if (lack || !record || record->isWork != 0) return lack;
        if (!record->isWorker) return "空闲人口不足";
        const auto rules = BuildingRules::Of(*record);
        if (Yields::IsBarren(*record, rules->Row())) return "附近没有它要的资源";
        return rules->HasInputs() ? "可以开工了" : "缺货停工";
    }
    virtual void ShowWork(bool isBusy, bool isIdle)
    {
        ShowPart("China_Industry", isBusy);
        ShowPart("SprAmbientIdle", isIdle);
    }
    virtual void Fill(MountObject& sign, const std::shared_ptr<Kinds::Building>& record) { sign.InitProduct(record); }
};

/// Looks lived in, whatever the hunter does.
class SceneHuntsmanTent final : public SceneBuilding
{
    void ShowWork(bool, bool) override { SceneBuilding::ShowWork(false, true); }
};

class SceneQuarry final : public SceneBuilding
{
    void ShowWork(bool isBusy, bool isIdle) override
    {
        SceneBuilding::ShowWork(isBusy, isIdle);
        ShowPart("Stone", isBusy);
    }
    // Redraws from the record, which also hangs the sign again if goods are waiting.
    void NoDebuff() override { InitData(); }
};

class SceneFishingPort final : public SceneBuilding
{
public:
    // Starts with the catch not landed, so that exactly one of work1 and work2 shows before the
    // first event arrives.
    void Init() override
    {
        ShowPart("China_StorNDist", true);
        ShowCatch(false);
        // The event itself brings the catch, but busy, idle and the sign come from the record, so
        // both are refreshed.
        OnOwnEvent("FisherStatusEvent",
                   [this](const Args& args)
                   {
                       ShowCatch(args.Get<bool>(1));
                       InitData();
                   });
        SceneBuilding::Init();
    }

private:
    void ShowCatch(bool isLanded)
    {
        ShowPart("work1", !isLanded);
        ShowPart("work2", isLanded);
    }
};

/// A figure stands for twenty soldiers on its drill ground.
class SceneMilitaryCamp final : public SceneBuilding
{
public:
    void Init() override
    {
        SceneBuilding::Init();
        Follow("MillitaryCampEvent", [this] { LoadSoldier(); });
    }
    // The exchange empties the list before the entities go, so it keeps no destroyed ones and a
    // second call finds nothing to destroy.
    void Remove() override
    {
        CityObject::Remove();
        for (const Entity soldier : std::exchange(SoldierList, {})) AddEntityManager::DestroyEntity(soldier);
    }

private:
    const char* Lack() const override { return BuildingModel::Lack(); } // it may well rest
    void ShowWork(bool isBusy, bool) override { SceneBuilding::ShowWork(isBusy, false); }
    void Fill(MountObject& sign, const std::shared_ptr<Kinds::Building>& record) override { sign.InitSoldier(record); }

    /// Five by five places for men, half a cell apart, so that they fit before the hall.
    Vector2 GetSoldierPosition(int32_t slot) const
    {
        // Only the offset from world() is halved: a place two cells away ends up one cell away,
        // before the fixed shift and the small random scatter.
        const Vector2 place = (CityGrid::GetWantPosition(world(), 5, 5, slot) - world()) / 2 - Vector2{0.3f, 0.15f};
        return world() + place + Vector2{Random::Range(-0.1f, 0.1f), Random::Range(-0.05f, 0.05f)};
    }
    // Adds the figures still missing: the size of the list tells how many stand already, so
    // repeated events don't double them. One that fails to load isn't listed, and the next event
    // makes up for it.
    void LoadSoldier()
    {
        using enum AnimatoinEnum;
        constexpr AnimatoinEnum kinds[] = {INFANTRY, ARCHER, CAVALRYMAN, INFANTRY, CATAPULT};
        const auto camp = Site::RecordOf<Kinds::Camp>(id);
        const int32_t arm = buildingAsset::Instance().GetProperty(buildId).child_type;
        // arm counts from 1 and is used as arm - 1 below, so 0 or a number past the end of kinds
        // must stop here.
        if (!camp || arm < 1 || arm > std::ssize(kinds)) return;
        const bool isMounted = arm == CampKind::Cavalry || arm == CampKind::Chariots; // two share a place
        // Rounded up, and at most 20: 45 soldiers give (45 + 19) / 20 = 3 figures, 0 give none and
        // 500 give 20. On foot the index is the place; mounted, index / 2 puts figures 2 and 3
        // both on place 1.
        const int32_t figures = std::min((camp->currSoldierNum + 19) / 20, 20);
        for (auto index = static_cast<int32_t>(SoldierList.size()) + 1; index <= figures; ++index)
            if (const Entity soldier = AddEntityManager::LoadPeopleEntity(
                    kinds[arm - 1], GetSoldierPosition(isMounted ? index / 2 : index), AnimatoinDirEnum::Up,
                    20000 + arm))
            {
                SoldierList.push_back(soldier);
                ECSAnimation::PlayAnimForced(soldier, AnimatoinStatueEnum::IDLE, ECSAnimation::RandomDir());
            }
    }

    std::vector<Entity> SoldierList;
};

/// A farm, with a sign for the first of its crops that is ripe.
class SceneWorkSite final : public BuildingModel
{
public:
    void Init() override
    {
        CityObject::Init();
        FollowDisasters();
        mMsgMesh.RegEvent("CropsCantHarvestEvent", [this](const Args&) { IsCantHarvest(); });
        mMsgMesh.RegEvent("BeginCropsHarvestEvent", [this](const Args&) { IsCantHarvest(); });
        IsCantHarvest();
    }

private:
    void NoDebuff() override { IsCantHarvest(); } // a disaster has taken its sign
    // A union farm has its own pair of fields in the same record. The flag or a reached end time
    // is enough, so a crop counts as ripe from the moment it is due, even if its flag isn't set
    // yet.
    static bool IsRipe(const DataCropGrowUp& growth)
    {
        const int64_t now = ZCommonFunction::GetNetworkTime();
        return Site::IsUnionFarm() ? growth.isFinishs || growth.end_times <= now
                                   : growth.isFinish || growth.end_time <= now;
    }
    // In spite of its name, it hangs the sign. The old one goes first, so a farm with nothing
    // ripe, or without a record, is left bare.
    void IsCantHarvest()
    {
        constexpr int32_t firstField = 15001; // each crop has two rows
        ReleaseMount();
        const auto farm = Site::RecordOf<Kinds::Crop>(id);
        // The lowest kind wins, as the return ends the search. IsCrop stands before OfKind, whose
        // result is dereferenced, so kinds that it turns down are not looked up.
        for (int32_t kind = 1; farm && kind <= 9; ++kind)
            if (FarmRules(*farm).IsCrop(kind) && IsRipe(*Crops::Instance().OfKind(kind)))
            {
                // Kind 3 gives 15001 + 2 * 2 = 15005, the first of its two rows.
                if (MountObject* sign = HangSign()) sign->InitCrops(id, firstField + 2 * (kind - 1));
                return;
            }
    }
};

// The tests are not linked by else, so a row that met two of them would get both classes. Keep
// them apart when adding one.
const Outfit kWorkplaceOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        using enum BuildingKind::Value;
        if (row.type == BuildingType::Camp) AddWithParts<SceneMilitaryCamp>(object, "Camp");
        if (row.Is(Farm, RamieFarm, LacquerGrove, TeaGarden, MulberryGarden)) object.Add<SceneWorkSite>();
        if (row.Is(HuntsmanTent)) AddWithParts<SceneHuntsmanTent>(object, "Tent");
        if (row.Is(FishingPort)) AddWithParts<SceneFishingPort>(object, "FishingPort");
        if (row.Is(Quarry)) AddWithParts<SceneQuarry>(object, "Quarry");
    });
const Outfit kWorkshopOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        // With a yield_time of 0 there is no cycle to show, and this outfit adds nothing.
        if (row.type == BuildingType::Building && row.yield_time > 0) AddWithParts<SceneBuilding>(object, "Workshop");
    },
    Outfit::Others);

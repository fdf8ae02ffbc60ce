/*
 * Gives the workshops, camps and the theatre what sets them apart from the common building rules.
 * Most workshops only answer deliveries with 0, meaning nothing is left over. Clay pits count
 * their goods, quarries split their work into steps, and camps count soldiers. The theatre keeps
 * three shows apart, reaching the fields of each through ShowOf.
 */
#include "city/kinds/WorkshopRules.h"

#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"

namespace
{
/// Whatever is delivered to it, or fetched from it, counts as done: its goods are in the player's stock.
class StocklessRules final : public BuildingRules
{
public:
    using BuildingRules::BuildingRules;
    int32_t PutInObjects(int32_t, int32_t) override { return 0; }
    int32_t MinusValue(int32_t, int32_t) override { return 0; }
};

class ClayRules final : public RulesOf<DataHaveBuildingInfo::Clay>
{
public:
    using RulesOf::RulesOf;
    // Counts whatever comes, without looking at the item or at a limit; MinusValue uses it with
    // the sign turned.
    int32_t PutInObjects(int32_t, int32_t num) override
    {
        own.currentNum += num;
        return 0;
    }
    int32_t MinusValue(int32_t itemId, int32_t num) override { return PutInObjects(itemId, -num); }
    void SetWorkerValue(int32_t num) override
    {
        own.workers += num;
        // Worked out anew from all workers: each takes worker_time per cent off 60 seconds. Five
        // workers at 10 take off half, leaving 30.
        own.totalTime = 60 - static_cast<int32_t>(static_cast<float>(own.workers * Row().worker_time) / 100 * 60);
    }
};

/// Works in eight steps.
class QuarryRules final : public RulesOf<DataHaveBuildingInfo::Quarry>
{
public:
    using RulesOf::RulesOf;
    void InitWorkData() override
    {
        // The base goes first, since the length of a step is taken from totalTime as it stands
        // afterwards.
        BuildingRules::InitWorkData();
        own.count = 8;
        own.needTime = own.totalTime / own.count;
        own.index = 0;
    }
    bool BeginWork() override
    {
        // Reset at the beginning as well as at the end, so that each round starts from the first
        // step.
        own.index = 0;
        return BuildingRules::BeginWork();
    }
    void EndWork() override
    {
        own.index = 0;
        BuildingRules::EndWork();
    }
};
} // namespace

BUILDING_RULES(Clay, ClayRules)
BUILDING_RULES(Quarry, QuarryRules)
BUILDING_RULES(Kiln, StocklessRules)
BUILDING_RULES(Lacquerware, StocklessRules)
BUILDING_RULES(Spinning, StocklessRules)
BUILDING_RULES(SaltMine, StocklessRules)
BUILDING_RULES(PaperMaker, StocklessRules)
BUILDING_RULES(Mintage, StocklessRules)
BUILDING_RULES(PrintWorks, StocklessRules)
BUILDING_RULES(JadeWarePlant, StocklessRules)
BUILDING_RULES(ConfucianTemple, StocklessRules)
BUILDING_RULES(TheaterStage, TheaterRules)
BUILDING_RULES(InfantryCamp, CampRules)
BUILDING_RULES(ArcherCamp, CampRules)
BUILDING_RULES(CavalrymanCamp, CampRules)
BUILDING_RULES(ChariotCamp, CampRules)
BUILDING_RULES(CatapultCamp, CampRules)
BUILDING_RULES(WallSoldierCamp, CampRules)

void CampRules::RecruitSoldier(int32_t num)
{
    own.currSoldierNum += num;
    AddSaves();
}

int32_t CampRules::MinusSoldier(int32_t num)
{
    // No more can be lost than there are: of 20 soldiers, a loss of 30 takes 20, and 20 is
    // returned.
    const int32_t lost = std::min(num, own.currSoldierNum);
    RecruitSoldier(-lost);
    PlayerManager::Send("MillitaryCampEvent", {own.id});
    return lost;
}

// The Show refers to the fields of the record itself, so writing to it changes the saved data. Any
// type but 1 and 2 is taken as opera.
TheaterRules::Show TheaterRules::ShowOf(int32_t type)
{
    if (type == 1) return {own.startTimeMusic, own.oneTimeMusic, own.isMusic};
    if (type == 2) return {own.startTimeAcrobatics, own.oneTimeAcrobatics, own.isAcrobatics};
    return {own.startTimeOpera, own.oneTimeOpera, own.isOpera};
}

void TheaterRules::Changed() const
{
    PlayerManager::Send("BuildingStatusEvent", {own.id});
    AddSaves();
}

void TheaterRules::Begin(int32_t type)
{
    const Show show = ShowOf(type);
    show.start = ZCommonFunction::GetNetworkTime();
    show.length = 300;
    show.isOn = 1;
    Changed();
}

void TheaterRules::End(int32_t type)
{
    // The start is left as it is, because Update counts the next half hour from it.
    ShowOf(type).isOn = 0;
    Changed();
}

void TheaterRules::Update(int32_t type, bool hasArtists, int64_t now)
{
    constexpr int64_t halfHour = 1800;
    const Show show = ShowOf(type);
    const bool mayPlay = hasArtists && IsAllMeet();
    // Ends before it may begin again. A show begun at 0 stops at 300 and the next starts at 1800,
    // as the half hour runs from start to start. One cut short for lack of artists waits just as
    // long.
    if (show.isOn == 1 && (!mayPlay || now - show.start >= show.length)) End(type);
    if (mayPlay && now - show.start >= halfHour) Begin(type);
}

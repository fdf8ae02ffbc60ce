/*
 * Keeps the facilities outside each player's city and the heroes who guard and work there.
 * PostOrRelease puts a hero on guard, and BeginJob gives such a guard half an hour of work at one
 * facility. A job stays in the list after its end until FinishJob or a release hands it to Reap,
 * which adds the durability or morale. ReadinessOf sums up food, durability and morale as one
 * share, and SufferRaid takes a part of each. What changes durability, morale or the guards ends
 * with TellFacilities.
 */
#include "server/rules/city/Defences.h"

#include "config/tables/BuildingTables.h"
#include "protocol/C2F_AddCityDefenseHeroWorkNum.h"
#include "protocol/C2F_BuyArmyProvisions.h"
#include "protocol/C2F_CityDefenseHeroData.h"
#include "protocol/C2F_CityDefenseHeroWorkFinish.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_CityOutDefenseHeroData.h"
#include "protocol/C2F_CityOutHeroWork.h"
#include "protocol/C2F_GetPlayerSuburbDatas.h"
#include "protocol/C2F_TransportItem.h"
#include "protocol/F2C_InformFacilityData.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"
#include "world/HeroOrders.h"

// The heroes who guard the city, and their work at the facilities outside it.

namespace Server
{
namespace
{
/// What a place is for, as the request to buy one numbers it.
enum Duty : int32_t
{
    // These numbers are also the keys of boughtPlaces and advertsToday and the duty kept in a Job,
    // so they can't be reordered freely. BeginJob's request counts from 1 for Repair, one less
    // than here.
    Guard = 1,
    Repair,
    Train
};

Facility& FacilityOf(Player& player, int64_t id)
{
    for (Facility& facility : FacilitiesOf(player))
        if (facility.data.id == id) return facility;
    Refuse();
}

// A hero has one at most, which is why JobOf can look it up by heroId alone. The facility is named
// by its id, not by its place in the list.
struct Job
{
    int64_t heroId = 0, facility = 0, endTime = 0;
    int32_t duty = 0;

    MEMBERS(heroId, facility, endTime, duty)
};

// The facilities are empty until FacilitiesOf first fills them, so they are to be reached through
// it. Bought places last, while the adverts are forgotten each new day.
struct Defences
{
    std::vector<Facility> facilities;
    std::vector<Job> jobs;
    std::map<int32_t, int32_t> boughtPlaces, advertsToday; // by duty

    MEMBERS(facilities, jobs, boughtPlaces, advertsToday)
};

constexpr int32_t idle = static_cast<int32_t>(HeroState::InCityIdle),
                  onGuard = static_cast<int32_t>(HeroState::CityDefence);
constexpr int32_t advertsADay = 5, kFullMorale = 100;

// Places to guard are counted for the whole city, but those to repair or train for each facility:
// one bought place to repair gives every facility a second one.
int32_t PlacesFor(Player& player, int32_t duty)
{
    return (duty == Guard ? 2 : 1) + player.Get<Defences>().boughtPlaces[duty];
}
Job* JobOf(Player& player, int64_t heroId) { return FindIn(player.Get<Defences>().jobs, &Job::heroId, heroId); }
void EndJob(Player& player, int64_t heroId)
{
    std::erase_if(player.Get<Defences>().jobs, [&](const Job& job) { return job.heroId == heroId; });
}

/// The work that is done brings a tenth of the full durability or morale.
const ZModel::FacilityData& Reap(Player& player, Job job)
{
    ZModel::FacilityData& data = FacilityOf(player, job.facility).data;
    const int32_t full = job.duty == Repair ? RowOf<Facility_DataAsset>(data.proid).naijiu : kFullMorale;
    int32_t& value = job.duty == Repair ? data.naiJiu : data.shiQi;
    // Morale goes from 50 to 60, and from 95 to 100 rather than 105.
    value = std::min(full, value + full / 10);
    // This erases the record that the caller found, so the job comes in as a copy.
    EndJob(player, job.heroId);
    return data;
}

/// Guards without a job are at hand at every facility.
bool IsAt(Player& player, const ZModel::HeroData& hero, const Facility& facility)
{
    const Job* job = JobOf(player, hero.id);
    return hero.state == onGuard && (!job || job->facility == facility.data.id);
}

/// With the soldiers of those who are there.
ZModel::FacilityData Shown(Player& player, const Facility& facility)
{
    // A copy, so that the soldiers aren't added to the stored record again at every look. A guard
    // without a job is counted at each facility, so the sum over them may exceed the soldiers he
    // has.
    ZModel::FacilityData data = facility.data;
    for (const auto& hero : player.Get<Heroes>().heroes)
        for (const auto& troop : hero.soldierList) data.soldier += IsAt(player, hero, facility) ? troop.numble : 0;
    return data;
}

void TellFacilities(Player& player)
{
    for (const Facility& facility : FacilitiesOf(player))
        player.Tell(F2C_InformFacilityData{.data = Shown(player, facility)});
}

template <class Entry>
Entry EntryOf(const Player& player, const ZModel::HeroData& hero)
{
    return {.uid = player.id,
            .heroId = hero.id,
            .heroName = hero.name,
            .userName = player.profile->userName,
            .quality = hero.quality,
            .proId = hero.proId};
}

/// Whom another lord has sent to help.
bool IsHelper(const Player& host, const Player& lord, const ZModel::HeroData& hero)
{
    // Nothing else ties a helper to his host: it is his state together with standing on the cell
    // of the host's home.
    return &lord != &host && HeroState{hero.state} == HeroState::HelpCityDefence &&
           MapCell{hero.x, hero.y} == HomeOf(host);
}

/// His own, then the helpers.
void ShowGuards(Player& player, const C2F_CityDefenseHeroData&, F2C_CityDefenseHeroData& reply)
{
    reply.maxNum = PlacesFor(player, Guard);
    for (const auto& hero : player.Get<Heroes>().heroes)
        if (hero.state == onGuard) reply.datas.push_back(EntryOf<ZModel::CityDefenseData>(player, hero));
    // Helpers take up none of the places in maxNum, as PostOrRelease counts only the player's own
    // guards.
    EachHero(player.realm, std::bind_front(IsHelper, std::cref(player)),
             [&](const Player& lord, const ZModel::HeroData& hero)
             { reply.datas.push_back(EntryOf<ZModel::CityDefenseData>(lord, hero)); });
}

// The host can send away only a hero who is helping him right now. For any other id nothing
// happens, and nothing is refused.
void SendHelperHome(Player& host, int64_t heroId)
{
    const auto isMeant = [&](const Player& lord, const ZModel::HeroData& hero)
    { return hero.id == heroId && IsHelper(host, lord, hero); };
    const auto thank = [&](Player& lord, ZModel::HeroData& hero)
    {
        SendHome(lord, hero);
        Inform(lord, "1849", Filled("{0}谢过你派去的英雄{1}，他正在回城。", {host.profile->userName, hero.name}));
    };
    EachHero(host.realm, isMeant, thank);
}

void PostOrRelease(Player& player, const C2F_CityDefenseSetting& request, F2C_CityDefenseSetting& reply)
{
    const bool isRelease = request.state != 0;
    reply.state = request.state;
    // A hero who isn't the player's own can only be meant as a helper, and has to be dealt with
    // before HeroOf looks among his own.
    if (isRelease && !FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, request.heroId))
        return SendHelperHome(player, request.heroId);
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(Takes(HeroState{hero.state}, isRelease ? HeroOrder::EndGuard : HeroOrder::Guard), "英雄正忙。");
    Require(isRelease || std::ranges::count(player.Get<Heroes>().heroes, onGuard, &ZModel::HeroData::state) <
                             PlacesFor(player, Guard),
            "没有空位了。");
    hero.state = isRelease ? idle : onGuard;
    const Job* job = JobOf(player, hero.id);
    // Work that is done still pays when its hero is released, but work cut short brings nothing.
    // Reap has erased the job by then, and EndJob below finds nothing more to do.
    if (job && job->endTime <= Now()) Reap(player, *job);
    EndJob(player, hero.id);
    TellFacilities(player);
}

void BuyPlace(Player& player, const C2F_AddCityDefenseHeroWorkNum& request, F2C_AddCityDefenseHeroWorkNum& reply)
{
    Require(request.state >= Guard && request.state <= Train);
    Charge(player, kCoupon, 1000);
    ++player.Get<Defences>().boughtPlaces[request.state];
    reply.state = request.state;
    reply.num = PlacesFor(player, request.state);
}

void ShowSuburb(Player& player, const C2F_GetPlayerSuburbDatas&, F2C_GetPlayerSuburbDatas& reply)
{
    for (const Facility& facility : FacilitiesOf(player)) reply.datas.push_back(Shown(player, facility));
}

void ShowFacility(Player& player, const C2F_CityOutDefenseHeroData& request, F2C_CityOutDefenseHeroData& reply)
{
    const Facility& facility = FacilityOf(player, request.id);
    for (const auto& hero : player.Get<Heroes>().heroes)
    {
        if (!IsAt(player, hero, facility)) continue;
        const Job* job = JobOf(player, hero.id);
        // Guards without a job are listed as at hand, the others by their duty. Only those with a
        // job get an endTime.
        auto& list = !job ? reply.datas : job->duty == Repair ? reply.constructDatas : reply.trainArmyDatas;
        list.push_back(EntryOf<ZModel::CityOutDefenseData>(player, hero));
        if (job) list.back().endTime = job->endTime;
    }
    reply.id = request.id;
    reply.soldierNum = Shown(player, facility).soldier;
    reply.naiJuiGengWei = PlacesFor(player, Repair);
    reply.xunLiangGengWei = PlacesFor(player, Train);
    reply.adNaiJuiGengWei = advertsADay - player.Get<Defences>().advertsToday[Repair];
    reply.adXunLiangGengWei = advertsADay - player.Get<Defences>().advertsToday[Train];
    reply.food = facility.food;
    reply.naiJiu = facility.data.naiJiu;
    reply.shiQi = facility.data.shiQi;
    // The text promises the loss of a tenth that SufferRaid takes, so the two have to change
    // together.
    reply.milStr = reply.naiStr =
        reply.xunStr = {"城外设施的军粮、耐久和士气越足，掠夺者带走的金币越少，全满时减半。每次被掠夺，各损失一成。"};
}

struct JobEnds
{
    int64_t hero = 0;

    MEMBERS(hero)
};

void BeginJob(Player& player, const C2F_CityOutHeroWork& request, F2C_CityOutHeroWork&)
{
    constexpr int64_t seconds = 1800;
    Require(request.state == 1 || request.state == 2);
    const Job job{request.heroId, FacilityOf(player, request.id).data.id, Now() + seconds, request.state + 1};
    // Work that is done but not yet collected still counts as a job, so it has to be finished
    // before the next begins.
    Require(HeroOf(player, job.heroId).state == onGuard && !JobOf(player, job.heroId), "英雄正忙。");
    auto& jobs = player.Get<Defences>().jobs;
    const auto isAlike = [&](const Job& other) { return other.facility == job.facility && other.duty == job.duty; };
    // Only jobs of the same duty at the same facility compete for a place, and they hold it until
    // they are collected.
    Require(std::ranges::count_if(jobs, isAlike) < PlacesFor(player, job.duty), "没有空位了。");
    jobs.push_back(job);
    Schedule(player, job.endTime, JobEnds{job.heroId});
    TellFacilities(player);
}

/// Unless he was called away.
void TellOfJob(Player& player, const JobEnds& due)
{
    const Job* job = JobOf(player, due.hero);
    // He may have begun another job since. If the first was to end at 2800 and the new one ends at
    // 3300, the notice due at 2800 finds 3300 and keeps silent. This relies on Now() being the
    // scheduled time when the notice comes due.
    if (!job || job->endTime != Now()) return;
    const std::string& place = RowOf<Facility_DataAsset>(FacilityOf(player, job->facility).data.proid).name;
    Inform(player, "1446",
           Filled("{0}在城外{1}的工作完成了，去那里收工吧。", {HeroOf(player, due.hero).name, Translated(place)}));
}

void FinishJob(Player& player, const C2F_CityDefenseHeroWorkFinish& request, F2C_CityDefenseHeroWorkFinish& reply)
{
    // A copy, because Reap erases the record.
    const Job job = Need(JobOf(player, request.heroId));
    // Before its time a job can be finished only for an advert, of which each duty has its own
    // count a day. It brings as much as one that ran to its end.
    if (Now() < job.endTime)
    {
        Require(request.ad == 1, "时间未到");
        Require(++player.Get<Defences>().advertsToday[job.duty] <= advertsADay, "今天的次数已用完。");
        RequireVideo(player);
    }
    const ZModel::FacilityData& data = Reap(player, job);
    TellFacilities(player);
    reply.id = data.id;
    reply.naiJui = data.naiJiu;
    reply.shiQi = data.shiQi;
}

void BuyProvisions(Player& player, const C2F_BuyArmyProvisions& request, F2C_BuyArmyProvisions&)
{
    constexpr int32_t forOneGold = 5;
    Facility& facility = FacilityOf(player, request.id);
    Require(request.num > 0);
    Require(request.num <= RowOf<Facility_DataAsset>(facility.data.proid).food - facility.food, "粮仓装不下了。");
    // Rounded up, so 11 provisions cost (11 + 4) / 5 = 3 gold.
    Charge(player, kGold, (request.num + forOneGold - 1) / forOneGold);
    facility.food += request.num;
}

/// From one facility to another, at once.
void Transport(Player& player, const C2F_TransportItem& request, F2C_TransportItem&)
{
    Require(request.num > 0, "没有要送的军粮。");
    Require(request.num <= FacilityOf(player, request.id).food);
    FacilityOf(player, request.id).food -= request.num;
    FacilityOf(player, request.targetId).food += request.num;
}

void ForgetAdverts(Player& player, const NewDay&) { player.Get<Defences>().advertsToday.clear(); }

const Rules kRules = {Lasting(ShowGuards), PostOrRelease, BuyPlace,  ShowSuburb,    ShowFacility, BeginJob,
                      FinishJob,           BuyProvisions, Transport, ForgetAdverts, TellOfJob};
} // namespace

// Makes one facility for each row of the table at the first call, with half its durability and
// half the full morale. The places follow from the row's id: 1 lies at x -2, z -4, and 2 at x 0, z
// 0. Callers get the stored list itself, so what they change stays.
std::vector<Facility>& FacilitiesOf(Player& player)
{
    auto& facilities = player.Get<Defences>().facilities;
    if (facilities.empty())
        for (const Facility_DataProperty& row : Facility_DataAsset::Instance().ProList)
            facilities.push_back({{.proid = row.ID32(),
                                   .id = player.realm.NewId(),
                                   .x = 2 * row.ID32() - 4,
                                   .z = -4 * (row.ID32() % 2),
                                   .naiJiu = row.naijiu / 2,
                                   .shiQi = 50}});
    return facilities;
}

// The plain mean of three shares, from 0 to 1. With no food and half of both durability and morale
// it is (0 + 0.5 + 0.5) / 3, about 0.33. Each share is taken over all facilities together, so one
// with more room weighs more.
double ReadinessOf(Player& player)
{
    struct Store
    {
        int64_t held = 0, most = 0;
        void Add(int32_t more, int32_t room)
        {
            held += more;
            most += room;
        }
        // Converted before dividing, as whole numbers would give 0 for anything short of full.
        double Share() const { return std::min(1.0, static_cast<double>(held) / static_cast<double>(most)); }
    } food, durability, morale;
    for (const Facility& facility : FacilitiesOf(player))
    {
        const Facility_DataProperty& row = RowOf<Facility_DataAsset>(facility.data.proid);
        food.Add(facility.food, row.food);
        durability.Add(facility.data.naiJiu, row.naijiu);
        morale.Add(facility.data.shiQi, kFullMorale);
    }
    return (food.Share() + durability.Share() + morale.Share()) / 3;
}

void SufferRaid(Player& player)
{
    constexpr int32_t leastSupport = 90; // below it, people would leave faster than new ones come
    // The comparison counts as 1 or 0, so 91 falls to 90 and stays there.
    player.profile->humanHeart -= player.profile->humanHeart > leastSupport;
    // The tenth is rounded down: 95 loses 9 and keeps 86, and less than 10 loses nothing, so none
    // of them falls below 0.
    for (Facility& facility : FacilitiesOf(player))
        for (int32_t* held : {&facility.food, &facility.data.naiJiu, &facility.data.shiQi}) *held -= *held / 10;
    TellFacilities(player);
}
} // namespace Server

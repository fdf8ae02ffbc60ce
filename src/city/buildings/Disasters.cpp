/*
 * Runs each threat to a building through its stages, kept as a list of Debuff entries in the save.
 * SetFire adds an entry with two countdowns; UpdateCityDebuff counts `startTime` down to the
 * outbreak, where SetBegin marks the building as struck, and then `endTime` down to TimeEnd. A
 * fire's entries are removed there, while thieves and plagues stay and strike again. Removing
 * entries changes the list that the update walks, so the update must stop after it.
 */
#include "city/buildings/Disasters.h"

#include "city/buildings/Site.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

using Debuff = DataCityBuildDebuff::Debuff;

void Disasters::SetFire(int64_t id, Disaster kind, bool isHave)
{
    if (isHave && Site::IsUnionFarm()) return; // it would strike while he is in his city, where he can't help
    auto& record = RoleManager::Instance().mDataCityBuildDebuff;
    std::vector<Debuff>& all = record->BuildDebuffs;
    const auto deType = static_cast<int32_t>(kind);
    // A building has at most one entry of each kind, but may have several kinds at once.
    const auto found =
        std::ranges::find_if(all, [&](const Debuff& one) { return one.id == id && one.deType == deType; });
    // Both are seconds to count down: roughly two to three minutes until the outbreak, then about
    // half an hour until the end.
    if (isHave && found == all.end())
        all.push_back(
            {.id = id, .startTime = Random::Range(120, 181), .endTime = Random::Range(1800, 2001), .deType = deType});
    else if (!isHave && found != all.end())
    {
        all.erase(found);
        Debuge::Log(fmt::format("{}清掉了={}", id, deType));
    }
    record.AddSaves();
}

void Disasters::Remove(int64_t id)
{
    auto& record = RoleManager::Instance().mDataCityBuildDebuff;
    if (std::erase_if(record->BuildDebuffs, [id](const Debuff& one) { return one.id == id; })) record.AddSaves();
}

const char* Disasters::TipFor(const DataHaveBuildingInfo::Building& building)
{
    return building.isHaveFire     ? "此处出现火灾"
           : building.isHaveThief  ? "此处出现小偷"
           : building.isHavePlague ? "此处出现瘟疫"
                                   : nullptr;
}

namespace
{
void SetBegin(Debuff& debuff)
{
    // Set even if the building has no rules, so that the next steps go on to the end countdown.
    debuff.isBegin = true;
    const auto rules = BuildingRules::Of(debuff.id);
    if (!rules) return;
    rules->SetStruck(static_cast<Disaster>(debuff.deType), true);
    PlayerManager::Send("CityAppearDisasterEvent", {static_cast<Disaster>(debuff.deType), debuff.id});
}

void TimeEnd(Debuff& debuff, int64_t now)
{
    debuff.isEnd = true;
    // From here on `startTime` is a moment of the clock, no longer a countdown; StrikeAgain
    // measures from it. Ended at 1000, a plague strikes at 1010 and then at 1020.
    debuff.startTime = now;
    const auto kind = static_cast<Disaster>(debuff.deType);
    if (const auto rules = BuildingRules::Of(debuff.id)) rules->BuildCollapse(kind);
    // Takes the building's other threats along, and leaves `debuff` dangling.
    if (kind == Disaster::Fire) Disasters::Remove(debuff.id);
}

void CancelDebuff(int64_t id)
{
    if (const auto rules = BuildingRules::Of(id)) rules->BeginInformOtherBuild(); // people move in again
    Disasters::Remove(id);
}

/// Thieves and plagues stay, and strike every ten seconds.
void StrikeAgain(Debuff& debuff, int64_t now)
{
    const auto kind = static_cast<Disaster>(debuff.deType);
    if (kind == Disaster::Fire || now - debuff.startTime < 10) return;
    debuff.startTime = now;
    if (kind == Disaster::Thief) PlayerManager::Send("ThiefPilferSucceedEvent", {debuff.id});
    if (kind == Disaster::Plague) PlayerManager::Send("PlagueDeadPeopleEvent", {debuff.id});
}
} // namespace

void Disasters::UpdateCityDebuff(int64_t now, bool isNewSecond)
{
    auto& record = RoleManager::Instance().mDataCityBuildDebuff;
    if (record->BuildDebuffs.empty()) return;
    // One building is freed per step, until the list is empty.
    if (OwnedBuildings::IsFreeBuild()) return CancelDebuff(record->BuildDebuffs.front().id);
    if (isNewSecond) record.AddSaves();
    // The first fire that has broken out sets this and goes on burning; later ones in the list
    // keep their `endTime` meanwhile. The loop returns after TimeEnd because that may have erased
    // from the list.
    bool isBurning = false;
    for (Debuff& debuff : record->BuildDebuffs)
        if (debuff.isEnd)
            StrikeAgain(debuff, now);
        else if (debuff.startTime > 0)
            debuff.startTime -= isNewSecond;
        else if (!debuff.isBegin)
            SetBegin(debuff);
        else if (debuff.deType == static_cast<int32_t>(Disaster::Fire) && std::exchange(isBurning, true))
            continue; // a building burns down only after the one before, or a tower without its watch would cost a city
        else if ((debuff.endTime -= isNewSecond) < 1)
            return TimeEnd(debuff, now);
}

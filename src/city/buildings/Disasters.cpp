#include "city/buildings/Disasters.h"

#include "engine/Random.h"
#include "records/saves/CityLife.h"
#include "save/RoleManager.h"

using Debuff = DataCityBuildDebuff::Debuff;

void Disasters::SetFire(int64_t id, Disaster kind, bool isHave)
{
    auto& record = RoleManager::Instance().mDataCityBuildDebuff;
    std::vector<Debuff>& all = record->BuildDebuffs;
    const auto deType = static_cast<int32_t>(kind);
    const auto found =
        std::ranges::find_if(all, [&](const Debuff& one) { return one.id == id && one.deType == deType; });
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

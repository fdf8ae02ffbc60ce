/*
 * Keeps the list of marches from their start until they leave it. Add sets the times and announces
 * the march, EndTime turns an arrival into a stay or an attack, and BackCity ends the stay. No
 * clock runs here: the caller has to watch the times and call EndTime and BackCity when they are
 * up.
 */
#include "save/Marches.h"

#include "common/ServerTime.h"
#include "config/tables/WorldTables.h"
#include "framework/PlayerManager.h"

#include <algorithm>

namespace
{
constexpr int32_t stay = 86'400; // seconds

/// Where aid marches wait, on the city map.
constexpr Vector2 MarchPos[] = {
    {-69.82f, 31.91f}, {-72.07f, 30.19f}, {-67.43f, 33.63f}, {-64.65f, 34.03f}, {-62.34f, 34.55f}};
} // namespace

void MarchRecord::Add(int32_t cityId, int32_t type, OrderedMap<int32_t, int32_t> carrySoldier)
{
    const city_mapProperty* city = city_mapAsset::Instance().Find(cityId);
    if (!city) return;
    const auto march = std::make_shared<DataMarch::March>();
    march->tagetCityId = cityId;
    march->type = type;
    march->startTime = ZCommonFunction::GetNetworkTime();
    // In seconds, like the stay: a go_time of 15 gives 900.
    march->totalTime = city->go_time * 60;
    march->backCityTime = stay;
    march->carrySoldier = std::move(carrySoldier);
    if (type == Aid)
    {
        // Counted before the march joins the list, so the first gets place 0. From the sixth on
        // they share place 0.
        const auto place = static_cast<size_t>(AidCount());
        march->pos = MarchPos[place < std::size(MarchPos) ? place : 0];
    }
    (*this)->mMarchs.push_back(march);
    PlayerManager::Send("MarchUpdateEvent", {march});
    AddSaves();
}

MarchRecord::March MarchRecord::GetMarch(int64_t cityId)
{
    for (const March& march : (*this)->mMarchs)
        if (march->tagetCityId == cityId) return march;
    return nullptr;
}

int32_t MarchRecord::AidCount()
{
    return static_cast<int32_t>(
        std::ranges::count_if((*this)->mMarchs, [](const March& march) { return march->type == Aid; }));
}

void MarchRecord::EndTime(March march)
{
    if (march->type == Attack)
    {
        // A second call for the same attack stops here, so the event is sent once.
        if (!Remove(march)) return;
        Debuge::LogError("城市的军队到了");
        PlayerManager::Send("MarchEndBeginAttackEvent", {march});
        return;
    }
    march->isArrive = true;
    // A start at 1000 with 900 on the way becomes 1900. Calling this twice for one march would
    // move it twice.
    march->startTime += march->totalTime; // from now on of its stay
    PlayerManager::Send("MarchEndEvent", {march});
    AddSaves();
}

void MarchRecord::BackCity(March march)
{
    Remove(march);
    PlayerManager::Send("MarchBackCityEvent", {march->tagetCityId});
}

bool MarchRecord::Remove(March march)
{
    // Compares the pointers, so another march to the same city stays.
    if (std::erase((*this)->mMarchs, march) == 0) return false;
    AddSaves();
    return true;
}

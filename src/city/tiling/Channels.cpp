/*
 * Keeps the record of the channels and lets water spread through them. Which channels are joined
 * is not stored: it is looked up on the grid at each step, among those that have a record. Flood
 * carries a new state along the joined channels, while IsWater searches the same way for a wheel
 * and changes nothing.
 */
#include "city/tiling/Cells.h"
#include "city/tiling/Networks.h"
#include "framework/PlayerManager.h"
#include "records/saves/Roads.h"
#include "save/RoleManager.h"

#include <unordered_set>

namespace
{
using Ids = std::vector<int64_t>;

Record<DataRaceline>& Saved() { return RoleManager::Instance().mRacelines; }

// An id without an object on the map has no neighbours here. A channel whose record has been
// erased is left out, which is what parts a network on removal.
Ids ChannelsBeside(int64_t id)
{
    Ids found;
    if (const GridPointPtr point = Cells::PointOf(id))
        for (const auto& other :
             Cells::Grid().FindWantPeripheryObjcetData(point->buidlId, point->world, TileUseState::Raceline))
            if (Saved()->mRacelines.contains(other->id)) found.push_back(other->id);
    return found;
}

bool IsAtWheel(int64_t id)
{
    constexpr int32_t kWaterwheel = 47;
    return Cells::Grid().GetTileNeighborPoint(id, TileUseState::Build, kWaterwheel) != nullptr;
}

bool IsAtWetChannel(int64_t id) { return std::ranges::any_of(ChannelsBeside(id), Channels::IsWet); }

/// Wets or dries the channel and all that are joined to it.
void Flood(int64_t first, bool isWet)
{
    Cells::DepthFirst(Ids{first},
                      [&](int64_t id)
                      {
                          const auto found = Saved()->mRacelines.find(id);
                          // A channel already in the wanted state ends the walk there, so a ring
                          // of channels is not circled for ever.
                          if (found == Saved()->mRacelines.end() || (found->second.isWater != 0) == isWet) return Ids();
                          found->second.isWater = isWet;
                          Saved().AddSaves();
                          PlayerManager::Send("RacelineIsWaterEvent", {id});
                          return ChannelsBeside(id);
                      });
}
} // namespace

void Channels::Add(const GridPoint& point, Novelty novelty)
{
    // Recorded first, because Flood stops at an id without a record. A new piece between a wet and
    // a dry channel wets the dry side too.
    Saved()->mRacelines[point.id] = {point.id, point.buidlId};
    if (IsAtWheel(point.id) || IsAtWetChannel(point.id)) Flood(point.id, true);
    Saved().AddSaves();
    if (novelty == Novelty::New) PlayerManager::Send("BuildRacelineCountTask");
}

void Channels::Remove(const GridPoint& point)
{
    // Erased before the neighbours are checked, so their search can't pass through it. With a
    // wheel and then A, B, C, D in a row, removing B leaves A wet, while C and D find no wheel and
    // dry.
    if (!Saved()->mRacelines.erase(point.id)) return;
    for (const int64_t id : ChannelsBeside(point.id)) UpdateClearReceline(id);
    Saved().AddSaves();
}

bool Channels::IsWet(int64_t id)
{
    const auto found = Saved()->mRacelines.find(id);
    return found != Saved()->mRacelines.end() && found->second.isWater != 0;
}

bool Channels::IsWater(int64_t first)
{
    std::unordered_set<int64_t> visited;
    bool isJoined = false;
    Cells::DepthFirst(Ids{first},
                      [&](int64_t id)
                      {
                          // The set ends rings, as no state changes here to mark a visit. Once a
                          // wheel is found, the waiting ids are just used up.
                          if (isJoined || !visited.insert(id).second) return Ids();
                          isJoined = IsAtWheel(id);
                          return ChannelsBeside(id);
                      });
    return isJoined;
}

void Channels::SetData(int64_t id) { Flood(id, true); }

// One that stands alone keeps its water.
void Channels::UpdateClearReceline(int64_t id)
{
    // The search through the network comes last, so it runs just for a wet channel beside another
    // wet one.
    if (IsWet(id) && IsAtWetChannel(id) && !IsWater(id)) Flood(id, false);
}

void Channels::ResetData()
{
    for (auto& [id, channel] : Saved()->mRacelines) channel.isWater = 0;
}

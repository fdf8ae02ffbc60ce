/*
 * Decides whether a music, acrobatics or opera school works on the same land as a stage or bazaar,
 * and hands the answer on. Perform goes through the stages first, giving the rules of each one the
 * answer for every kind together with the time, and then through the bazaars, which keep a single
 * flag. No link between school and stage is stored: each pass counts the schools anew.
 */
#include "city/kinds/Artists.h"

#include "city/grid/Land.h"
#include "city/kinds/WorkshopRules.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

using Artists::Kind;

namespace
{
using Building = DataHaveBuildingInfo::Building;

OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }

int64_t CountWorking(const auto& schools, const Building& near)
{
    return std::ranges::count_if(schools,
                                 [&](const auto& entry)
                                 {
                                     const Building& school = *entry.second;
                                     return Land::Of(school) == Land::Of(near) && OwnedBuildings::IsAllMeet(school);
                                 });
}
} // namespace

bool Artists::Teach(Kind kind, const Building& near)
{
    return (kind == Kind::Musicians  ? CountWorking(*Owned().mMusicSchools, near)
            : kind == Kind::Acrobats ? CountWorking(*Owned().mAcrobaticsSchools, near)
                                     : CountWorking(*Owned().mOperaSchools, near)) > 0;
}

void Artists::Perform(int64_t now)
{
    Owned().mTheaterStages->Each(
        [now](DataHaveBuildingInfo::TheaterStage& stage)
        {
            // The kinds reach the stage's rules as 1, 2 and 3.
            for (const Kind kind : {Kind::Musicians, Kind::Acrobats, Kind::Actors})
                TheaterRules(stage).Update(static_cast<int32_t>(kind), Teach(kind, stage), now);
        });
    Owned().mBazaars->Each(
        [](DataHaveBuildingInfo::Bazaar& bazaar)
        {
            const bool hasArtists =
                OwnedBuildings::IsAllMeet(bazaar) && (Teach(Kind::Musicians, bazaar) || Teach(Kind::Acrobats, bazaar));
            // The exchange stores the new flag and yields the old one, so a bazaar is saved only
            // when its answer has changed.
            if (std::exchange(bazaar.recreation, hasArtists) != hasArtists) Owned().AddSaves(bazaar);
        });
}

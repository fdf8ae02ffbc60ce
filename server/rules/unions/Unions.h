#pragma once

#include "protocol/F2C_GetUnionTerritoryData.h"
#include "protocol/F2C_UnionInfo.h"
#include "protocol/GridPoints.h"
#include "protocol/LangDatas.h"
#include "protocol/UnionBuildData.h"
#include "protocol/UnionEventData.h"
#include "protocol/UnionTechnologyData.h"
#include "protocol/UserPayData.h"
#include "records/online/States.h"
#include "records/tables/BuildingKinds.h"
#include "server/Rules.h"

/// What the rules of unions share. A member's profile has the name of his union.
namespace Server
{
struct Union
{
    /// Name, level, notices, flag, ore (`gold`), points and siege, as members are told them.
    F2C_UnionInfo info;
    std::map<int64_t, int32_t> members;      // each one's UnionOfficer
    std::map<int64_t, int64_t> applications; // since when each has waited
    std::vector<ZModel::UnionEventData> events;
    std::vector<ZModel::UserPayData> payments; // by agents
    std::vector<ZModel::UnionTechnologyData> technologies;

    // Its farm
    std::map<int32_t, ZModel::UnionBuildData> halls; // none until the land is unlocked
    std::vector<ZModel::LangDatas> plots;
    std::vector<ZModel::GridPoints> buildings;

    int64_t Leader() const;
    int32_t MostMembers() const { return 20 + 5 * info.lv; }
    int32_t LevelOf(int32_t hall) const { return halls.contains(hall) ? halls.at(hall).buildLv : 0; }
    int32_t MostOre() const { return 20'000 * (info.lv + LevelOf(UnionHallKind::Store)); }
    /// Adds a line to its log. The kind is a key of lang.csv.
    void Note(const char* kind, const std::string& text);

    MEMBERS(info, members, applications, events, payments, technologies, halls, plots, buildings)
};

/// Of the realm, by name.
struct Unions
{
    std::map<std::string, Union> all;

    MEMBERS(all)
};

/// What a player keeps from union to union, but for his contribution.
struct Membership
{
    static constexpr int32_t orePerDay = 20'000;

    int32_t coins = 0, contribution = 0, oreToday = 0;
    int32_t plotsPaid = 0; // so many are free wherever he comes
    int64_t lastSeen = 0;
    std::vector<ZModel::UnionTechnologyData> studied; // by `ownLv`

    MEMBERS(coins, contribution, oreToday, plotsPaid, lastSeen, studied)
};

/// None when he is in none.
Union* FindUnion(Player& player);
const Union* FindUnion(const Player& player);
// These give his union, and refuse who has none or not the office.
Union& UnionOf(Player& player);
Union& RequireOfficer(Player& player); ///< the leader or a deputy
Union& RequireLeader(Player& player);
Union& FarmOf(Player& player); ///< which has land

/// His union and its land as he is told of them.
F2C_UnionInfo InfoFor(Player& member);
F2C_GetUnionTerritoryData LandFor(Player& member);

Union& FoundUnion(Player& leader, const std::string& name, const std::string& motto);
void Admit(Union& to, Player& player, UnionOfficer office = UnionOfficer::None);
void Dismiss(Union& from, Player& player);
void UnlockLand(Realm& realm, Union& of);

/// Takes ore of his union and coins of his own, and tells him what is left.
void ChargeUnion(Player& player, int64_t ore, int64_t coins);
/// Gives a member coins for what he has done for his union. They count as his contribution.
void Thank(Player& member, int32_t coins);

/// What a union's technologies improve, in the order of their table.
enum class UnionSkill : int32_t
{
    Attack, // of troops, as the next two
    Defence,
    Life,
    Farming,
    Crafts,
    Trade
};
/// What he has studied of it, in whichever union.
int32_t PercentOf(Player& member, UnionSkill skill);
/// With so many percent more.
int32_t Improved(Player& member, UnionSkill skill, int32_t figure);

/// He has come into a union, or has left the one that he was in.
struct JoinedUnion
{
};
struct LeftUnion
{
    const std::string& name;
};
/// To the realm. Another one may take its name.
struct Dissolved
{
    const std::string& name;
};
} // namespace Server

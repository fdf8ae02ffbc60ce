#pragma once

#include "records/saves/Save_File.h"

// Soldiers, marches and sieges. Times are seconds of server time.

/// The kinds of figures.
enum class AnimatoinEnum : int32_t;

enum class StrongholdState : int32_t
{
    None,
    Combat
};

/// The player's part in a siege.
enum class BattleType : int32_t
{
    Defense = 1,
    Offensive
};

/// The player's soldiers.
struct soldier_list_resp final : Save_File
{
    /// So many of one kind.
    struct userSoldier
    {
        int32_t soldierId = 0;
        int32_t numble = 0;

        MEMBERS(soldierId, numble)
    };
    std::vector<userSoldier> cityHaveSoldiers;
    std::vector<userSoldier> outCityHaveSoldiers;

    MEMBERS(cityHaveSoldiers, outCityHaveSoldiers)
};

/// Soldiers in training.
struct DataDrillSlodierInfo final : Save_File
{
    /// One kind of them.
    struct DrillInfo
    {
        int32_t id = 0;
        int32_t num = 0;
        int32_t cur_num = 0;
        int32_t one_time = 0;
        int64_t startTime = 0;

        MEMBERS(id, num, cur_num, one_time, startTime)
    };
    std::vector<DrillInfo> mDrillInfos;

    /// None when that kind isn't trained.
    const DrillInfo* GetInfo(int32_t id) const
    {
        for (const DrillInfo& info : mDrillInfos)
            if (info.id == id) return &info;
        return nullptr;
    }

    MEMBERS(mDrillInfos)
};

/// Marches between the player's city and its neighbours.
struct DataMarch final : Save_File
{
    /// One of them. It goes out, stays and returns.
    struct March
    {
        int64_t tagetCityId = 0;
        int32_t type = 0;      // 1 the player's aid, 2 the neighbour's army on its way here
        int64_t startTime = 0; // of going out or, later, of staying
        int32_t totalTime = 0; // of going out
        bool isArrive = false;
        int32_t backCityTime = 0; // of staying
        Vector2 pos;              // on the city map
        OrderedMap<int32_t, int32_t> carrySoldier;

        MEMBERS(tagetCityId, type, startTime, totalTime, isArrive, backCityTime, pos, carrySoldier)
    };
    std::vector<std::shared_ptr<March>> mMarchs;

    MEMBERS(mMarchs)
};

/// The city whose army waits for the player's answer.
struct CityInvade final : Save_File
{
    int32_t cityId = 0; // 0: none

    MEMBERS(cityId)
};

/// The soldiers that one city or player brings into a siege.
struct CombatCitySoldier
{
    using Soldiers = OrderedMap<AnimatoinEnum, int32_t>;

    int64_t cityId = 0;
    int64_t userId = 0;
    int32_t marchId = 0;
    Soldiers SoldierTotalValue;
    Soldiers SoldierLoseValue;
    Soldiers SoldierNoComeOnValue; // not on the field yet
    int32_t delayTime = 0;

    MEMBERS(cityId, userId, marchId, SoldierTotalValue, SoldierLoseValue, SoldierNoComeOnValue, delayTime)
};

/// The siege under way, so that one that was left can be settled.
struct StrongholdInfo final : Save_File
{
    using Side = OrderedMap<int64_t, std::shared_ptr<CombatCitySoldier>>; // by city or player

    bool isWallEnd = false;
    int64_t cityId = 0;
    int32_t playerType = 0; // 0 against a neighbouring city, 1 against a player
    int32_t marchId = 0;
    int64_t playerUseId = 0;
    std::string cityname;
    StrongholdState state = StrongholdState::None;
    BattleType battleType = BattleType::Defense;
    Side OwnerCityDict;
    Side EnemyCityDict;

    MEMBERS(isWallEnd, cityId, playerType, marchId, playerUseId, cityname, state, battleType, OwnerCityDict,
            EnemyCityDict)
};

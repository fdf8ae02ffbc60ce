/*
 * Declares plain structs whose numbers start at 0, and names the members of each in its MEMBERS
 * line. Small structs are built into larger ones by value: userSoldier and technology_info go into
 * userSoldierList, and that into begin_attack_player_city_resp. Each must therefore be defined
 * before the struct that holds it.
 */
#pragma once

#include "engine/packs/Members.h"

#include <cstdint>
#include <string>
#include <vector>

/// What the text protocol carries. The peers and the JSON know these names and their spelling.
namespace Kestrum
{
/// A chat line of a player.
struct chatInfo
{
    int32_t userId = 0;
    std::string userName;
    int32_t vip = 0, isVip = 0, channelType = 0, closeChatUserId = 0;
    std::string closeChatName, content;
    int32_t isFriend = 0;
    // The list stands apart from the declarations: a field added only above would be missing from
    // it. Throughout, it keeps the order of declaration.
    MEMBERS(userId, userName, vip, isVip, channelType, closeChatUserId, closeChatName, content, isFriend)
};

/// A chat line of the server's.
struct system_message
{
    std::string content;
    int32_t type = 0;
    MEMBERS(content, type)
};

// The same fields as rankingPlayerInfo, except that intimacy stands where that has isFriend.
struct friendInfo
{
    int32_t userId = 0;
    std::string userName;
    int32_t leve = 0, gold = 0, cityId = 0, intimacy = 0, sex = 0;
    MEMBERS(userId, userName, leve, gold, cityId, intimacy, sex)
};

struct rankingPlayerInfo
{
    int32_t userId = 0;
    std::string userName;
    int32_t leve = 0, gold = 0, cityId = 0, isFriend = 0, sex = 0;
    MEMBERS(userId, userName, leve, gold, cityId, isFriend, sex)
};

struct pay_a_visit_resp
{
    int32_t effect = 0;
    // Held by value, so it is present even when nothing filled it, with zeros and an empty name.
    rankingPlayerInfo playerInfo;
    int32_t code = 0;
    MEMBERS(effect, playerInfo, code)
};

struct protect_shield_resp
{
    // endTime has 32 bits here but 64 in is_technology_info and userSoldierList, so copying from
    // those would narrow it.
    int32_t code = 0, endTime = 0, state = 0;
    MEMBERS(code, endTime, state)
};

struct technology_info
{
    int32_t skillId = 0, layer = 0;
    MEMBERS(skillId, layer)
};

// Has the skillId and layer of technology_info, with a start and an end between them.
struct is_technology_info
{
    int32_t skillId = 0;
    int64_t startTime = 0, endTime = 0;
    int32_t layer = 0;
    MEMBERS(skillId, startTime, endTime, layer)
};

struct userSoldier
{
    int32_t soldierId = 0, numble = 0;
    MEMBERS(soldierId, numble)
};

/// An army on the march.
struct userSoldierList
{
    int32_t id = 0, otherId = 0;
    std::vector<userSoldier> carryHaveSoldiers;
    // 32 bits wide here, while the playerUseId of begin_attack_player_city_resp has 64.
    int32_t playerUseId = 0;
    std::string name;
    int32_t level = 0, city = 0, crayyType = 0;
    int64_t startTime = 0, endTime = 0;
    int32_t marchState = 0, totalArmyProvisions = 0, currArmyProvisions = 0;
    std::vector<technology_info> technologyInfos;
    MEMBERS(id, otherId, carryHaveSoldiers, playerUseId, name, level, city, crayyType, startTime, endTime, marchState,
            totalArmyProvisions, currArmyProvisions, technologyInfos)
};

// Carries soldiers and technologies in separate lists for each side, and whole userSoldierList
// entries for the friends, each with its own soldiers and technologies.
struct begin_attack_player_city_resp
{
    int32_t code = 0;
    std::vector<userSoldier> carryHaveSoldiers;
    std::vector<technology_info> ownTechnologyInfos;
    std::vector<userSoldier> greatwallSoldiers;
    std::vector<technology_info> enemyTechnologyInfos;
    int64_t playerUseId = 0;
    int32_t playerCityId = 0;
    std::string playerName;
    int32_t greatwallHp = 0, bannerHp = 0;
    std::vector<userSoldierList> playerFriendSoldiers;
    MEMBERS(code, carryHaveSoldiers, ownTechnologyInfos, greatwallSoldiers, enemyTechnologyInfos, playerUseId,
            playerCityId, playerName, greatwallHp, bannerHp, playerFriendSoldiers)
};

struct combat_settlement_info
{
    // Wider than the userId of chatInfo, friendInfo and rankingPlayerInfo, which has 32 bits.
    int64_t userId = 0;
    std::string name;
    int32_t totalSoldier = 0;
    std::vector<userSoldier> haveSoldiers, dieSoldiers;
    int32_t type = 0;
    MEMBERS(userId, name, totalSoldier, haveSoldiers, dieSoldiers, type)
};

struct combat_settlement_resp
{
    int32_t code = 0, win = 0, gold = 0;
    // Both sides use the same struct, so only the list tells which side an entry belongs to.
    std::vector<combat_settlement_info> ownIfnos, enemyIfnos;
    MEMBERS(code, win, gold, ownIfnos, enemyIfnos)
};

struct vip_item_resp
{
    int32_t vip = 0, isGet = 0;
    MEMBERS(vip, isGet)
};

struct vip_info_resp
{
    // This isGet is separate from the one that each entry of vips carries.
    int32_t code = 0, currVip = 0, isGet = 0, haveAva = 0;
    std::vector<vip_item_resp> vips;
    MEMBERS(code, currVip, isGet, haveAva, vips)
};

struct activityMallCommodity
{
    int32_t activityMallCommodityId = 0, flag = 0;
    MEMBERS(activityMallCommodityId, flag)
};

struct CloudStorageInfo
{
    int32_t level = 0, gold = 0;
    int64_t time = 0;
    int32_t pos = 0;
    MEMBERS(level, gold, time, pos)
};

} // namespace Kestrum

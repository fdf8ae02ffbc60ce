#include "server/Rules.h"
#include "server/rules/accounts/Names.h"

// The lords whom the computer runs, so that a lone player has somebody to meet. They are players like any other: the
// features give them heroes, stalls and a union on Created, Enriched and Founded.

namespace Server
{
namespace
{
struct Lord
{
    LocalText name, city;
    int32_t level, nation, head;
    MapCell cell; // around the first players' cities, which stand in row 100
};
constexpr Lord lords[] = {
    {{"柳青川", "Liu Qingchuan"}, {"青川城", "Qingchuan"}, 5, 2, 4, {104, 94}},
    {{"苏晚晴", "Su Wanqing"}, {"听雨城", "Tingyu"}, 8, 2, 6, {95, 106}},
    {{"马库斯", "Marcus"}, {"七丘城", "Seven Hills"}, 12, 1, 5, {107, 108}},
    {{"莱拉", "Leila"}, {"蔷薇城", "Gulistan"}, 16, 3, 14, {92, 92}},
    {{"韩铁衣", "Han Tieyi"}, {"雁回城", "Yanhui"}, 20, 2, 8, {115, 90}},
    {{"奈芙", "Nefer"}, {"莲河城", "Lotus River"}, 24, 4, 10, {86, 112}},
    {{"卢修斯", "Lucius"}, {"白石城", "White Rock"}, 28, 1, 13, {118, 114}},
    {{"阿尔达", "Arda"}, {"金沙城", "Golden Sands"}, 32, 3, 22, {82, 86}},
    {{"顾长风", "Gu Changfeng"}, {"望海城", "Wanghai"}, 36, 2, 23, {126, 84}},
    {{"塞提", "Seti"}, {"日轮城", "Sun Disc"}, 40, 4, 12, {100, 124}},
    {{"莉维娅", "Livia"}, {"月桂城", "Laurel"}, 45, 1, 18, {132, 118}},
    {{"岳千山", "Yue Qianshan"}, {"镇岳城", "Zhenyue"}, 45, 2, 17, {76, 122}},
};

/// So that rankings have an order, and a raid by heroes of his level is worth the way.
int32_t FortuneOf(int32_t level) { return 30'000 + 500 * level * level; }

void Settle(Realm& realm, const Founded&)
{
    int64_t id = 9000;
    for (const Lord& lord : lords)
    {
        if (realm.Find(++id)) continue; // the world's own file was lost, not he
        Player& player = realm.AddPlayer(id);
        Profile& profile = *player.profile;
        profile.userName = lord.name.Here();
        profile.cityName = lord.city.Here();
        profile.nationId = lord.nation;
        profile.head = lord.head;
        profile.x = lord.cell.x;
        profile.y = lord.cell.y;
        profile.maxPeople = 100 * lord.level;
        profile.civilization = 20 * lord.level;
        Enrich(player, lord.level);
        profile.gold = FortuneOf(lord.level);
        profile.reputation = 150 * lord.level;
        profile.exploit = 40 * lord.level;
    }
}

/// Over night they have again what raids have cost them.
void Restore(Realm& realm, const NewDay&)
{
    for (Player* player : realm.Players())
        if (player->IsComputer()) player->profile->gold = FortuneOf(player->profile->lv);
}

const Rules kRules = {Rule(Settle, -1), Restore};
} // namespace
} // namespace Server

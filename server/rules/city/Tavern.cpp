/*
 * Fills a player's tavern with random candidates and hands one over when he is recruited.
 * `ShowTavern` renews them when their hour is over and `RefreshTavern` at once, for recruitment
 * orders; both go through `Invite`, which replaces the whole list. It draws rows for each calling,
 * and `MakeCandidate` rolls their quality and gifts. `TakeCandidate` serves the rules that
 * recruit: it checks, charges and removes the guest.
 */
#include "server/rules/city/Tavern.h"

#include "config/tables/HeroTables.h"
#include "engine/Random.h"
#include "protocol/C2F_RefreshTavern.h"
#include "protocol/C2F_TavernData.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/heroes/Heroes.h"

namespace Server
{
namespace
{
struct TavernGuests
{
    std::vector<ZModel::Tavern> candidates;
    int64_t since = 0;
    // Runs on through every renewal, so an id from an earlier list can't hit one of the new
    // guests.
    int32_t lastId = 0;

    MEMBERS(candidates, since, lastId)
};

/// Of men and of women, by nation.
const std::vector<LocalText> names[4][2] = {
    {{{"卢修斯", "Lucius"}, {"提图斯", "Titus"}, {"盖乌斯", "Gaius"}, {"弗拉维", "Flavius"}, {"奥卢斯", "Aulus"}},
     {{"莉维娅", "Livia"}, {"科妮莉亚", "Cornelia"}}},
    {{{"沈云舟", "Shen Yunzhou"},
      {"陆长缨", "Lu Changying"},
      {"白景行", "Bai Jingxing"},
      {"孟星河", "Meng Xinghe"},
      {"霍青崖", "Huo Qingya"},
      {"裴无咎", "Pei Wujiu"},
      {"程若虚", "Cheng Ruoxu"},
      {"叶知秋", "Ye Zhiqiu"}},
     {{"秦望舒", "Qin Wangshu"}, {"江照影", "Jiang Zhaoying"}, {"温子衿", "Wen Zijin"}, {"楚南枝", "Chu Nanzhi"}}},
    {{{"巴赫拉姆", "Bahram"}, {"米赫兰", "Mihran"}, {"法尔哈德", "Farhad"}, {"阿尔达", "Arda"}, {"卡姆兰", "Kamran"}},
     {{"希琳", "Shirin"}, {"罗克珊", "Roxane"}}},
    {{{"阿蒙霍特", "Amenhotep"}, {"卡摩斯", "Kamose"}, {"塞提", "Seti"}, {"纳赫特", "Nakht"}, {"霍伦赫布", "Horemheb"}},
     {{"妮菲", "Neferu"}, {"梅丽特", "Merit"}}}};

// The list mustn't be empty, since an element is taken in any case.
template <class List>
const auto& AnyOf(const List& list)
{
    return list[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(std::size(list))))];
}

/// Each of `tries` is a chance of a better quality.
ZModel::Tavern MakeCandidate(int32_t id, int32_t proId, int32_t tries)
{
    // The best draw counts. Without tries it stays 0, which gives quality 1.
    int32_t luck = 0;
    while (tries-- > 0) luck = std::max(luck, Random::Range(0, 100));
    // Each mark that is reached adds one: a luck of 90 passes 55 and 85, so the quality is 1 + 1 +
    // 1 = 3. It can't exceed 4.
    const int32_t quality = 1 + (luck >= 55) + (luck >= 85) + (luck >= 97);
    const TavernProperty& row = RowOf<TavernAsset>(proId);
    // Romans command best, the Chinese are the wisest, Persians the strongest and Egyptians the toughest.
    const auto gift = [&](int32_t nation)
    { return 10 * quality + Random::Range(5, 20) + (row.nation == nation ? 8 : 0); };
    // Rolled ahead of the record because `hp` and `mp` follow from them. At quality 3, a roll of
    // 12 in his nation's own gift gives 30 + 12 + 8 = 50, and so 500 `hp`.
    const int32_t corporeity = gift(4), intelligence = gift(2);
    // The fee grows with the square of the quality, from 1000 to 16000. A nation outside 1 to 4
    // borrows the names of the nearest.
    return {.id = id,
            .proId = proId,
            .name = AnyOf(names[std::clamp(row.nation, 1, 4) - 1][row.sex == 1]).Here(),
            .hp = 10 * corporeity,
            .mp = 4 * intelligence,
            .gold = 1000 * quality * quality,
            .strength = gift(3),
            .command = gift(1),
            .corporeity = corporeity,
            .intelligence = intelligence,
            .quality = quality};
}

void Invite(Player& player, int32_t tries)
{
    constexpr int32_t ofEachCalling = 3;
    TavernGuests& guests = player.Get<TavernGuests>();
    guests.candidates.clear();
    guests.since = Now();
    // Only callings that have rows get an entry, so `AnyOf` never meets an empty list below.
    std::map<int32_t, std::vector<int32_t>> byCalling;
    for (const TavernProperty& row : TavernAsset::Instance().ProList) byCalling[row.type].push_back(row.ID32());
    // His first guest of each calling gets no tries, hence quality 1 and a fee of 1000, even if he
    // has paid for better luck.
    const bool isNewcomer = player.Get<Heroes>().heroes.empty(); // he can pay for a plain one
    for (const auto& [calling, rows] : byCalling)
        for (int32_t i = 0; i < ofEachCalling; ++i)
            guests.candidates.push_back(MakeCandidate(++guests.lastId, AnyOf(rows), i == 0 && isNewcomer ? 0 : tries));
}

void ShowTavern(Player& player, const C2F_TavernData&, F2C_TavernData& reply)
{
    constexpr int64_t stay = 3600;
    // A reference, so after `Invite` the reply gets the new guests and their time.
    const TavernGuests& guests = player.Get<TavernGuests>();
    if (Now() + 2 >= guests.since + stay) Invite(player, 1); // the client's clock may be a little ahead
    reply.datas = guests.candidates;
    reply.updateTime = guests.since;
}

void RefreshTavern(Player& player, const C2F_RefreshTavern& request, F2C_RefreshTavern&)
{
    constexpr int32_t recruitmentOrder = 16055, mostTries = 100; // more hardly bring anybody better
    // Limited before the charge: who asks for 150 pays for 100.
    const int32_t num = std::min(request.num, mostTries);
    Require(num > 0);
    Charge(player, recruitmentOrder, num);
    Invite(player, num);
}

const Rules kRules = {Lasting(ShowTavern), RefreshTavern};
} // namespace

ZModel::Tavern TakeCandidate(Player& player, int32_t id, Calling calling)
{
    auto& candidates = player.Get<TavernGuests>().candidates;
    // A copy, as the guest is erased before he is returned.
    const ZModel::Tavern taken = Need(FindIn(candidates, &ZModel::Tavern::id, id), "这位客人已经离开了。");
    // The caller says whom he recruits, so a merchant's id can't be used to hire a hero.
    Require(RowOf<TavernAsset>(taken.proId).type == static_cast<int32_t>(calling));
    Charge(player, kGold, taken.gold);
    std::erase(candidates, taken);
    return taken;
}
} // namespace Server

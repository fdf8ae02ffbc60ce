#pragma once

#include "records/saves/Neighbours.h"

#include <optional>

struct city_mapProperty;
namespace Ecs
{
enum class ObjectKindEnum : int32_t;
}

/// One of the cities around the player's: what moves its goodwill, and how it answers him. Whatever changes it marks
/// the record changed. Keep its id rather than itself.
///
/// What the player may ask of it and pays stands in Diplomacy.h, the answers in Envoys.h, the ways into a siege in
/// battle/campaigns/. A new city is a row of city_map.csv and a point in CityMapPanel.layout. Its people come by the
/// highway and the rivers of content/city.txt.
///
///     if (const auto city = Neighbour::Find(id)) city->AddRelationValue(40);
class Neighbour
{
public:
    /// The player's own stands among them as an ally, so that ways can end there. Its goodwill never sinks.
    static constexpr int32_t ownCity = 101;
    static constexpr int32_t dailyGoods = 1000; // of each kind: what it sells, buys, and pays as tribute
    enum Relation : int32_t
    {
        Independent,
        Ally,
        Vassal
    };

    /// None without a record or a row.
    static std::optional<Neighbour> Find(int64_t cityId);
    static std::vector<Neighbour> All();

    DataCitys::City& data;
    const city_mapProperty& row;

    std::string Name() const; ///< translated
    bool IsFriendly() const { return data.relation == Ally || data.relation == Vassal; }
    static void AddSaves();

    // ---- Goodwill
    void AddRelationValue(int32_t num) const;
    static int32_t GoodwillFor(int32_t goods);
    void AddResRelationValue(int32_t num) const; ///< for so many goods
    /// A friend who has none left becomes independent; an independent city ends its trade.
    void MinusRelationValue(int32_t value) const;
    /// On one day in five a city that has more than `above` loses from `least` to four more.
    void EverydayFeelStres(int32_t above = 30, int32_t least = 10) const;
    /// It is attacked, and the cities around it grow uneasy, each once.
    void GenerateSickOf() const;
    void FeelStress(std::vector<int32_t>& ids, int32_t count) const;
    /// The key of what the player reads of it.
    const char* GetRelationText() const;

    // ---- Answers. Below the first it is sure to refuse, and up to the second it mostly does
    static constexpr int32_t mayTrade = 50, likesTrade = 60, mayAlly = 71, likesAlliance = 80;
    bool IsMeetTrade() const;
    bool IsMeetAlliance() const;
    bool IsMeetAid() const { return IsMeetAlliance(); }

    // ---- Ways
    /// Whether allies and vassals lead from here to that city.
    bool IsPassage(int32_t myId) const;
    /// Adds its neighbours to `ids`, as far as they are listed before the target.
    void PassCitys(std::vector<int32_t>& ids, int32_t myId, int32_t targetId) const;

    // ---- Its market. Goods that it doesn't trade in are passed over.
    void InitTradeItem() const;
    void BuyItem(int32_t itemId, int32_t num) const;  ///< from the player
    void SellItem(int32_t itemId, int32_t num) const; ///< to him
    int32_t GetBuyItemNumble(int32_t itemId) const;
    int32_t GetSellItemNumble(int32_t itemId) const;
    void ClearTradePost() const;

    // ---- Tribute
    /// The day's: a vassal's to the player, or his to a city that has conquered him.
    void InitTributary() const;
    void TributarySucceed() const; ///< he collects it

    // ---- Its garrison
    int32_t Garrison() const;
    void RecoverSoldier() const; ///< once a day
    static int32_t RecoveredADay();
    void UpdateSoldierCount(Ecs::ObjectKindEnum kind, int32_t fallen) const;

private:
    bool IsPassage(std::vector<int32_t>& ids, int32_t myId) const;
};

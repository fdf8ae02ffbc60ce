#pragma once

#include "protocol/WarAdamData.h"
#include "protocol/WarBeastData.h"
#include "records/online/States.h"
#include "records/tables/Items.h"
#include "server/rules/heroes/Heroes.h"

/// What heroes and war beasts have in common.
namespace Server
{
struct Beasts
{
    std::vector<ZModel::WarBeastData> beasts;

    MEMBERS(beasts)
};

struct Souls
{
    std::vector<ZModel::WarAdamData> souls;

    MEMBERS(souls)
};

/// A hero is dismissed or a beast released: what was his is free again.
struct Departed
{
    int64_t id;
};

/// Experience balls have been used on somebody. Who keeps those of that type adds it and sets `isDone`.
struct ExperienceGiven
{
    Taught::Kind who;
    int64_t id, exp;
    mutable bool isDone = false;
};

inline ZModel::WarBeastData& BeastOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Beasts>().beasts, &ZModel::WarBeastData::id, id));
}

/// Calls `work` with the hero or, for a request whose `state` is 1, the beast.
template <class Work>
void WithOwner(Player& player, int64_t id, int32_t state, Work work)
{
    state == 1 ? work(BeastOf(player, id)) : work(HeroOf(player, id));
}

/// The rune that is set into a piece.
struct RuneRunsOut
{
    int64_t piece = 0;

    MEMBERS(piece)
};

/// Brings the level, what is worn and all that follows from them up to date. It is done before each push.
void Reckon(Player& player, ZModel::HeroData& hero);
void Reckon(Player& player, ZModel::WarBeastData& beast);

/// What he adds to each soldier of that type, by EAttr: with his equipment, what he keeps for them, and his war soul.
std::map<int32_t, int32_t> TroopGifts(Player& player, const ZModel::HeroData& hero, int32_t type);
void TellTroopGifts(Player& player);
/// How many percent his runes take off the blows of soldiers, by their type.
std::map<int32_t, int32_t> WardsOf(const ZModel::HeroData& hero);

/// The medicine of a hero that is at work, by its kind.
enum class Effect : int32_t
{
    Dish,
    Shelter = 2,
    Deployment
};
void BeginEffect(Player& player, int64_t heroId, Effect effect, const DB_ITEMDBProperty& item);
bool HasEffect(Player& player, int64_t heroId, Effect effect);
} // namespace Server

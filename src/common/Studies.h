#pragma once

#include <cmath>
#include <cstdint>
#include <functional>

/// What the territory's technologies add to figures of the game. The device and the local server both reckon by them.
namespace Studies
{
enum class Gain
{
    Goods,  ///< that the city yields, by item
    Attack, ///< of soldiers, by the type of their drill
    Reputation,
    TempleYield,
    TempleThrift,
    TempleRange,
    Troops,    ///< that a hero can lead
    Experience ///< of heroes
};

/// Gives the level that somebody has of a technology, from 0 on.
using LevelOf = std::function<int32_t(int32_t skillId)>;
/// Of the player, as the server has told it.
int32_t OwnLevel(int32_t skillId);

/// Percent, or points where the technology's text says so. `kind` is one of those that the gain goes by.
float Of(Gain gain, int32_t kind = 0, const LevelOf& levelOf = OwnLevel);
/// So many percent of the figure, rounded up: a first level is to be felt, too.
template <class Number>
Number Share(Number figure, float percent)
{
    return static_cast<Number>(std::ceil(static_cast<double>(figure) * percent / 100));
}
/// What a gain in percent adds to the figure.
inline int32_t Added(int32_t figure, Gain gain, int32_t kind = 0, const LevelOf& levelOf = OwnLevel)
{
    return Share(figure, Of(gain, kind, levelOf));
}
int32_t AddedToAttack(int32_t attack, int32_t soldierId, const LevelOf& levelOf = OwnLevel);

/// What a union has studied raises all soldiers of its members by so many percent. The server tells it among the gifts
/// to soldiers, as if it were for a type of them.
inline constexpr int32_t allInPercent = 8;
inline int32_t Raised(int32_t figure, int32_t percent)
{
    return figure + static_cast<int32_t>((int64_t{figure} * percent + 50) / 100);
}
/// Blows are divided by so much and the armour, so both are raised: a fifth more of the few points alone isn't felt.
inline constexpr int32_t bareSkin = 100;
} // namespace Studies

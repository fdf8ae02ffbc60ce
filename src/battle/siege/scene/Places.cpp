/*
 * Hands out the places where soldiers appear or stand in a siege, and takes them back. The lists
 * belong to BattleManager and are filled by the scene's markers, so these must have run first. A
 * place is marked as held when it is given. Free finds it again by position, since a soldier
 * carries no number of his place.
 */
#include "battle/siege/scene/Places.h"

#include "engine/scene/SceneObject.h"
#include "framework/Debuge.h"

namespace Places
{
namespace
{
// The answer points into the list itself, so it holds only as long as that list isn't changed. The
// empty list is answered before the die is cast.
template <class Place>
Place* AnyOf(std::vector<Place>& places, const std::string& marker)
{
    if (places.empty()) Debuge::LogError("the scene has no " + marker);
    return places.empty() ? nullptr : &places[BattleManager::Instance().dice.places.Below(places.size())];
}

/// The first free one, or else any.
std::optional<Vector2> TakeEmplacement()
{
    std::vector<WallPosInfo>& places = BattleManager::Instance().DefCatapultPutInPosList;
    const auto free = std::ranges::find(places, false, &WallPosInfo::isHave);
    // When all are held, one is drawn by lot and shared.
    WallPosInfo* place = free != places.end() ? &*free : AnyOf(places, "DefCatapultPutInPos");
    if (!place) return std::nullopt;
    place->isHave = true;
    return place->pos;
}

// Takes the first in list order that is closer than `reach`, not the nearest. When none is that
// close, nothing changes.
void FreeFirstNear(std::vector<WallPosInfo>& places, Vector2 pos, float reach)
{
    const auto held =
        std::ranges::find_if(places, [&](const WallPosInfo& at) { return (at.pos - pos).Length() < reach; });
    if (held != places.end()) held->isHave = false;
}

void FreeNearestOfAttackers(Vector2 pos)
{
    BattleManager& battle = BattleManager::Instance();
    if (const auto nearest = battle.NearestCatapultPlace(pos, true)) battle.catapultMoveUsePositions[*nearest] = false;
}
} // namespace

// Draws points in a cube until one lies in the unit ball, then flattens it and shrinks it to 0.3.
// (0.8, 0.8, 0.8) is 1.39 long and drawn again; (0.5, -0.5, 0.5) is kept and shifts by (0.15,
// -0.15).
Vector2 Jittered(Vector2 pos)
{
    const auto any = [] { return BattleManager::Instance().dice.places.Between(-1, 1); };
    Vector3 inBall;
    do inBall = {any(), any(), any()};
    while (inBall.Length() > 1);
    return pos + inBall.Flat() * 0.3f;
}

const SceneObject* AnyBornPoint()
{
    const Handle<SceneObject>* point = AnyOf(BattleManager::Instance().BornAtPoints, "BornAtPoint");
    return point ? point->Get() : nullptr;
}

// `cIndex` is the caller's count and moves on only when a place was given. Whether the place is
// already held isn't asked.
std::optional<Vector2> NextEmplacement(size_t& cIndex)
{
    std::vector<WallPosInfo>& places = BattleManager::Instance().DefCatapultPutInPosList;
    if (cIndex >= places.size())
    {
        Debuge::Log("位置超出");
        return std::nullopt;
    }
    places[cIndex].isHave = true;
    return places[cIndex++].pos;
}

// A defending catapult gets its emplacement exactly, without jitter, so that Free can find it
// again by position.
std::optional<Vector2> OfReplacement(bool attacks, bool isCatapult)
{
    if (!attacks) return isCatapult ? TakeEmplacement() : Jittered(BattleManager::Instance().mDefendBornPoint);
    const SceneObject* point = AnyBornPoint();
    return point ? std::optional(Jittered(point->WorldPosition().Flat())) : std::nullopt;
}

void Free(Ecs::ObjectKindEnum kind, bool attacks, bool isEnemy, Vector2 pos)
{
    BattleManager& battle = BattleManager::Instance();
    if (kind == Ecs::ObjectKindEnum::WallSoldier) FreeFirstNear(battle.WallSoldierPositions, pos, 0.2f);
    if (kind != Ecs::ObjectKindEnum::Catapult) return;
    if (!attacks)
        FreeFirstNear(battle.DefCatapultPutInPosList, pos, 0.3f);
    else if (isEnemy)
        FreeNearestOfAttackers(pos);
    else
        battle.catapultMoveUsePositions.assign(battle.catapultMovePositions.size(), false);
}
} // namespace Places

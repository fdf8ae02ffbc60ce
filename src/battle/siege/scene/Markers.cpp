// What the author of a siege's scene puts down to name its places. Most go when they have told the BattleManager. Those
// that act in OnStart can rely on those that do in OnCreate.
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "city/entities/AddEntityManager.h"
#include "common/Values.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// All below it that have another name.
void ListNodes(const SceneObject& parent, const std::string& marker, std::vector<SceneObject*>& nodes)
{
    for (SceneObject* node : parent.Children())
    {
        if (node->Name() != marker) nodes.push_back(node);
        ListNodes(*node, marker, nodes);
    }
}

int32_t DefendingSide() { return SiegeRecord::PlayerAttacks() ? BattleManager::EnemySide : BattleManager::OwnSide; }

class Marker : public Component
{
protected:
    static BattleManager& Battle() { return BattleManager::Instance(); }
    Vector2 Place() const { return Object().WorldPosition().Flat(); }
    std::vector<SceneObject*> Nodes() const
    {
        std::vector<SceneObject*> nodes;
        ListNodes(Object(), Object().Name(), nodes);
        return nodes;
    }
    /// Of those that aren't hidden.
    std::vector<Vector2> NodePlaces() const
    {
        std::vector<Vector2> places;
        for (const SceneObject* node : Nodes())
            if (node->IsActiveSelf()) places.push_back(node->WorldPosition().Flat());
        return places;
    }
};

/// One that has done its work by the time the scene starts.
class PassingMarker : public Marker
{
public:
    void OnStart() override { Object().Destroy(); }
};

std::vector<WallPosInfo> FreePlaces(const std::vector<Vector2>& places)
{
    std::vector<WallPosInfo> free;
    for (const Vector2 place : places) free.push_back({place});
    return free;
}
} // namespace

/// Where the attackers appear, looking the way that its nodes are turned.
struct BornAtPoint final : Marker
{
    void OnCreate() override
    {
        for (SceneObject* node : Nodes()) Battle().BornAtPoints.emplace_back(node);
    }
};
COMPONENT(BornAtPoint)

/// Where their catapults throw from.
struct CatapultMovePosition final : PassingMarker
{
    void OnCreate() override
    {
        Battle().catapultMovePositions = NodePlaces();
        Battle().catapultMoveUsePositions.assign(Battle().catapultMovePositions.size(), false);
    }
};
COMPONENT(CatapultMovePosition)

/// Where those of the defenders stand.
struct DefCatapultPutInPos final : PassingMarker
{
    void OnCreate() override { Battle().DefCatapultPutInPosList = FreePlaces(NodePlaces()); }
};
COMPONENT(DefCatapultPutInPos)

struct DefendBornPoint final : PassingMarker
{
    void OnCreate() override { Battle().mDefendBornPoint = Place(); }
};
COMPONENT(DefendBornPoint)

/// Where the defenders gather; on open ground.
struct DefendMovePoint final : PassingMarker
{
    void OnCreate() override { Battle().mDefendMovePoint = Place(); }
};
COMPONENT(DefendMovePoint)

struct SoldierMovePosition final : PassingMarker
{
    void OnCreate() override { Battle().SoldierPointDir = Object().ToWorld() * Vector2{0, 1} - Place(); }
};
COMPONENT(SoldierMovePosition)

/// The posts on the wall. The nearest are manned first.
struct WallSoldierPosition final : PassingMarker
{
    void OnCreate() override
    {
        std::vector<Vector2> posts = NodePlaces();
        std::ranges::stable_sort(posts, {}, [this](Vector2 post) { return (post - Place()).Length(); });
        Battle().WallSoldierPositions = FreePlaces(posts);
    }
};
COMPONENT(WallSoldierPosition)

/// The corners of what the wall shelters, in their order.
struct FortressPositionLine final : PassingMarker
{
    void OnCreate() override { Battle().fortressPositionRanges = NodePlaces(); }
};
COMPONENT(FortressPositionLine)

/// The gate, and below it the other places at which the wall can be struck. The attackers march to those that lie
/// outside the fortress, which must be open ground.
struct CityWallPosition final : Marker
{
    void OnStart() override
    {
        std::vector<Vector2> pieces = NodePlaces();
        pieces.insert(pieces.begin(), Place());
        for (const Vector2 piece : pieces)
        {
            if (!ZCommonFunction::IsPointInPolygon(piece, Battle().fortressPositionRanges))
                Battle().cityWallOutPosList.push_back(piece);
            AddEntityManager::LoadCityWall(piece, DefendingSide(), 1);
        }
        Battle().cityWallGatePosition = Place();
        Object().Destroy();
    }
};
COMPONENT(CityWallPosition)

/// What the defenders must not lose; on open ground.
struct StrongholdFlag final : Marker
{
    void OnStart() override
    {
        AddEntityManager::LoadStrongholdFlag(Place(), DefendingSide());
        Battle().StrongholdFlagPosition = Place();
    }
};
COMPONENT(StrongholdFlag)

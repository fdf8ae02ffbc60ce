/*
 * Turns presses, drags and taps during a siege into selections, marching orders and strikes, with
 * the shared InputMode as its state. From None, a tap on a soldier selects him and leads to
 * OneOrder; from Selecting, a drawn rectangle with somebody in it leads to Order. In both order
 * modes a tap sends the selected, and in the skill modes a release drops the strike and goes back
 * to None. HasTapped has to run throughout a press, as it keeps the starting point on which the
 * other steps rely.
 */
#include "battle/siege/systems/UnitControlSystem.h"

#include "assets/remote/SpriteMsg.h"
#include "audio/ZTAudio.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/LentEffect.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/systems/Damage.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "city/entities/EntityDrawing.h"
#include "common/DialogManager.h"
#include "common/map/IsometricUtil.h"
#include "common/Values.h"
#include "engine/input/Input.h"
#include "framework/PlayerManager.h"
#include "ui/Layouts.h"

namespace
{
constexpr int32_t kSmallStrikeEffect = 51124, kLargeStrikeEffect = 51123;

// A reference, so that assigning to it changes the mode for everybody who reads BattleManager.
StrongholdEditor& InputMode() { return BattleManager::Instance().strongholdEditor; }

/// In place of those that were. Says whether there is anybody.
bool SelectSoldiers(EntityManager& entities, int32_t most, const std::function<bool(Vector2)>& isWanted)
{
    using namespace Ecs;
    // The old selection goes first, so it is lost even when nobody new is found.
    entities.Each<>(With<UnitSelected>(), [&](Entity entity) { entities.Remove<UnitSelected>(entity); });
    int32_t count = 0;
    entities.Each<Position>(With<QuadrantEntity>() | Without<CWallSoldier, Enemy, Dead, PassivityActtcter>(),
                            [&](Entity entity, const Position& at)
                            {
                                // Beyond the limit the rest are passed over in the order of the
                                // loop, not by distance.
                                if (count == most || !isWanted(at.Flat())) return;
                                entities.Add<UnitSelected>(entity);
                                ++count;
                            });
    return count > 0;
}

// Takes the first soldier met within 0.3, not the nearest. Without a tap it selects nobody, but
// still clears the old selection.
bool SelectOne(EntityManager& entities, Vector2 pointer, bool isTap)
{
    return SelectSoldiers(entities, 1, [&](Vector2 at) { return isTap && (at - pointer).Length() <= 0.3f; });
}

bool SelectBetween(EntityManager& entities, Vector2 start, Vector2 end)
{
    constexpr int32_t most = 26;
    // So short a drag would hardly enclose anybody, so it is taken as pointing at one soldier.
    if ((end - start).Length() < 0.1f) return SelectOne(entities, end, true);
    // The drag may go in any direction: from x 3 to x 1 it still takes a soldier at x 2.
    const auto isBetween = [](float at, float a, float b) { return at >= std::min(a, b) && at <= std::max(a, b); };
    return SelectSoldiers(entities, most, [&](Vector2 at)
                          { return isBetween(at.x, start.x, end.x) && isBetween(at.y, start.y, end.y); });
}

void UseHpMpEffect(int32_t effectId, Vector2 pos)
{
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("SE/se_a011");
    FrameAnimatorModes* effect = EffectManage::PlayEffect(effectId, nullptr, 1, TypePlayModel::SCENE);
    // Only the show is missing then; DropStrike goes on to its kills regardless.
    if (!effect) return;
    effect->UseFrameSpeed(0.05f);
    effect->Object().SetWorldPosition(pos);
    LentEffect(&effect->Object()).ReleaseAtEnd();
}

void DropStrike(EntityManager& entities, Vector2 point)
{
    using namespace Ecs;
    constexpr float reach = 2;
    // The mode is reset at once, so one release spends one strike, and the old value still tells
    // which it was.
    const StrongholdEditor strike = std::exchange(InputMode(), StrongholdEditor::None);
    UseHpMpEffect(strike == StrongholdEditor::Skill1 ? kSmallStrikeEffect : kLargeStrikeEffect, point);
    PlayerManager::Send("UseSkillEvent", {strike});
    int32_t deadcount = strike == StrongholdEditor::Skill1 ? 16 : 21;
    entities.Each<Position, Ecs::Unit>(Without<Ecs::Owner, Dead, PassivityActtcter, CCatapult>(),
                                       [&](Entity entity, const Position& at, const Ecs::Unit& unit)
                                       {
                                           // The count is lowered last, so only the living within
                                           // reach use it up. With Skill1 and 20 of them in reach,
                                           // the first 16 in the order of the loop are killed.
                                           if ((at.Flat() - point).Length() <= reach && unit.HP > 0 && deadcount-- > 0)
                                               Damage::Kill(entities, entity);
                                       });
}

/// The enemy's to which the player points, or none.
Entity CatapultAt(EntityManager& entities, Vector2 pointer)
{
    constexpr float reach = 0.6f;
    // Stays empty when none is near, which SendSelected tests. Of several in reach the last one
    // met wins.
    Entity found;
    entities.Each<Ecs::Position>(With<Ecs::Enemy, Ecs::CCatapult>() | Without<Ecs::Dead>(),
                                 [&](Entity catapult, const Ecs::Position& at)
                                 {
                                     if ((at.Flat() - pointer).Length() <= reach) found = catapult;
                                 });
    return found;
}

// Holds only while the player attacks and the wall still stands; after its fall the ground inside
// can be ordered to.
bool IsBehindEnemyWall(Vector2 point)
{
    const BattleManager& battle = BattleManager::Instance();
    return SiegeRecord::PlayerAttacks() && battle.cityWallHealth > 0 &&
           ZCommonFunction::IsPointInPolygon(point, battle.fortressPositionRanges);
}
} // namespace

void UnitControlSystem::PreloadStrikes()
{
    for (const int32_t effect : {kSmallStrikeEffect, kLargeStrikeEffect})
        if (const AtlasPtr atlas = SpriteMsg::Instance().GetEffectAnimationData(4, effect, 0, 0))
            atlas->GetAnims(0, EffectOffsetModel::Unit, false);
}

void UnitControlSystem::Update(const Ecs::Step& step)
{
    using enum StrongholdEditor;
    if (Ecs::IsSiegeOn() && (Input::PointerDown() || Input::PointerHeld() || Input::PointerUp()))
        FollowFinger(step.entities);
    // Comes after FollowFinger, so that a change of mode shows in the same frame.
    if (auto* rings = SiegeSystems::Instance().Object().Get<UnitSelectedRenderer>())
        rings->showsSelection = InputMode() == Move || InputMode() == Order || InputMode() == OneOrder;
}

void UnitControlSystem::FollowFinger(EntityManager& entities)
{
    using enum StrongholdEditor;
    const Vector2 pointer = IsometricUtil::GetMouseWorldPosition();
    // A copy from the start of the frame: when the release of a rectangle switches to Order, the
    // tests below still see Selecting and do nothing more.
    const StrongholdEditor mode = InputMode();
    if (mode == Order || mode == OneOrder)
    {
        if (HasTapped(pointer)) SendSelected(entities, pointer);
        return;
    }
    // Before the test for the UI, or the rectangle would stay visible when the finger rises over a
    // button.
    if (Input::PointerUp())
        if (const auto& rectangle = PathfindingGridSetup::Instance().selectionAreaTransform)
            rectangle->SetActive(false);
    if (UIUtil::IsTouchedUI()) return;

    // Has to come before DrawRectangle, which starts from the point that is set here on the press.
    const bool isTap = HasTapped(pointer);
    if (mode == Selecting) DrawRectangle(entities, pointer);
    if (!Input::PointerUp()) return;
    if (mode == None && SelectOne(entities, pointer, isTap)) InputMode() = OneOrder;
    if (mode == Skill1 || mode == Skill2) DropStrike(entities, pointer);
}

bool UnitControlSystem::HasTapped(Vector2 pointer)
{
    if (Input::PointerDown()) startPosition = pointer;
    // Measured up to the last frame before the release and overwritten each time. A finger that
    // wanders off and comes back to within 0.01 has therefore still tapped.
    if (!Input::PointerUp()) selectionAreaSize = (pointer - startPosition).Length();
    return Input::PointerUp() && selectionAreaSize <= 0.01f;
}

void UnitControlSystem::DrawRectangle(EntityManager& entities, Vector2 pointer)
{
    if (const auto& rectangle = PathfindingGridSetup::Instance().selectionAreaTransform)
    {
        if (Input::PointerDown()) rectangle->SetActive(true);
        rectangle->SetWorldPosition(startPosition);
        // The scale may be negative, which flips the rectangle to the left or downwards: from (1,
        // 1) to (-1, 2) it is (-2, 1).
        rectangle->SetScale(pointer - startPosition);
    }
    // With nobody inside, the mode stays Selecting and the player can draw again.
    if (Input::PointerUp() && SelectBetween(entities, startPosition, pointer)) InputMode() = StrongholdEditor::Order;
}

void UnitControlSystem::SendSelected(EntityManager& entities, Vector2 pointer) const
{
    using namespace Ecs;
    Grid<GridNode>& grid = *PathfindingGridSetup::FindGrid();
    // Only for cells on the grid, as the node is used without a test. That is why the tapped cell
    // is checked for one first.
    const auto isOpen = [&](Vector2Int cell) { return grid.GetGridObject(cell)->GetLandType() == LandType::WAY; };
    const Vector2Int tapped = grid.GetXY(pointer);
    if (IsBehindEnemyWall(startPosition) || !grid.GetGridObject(tapped)) return;
    // The mode isn't changed, so the player can tap elsewhere.
    if (!isOpen(tapped)) return void(DialogManager::ShowTips("69"));

    const bool isOne = InputMode() == StrongholdEditor::OneOrder;
    const Entity catapult = CatapultAt(entities, pointer);
    // The point and three rings of ten make 31 places, enough for the 26 whom a rectangle selects
    // at most. More would start again at the first place.
    const std::vector<Vector2> movePositionList = GetPositionListAround(pointer, {0.8f, 1.2f, 1.6f}, 10);
    size_t positionIndex = 0;
    entities.Each<Position, QuadrantEntity, DynamicBuffer<SkillRelease>>(
        With<UnitSelected>(),
        [&](Entity entity, const Position& at, QuadrantEntity& who, DynamicBuffer<SkillRelease>& releases)
        {
            who.aiEnum = AIEnum::AI_RUN; // so that he stays where he arrives, also when he was fighting
            const Vector2Int place = grid.CellOf(movePositionList[positionIndex++ % movePositionList.size()]);
            // The old foe has to go, or GlobalSystem would take up the chase again after the walk.
            entities.Remove<HasTarget>(entity);
            if (catapult) entities.Add(entity, HasTarget{catapult}); // else he would fight whoever stands around it
            if (isOne) releases.clear();
            // Whoever's place in the ring isn't on a way goes to the tapped cell itself.
            FSMManager::UintToForcedWalk(entity, grid.CellOf(at.Flat()), isOpen(place) ? place : tapped);
        });
    // A single soldier takes one order; a group stays in Order and can be sent on.
    if (isOne) InputMode() = StrongholdEditor::None;
}

std::vector<Vector2> UnitControlSystem::GetPositionListAround(Vector2 startPosition,
                                                              std::initializer_list<float> ringDistance,
                                                              int32_t positionCount)
{
    // The step is a whole number of degrees: 10 places are 36 apart, while 7 are 51 apart and
    // leave a wider gap of 54 at the end. With a count of 0 only the point itself comes back, and
    // nothing is divided.
    std::vector<Vector2> positions{startPosition};
    for (const float distance : ringDistance)
        for (int32_t k = 0; k < positionCount; ++k)
            positions.push_back(Matrix::Of(startPosition, float(360 / positionCount * k), {1, 1}) *
                                Vector2{0, distance});
    return positions;
}

void Ecs::UnitMoveOrderSystem(const Step& step)
{
    const Grid<GridNode>* grid = PathfindingGridSetup::FindGrid();
    if (!grid || !Input::PointerDown()) return;
    const Vector2Int goal = grid->CellOf(IsometricUtil::GetMouseWorldPosition());
    // Each one that has a path buffer gets a request from its own cell to the pressed one, whether
    // it is selected or not.
    step.entities.Each<Position>(With<DynamicBuffer<PathPosition>>(), [&](Entity entity, const Position& at)
                                 { step.entities.Add(entity, PathfindingParams{grid->CellOf(at.Flat()), goal}); });
}

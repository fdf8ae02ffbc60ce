/*
 * Turns wishes to move into commands for the character, and marks on the map what was clicked or
 * selected. Move sends the goal as it is, while HandMove first asks the Pathfinder for a way and
 * sends its cells along. The position helpers turn a direction or a blocked goal into a free
 * place, or into nullopt if they find none. Marker and ring each live in one field, so a new one
 * has to release the one before.
 */
#include "battle/effects/CarryEffectData.h"
#include "battle/effects/EffectManage.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ItemTables.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"

namespace
{
bool IsClick(UnitMoveType type) { return type == UnitMoveType::ClickWalk || type == UnitMoveType::ClickRun; }
bool IsFreeCell(Vector2 cell) { return !Pathfinder::Instance().IsObstacle(cell); }
} // namespace

bool ZTInput::IsAiming(UnitMoveType moveType) const { return selectSkillID >= 1 && IsClick(moveType); }

void ZTInput::Move(Vector2 to, bool isRun, UnitMoveType moveType, bool isEffect)
{
    Debuge::Log(fmt::format("{} moveType={} isRun={}", Time::RealSeconds(), EnumName(moveType), isRun));
    // Comes before the check for aiming, so that even a click that merely aims a skill ends
    // automatic casting. If there was any, the same move is also kept in WaitMoveAction, for
    // UpdateAutoAttackSkill to repeat.
    StopAutoAttackSkill(to, isRun, moveType);
    if (!character || IsAiming(moveType)) return;
    RTCommand command;
    command.DestPosition = to;
    command.IsMoveAndRun = isRun;
    command.mMoveType = moveType;
    character->Command(command);
    if (isEffect) LoadMovePosClickEffect(moveType);
}

void ZTInput::HandMove(Vector2 to, bool isRun, UnitMoveType moveType)
{
    MainUint* me = mainUint();
    if (!me || !me->IsCantFingPath(isRun)) return;
    autoAttackSkillID = 0;
    if (IsAiming(moveType)) return;
    // Captures copies, so that it doesn't depend on HandMove's own variables when the path
    // arrives.
    const auto setOut = [=](const Pathfinder::Path& path)
    {
        RTCommand command;
        command.DestPosition = to;
        command.IsMoveAndRun = isRun;
        command.mMoveType = moveType;
        command.WayPoints = CellsOf(path);
        // A path of one cell or none leads nowhere, so no command goes out and whatever he is
        // doing goes on.
        if (path.size() > 1) me->Command(command);
    };
    Pathfinder::Instance().FindPath(me->Pos(), to, WhileAlive(me, setOut));
}

void ZTInput::RoleAngleDelta(bool isRun)
{
    if (!character) return;
    const Vector2 from = PixelOf(character->Pos()), to = Input::PointerPosition();
    const float turn = MapManage::GetTwoPointAngle(to, from) - MapManage::GetOrientationAngle(character->orientation);
    const int32_t orientation = MapManage::GetUnitPointOri(from, to);
    // Small swings of the pointer don't disturb his way: a difference of 20 is ignored, while one
    // of 30 turns him, provided that it also falls into another of the directions.
    if (std::abs(turn) <= 25 || orientation == character->orientation) return;
    if (const auto goal = MovePosition(character->Pos(), 5, orientation)) Move(*goal, isRun, UnitMoveType::Press, true);
}

bool ZTInput::GetPlayerCurOrientation() const
{
    return character && MapManage::IsPlayerCurOrientation(character->orientation);
}

bool ZTInput::CheckItemFall() const
{
    if (!character) return false;
    const Vector2 cell = character->Cell();
    const ItemEntity* item = Users::Instance().FindIsHaveItem(static_cast<int>(cell.x), static_cast<int>(cell.y));
    const int64_t now = ZCommonFunction::GetNetworkMillisecond();
    if (!item || now < item->cantPickUpTime) return false;
    Debuge::Log(fmt::format("{} {}剩下的时间={}", DB_ITEMDBAsset::Instance().GetProperty(item->itemId).S16_NAME,
                            item->ownerFlag, now - item->cantPickUpTime));
    return true;
}

std::optional<Vector2> ZTInput::NextMovePosition(Vector2 from, int32_t count, int32_t orien)
{
    const std::vector<Vector2> free = MapManage::GetObsOrientationCells(from, orien, count);
    // For a count of 1 or 2 the list must hold two cells, for a longer one a single cell will do.
    // Either way back() is never called on an empty list.
    if (free.size() < (count <= 2 ? 2u : 1u)) return std::nullopt;
    return MapManage::CellToWorld(free.back());
}

std::optional<Vector2> ZTInput::MovePosition(Vector2 from, int32_t count, int32_t orien)
{
    if (count <= 2) return NextMovePosition(from, count, orien);
    const std::vector<Vector2> line = MapManage::GetOrientationCells(from, orien, count);
    // Goes to the end of the first run of free cells. With blocked, free, free, blocked, free it
    // is the third cell. The step back with prev stays inside the line, as the run holds at least
    // its first cell.
    if (const auto first = std::ranges::find_if(line, IsFreeCell); first != line.end())
        return MapManage::CellToWorld(*std::prev(std::find_if_not(first, line.end(), IsFreeCell)));
    // The whole line is blocked: tries an eighth of a turn to either side, then a quarter. From
    // orientation 7 that is 0, 6, 1 and 5. The remainder stays within 0 to 7 only if orien isn't
    // negative.
    for (const int32_t turn : {1, 7, 2, 6})
        if (const auto beside = NextMovePosition(from, count, (orien + turn) % 8)) return beside;
    return std::nullopt;
}

std::optional<Vector2> ZTInput::FindPathFindMinPos(Vector2 start, Vector2 end)
{
    const auto distance = [start](Vector2 cell) { return (MapManage::CellToWorld(cell) - start).Length(); };
    // Widens the search around the goal until some distance has a free cell. Start and goal 6
    // apart give 1 to 5, neighbours give no round at all, and 29 is the furthest.
    for (int32_t d = 1; d < std::min(MapManage::Distance(start, end), 30); ++d)
    {
        std::vector<Vector2> cells = MapManage::GetAllCellPoints(end, static_cast<float>(d));
        std::erase_if(cells, std::not_fn(IsFreeCell));
        // Of the free cells the one nearest to the start in a straight line wins; whether a way
        // leads there isn't tested.
        if (!cells.empty()) return MapManage::CellToWorld(std::ranges::min(cells, {}, distance));
    }
    return std::nullopt;
}

void ZTInput::LoadMovePosClickEffect(UnitMoveType moveType)
{
    constexpr int32_t markerRow = 2123;
    const Vector2 target = MapManage::GetMovePosition(WorldUnderPointer());
    if (!IsClick(moveType) || DB_UISETUPAsset::Instance().GetProperty(markerRow).S255_CONTENT.empty()) return;
    // A blocked cell returns before the release below, so the previous marker stays. The cell
    // tested is the one under the pointer, even if the walk goes to a substitute.
    if (!Pathfinder::FindInstance() || !IsFreeCell(MapManage::ToTilePosition(target))) return;
    ClickMapEffectObj.Release();
    ClickMapEffectObj = EffectManage::LoadGameClickEffect(markerRow, TypePlayModel::SCENE);
    SceneObject* marker = ClickMapEffectObj.Get();
    if (!marker) return;
    const Vector3 place{target.x, target.y + 0.05f, -10};
    if (auto* particles = marker->Get<CarryEffectData>())
        particles->SetPos(place);
    else
        marker->SetWorldPosition(place);
    ZCommonFunction::SetSpriteLayerSize(*marker, -10, 0);
}

void ZTInput::SelectUnitEffect(SceneObject& effectNode, EActorType unitType)
{
    constexpr int32_t friendsRing = 5853, foesRing = 5852;
    const bool isPerson = unitType == EActorType::PLAYER || unitType == EActorType::NPC;
    CancelSelectUnitEffect();
    selectUnitObje =
        EffectManage::LoadEffect(EffectManage::frames, isPerson ? friendsRing : foesRing, TypePlayModel::SCENE, -1, 0);
    FrameAnimatorModes* ring = selectUnitObje.Animator();
    if (!ring) return;
    // The parent comes first, since the position that follows is meant as an offset from it.
    ring->Object().SetParent(&effectNode);
    ring->Object().SetPosition({-0.114f, 0.182f});
    ring->UseFrameSpeed(0.12f);
    ring->SetSortingOrder(0);
    ring->SettingZLayer(1);
}

void ZTInput::CancelSelectUnitEffect() { selectUnitObje.Release(); }

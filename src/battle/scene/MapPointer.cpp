/*
 * Reads the pointer once a frame and makes walks, steps by hand, casts and highlights of it. Press
 * records where, when and on what a button went down; IsTap, Hold and the releases judge by that
 * record, so Update has to call Press before them. The orders themselves go to the ZTInput or to
 * the player's character. Tapping walks, holding steps again and again, and letting go after a
 * long press stops.
 */
#include "battle/scene/MapPointer.h"

#include "assets/PoolManager.h"
#include "battle/looks/card/Picking.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "ui/controls/IgnoreUiRaycast.h"

namespace
{
std::vector<SceneObject*> HitsUnderPointer() { return Canvas::FindAt(Input::PointerPosition()); }
bool LetsThrough(const SceneObject* control) { return control->Get<IgnoreUiRaycast>(); }

/// A control that lets the pointer through doesn't count, but the joystick's own background does.
bool IsPressOnUi()
{
    const auto hits = HitsUnderPointer();
    const auto isBackground = [](const SceneObject* hit) { return hit->Name() == "Background"; };
    return !hits.empty() && (!LetsThrough(hits.front()) || std::ranges::any_of(hits, isBackground));
}

void StepByHand(MainUint& me, int32_t orientation, bool isRun)
{
    // FindHandMouseMoveAction takes no arguments: direction and pace reach it through these
    // globals, which must therefore be set first.
    MapManage::SetGlobalOrientation(orientation);
    MapManage::SetGlobalIsMove(isRun);
    MapManage::SetGlobalIsHand(true);
    me.FindHandMouseMoveAction();
}
} // namespace

void MapPointer::Update()
{
    MouseRaycetCheckSecletUnit();
    if (!DataManager::IsMapLoadFinish || !DataManager::IsCloseMask) return;

    if (Input::PointerDown() || Input::IsDown(Key::RightMouseButton)) Press();
    if (Input::IsDown(Key::RightMouseButton)) isUp = true;
    // isUp lasts from the press of the secondary button until the first frame that finds it no
    // longer held. It is cleared before Hold is considered, so the frame of the release makes no
    // further step of that kind.
    const bool isSecondaryReleased = isUp && !Input::IsHeld(Key::RightMouseButton);
    if (isSecondaryReleased) isUp = false;

    if (MainUint* me = scene.mainUint(); me && ZLoadSceneManager::Instance().mCurGameProgress == GP_City)
    {
        if (Input::PointerHeld()) Hold(*me, false);
        if (isUp) Hold(*me, true);
        // A release that is to be ignored ends the whole frame: no cast, no automatic attack and
        // no item name either.
        if (Input::PointerUp() && !ReleasePrimary(*me)) return;
        if (isSecondaryReleased) ReleaseSecondary(*me);
    }
    // Follows the walk of the same tap. With selectSkillID set, Move has already turned that walk
    // down, so the tap casts instead.
    if (Input::PointerUp() && IsTap(10)) CastAtClick();
    scene.UpdateAutoAttackSkill();
    MouseCheckMapItemInfo(false);
}

void MapPointer::Press()
{
    isPress = true;
    mouseDownPos = Input::PointerPosition();
    mouseDownIsUi = IsPressOnUi();
    pressTime = Time::RealSeconds();
    // Runs 1, 2, 1, 2 with presses of either button. Only the first of a pair sets the time from
    // which a double click is measured.
    doubleClickCount = doubleClickCount % 2 + 1;
    if (doubleClickCount == 1) douldeClickTime = pressTime;
}

bool MapPointer::IsTap(float pixels) const
{
    return (Input::PointerPosition() - mouseDownPos).Length() < pixels && Time::RealSeconds() - pressTime <= 0.3;
}

void MapPointer::Hold(MainUint& me, bool isRun)
{
    if (mouseDownIsUi || !isPress) return;
    // Is not reset by a new press, so pressing quickly again and again gives no faster steps. It
    // starts at 10, which lets the very first hold step as soon as it is no longer a tap. With a
    // walk_cd of 0.6 the next step follows after more than 0.5 seconds.
    moveTime += Time::DeltaSeconds();
    // A little before the step ends, so that the next one follows without a gap.
    if (IsTap(10) || moveTime <= (isRun ? me.mUnitData.run_cd : me.mUnitData.walk_cd) - 0.1f) return;
    moveTime = 0;
    StepByHand(me, MapManage::GetUnitPointOri(PixelOf(me.Pos()), Input::PointerPosition()), isRun);
}

bool MapPointer::TakesRelease()
{
    // Done even for a press on a control, or steering by hand would outlast the button.
    MapManage::SetGlobalIsHand(false);
    // The mark is used up by one release, yet mouseDownIsUi then stays set until the next press or
    // SetmouseDownIsUi.
    if (std::exchange(isNoUseMove, false)) mouseDownIsUi = true;
    return !mouseDownIsUi;
}

bool MapPointer::ReleasePrimary(MainUint& me)
{
    // Lifts a CancelPress, which was meant for the hold that ends here.
    isPress = true;
    if (!TakesRelease())
    {
        isFirstClick = false;
        return true;
    }
    const bool isDouble = doubleClickCount == 2 && Time::RealSeconds() - douldeClickTime < 0.4;
    // While he follows a found path a single click doesn't interrupt him; a second press and
    // release within 0.4 seconds of the first press does.
    if (me.moveType == UnitMoveType::FingPath && !isDouble) return false;
    if (IsTap(10))
        WalkToClick(me);
    else if (me.FSM() != FSM_IDLE)
        me.Command(IDCommand{});
    CountClickOnOwnCell(me);
    return true;
}

void MapPointer::ReleaseSecondary(MainUint& me)
{
    if (!TakesRelease()) return;
    isPress = true;
    if (IsTap(30)) StepByHand(me, MapManage::GetCurMouseOrientation(), true);
    MapManage::SetGlobalIsHand(false); // that one step, and no more
}

void MapPointer::WalkToClick(MainUint& me)
{
    const Vector2 target = MapManage::GetMovePosition(WorldUnderPointer());
    std::optional<Vector2> to = target;
    if (Pathfinder::Instance().IsObstacle(MapManage::ToTilePosition(target)))
    {
        // The goal itself can't be entered, so he walks to a free cell near it. Mining learns of
        // the blocked place and whether such a cell was found; without one he stays where he is.
        to = ZTInput::FindPathFindMinPos(me.Pos(), target);
        me.Mining(to.has_value(), target);
    }
    if (to) scene.Move(*to, false, UnitMoveType::ClickWalk, true);
}

void MapPointer::CountClickOnOwnCell(const MainUint& me)
{
    // Clicks go in pairs. At 0 and 0.3 seconds the second one checks for an item, if it hits his
    // own cell; one at 0.4 would begin a new pair. A second click that comes too late still ends
    // its pair.
    isFirstClick = !isFirstClick;
    if (isFirstClick)
        clickTime = Time::RealSeconds();
    else if (Time::RealSeconds() - clickTime < 0.5 && MapManage::WorldToCell(WorldUnderPointer()) == me.Cell())
        scene.CheckItemFall();
}

void MapPointer::CastAtClick()
{
    // Set before the checks, so each tap updates it, whether or not a skill is chosen.
    scene.mousePosition = MapManage::GetMovePosition(WorldUnderPointer());
    const bool isOfGroup = scene.selectGroupHeroSkillID >= 1 && scene.selectHero;
    if (scene.selectSkillID < 1 && !isOfGroup) return;
    const auto hits = HitsUnderPointer();
    const bool isOnUnit = isOfGroup && !hits.empty() && hits.front()->Get<RaycetUnit>(); // he means its place
    // A single hit that lets the pointer through is enough for the tap to count as one on the map.
    if (!hits.empty() && !isOnUnit && std::ranges::none_of(hits, LetsThrough)) return Debuge::Log("碰到UI");
    if (scene.selectSkillID >= 1) scene.OnCastSkill(scene.selectSkillID);
    if (isOfGroup) scene.selectHero->UseSkill(USCommand{.skillId = scene.selectGroupHeroSkillID});
}

void MapPointer::MouseRaycetCheckSecletUnit()
{
    if (DataManager::Instance().unitCheckMode == 0) return;
    RaycetUnit* hovered = nullptr;
    for (const SceneObject* hit : HitsUnderPointer())
        if (!hovered) hovered = hit->Get<RaycetUnit>();
    if (hovered == mMouseSecletUnitObj.Get()) return;
    // The old unit is darkened before the new one lights up, and skipped if it has gone by then.
    if (mMouseSecletUnitObj) CallIfSet(mMouseSecletUnitObj->SetHovering, false);
    mMouseSecletUnitObj = hovered;
    if (hovered) CallIfSet(hovered->SetHovering, true);
}

void MapPointer::MouseCheckMapItemInfo(bool isRefresh)
{
    if (DataManager::Instance().usePlatform != PlatformEnum::PC) return;
    const Vector2 cell = MapManage::WorldToCell(WorldUnderPointer());
    // Looks the item up again only when the pointer enters another cell or a refresh is asked for.
    // The exchange stands first, so that a refresh remembers the cell too.
    if (std::exchange(checkItemCell, cell) == cell && !isRefresh) return;
    const ItemEntity* item =
        Users::Instance().GetCurMousePosItemInfo(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y));
    // Taken from the pool at the first item found; from then on the same hint is shown, moved and
    // hidden.
    if (item && !MapItemInfoHint) MapItemInfoHint = PoolManager::Instance().GetPool("UIPanel/UI/MapItemInfoHint");
    if (!MapItemInfoHint) return;
    MapItemInfoHint->SetActive(item);
    if (!item) return;
    MapItemInfoHint->SetWorldPosition(item->pos);
    const std::string& name = DB_ITEMDBAsset::Instance().GetProperty(item->itemId).S16_NAME;
    MapItemInfoHint->Find("Text")->Get<TextRenderer>()->SetText(ZCommonFunction::TranslationString(name));
}

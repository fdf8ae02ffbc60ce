/*
 * Takes over the server's announcement of a battle and turns the player's fingers into a selection
 * of units. Each Update serves either the joystick or the box. A box starts where the finger goes
 * down, stretches while it moves, and on release becomes a range of cells whose living units
 * replace the selection.
 */
#include "battle/control/BattleManage.h"

#include "battle/maps/BattleMapManage.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "common/ServerTime.h"
#include "engine/time/Time.h"
#include "protocol/W2C_StartReadyBattle.h"

void StartReadyBattle::Init(const W2C_StartReadyBattle& message)
{
    key = message.key;
    Start = message.start;
    End = message.end;
    State = static_cast<WarState>(message.battleType);
    OwnName = message.ownName;
    OtnName = message.otnName;
    OwnUserName = message.ownUserName;
    OtnUserName = message.otnUserName;
    OwnNum = message.ownNum;
    OtnNum = message.otnNum;
    OwnIcon = message.ownIcon;
    OtnIcon = message.otnIcon;
    OwnQuality = message.ownQuality;
    OtnQuality = message.otnQuality;
    Camp1 = message.camp1;
    Camp2 = message.camp2;
    MyCamp = message.myCamp;
    MonId = message.monId;
    // The record is used again for the next battle, so the last result has to go.
    WinLose = 0;

    const auto& combat = BattleManage::Instance().mCombatAIState;
    // With a Start of 1000, a message handled at 999 leaves the battle waiting; at 1000 it runs at
    // once, in Auto.
    if (!combat || ZCommonFunction::GetNetworkTime() < Start) return;
    combat->IsStartCombat = true;
    combat->AIMode = EAIMode::Auto;
}

bool BattleManage::IsStartCombat() { return Instance().mCombatAIState && Instance().mCombatAIState->IsStartCombat; }

void BattleManage::Update()
{
    if (!mCombatAIState) return;
    const std::vector<Touch>& fingers = Input::Touches();
    if (BattleMapManage::IsUseJoy())
        mCombatAIState->Update();
    else if (!fingers.empty())
        DrawBox(fingers[fingers.size() >= 2 ? 1 : 0]);
}

void BattleManage::DrawBox(const Touch& finger)
{
    SceneObject& box = *BattleMapManage::Instance().selectionAreaTransform;
    const Vector2 point = WorldUnder(finger.position);
    if (finger.phase == TouchPhase::Began)
    {
        startPosition = point;
        selectTime = Time::RealSeconds();
        box.SetPosition(point);
        box.SetActive(true);
    }
    if (!box.IsActiveSelf()) return; // the finger was down before boxes were switched on
    // The scale is 100 per world unit and turns negative when the finger goes left of or below the
    // start.
    box.SetScale((point - startPosition) * 100);
    if (!finger.IsOver()) return;
    CancelCamFollowFactor(false);
    // A touch of 0.05 seconds or less is a tap and leaves the selection alone.
    if (Time::RealSeconds() - selectTime > 0.05) SelectBox(MapManage::WorldToCell(point));
}

void BattleManage::SelectBox(Vector2 endPoint)
{
    const Rectangle box = Rectangle::Around(std::array{MapManage::WorldToCell(startPosition), endPoint});
    // A box less than one cell wide or high, or one that begins below cell 1, selects nothing.
    if (box.width < 1 || box.height < 1 || box.x < 1 || box.y < 1) return;
    // Corners in cells 3 and 5 give a width of 2; one more takes in cell 5 as well.
    const Rectangle cells{box.x, box.y, box.width + 1, box.height + 1};
    std::vector<Unit*> units = ZTInput::Instance().GetUnitList(EBattleCamp::E);
    std::erase_if(units, [&](const Unit* unit) { return unit->IsDead() || !cells.Contains(unit->mUser->cell.Flat()); });
    std::ranges::stable_sort(units, {},
                             [](const Unit* unit) { return std::pair(unit->mUser->cell.x, unit->mUser->cell.y); });
    // An empty list is passed on too, and so clears the selection.
    mCombatAIState->AddSelect(units);
}

void BattleManage::CancelCamFollowFactor(bool follow)
{
    // Looks for the map without needing one, so this may be called when there is no field.
    const BattleMapManage* field = BattleMapManage::FindInstance();
    if (follow || !field) return;
    field->selectionAreaTransform->SetScale({});
    field->selectionAreaTransform->SetActive(false);
}

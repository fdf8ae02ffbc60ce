/*
 * Lays out a battlefield from its table row, keeps the camera on it and turns short taps into
 * orders to move. InitData sets the limits maxX and minY, the grid and the Pathfinder's nodes, and
 * raises the two DataManager flags last; End lowers them again. Each frame OnUpdate passes control
 * to BattleManage or to TakeTap, depending on the joystick and the selection mode, and
 * OnLateUpdate holds the camera within the limits.
 */
#include "battle/maps/BattleMapManage.h"

#include "battle/control/BattleManage.h"
#include "battle/maps/BattlePictures.h"
#include "battle/maps/Pathfinder.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/DataManager.h"
#include "config/tables/MapTables.h"
#include "engine/files/Files.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "world/scene/TouchInputController.h"

COMPONENT(BattleMapManage)

namespace
{
/// The first finger's place; that of a second one which lies at the screen's edge.
Vector2 TapPosition(const std::vector<Touch>& fingers)
{
    // There must be at least one finger. On a screen of 1280 by 720 the inner part runs from 10 to
    // 1270 and from 10 to 710.
    const Vector2Int screen = Platform::Get().screen;
    const Rectangle inner{10, 10, static_cast<float>(screen.x) - 20, static_cast<float>(screen.y) - 20};
    return fingers[fingers.size() >= 2 && !inner.Contains(fingers[1].position) ? 1 : 0].position;
}

TouchInputController* CameraFingers()
{
    return Camera::Main() ? Camera::Main()->Object().Get<TouchInputController>() : nullptr;
}
} // namespace

void BattleMapManage::Init() { BattleManage::Instance().mCombatAIState = std::make_shared<CombatAIState>(); }

void BattleMapManage::InitData()
{
    const StartReadyBattle& battle = BattleManage::Instance().mStartReadyBattle;
    const Map_DataProperty& map = Map_DataAsset::Instance().GetProperty(battle.ProId);
    LoadFormData(map);
    grid = BattleGrid::Of(map);
    LoadMapItem();
    Pathfinder::Instance().InitData(grid);

    const Vector2 start = MapManage::CellToWorld(battle.X, battle.Y);
    SettingCameraPosition(start.x - 2, start.y);
    if (TouchInputController* fingers = CameraFingers()) fingers->UpdateInputCamera();
    // Pathfinder::FindPath refuses requests until both flags are up, so they wait for the grid to
    // be in place.
    DataManager::IsMapLoadFinish = DataManager::IsCloseMask = true;
}

void BattleMapManage::End()
{
    DataManager::IsMapLoadFinish = DataManager::IsCloseMask = false;
    MapManage::SetGlobalIsHand(false);
    BattleManage::Instance().InitScene(true);
}

void BattleMapManage::LoadFormData(const Map_DataProperty& map)
{
    // The limits come from what the picture covers, not from the grid's own file. Forty covered
    // columns give maxX = 24.
    const BattleGrid covered = BattleGrid::UnderPicture(map);
    mapName = map.image;
    maxX = MapManage::sizex * static_cast<float>(covered.Width);
    minY = -MapManage::sizey * static_cast<float>(covered.Height);

    BattlePictures::ShowGround(*MapImage, *SpriteParent, map, 0.32f);
}

void BattleMapManage::LoadMapItem()
{
    for (int32_t x = 0; x < grid.Width; ++x)
        for (int32_t y = 0; y < grid.Height; ++y)
            if (const uint8_t item = grid.Find(x, y)->item)
                BattlePictures::ShowItem(*TileSprite, *SpriteParent, item, MapManage::CellToWorld(x, y));
}

void BattleMapManage::SaveData(const std::filesystem::path& sources) const
{
    // Should Bytes throw, Write is not entered and nothing is written.
    Files::Write(Files::Under(sources, "MapData/Battle/" + mapName + ".map"), grid.Bytes());
}

void BattleMapManage::SettingCameraPosition(float x, float y) const
{
    const Camera* camera = Camera::Main();
    if (!camera) return;
    // Where the view is larger than the map, the right and the upper edge hold.
    const Vector2 half = camera->View().Size() / 2;
    // Row 0 begins at y = 0.6, so ten rows end at -5.4 although minY is -6; hence the added cell.
    // With half.y = 2, y then stays between -3.4 and -2.
    camera->Object().SetWorldPosition({std::min(std::max(x, half.x), maxX - half.x),
                                       std::min(std::max(y, minY + MapManage::sizey + half.y), -half.y), -1000});
}

void BattleMapManage::OnUpdate()
{
    const std::vector<Touch>& fingers = Input::Touches();
    if (isUseJoy) return BattleManage::Instance().Update();
    if (fingers.empty()) return;
    // TakeTap has to come first: it sets mouseDownIsUi when a finger lands, and the next condition
    // reads it.
    if (TakeTap(fingers))
        BattleManage::Instance().CancelCamFollowFactor(false);
    else if (isSelectUnit && !mouseDownIsUi)
        BattleManage::Instance().Update();
}

bool BattleMapManage::TakeTap(const std::vector<Touch>& fingers)
{
    const Touch& last = fingers.back();
    const Vector2 position = TapPosition(fingers);
    if (last.phase == TouchPhase::Began)
    {
        mouseDownPos = position;
        pressTime = Time::RealSeconds();
        // A tap that aims a skill is no order to go there.
        mouseDownIsUi = PointerInput::IsMeantForControl(last.finger) || ZTInput::Instance().selectGroupHeroSkillID >= 1;
    }
    // A finger that went from (100, 100) to (106, 108) has moved exactly 10 and no longer taps.
    const bool isTap = (position - mouseDownPos).Length() < 10 && Time::RealSeconds() - pressTime <= 0.3;
    const auto& combat = BattleManage::Instance().mCombatAIState;
    // mouseDownIsUi starts out true, so a finger whose landing was not seen here gives no order.
    if (!last.IsOver() || mouseDownIsUi || !isTap || !combat) return false;
    combat->Move(WorldToCell(WorldUnder(position)), false);
    return true;
}

void BattleMapManage::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    // Before LoadFormData maxX is 0, and the limits would pull the camera to x = -half.x.
    if (!camera || mapName.empty()) return;
    // Dragging and zooming, too, end at the map's edges.
    const Vector2 middle = followed ? followed->Pos() : camera->Object().WorldPosition().Flat();
    SettingCameraPosition(middle.x, middle.y);
}

bool BattleMapManage::IsUseJoy() { return FindInstance() && Instance().isUseJoy; }

void BattleMapManage::SetJoy(bool isjoy)
{
    isUseJoy = isjoy;
    SettingFollowCamera();
}

// The hero is read once, so after another selection this has to be called again.
void BattleMapManage::SettingFollowCamera() { followed = isUseJoy ? ZTInput::Instance().selectHero : nullptr; }

void BattleMapManage::UpdateCamFollowFactor(bool isbool)
{
    isSelectUnit = isbool;
    if (TouchInputController* fingers = CameraFingers()) fingers->stopSlide = isbool;
    BattleManage::Instance().CancelCamFollowFactor(isbool);
}

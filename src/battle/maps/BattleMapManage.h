#pragma once

#include "battle/maps/BattleGrid.h"
#include "battle/maps/MapManage.h"
#include "framework/managers/ZBaseController.h"

#include <filesystem>

class Unit;
struct Touch;

/// The battlefield, for as long as its scene stands: its picture and grid, the camera over it, and taps on it.
class BattleMapManage final : public ZBaseController<BattleMapManage>
{
public:
    Handle<SceneObject> SpriteParent, MapImage, TileSprite; // the last two are copied
    Handle<SceneObject> selectionAreaTransform;             // a hundredth of a world unit wide and high
    MEMBERS(SpriteParent, MapImage, TileSprite, selectionAreaTransform)

    BattleGrid grid;
    std::string mapName;
    float maxX = 0, minY = 0; // its right and lower edge; the others are at 0

    void Init() override;
    void End() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    /// Lays out the battlefield that BattleManage names, once the whole scene is there.
    void InitData();

    BattleMapData* GetBattleCell(int32_t x, int32_t y) { return grid.Find(x, y); }
    static Vector2 CellToWorld(Vector2 cell) { return MapManage::CellToWorld(cell); }
    static Vector2 WorldToCell(Vector2 point) { return MapManage::WorldToCell(point); }
    /// Writes the grid into a folder of sources, for those who make maps.
    void SaveData(const std::filesystem::path& sources = "Assets") const;

    /// As near to there as the view stays on the map.
    void SettingCameraPosition(float x, float y) const;

    /// Whether there is a battlefield, and the joystick steers on it.
    static bool IsUseJoy();
    void SetJoy(bool isjoy);
    /// Under the joystick the camera follows the hero who is selected now.
    void SettingFollowCamera();
    /// On: a drag draws the box that selects units, and doesn't move the camera.
    void UpdateCamFollowFactor(bool isbool);
    bool IsSelectUnit() const { return isSelectUnit; }

private:
    void LoadFormData(const Map_DataProperty& map);
    void LoadMapItem();
    /// Whether the finger has given an order.
    bool TakeTap(const std::vector<Touch>& fingers);

    bool isUseJoy = false, isSelectUnit = false;
    Handle<Unit> followed;
    double pressTime = 0; // real seconds
    Vector2 mouseDownPos;
    bool mouseDownIsUi = true;
};

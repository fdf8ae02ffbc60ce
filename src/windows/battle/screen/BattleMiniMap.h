#pragma once

#include "battle/effects/LentEffect.h"
#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// The whole field in small, with a dot for each unit. A tap on it sends the selected units there.
class BattleMiniMap final : public PanelPage
{
public:
    void SetInfo();
    /// Moves the dots and the camera's mark.
    void UpdateIcon();
    /// Makes dots for the units that there are now.
    void UpdateMapUintIcon();
    ZCImage& AddFlag(Vector2 cell);

private:
    void InitSMap();
    void Put(SceneObject& marker, Vector2 cell) const;
    void ShowIcon(int32_t index, ZCImage& icon);
    void Order(Vector2 pixel);
    void MarkOrder(Vector2 point);

    Control<ZCImage> F_Map{this, "F_Map"}, F_BFlag{this, "F_BFlag"};
    Control<SceneObject> F_TopPoint{this, "F_TopPoint"}, F_CamPosImage{this, "F_CamPosImage"};
    List<ZCImage> F_UnitIcon{this, "F_UnitIcon", &BattleMiniMap::ShowIcon};

    float deltaX = 1, deltaY = 1; // the size of a cell here
    std::vector<UserPtr> IconDataList;
    LentEffect moveFObj;
};
} // namespace BattleScreen

#pragma once

#include "framework/managers/ZBaseController.h"
#include "tools/editors/CellEditor.h"

/// Paints the grid of the battlefield that the setting editor.map names. It stands on the camera, with its overlay.
class BattleMapEditor final : public ZBaseController<BattleMapEditor>, public CellEditor
{
public:
    Handle<SceneObject> MapImage; // is copied for each picture of the ground
    MEMBERS(SpriteParent, TileSprite, MapImage, isMove)

    void OnStart() override;
    void OnUpdate() override { TakeMouse(); }

private:
    void LoadFormData(const struct Map_DataProperty& map);

    Vector2Int CellUnderPointer() const override;
    Vector2 PlaceOf(Vector2Int cell) const override;
    uint8_t PaintedType() const override { return 1; }
    void LogCell(Vector2Int cell) const override;
};

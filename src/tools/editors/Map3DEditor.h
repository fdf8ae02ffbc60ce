#pragma once

#include "framework/managers/ZBaseController.h"
#include "tools/editors/CellEditor.h"

namespace ZCommonFunction
{
/// The ground is a flat height field.
inline float GetTerrainHeight(const Vector3&) { return 0; }
} // namespace ZCommonFunction

/// Paints types of ground on cells of one world unit, into the file that is named after its scene. The scene is seen
/// from above: what is z on the ground goes up the screen.
class Map3DEditor final : public ZBaseController<Map3DEditor>, public CellEditor
{
public:
    int32_t langtypeindex = 1; // the type that is painted
    MEMBERS(SpriteParent, TileSprite, isMove, langtypeindex)

    static constexpr float groundLevel = 5;
    /// Halves go to the even neighbour.
    static Vector3 WorldToCell(const Vector3& world)
    {
        return {std::nearbyint(world.x), groundLevel, std::nearbyint(world.z)};
    }
    static Vector3 GetCellToWorld(const Vector3& cell) { return WorldToCell(cell); }
    /// Of a point as the scene shows it.
    static Vector2Int CellAt(Vector2 point);

    void SetLangTypeIndex(int32_t type) { langtypeindex = type; }
    void SaveData() override;

    void OnStart() override;
    void OnUpdate() override;

private:
    Vector2Int CellUnderPointer() const override;
    Vector2 PlaceOf(Vector2Int cell) const override { return {static_cast<float>(cell.x), static_cast<float>(cell.y)}; }
    uint8_t PaintedType() const override { return static_cast<uint8_t>(langtypeindex); }
    void LogCell(Vector2Int cell) const override;
};

#pragma once

#include "tools/editors/GridOverlay.h"

/// Over the cells of a battlefield: obstacles are red, and where a unit stands it is yellow.
class BattleOverlay : public GridOverlay
{
public:
    enum Square
    {
        Obstacle,
        Placeholder
    };
    static Vector2Int ToTilePosition(Vector2 point);

protected:
    Vector2 CellSize() const override;
    Vector2Int CellAt(Vector2 point) const override { return ToTilePosition(point); }
    Vector2 MiddleOf(Vector2Int cell) const override;
    Colour ColourOf(int32_t square) const override { return {1, square == Obstacle ? 0.0f : 1, 0, 1}; }
};

/// In a battle. It shows nothing until somebody sets `showOnRender`.
class BattleGridGL final : public BattleOverlay
{
public:
    BattleGridGL() { showOnRender = false; }

private:
    void LoadCell(Vector2Int cell) override;
    bool IsRebuildDue(const Rectangle& view) override;

    float waittime = 0; // seconds since the squares were listed
};

/// In BattleMapEditor.
class BattleGridGLEditor final : public BattleOverlay
{
public:
    void OnUpdate() override;

private:
    void LoadCell(Vector2Int cell) override;
};

/// In Map3DEditor: a colour for each type of ground.
class Battle3DGridGLEditor final : public GridOverlay
{
public:
    void OnUpdate() override;

private:
    Vector2 CellSize() const override { return {1, 1}; }
    Vector2Int CellAt(Vector2 point) const override;
    Vector2 MiddleOf(Vector2Int cell) const override
    {
        return {static_cast<float>(cell.x), static_cast<float>(cell.y)};
    }
    void LoadCell(Vector2Int cell) override;
    Colour ColourOf(int32_t tiletype) const override;
};

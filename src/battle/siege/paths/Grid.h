#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <vector>

/// Square cells over a part of the world, each with an object.
template <class TGridObject>
class Grid
{
public:
    /// `originPosition` is the centre of cell (0, 0); `createGridObject` gets the grid, a cell and its centre.
    template <class Create>
    Grid(int32_t width, int32_t height, float cellSize, Vector2 originPosition, Create createGridObject)
        : width(width), height(height), cellSize(cellSize), originPosition(originPosition)
    {
        for (int32_t y = 0; y < height; ++y)
            for (int32_t x = 0; x < width; ++x)
                gridArray.push_back(createGridObject(*this, Vector2Int{x, y}, GetWorldPosition({x, y})));
    }
    Grid(const Grid&) = delete; // its objects may point at it

    int32_t GetWidth() const { return width; }
    int32_t GetHeight() const { return height; }
    float GetCellSize() const { return cellSize; }
    Vector2 GetOriginPosition() const { return originPosition; }

    /// The cell's centre.
    Vector2 GetWorldPosition(Vector2Int cell) const
    {
        return originPosition + Vector2{float(cell.x), float(cell.y)} * cellSize;
    }
    /// What lies left of the grid or below it is folded back in; to the right and above the cell lies outside.
    Vector2Int GetXY(Vector2 world) const
    {
        const auto along = [this](float at, float origin)
        { return static_cast<int32_t>(std::abs(at + std::abs(origin - 0.1f)) / cellSize); };
        return {along(world.x, originPosition.x), along(world.y, originPosition.y)};
    }
    /// The nearest cell that there is.
    Vector2Int ValidateGridPosition(Vector2Int cell) const
    {
        return {std::clamp(cell.x, 0, width - 1), std::clamp(cell.y, 0, height - 1)};
    }
    Vector2Int CellOf(Vector2 world) const { return ValidateGridPosition(GetXY(world)); }

    /// None outside.
    TGridObject* GetGridObject(Vector2Int cell)
    {
        return ValidateGridPosition(cell) == cell ? &gridArray[cell.x + cell.y * width] : nullptr;
    }
    void SetGridObject(Vector2Int cell, TGridObject value)
    {
        TGridObject* object = GetGridObject(cell);
        if (!object) return;
        *object = std::move(value);
        TriggerGridObjectChanged(cell);
    }

    std::function<void(Vector2Int cell)> OnGridObjectChanged;
    void TriggerGridObjectChanged(Vector2Int cell) const
    {
        if (OnGridObjectChanged) OnGridObjectChanged(cell);
    }

    /// The cells under an object of that size, column by column.
    static std::vector<Vector2Int> GetNodeList(Vector2Int size, Vector2Int cell)
    {
        std::vector<Vector2Int> cells;
        for (int32_t i = 0; i < size.x; ++i)
            for (int32_t j = 0; j < size.y; ++j)
                cells.push_back(cell + Vector2Int{i - (size.x - 1) / 2, j - (size.y - 1) / 2});
        return cells;
    }

private:
    int32_t width, height;
    float cellSize;
    Vector2 originPosition;
    std::vector<TGridObject> gridArray; // row by row
};

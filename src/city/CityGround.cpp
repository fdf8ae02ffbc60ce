#include "engine/drawing/Camera.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

#include <cmath>
#include <fmt/format.h>

namespace
{
constexpr Vector2 cell{0.8f, 0.4f}; // world units

struct Cell
{
    int up, down; // counted along its edges, to the upper right and to the lower right; two roads meet at 0 0
    Vector2 place;

    /// The same number for the same cell, evenly spread.
    uint32_t Chance(uint32_t seed) const
    {
        uint32_t value = static_cast<uint32_t>(up) * 73856093u ^ static_cast<uint32_t>(down) * 19349663u ^ seed;
        value = (value ^ value >> 13) * 0x5BD1E995u;
        return value ^ value >> 15;
    }
    bool IsRoad() const { return up == 0 || down == 0; }
};

void DrawAt(DrawList& list, const Matrix& toScreen, const std::string& picture, Vector2 place, float foot = 0.5f)
{
    const SpritePtr sprite = Sprite::find(picture);
    const Vector2 size = sprite->Size() / 100;
    DrawSprite(list, sprite, {place.x - size.x / 2, place.y - size.y * foot, size.x, size.y}, toScreen, {});
}

std::string GrowingAt(const Cell& cell)
{
    const uint32_t chance = cell.Chance(7);
    // Trees stand together.
    const bool isGrove = std::sin(cell.place.x * 0.5f + 2) + std::sin(cell.place.y * 0.9f + cell.place.x * 0.2f) > 0.9f;
    if (isGrove && chance % 3 != 0) return fmt::format("tree/{}", 1 + chance / 64 % 8);
    if (chance % 23 == 0) return fmt::format("plant/flowers-{}", 1 + chance / 64 % 4);
    if (chance % 71 == 0) return fmt::format("rock/stone-{}", 1 + chance / 64 % 4);
    return "";
}
} // namespace

/// The open country in which a city is founded, as far as the camera sees.
class CityGround final : public SceneRenderer
{
public:
    Rectangle Bounds() const override { return Camera::Main() ? Camera::Main()->View() : Rectangle{}; }
    void Draw(DrawList& list, const Matrix& toScreen) const override
    {
        const std::vector<Cell> cells = CellsInView();
        // One picture after the other: what shares a picture is drawn in one go.
        for (uint32_t kind = 0; kind < 4; ++kind)
            for (const Cell& cell : cells)
                if (cell.Chance(0) % 4 == kind)
                    DrawAt(list, toScreen, fmt::format("land/meadow-{}", kind + 1), cell.place);
        for (const Cell& cell : cells)
            if (cell.IsRoad())
                DrawAt(list, toScreen,
                       cell.up     ? "road/earth-6"
                       : cell.down ? "road/earth-9"
                                   : "road/earth-15",
                       cell.place);
        for (const Cell& cell : cells)
            if (const std::string picture = GrowingAt(cell); !picture.empty() && !cell.IsRoad())
                DrawAt(list, toScreen, picture, cell.place, picture.starts_with("tree") ? 0.08f : 0.4f);
    }

private:
    /// From the far ones to the near ones, and below the view those whose trees reach into it.
    std::vector<Cell> CellsInView() const
    {
        constexpr int belowView = 8;
        const Rectangle view = Bounds();
        const int top = static_cast<int>(std::ceil((view.y + view.height) / cell.y * 2)) + 1;
        const int bottom = static_cast<int>(std::floor(view.y / cell.y * 2)) - belowView;
        const int left = static_cast<int>(std::floor(view.x / cell.x)) - 1;
        const int right = static_cast<int>(std::ceil((view.x + view.width) / cell.x)) + 1;
        std::vector<Cell> cells;
        for (int row = top; row >= bottom; --row)
            for (int column = left; column <= right; ++column)
            {
                // Every second row is shifted by half a cell.
                const int odd = row & 1, half = (row - odd) / 2;
                const Vector2 place{(static_cast<float>(column) + 0.5f * static_cast<float>(odd)) * cell.x,
                                    static_cast<float>(row) * cell.y / 2};
                cells.push_back({column + half + odd, column - half, place});
            }
        return cells;
    }
};
COMPONENT(CityGround)

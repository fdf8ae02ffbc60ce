#include "engine/Camera.h"
#include "engine/SceneRenderer.h"
#include "engine/Sprite.h"

#include <cmath>
#include <fmt/format.h>

namespace
{
constexpr Vector2 cell{0.8f, 0.4f}; // world units

/// The same number for the same place, evenly spread.
uint32_t Chance(int column, int row)
{
    uint32_t value = static_cast<uint32_t>(column) * 73856093u ^ static_cast<uint32_t>(row) * 19349663u;
    value = (value ^ value >> 13) * 0x5BD1E995u;
    return value ^ value >> 15;
}

void DrawAt(DrawList& list, const Matrix& toScreen, const std::string& picture, Vector2 place, float foot)
{
    const SpritePtr sprite = Sprite::find(picture);
    const Vector2 size = sprite->Size() / 100;
    DrawSprite(list, sprite, {place.x - size.x / 2, place.y - size.y * foot, size.x, size.y}, toScreen, {});
}
} // namespace

/// The open country on which a city is built, as far as the camera sees.
class CityGround final : public SceneRenderer
{
public:
    Rectangle Bounds() const override { return Camera::Main() ? Camera::Main()->View() : Rectangle{}; }
    void Draw(DrawList& list, const Matrix& toScreen) const override
    {
        // One picture after the other: the tiles of a picture are drawn in one go.
        for (uint32_t kind = 0; kind < 4; ++kind)
            EachCell(1,
                     [&](int column, int row, Vector2 place)
                     {
                         if (Chance(column, row) % 4 == kind)
                             DrawAt(list, toScreen, fmt::format("land/meadow-{}", kind + 1), place, 0.5f);
                     });
        EachCell(4,
                 [&](int column, int row, Vector2 place)
                 {
                     const uint32_t chance = Chance(row, column);
                     const std::string number = std::to_string(1 + chance / 1024 % 4);
                     // Trees stand together.
                     const bool isGrove = std::sin(place.x * 0.45f + 1) + std::sin(place.y * 0.8f + place.x * 0.2f) > 1;
                     if (isGrove && chance % 3 != 0)
                         DrawAt(list, toScreen, fmt::format("tree/{}", 1 + chance / 64 % 8), place, 0.08f);
                     else if (chance % 23 == 0)
                         DrawAt(list, toScreen, "plant/flowers-" + number, place, 0.4f);
                     else if (chance % 71 == 0)
                         DrawAt(list, toScreen, "rock/stone-" + number, place, 0.4f);
                 });
    }

private:
    /// From the far ones to the near ones; those whose things reach into the view, too.
    template <class Visit>
    void EachCell(int below, Visit visit) const
    {
        const Rectangle view = Bounds();
        const int top = static_cast<int>(std::ceil((view.y + view.height) / cell.y * 2)) + 1;
        const int bottom = static_cast<int>(std::floor(view.y / cell.y * 2)) - below;
        const int left = static_cast<int>(std::floor(view.x / cell.x)) - 1;
        const int right = static_cast<int>(std::ceil((view.x + view.width) / cell.x)) + 1;
        for (int row = top; row >= bottom; --row)
            for (int column = left; column <= right; ++column)
                visit(column, row,
                      Vector2{(static_cast<float>(column) + (row & 1 ? 0.5f : 0)) * cell.x,
                              static_cast<float>(row) * cell.y / 2});
    }
};
COMPONENT(CityGround)

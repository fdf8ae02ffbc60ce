/*
 * Draws a small sprite into a draw list for each case and compares the quads or triangles that
 * come out, written as text, with the expected ones. Drawn builds the sprite and the list anew
 * from an area and a style, so no case depends on another. The sprite shows 40 by 40 texels of a
 * texture of 100 by 100, and its density of 2 makes a border of 10 texels 5 units wide.
 */
#include "engine/drawing/Sprite.h"

#include <gtest/gtest.h>

namespace
{
/// Each quad or triangle as the screen and texture rectangle around it: "x,y wxh < x,y wxh".
std::vector<std::string> Drawn(const Rectangle& area, const SpriteStyle& style)
{
    auto sprite = std::make_shared<Sprite>("test", std::make_shared<Texture>(100, 100));
    sprite->part = {10, 20, 40, 40};
    sprite->border = {10, 10, 10, 10};
    sprite->density = 2;
    DrawList list;
    list.ResetPart(); // where y is counted down from zero
    // The mirrored y of the matrix cancels the downward count of the list, so positions come out
    // as they are in the area, with y going up.
    DrawSprite(list, sprite, area, Matrix::Of({}, 0, {1, -1}), {}, style);

    std::vector<std::string> pieces;
    const auto& vertices = list.Vertices();
    // A quad has 4 vertices and 6 indices, a triangle 3 of each: 6 * 2 equals 4 * 3, but 3 * 2 is
    // not 3 * 3. This holds only while one list has pieces of one kind.
    const size_t corners = list.Indices().size() * 2 == vertices.size() * 3 ? 4 : 3;
    for (size_t i = 0; i < vertices.size(); i += corners)
    {
        Vector2 low = vertices[i].position, high = low, from{vertices[i].u, vertices[i].v}, to = from;
        for (size_t k = i; k < i + corners; ++k)
        {
            const auto& [place, colour, u, v] = vertices[k];
            low = {std::min(low.x, place.x), std::min(low.y, place.y)};
            high = {std::max(high.x, place.x), std::max(high.y, place.y)};
            from = {std::min(from.x, u), std::min(from.y, v)};
            to = {std::max(to.x, u), std::max(to.y, v)};
        }
        const auto whole = [](float number) { return std::to_string(std::lround(number)); };
        const auto box = [&](Vector2 a, Vector2 b, float scale)
        {
            return whole(a.x * scale) + "," + whole(a.y * scale) + " " + whole((b.x - a.x) * scale) + "x" +
                   whole((b.y - a.y) * scale);
        };
        // The texture is 100 texels wide and high, so a scale of 100 turns u and v into texels.
        pieces.push_back(box(low, high, 1) + " < " + box(from, to, 100));
    }
    return pieces;
}

struct PieceCase
{
    const char* what;
    Rectangle area;
    SpriteStyle style;
    std::vector<std::string> pieces;
};
} // namespace

TEST(SpriteTest, CoversAnArea)
{
    // An area 6 wide cannot hold two borders of 5, so each shrinks to 3 and the empty middle is
    // left out. The texture's y runs downward, so the bottom of an area takes the texels from 50
    // on. A quarter of a turn is two triangles that halve one square, hence the same rectangle
    // twice.
    const PieceCase cases[] = {
        {"plain", {0, 0, 80, 80}, {}, {"0,0 80x80 < 10,20 40x40"}},
        {"borders keep their size",
         {0, 0, 80, 30},
         {.type = ImageType::Sliced},
         {"0,0 5x5 < 10,50 10x10", "5,0 70x5 < 20,50 20x10", "75,0 5x5 < 40,50 10x10", "0,5 5x20 < 10,30 10x20",
          "5,5 70x20 < 20,30 20x20", "75,5 5x20 < 40,30 10x20", "0,25 5x5 < 10,20 10x10", "5,25 70x5 < 20,20 20x10",
          "75,25 5x5 < 40,20 10x10"}},
        {"borders shrink where they meet",
         {0, 0, 6, 6},
         {.type = ImageType::Sliced},
         {"0,0 3x3 < 10,50 10x10", "3,0 3x3 < 40,50 10x10", "0,3 3x3 < 10,20 10x10", "3,3 3x3 < 40,20 10x10"}},
        {"from the bottom",
         {0, 0, 80, 80},
         {ImageType::Filled, FillMethod::Vertical, 0.25f},
         {"0,0 80x20 < 10,50 40x10"}},
        {"from the right",
         {0, 0, 80, 80},
         {ImageType::Filled, FillMethod::Horizontal, 0.25f, true},
         {"60,0 20x80 < 40,20 10x40"}},
        {"clockwise from the top",
         {0, 0, 80, 80},
         {ImageType::Filled, FillMethod::Radial, 0.25f},
         {"40,40 40x40 < 30,20 20x20", "40,40 40x40 < 30,20 20x20"}},
        {"against the clock",
         {0, 0, 80, 80},
         {ImageType::Filled, FillMethod::Radial, 0.125f, true},
         {"0,40 40x40 < 10,20 20x20"}},
        {"empty", {0, 0, 80, 80}, {ImageType::Filled, FillMethod::Radial, 0}, {}},
    };
    for (const PieceCase& each : cases) EXPECT_EQ(Drawn(each.area, each.style), each.pieces) << each.what;

    // Inside the borders 35 by 10 units are left for tiles of 20 / 2 = 10 units. That makes 4
    // columns with the cut one, 6 with the borders, in 3 rows. Piece 10 is the fifth of the middle
    // row.
    const auto tiles = Drawn({0, 0, 45, 20}, {.type = ImageType::Tiled});
    ASSERT_EQ(tiles.size(), 18u) << "borders, three and a half tiles across, one up";
    EXPECT_EQ(tiles[10], "35,5 5x10 < 20,30 10x20") << "the last tile is cut";
}

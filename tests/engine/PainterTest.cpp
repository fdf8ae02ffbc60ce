/*
 * Paints small lists of quads and triangles into a texture and compares single pixels with values
 * worked out by hand. Shapes are placed with y going up from the lower left, whereas the picture's
 * rows count from the top. A pixel holds red in its lowest byte, then green, blue and alpha, so
 * 0xFF0000FF is opaque red. The tests cover edges, clipping, contrast, textures, materials and
 * input that cannot be painted.
 */
#include "engine/painting/Painter.h"

#include "engine/drawing/Contrast.h"

#include <gtest/gtest.h>
#include <limits>
#include <set>

namespace
{
/// A square of 8 pixels whose lower left corner is at (x, y), or turned about it.
std::array<DrawList::Vertex, 4> Square(float x, float y, const Colour& colour, float degrees = 0)
{
    // The corners go from the upper left by way of the upper right and lower right to the lower
    // left. v is 0 at the top, so a texture's first row ends up uppermost.
    const Matrix place = Matrix::Of({x, y}, degrees, {1, 1});
    return {{{place * Vector2{0, 8}, colour, 0, 0},
             {place * Vector2{8, 8}, colour, 1, 0},
             {place * Vector2{8, 0}, colour, 1, 1},
             {place * Vector2{0, 0}, colour, 0, 1}}};
}

uint32_t At(const Texture& picture, int x, int y)
{
    // Rows follow each other without padding. x and y must lie inside the picture, since nothing
    // is checked here.
    return picture.Pixels()[static_cast<size_t>(y) * picture.width + x];
}

constexpr uint32_t black = 0xFF000000, white = 0xFFFFFFFF, grey = 0xFF808080;
} // namespace

TEST(PainterTest, PaintsEveryPixelOnce)
{
    DrawList list;
    list.Reset({20, 20});
    list.Quad(nullptr, Square(10, 4, {1, 1, 1, 0.5f}, 30));
    const Texture picture = Paint(list, {20, 20});
    // Half-transparent white over black gives 0x80. A pixel painted by both triangles would come
    // to about 0.75 and add a third colour to the set.
    EXPECT_EQ(std::set(picture.Pixels().begin(), picture.Pixels().end()), std::set({black, grey}))
        << "the two triangles neither overlap nor leave a gap";
}

TEST(PainterTest, KeepsToTheClipAndCountsFromTheUpperLeft)
{
    DrawList list;
    list.Reset({20, 20});
    list.PushClip({0, 0, 6, 20});
    list.Quad(nullptr, Square(2, 1, {}));
    const Texture picture = Paint(list, {20, 20});
    // The square spans y from 1 to 9, which in a picture 20 high is rows 11 to 18. The clip cuts
    // its columns 2 to 9 down to 2 to 5.
    EXPECT_EQ(At(picture, 2, 11), white);
    EXPECT_EQ(At(picture, 5, 18), white);
    EXPECT_EQ(At(picture, 6, 18), black);
    EXPECT_EQ(At(picture, 2, 10), black);
    EXPECT_EQ(At(picture, 2, 19), black);
}

TEST(PainterTest, ContrastSpreadsColoursAwayFromGrey)
{
    DrawList list;
    list.Reset({8, 8});
    list.Quad(nullptr, Square(0, 0, {0.4f, 0.6f, 0.9f, 1}));
    list.Quad(nullptr, Square(0, 0, {1, 1, 1, 0.5f}), kContrast);
    // The distance from 0.5 grows by half: 0.4 becomes 0.35 (0x59), 0.6 becomes 0.65 (0xA6), and
    // 0.9 would become 1.1 but stops at 1 (0xFF).
    EXPECT_EQ(At(Paint(list, {8, 8}), 4, 4), 0xFFFFA659) << "0.35, 0.65, and no more than 1";
}

TEST(PainterTest, ShowsTextures)
{
    auto halves = std::make_shared<Texture>(8, 8, white);
    for (size_t i = 0; i < halves->Pixels().size(); ++i)
        if (i % 8 < 4) halves->Pixels()[i] = 0xFF0000FF;
    auto chequered = std::make_shared<Texture>(32, 32, white);
    // Adding the row number shifts each row by one; with an even width, the index alone would give
    // stripes.
    for (size_t i = 0; i < chequered->Pixels().size(); ++i)
        if ((i + i / 32) % 2) chequered->Pixels()[i] = black;

    DrawList list;
    list.Reset({40, 20});
    list.Quad(halves, Square(0, 0, {1, 1, 1, 1}));
    list.Quad(halves, Square(10, 0, {1, 1, 1, 1}), Material::Grey);
    // The 32 texels across shrink to 8 pixels, so each pixel averages 4 × 4 texels, half of them
    // white.
    list.Quad(chequered, Square(20, 0, {1, 1, 1, 1}));
    const Texture picture = Paint(list, {40, 20});
    EXPECT_EQ(At(picture, 3, 15), 0xFF0000FF) << "red to the very edge";
    EXPECT_EQ(At(picture, 4, 15), white);
    // Red weighs 0.299 in the grey: 0.299 × 255 is about 76, or 0x4C.
    EXPECT_EQ(At(picture, 13, 15), 0xFF4C4C4C) << "the grey look";
    EXPECT_NEAR(static_cast<double>(At(picture, 24, 15) & 0xFF), 0x80, 2) << "shrunk, not picked from";
}

TEST(PainterTest, MaterialsSayHowAPictureCoversWhatIsBehind)
{
    const auto orange = std::make_shared<Texture>(8, 8, 0xFF0080FF);
    // The background is 0x33 in each colour. Additive sums them, so green is 0x80 + 0x33 = 0xB3
    // and red stops at 0xFF. Grey is 0.299 × 255 + 0.587 × 128, about 151 or 0x97. Highlight lifts
    // each colour a quarter of the way to white, so blue goes from 0 to 0x3F.
    const std::pair<Material, uint32_t> cases[] = {{Material::Default, 0xFF0080FF},
                                                   {Material::Additive, 0xFF33B3FF},
                                                   {Material::Grey, 0xFF979797},
                                                   {Material::Highlight, 0xFF3F9FFF}};
    for (const auto& [material, expected] : cases)
    {
        DrawList list;
        list.Reset({40, 20});
        list.Quad(nullptr, Square(0, 0, {0.2f, 0.2f, 0.2f, 1}));
        list.Quad(orange, Square(0, 0, {1, 1, 1, 1}), material);
        EXPECT_EQ(At(Paint(list, {40, 20}), 3, 15), expected) << static_cast<int>(material);
    }
}

TEST(PainterTest, LeavesOutWhatHasNoPlaceOrPixels)
{
    const float no = std::numeric_limits<float>::quiet_NaN(), far = std::numeric_limits<float>::infinity();
    const auto dot = std::make_shared<Texture>(1, 1, white);
    DrawList list;
    list.Reset({20, 20});
    list.Quad(std::make_shared<Texture>(), Square(0, 0, {}));
    list.Quad(std::make_shared<Texture>(0, 5), Square(0, 0, {}));
    // 1e20 is finite, yet far beyond what an integer pixel position can hold.
    for (const float bad : {no, far, -far, 1e20f})
    {
        std::array<DrawList::Vertex, 4> corners = Square(0, 0, {});
        corners[1].position = {bad, 8};
        list.Triangle(nullptr, {corners[0], corners[1], corners[2]});
    }
    EXPECT_EQ(At(Paint(list, {20, 20}), 2, 17), black);

    std::array<DrawList::Vertex, 4> corners = Square(0, 0, {});
    // Only the texture coordinates are not numbers here. The place is sound, so the square must
    // still appear, in the colour of the texture's single pixel.
    for (DrawList::Vertex& corner : corners) corner.u = corner.v = no;
    list.Quad(dot, corners);
    EXPECT_EQ(At(Paint(list, {20, 20}), 2, 17), white);
}

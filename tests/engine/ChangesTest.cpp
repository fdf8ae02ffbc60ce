/*
 * Checks that repainting only the areas which Changes reports gives the same pixels as painting
 * the whole list. A Meadow is drawn, altered by the one action of a Change and drawn again; the
 * same Changes object sees both lists, and the same Painter keeps its picture between them unless
 * the size changes. The result must equal a picture painted from nothing, and the areas may not
 * exceed the limit of the case, or else repainting everything would pass as well.
 */
#include "engine/painting/Changes.h"
#include "engine/drawing/Contrast.h"
#include "engine/painting/Painter.h"

#include <functional>
#include <gmock/gmock.h>

namespace
{
constexpr Vector2Int firstSize{400, 300};

// Each pixel follows from the one before, wrapping at 32 bits, so the same seed gives the same
// texture each time. In such noise a part painted from the wrong place or left over from before
// shows up in the comparison.
std::shared_ptr<Texture> Noise(uint32_t seed, int32_t side = 40)
{
    auto texture = std::make_shared<Texture>(side, side);
    for (uint32_t& pixel : texture->Pixels()) pixel = seed = seed * 1664525 + 1013904223;
    return texture;
}

struct Meadow
{
    std::shared_ptr<Texture> tree = Noise(1), spark = Noise(2);
    Vector2 place{100.3f, 80.6f};
    float angle = 0;
    Colour colour{1, 1, 1, 0.8f};
    Rectangle clip{20, 20, 300, 250};
    Material material = Material::Default;
    bool isWalkerInFront = true, isContrastOn = false, isSmallFirst = false;
    Vector2Int screen = firstSize;

    void PaintSparkOver()
    {
        spark->Pixels() = Noise(3)->Pixels();
        // The texture object and its address stay the same, so apart from the pixels themselves
        // this number is all that tells of the change.
        ++spark->version;
    }
    void ReplaceSpark()
    {
        spark.reset(); // first, so that the other may stand at its address
        spark = Noise(4);
    }
    void Draw(DrawList& list) const
    {
        list.Reset({static_cast<float>(screen.x), static_cast<float>(screen.y)});
        // Turns and scales a unit square whose lower corner lies at the given place. The texture's
        // v runs against y: the corners with y 1 get v 0.
        const auto quad = [&](const TexturePtr& texture, Vector2 at, float side, const Colour& tint, Material look = {})
        {
            const Matrix turned = Matrix::Of(at, angle, {side, side});
            list.Quad(texture,
                      {{{turned * Vector2{0, 1}, tint, 0, 0},
                        {turned * Vector2{1, 1}, tint, 1, 0},
                        {turned * Vector2{1, 0}, tint, 1, 1},
                        {turned * Vector2{0, 0}, tint, 0, 1}}},
                      look);
        };
        quad(nullptr, {0, 0}, 350, {0.2f, 0.5f, 0.3f, 1});
        list.PushClip(clip);
        if (isSmallFirst) quad(tree, {200, 200}, 9, {});
        quad(tree, {150, 150}, 70, {});
        // The walker covers x 100.3 to 137.3 and y 80.6 to 117.6, the tree at 90,90 reaches to 154
        // both ways. They overlap, so drawing one before the other changes pixels though no quad
        // has moved.
        if (!isWalkerInFront) quad(spark, place, 37, colour, material);
        quad(tree, {90, 90}, 64, {});
        if (isWalkerInFront) quad(spark, place, 37, colour, material);
        list.PopClip();
        // Drawn after PopClip, so that it covers the picture beyond the clip, too.
        if (isContrastOn) quad(nullptr, {0, 0}, 350, {1, 1, 1, 0.12f}, kContrast);
    }
};

struct Change
{
    const char* name;
    std::function<void(Meadow&)> make;
    // The default is the whole first picture, 120000 pixels, and so hardly a limit. Changes to the
    // walker alone get 96 * 96 = 9216, room for its 37 pixels a side and some margin.
    int32_t mostPixels = firstSize.x * firstSize.y; // that are painted anew
};
class ChangesTest : public testing::TestWithParam<Change>
{
};
} // namespace

INSTANTIATE_TEST_SUITE_P(
    A, ChangesTest,
    testing::Values(Change{"NothingAtAll", [](Meadow&) {}, 0},
                    Change{"WalkerMoves", [](Meadow& s) { s.place.x += 0.4f; }, 96 * 96},
                    Change{"WalkerGoesBehindATree", [](Meadow& s) { s.isWalkerInFront = false; }, 96 * 96},
                    Change{"ColourFades", [](Meadow& s) { s.colour.a = 0.5f; }, 96 * 96},
                    Change{"LookBecomesAdditive", [](Meadow& s) { s.material = Material::Additive; }, 96 * 96},
                    Change{"TextureIsPaintedOver", &Meadow::PaintSparkOver, 96 * 96},
                    Change{"TextureMakesRoomForAnother", &Meadow::ReplaceSpark, 96 * 96},
                    Change{"ClipCutsTheWalker", [](Meadow& s) { s.clip.x = 110; }},
                    Change{"SmallOneComesFirst",
                           [](Meadow& s) { s.isSmallFirst = true; }}, // so another copy is drawn from
                    Change{"WholeSceneTurns", [](Meadow& s) { s.angle = 10; }},
                    Change{"ContrastIsSwitchedOn", [](Meadow& s) { s.isContrastOn = true; }},
                    Change{"WindowGrows", [](Meadow& s) { s.screen = {450, 320}; }, 450 * 320}),
    [](const auto& info) { return info.param.name; });

TEST_P(ChangesTest, IsPaintedAsInAWholePicture)
{
    Meadow meadow;
    DrawList list;
    Changes changes;
    meadow.Draw(list);
    Painter painter(firstSize);
    painter.Paint(list, changes.Find(list, firstSize));
    // The second picture builds on this one, so there is no use in going on if it is wrong.
    ASSERT_EQ(painter.Picture().Pixels(), Paint(list, firstSize).Pixels());

    list.Reset({}); // which held the textures, too
    GetParam().make(meadow);
    meadow.Draw(list);
    const std::vector<PixelArea>& areas = changes.Find(list, meadow.screen);
    // A new painter has nothing of the old picture, so here the areas must cover the whole window.
    if (meadow.screen != firstSize) painter = Painter(meadow.screen);
    painter.Paint(list, areas);
    EXPECT_EQ(painter.Picture().Pixels(), Paint(list, meadow.screen).Pixels());
    // The areas are added up one by one: pixels in two of them count twice, as they would be
    // painted twice.
    int32_t pixels = 0;
    for (const PixelArea& area : areas) pixels += (area.right - area.left) * (area.bottom - area.top);
    EXPECT_LE(pixels, GetParam().mostPixels);
}

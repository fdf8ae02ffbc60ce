#include "common/Sprites.h"

#include "common/ExpectedPictures.h"
#include "engine/scene/StateAnimator.h"
#include "framework/ZEngine.h"
#include "tests/WindowFixture.h"

#include <memory>

TEST(DirectionTest, FindsAnglesAndPartsOfTheCircle)
{
    using namespace ZCommonFunction;
    // Angles run counterclockwise from straight up, so left is 90 and right is 270; a vector
    // without length gives 0.
    const std::pair<Vector2, int32_t> angles[] = {
        {{0, 1}, 0}, {{-1, 0}, 90}, {{0, -2}, 180}, {{1, 0}, 270}, {{0, 0}, 0}};
    for (const auto& [direction, angle] : angles) EXPECT_EQ(GetAngleFromVector(direction), angle);

    // Parts count from 1 and the first is centred on 0: with eight of 45 degrees it reaches from
    // 337.5 up to 22.5, which already belongs to the second. Seven parts of 51 whole degrees cover
    // just 357, so 332 falls into a gap and gives 0. So do 400 parts, each narrower than a degree,
    // and a count of zero.
    const std::tuple<float, int32_t, int32_t> parts[] = {
        {-10, 8, 1}, {22, 8, 1},  {22.5f, 8, 2}, {337, 8, 8}, {338, 8, 1},  {400, 8, 1},
        {90, 4, 2},  {315, 4, 1}, {332, 7, 0},   {335, 7, 1}, {10, 400, 0}, {10, 0, 0},
    };
    for (const auto& [angle, length, index] : parts) EXPECT_EQ(AnimatorIndex(angle, length), index) << angle;
}

namespace
{
/// Pictures below "UI2/" are missing.
class SpritesTest : public WindowFixture
{
protected:
    SpritesTest()
    {
        Sprite::find = [this](std::string_view path) -> SpritePtr
        {
            return path.starts_with("UI2/") && !hasCome
                       ? nullptr
                       : std::make_shared<Sprite>(std::string(path), std::make_shared<Texture>(8, 8));
        };
    }
    // The flag is global and would otherwise change the tests that follow.
    ~SpritesTest() override { ZEngine::IsBackDown = false; }

    static ZCImage& Image() { return SceneObject::Create("Icon").Add<ZCImage>(); }
    static std::string Shown(const ZCImage& image) { return image.GetSprite() ? image.GetSprite()->name : ""; }

    bool hasCome = false;
};
} // namespace

TEST_F(SpritesTest, OthersStandInForPicturesOnTheirWay)
{
    ZCImage& image = Image();
    ZCommonFunction::SwitchSprite(image, "Texture/a");
    // With no download running, a missing picture leaves the old one in place.
    ZCommonFunction::SwitchSprite(image, "UI2/Technology/1");
    EXPECT_EQ(Shown(image), "Texture/a") << "missing for good";

    ZEngine::IsBackDown = true;
    ZCommonFunction::SwitchSprite(image, "UI2/Item/1");
    EXPECT_EQ(Shown(image), "Texture/null_null");
    std::vector<ZCImage*> waiting;
    for (int i = 0; i < 11; ++i) ZCommonFunction::SwitchSprite(*waiting.emplace_back(&Image()), "UI2/Technology/1");
    ZCommonFunction::SwitchSprite(*waiting[1], "Texture/a");
    for (int i = 0; i < 11; ++i) Frame();
    EXPECT_EQ(Shown(*waiting[0]), "Texture/Technology_1");
    EXPECT_EQ(Shown(*waiting[1]), "Texture/a") << "it has come meanwhile";
    EXPECT_EQ(Shown(*waiting[10]), "Texture/Technology_0") << "ten move at the most";

    // Takes the place set free above, so this image moves although it asked last.
    ZCommonFunction::SwitchSprite(image, "UI2/Technology/1");
    for (int i = 0; i < 11; ++i) Frame();
    EXPECT_EQ(Shown(image), "Texture/Technology_1") << "one has made room";

    ZCImage &micro = Image(), &later = Image();
    ZCommonFunction::SwitchSpriteMicro(micro, "b", "Texture/c");
    ZCommonFunction::SwitchSpriteAsync(later, "UI2/Item/2");
    Frame();
    EXPECT_EQ(Shown(later), "Texture/null_null");
    // The order matters: the pictures must be findable before Show() looks for them again.
    ZEngine::IsBackDown = false;
    hasCome = true;
    ExpectedPictures::Show();
    EXPECT_EQ(Shown(image), "UI2/Technology/1");
    EXPECT_EQ(Shown(*waiting[10]), "UI2/Technology/1");
    // Show() must pass over images that were given another picture after they began to wait.
    EXPECT_EQ(Shown(*waiting[1]), "Texture/a") << "it has got another one meanwhile";
    EXPECT_EQ(Shown(micro), "Scene/MicroRes/Texture/UI/b");
    EXPECT_EQ(Shown(later), "UI2/Item/2");
}

TEST_F(SpritesTest, SortsByHeightOnTheScreen)
{
    SceneObject& tree = SceneObject::Create("Tree");
    tree.SetPosition({3, 1, 7});
    ZCommonFunction::SetSpriteLayerSize(tree, 0.5f, 0.01f);
    EXPECT_EQ(tree.Position().x, 3);
    // The depth of 7 is replaced by one worked out from the height; x stays as it was.
    EXPECT_NEAR(tree.Position().z, 1.0998f, 0.0001f);

    ZCommonFunction::FlasePlane(tree, 2);
    // The object is hidden by moving it far aside, and its old x has to be back within four
    // frames.
    EXPECT_EQ(tree.Position().x, 9999);
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(tree.Position().x, 3);
}

/*
 * Sets up cameras, sprites, lines, meshes, colliders and text, and checks what is drawn, where and
 * in which order. House makes sprites that are told apart by the red in their colour, and
 * DrawnReds draws all cameras into a list and reads those reds back in drawing order. One test
 * paints into a texture and compares it as characters. The later ones ask colliders what lies
 * under a point and compare a text's bounds with its vertices.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/Platform.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{
/// A house of 2 × 1 world units whose left half is transparent; the colour's red says which one it is.
SpriteRenderer& House(const char* name, Vector3 place, float red)
{
    // Made on the first call and shared by all houses, so it must not be changed through any one
    // of them.
    static const auto sprite = []
    {
        Texture texture(200, 100);
        // i % 200 is the column. Columns 0 to 99 are fully transparent, the rest opaque white.
        for (size_t i = 0; i < texture.Pixels().size(); ++i) texture.Pixels()[i] = i % 200 < 100 ? 0 : 0xFFFFFFFF;
        return std::make_shared<Sprite>("house", std::make_shared<Texture>(std::move(texture)));
    }();
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(place);
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.sprite = sprite;
    renderer.colour.r = red;
    return renderer;
}

std::vector<float> DrawnReds()
{
    DrawList list;
    list.Reset({1000, 500});
    SceneRenderer::DrawAll(list);
    std::vector<float> reds;
    // A sprite has four vertices of the same colour, so the first of each four is enough. Rounding
    // to one decimal makes the reds comparable with plain literals.
    for (size_t i = 0; i < list.Vertices().size(); i += 4)
        reds.push_back(std::round(Colour(list.Vertices()[i].colour).r * 10) / 10);
    return reds;
}
} // namespace

TEST(SceneRendererTest, DrawsWhatCamerasSeeFromFarToNear)
{
    Platform::Get().screen = {1000, 500};
    Camera& camera = SceneObject::Create("Camera").Add<Camera>(); // sees 20 × 10 units
    House("Near", {0, 0, 1}, 0.1f);
    House("Far", {0, 1, 2}, 0.2f);
    House("Sky", {0, 0, 9}, 0.3f).sortingOrder = 1;
    // The view ends at x = 10 and a house reaches one unit to each side. This one begins at 10.1
    // and is out, the next begins at 9.9 and is in.
    House("Outside", {11.1f, 0, 0}, 0.4f);
    House("Edge", {10.9f, 0, 0}, 0.5f);
    House("Hidden", {0, 0, 0}, 0.6f).Object().SetActive(false);
    House("Other", {0, 0, 0}, 0.7f).Object().layer = 3;
    // A greater z is farther away and drawn earlier. Sky is the farthest, but its sorting order
    // puts it last. Edge and Other share z = 0 and keep the order in which they were made.
    EXPECT_EQ(DrawnReds(), (std::vector{0.2f, 0.1f, 0.5f, 0.7f, 0.3f}));

    // Leaves out layer 3 and with it Other. Moved to x = 5, the camera sees up to 15, which brings
    // Outside into view.
    camera.cullingMask = ~(1 << 3);
    camera.Object().SetPosition({5, 0});
    EXPECT_EQ(DrawnReds(), (std::vector{0.2f, 0.1f, 0.4f, 0.5f, 0.3f}));
}

TEST(SceneRendererTest, PlacesSpritesByTheirPivot)
{
    Platform::Get().screen = {1000, 500};
    SceneObject::Create("Camera").Add<Camera>();
    SpriteRenderer& house = House("House", {1, 0, 0}, 1);
    // Changes a copy, since the original belongs to every house.
    auto sprite = std::make_shared<Sprite>(*house.sprite);
    sprite->pivot = {0, 0};
    house.sprite = sprite;
    const auto left = [&]
    {
        DrawList list;
        list.Reset({1000, 500});
        house.Draw(list, Camera::InOrder()[0]->ToScreen());
        return std::pair(list.Vertices()[0].position, list.Vertices()[0].u);
    };
    // 1000 pixels show 20 units, so one unit is 50 pixels. The pivot at x = 1 lies 50 to the right
    // of the centre, at 550.
    EXPECT_EQ(left(), std::pair(Vector2(550, 250), 0.0f));
    house.flipX = true;
    EXPECT_EQ(left(), std::pair(Vector2(550, 250), 0.0f)) << "turned about its pivot: now the right edge";
    // The pivot stays at x = 1 and the picture now extends two units to its left, from -1 to 1.
    EXPECT_EQ(house.Bounds(), (Rectangle{-1, 0, 2, 1}));
}

TEST(SceneRendererTest, ASecondCameraDrawsLinesAndTrianglesIntoItsPicture)
{
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    // size is half the height of the view, so 4 shows 8 units on 8 pixels.
    camera.size = 4; // a pixel for each unit
    camera.Object().SetPosition({104, 4});
    const auto picture = camera.targetTexture = std::make_shared<Texture>(8, 8);

    SceneObject& shapes = SceneObject::Create("Shapes");
    shapes.SetPosition({100, 0});
    auto& frame = shapes.Add<LineRenderer>();
    // The points are the centres of the corner pixels, so a line of width 1 covers exactly the
    // outermost ring.
    frame.SetPoints({{0.5f, 0.5f}, {7.5f, 0.5f}, {7.5f, 7.5f}, {0.5f, 7.5f}});
    frame.width = 1;
    frame.loop = true;
    frame.colour.a = 0.5f; // so that corners that overlap would show
    auto& roof = shapes.Add<MeshRenderer>();
    // With 6 in place of 6.2, the slanted edge would run right through pixel centres, such as
    // (5.5, 2.5), and leave it to rounding which ones are painted.
    roof.SetMesh({{2, 2}, {6.2f, 2}, {2, 6.2f}}, {0, 1, 2});
    // Index 2 needs a third point. The refused mesh leaves the earlier one in place, as the
    // triangle in the picture shows.
    EXPECT_THROW(roof.SetMesh({{}, {}}, {0, 1, 2}), std::invalid_argument);

    Scene::LateUpdate();
    EXPECT_TRUE(DrawnReds().empty()) << "nothing of it on the screen";
    camera.SetEnabled(false);
    shapes.Destroy();
    // The camera is off, so the picture keeps what the first LateUpdate painted and its version
    // stays at 1, although the shapes are gone.
    Scene::LateUpdate();
    std::string seen;
    // '#' is opaque white and '+' half-transparent white over black. A pixel of the frame painted
    // twice would be neither and leave a blank.
    for (const uint32_t pixel : picture->Pixels()) seen += pixel == 0xFFFFFFFF ? '#' : pixel == 0xFF808080 ? '+' : ' ';
    EXPECT_EQ(picture->version, 1u);
    EXPECT_EQ(seen, "++++++++"
                    "+      +"
                    "+ #    +"
                    "+ ##   +"
                    "+ ###  +"
                    "+ #### +"
                    "+      +"
                    "++++++++");
}

TEST(ColliderTest, FindsTheNearestObjectUnderAPoint)
{
    SceneObject& shape = House("Shape", {0, 0, 2}, 0).Object();
    // Given no points, it takes its outline from the sprite, which here is the opaque right half.
    shape.Add<PolygonCollider>();
    SceneObject& box = House("Box", {0, 0, 1}, 0).Object();
    box.Add<BoxCollider>();
    SceneObject& corner = SceneObject::Create("Corner");
    corner.SetPosition({0, 0, 3});
    corner.SetScale({2, 2});
    // The object's scale of 2 makes this the triangle (0, 0), (2, 0), (0, 2).
    corner.Add<PolygonCollider>().points = {{0, 0}, {1, 0}, {0, 1}};
    corner.layer = 4;

    // Each bit of layers stands for one layer, so -1 asks for all of them.
    const auto at = [](Vector2 point, int32_t layers = -1)
    {
        std::string names;
        for (const Collider* found : Collider::FindAt(point, layers)) names += found->Object().Name() + " ";
        return names;
    };
    // A smaller z is nearer: Box at 1, Shape at 2, Corner at 3.
    EXPECT_EQ(at({0.9f, 0.4f}), "Box Shape Corner ");
    EXPECT_EQ(at({-0.9f, 0.4f}), "Box ") << "the sprite is transparent there";
    // 0.5 + 1.4 = 1.9 is still inside the slanted edge, where x + y = 2. The next point, with a
    // sum of 2.9, is not.
    EXPECT_EQ(at({0.5f, 1.4f}), "Corner ");
    EXPECT_EQ(at({1.5f, 1.4f}), "");
    EXPECT_EQ(at({0.9f, 0.4f}, 1 << 4), "Corner ");
    EXPECT_EQ(Rectangle::Around(shape.Get<PolygonCollider>()->Outline()), (Rectangle{0, -0.5f, 1, 1}));
    box.SetActive(false);
    EXPECT_EQ(at({-0.9f, 0.4f}), "");
}

TEST(TextRendererTest, KnowsWhereItsTextStands)
{
    for (const char* anchor : {"UpperLeft", "MiddleCentre", "LowerRight"})
    {
        const Template sign("Sign", fmt::format("Sign place=3,2,0 TextRenderer text=城门 size=50 anchor={}", anchor),
                            [](std::string_view) { return std::string(); });
        const auto& text = *sign.Prototype().Clone(&Scene::Active()).Get<TextRenderer>();
        const Rectangle bounds = text.Bounds();
        // Two characters of size 50 are 100 wide, which is one world unit.
        EXPECT_FLOAT_EQ(bounds.width, 1) << anchor;

        DrawList list;
        list.Reset({1000, 500});
        text.Draw(list, {100, 0, 0, 100, 0, 0});
        // Four vertices for each of the two characters.
        ASSERT_EQ(list.Vertices().size(), 8u);
        for (const DrawList::Vertex& vertex : list.Vertices())
            EXPECT_TRUE(bounds.Contains(Vector2(vertex.position.x, 500 - vertex.position.y) / 100)) << anchor;
    }
}

/*
 * Follows scene objects from the text of a template through cloning, updating and destruction.
 * Read turns text into a Template, whose prototype lies dormant until a clone is put into a scene.
 * Witness components on the clones write each call they get into a shared record, which Happened
 * hands over. Further tests cover placing rectangles, reusing one template within another, the
 * wording of errors, handles to lost objects and the order of updates.
 */
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "tests/Happened.h"

#include <gtest/gtest.h>

namespace
{

// Records each life-cycle call under its tag, which tells several witnesses in one scene apart.
// Destruction also notes the active scene's name, to show which scene is current at that moment.
class Witness final : public Component
{
public:
    std::string tag;
    // The template gives the name of an object below, which is resolved to a handle.
    Handle<SceneObject> friend_;
    std::vector<int32_t> numbers;
    MEMBERS(tag, friend_, numbers)

    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnDisable() override { Tell("disable"); }
    void OnStart() override { Tell("start"); }
    void OnUpdate() override { Tell("update"); }
    void OnDestroy() override { Tell("destroy in " + Scene::Active().Name()); }

private:
    void Tell(const std::string& what) { happened += tag + ":" + what + " "; }
};
COMPONENT(Witness)

/// Stays when the scene changes.
class Settler final : public Component
{
public:
    // Moves the object away in the middle of cloning, while its children are still to be brought
    // to life.
    void OnCreate() override { Object().SetParent(&Scene::Persistent()); }
};
COMPONENT(Settler)

Template Read(std::string_view text)
{
    return Template("test", text,
                    [](std::string_view path) -> std::string
                    {
                        // Knows a single path. For any other, the exception's text ends up in the
                        // template's error, behind its name and line.
                        if (path == "Common/Button")
                            return "Button size=200,60 Witness tag=button\n  Label size=10,10\n";
                        throw std::invalid_argument("no template " + std::string(path));
                    });
}
} // namespace

TEST(SceneObjectTest, LivesFromTemplateToDestruction)
{
    const Template window = Read("Window size=800,600 Witness tag=a friend_=Inner numbers=1,2\n"
                                 "  Hidden active=false Witness tag=b\n"
                                 "    Inner\n");
    EXPECT_EQ(Happened(), "") << "a template itself is not alive";

    Scene::Begin("City");
    SceneObject& copy = window.Prototype().Clone(&Scene::Active());
    // All are created before the first is enabled. b sits on an inactive object, so it is created
    // but not enabled.
    EXPECT_EQ(Happened(), "a:create b:create a:enable ");
    Witness& witness = *copy.Get<Witness>();
    EXPECT_EQ(witness.friend_.Get(), copy.Find("Inner")) << "references point into the copy";
    EXPECT_EQ(witness.numbers, (std::vector{1, 2}));

    Scene::Update();
    Scene::Update();
    // Start comes once, right before the first update.
    EXPECT_EQ(Happened(), "a:start a:update a:update ");
    copy.Find("Hidden")->SetActive(true);
    Scene::Update();
    // Enabling happens within SetActive, while b's start waits for the next update and comes after
    // a's turn.
    EXPECT_EQ(Happened(), "b:enable a:update b:start b:update ");

    const Handle<SceneObject> inner = copy.Find("Inner");
    const Handle<Witness> handle = &witness;
    Scene::Begin("World");
    // Disabling goes from parent to child, destruction from child to parent, and the old scene is
    // still the active one throughout.
    EXPECT_EQ(Happened(), "a:disable b:disable b:destroy in City a:destroy in City ");
    // Handles are empty as soon as the object is destroyed, before FreeDestroyed is called.
    EXPECT_FALSE(inner);
    EXPECT_FALSE(handle);
    Scene::FreeDestroyed();
}

TEST(SceneObjectTest, MayMoveWhileItIsMade)
{
    const Template moving = Read("Home Settler\n  Inner Witness tag=a\n");
    SceneObject& home = moving.Prototype().Clone(&Scene::Active());
    EXPECT_TRUE(home.Find("Inner")->IsActive());
    // Although its parent moved to another scene while being made, the child is created and
    // enabled exactly once.
    EXPECT_EQ(Happened(), "a:create a:enable ");
}

TEST(SceneObjectTest, RectanglesFollowTheirParent)
{
    const Template window = Read("Window size=800,600\n"
                                 "  Corner anchor=top-right pos=-10,-20 size=100,50\n"
                                 "  Band anchor=fill-bottom size=0,40 margin=5,0,15,40\n"
                                 "  Whole\n");
    SceneObject& root = window.Prototype().Clone(&Scene::Active());
    const auto corners = [&](std::string_view name)
    {
        const SceneObject& object = *root.Find(name);
        const Rectangle area = object.Area();
        // Turns the lower left and upper right corners of the object's own rectangle into world
        // positions.
        return std::pair(object.ToWorld() * area.Min(), object.ToWorld() * area.Max());
    };
    using Corners = std::pair<Vector2, Vector2>;
    // The window is centred on the origin, so its upper right is (400, 300). Less (10, 20), this
    // gives the corner (390, 280), from which 100 × 50 extends left and down.
    EXPECT_EQ(corners("Corner"), Corners({290, 230}, {390, 280}));
    // The margins take 5 from the left and 15 from the right: -400 + 5 = -395 and 400 - 15 = 385.
    EXPECT_EQ(corners("Band"), Corners({-395, -300}, {385, -260}));
    // Without a size or an anchor, an object fills its parent.
    EXPECT_EQ(corners("Whole"), Corners({-400, -300}, {400, 300}));

    // This is a copy, so the changes count only once SetRect hands it back.
    RectTransform rect = *root.Rect();
    rect.SetSizeDelta({400, 200});
    root.SetRect(rect);
    root.SetScale({2, 2});
    // In the window's own units, the upper right is now (200, 100), which puts the corner at (90,
    // 30) to (190, 80). The scale of 2 doubles that.
    EXPECT_EQ(corners("Corner"), Corners({180, 60}, {380, 160}));

    SceneObject& corner = *root.Find("Corner");
    corner.SetWorldPosition({0, 0});
    EXPECT_EQ(corner.WorldPosition().Flat(), Vector2());
    // With true, the object keeps its place in the world and its position relative to the new
    // parent is worked out afresh.
    corner.SetParent(root.Find("Whole"), true);
    EXPECT_EQ(corner.WorldPosition().Flat(), Vector2());
}

TEST(TemplateTest, AmendsWhatItTakesOver)
{
    const Template window = Read("Window size=800,600\n"
                                 "  F_Yes :Common/Button pos=0,40 Witness tag=yes # the rest stays\n"
                                 "    Label Witness tag=\"two words\\n\"\n");
    const SceneObject& yes = *window.Prototype().Find("F_Yes");
    // The size comes from Common/Button, while the position and tag given here replace or add to
    // what it says.
    EXPECT_EQ(yes.Rect()->SizeDelta(), Vector2(200, 60));
    EXPECT_EQ(yes.Rect()->AnchoredPosition(), Vector2(0, 40));
    EXPECT_EQ(yes.Get<Witness>()->tag, "yes");
    // Label names a child that the button already has, so that child is amended and no second one
    // is made.
    EXPECT_EQ(yes.ChildCount(), 1u);
    EXPECT_EQ(yes.Child(0).Get<Witness>()->tag, "two words\n");
}

TEST(TemplateTest, SaysWhereItIsWrong)
{
    // Each message begins with the template's name and, where one line is to blame, its number
    // counted from 1.
    const std::pair<const char*, const char*> cases[] = {
        {"A\n  B Nothing", "test:2: no component Nothing"},
        {"A Witness tga=1", "test:1: Witness has no tga"},
        {"A Witness friend_=B", "test:1: no object B below A"},
        {"A Witness numbers=1,x", "test:1: \"x\" is not a whole number"},
        {"A size=1", "test:1: \"1\" is not x,y"},
        {"A\nB", "test:2: a template has one outermost object"},
        {"A :Other", "test:1: no template Other"},
        {"A text=\"open", "test:1: a quote is not closed"},
        {"# nothing", "test: the template is empty"},
    };
    // The try block is the loop's body, so a case that fails does not keep the following ones from
    // running.
    for (const auto& [text, message] : cases) try
        {
            Read(text);
            ADD_FAILURE() << text;
        }
        catch (const std::invalid_argument& failure)
        {
            EXPECT_STREQ(failure.what(), message);
        }
}

TEST(HandleTest, UsingNoneThrows)
{
    Handle<SceneObject> handle;
    EXPECT_THROW(handle->Name(), std::logic_error);
    handle = &SceneObject::Create("Gone");
    handle->Destroy();
    // A handle whose object was destroyed behaves like one that never had any.
    EXPECT_THROW(*handle, std::logic_error);
}

TEST(SceneUpdateTest, ThoseThatLeaveAndComeBackAreSteppedOnceEach)
{
    // Static, because a struct defined inside a function cannot use that function's ordinary local
    // variables.
    static std::string stepped;
    struct Stepper final : Component
    {
        void OnUpdate() override { stepped += Object().Name(); }
        void OnLateUpdate() override { stepped += Object().Name(); }
    };
    const auto step = []
    {
        Scene::Update();
        Scene::LateUpdate();
        // Hands over the record and empties it for the next step.
        return std::exchange(stepped, {});
    };
    for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name).Add<Stepper>();
    SceneObject& scene = Scene::Active();

    scene.Find("a")->SetActive(false);
    EXPECT_EQ(step(), "bcdbcd");
    scene.Find("c")->Destroy();
    scene.Find("a")->SetActive(true);
    // Each name appears once for Update and once for LateUpdate. a left and came back, so it now
    // stands behind b and d.
    EXPECT_EQ(step(), "bdabda");
    scene.Find("d")->Destroy();
    EXPECT_EQ(step(), "baba");
    Scene::Clear();
}

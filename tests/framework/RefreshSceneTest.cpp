/*
 * Feeds a RefreshScene a made-up press, frame by frame, and reads back which events it raised.
 * Hold can move the main camera while the press lasts, since a press under a moving view counts as
 * a drag. A second test checks that a ZOperation asks its condition at each Execute before it
 * works.
 */
#include "framework/scene/RefreshScene.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "framework/scene/ZOperation.h"
#include "tests/WindowFixture.h"

namespace
{
class Telling final : public RefreshScene
{
public:
    std::string told;
    void OnPressEvent(Vector2) override { told += "held "; }
    void OnPressUpEvent(Vector2) override { told += "let-go "; }
    void OnClickUp(Vector2) override { told += "click "; }
};

class RefreshSceneTest : public WindowFixture
{
protected:
    RefreshSceneTest() { camera.Add<Camera>().isMain = true; }
    void Hold(int frames, float moved = 0)
    {
        camera.SetPosition({});
        Input::Press(0, {10, 10});
        for (int i = 0; i < frames; ++i)
        {
            Input::NextFrame();
            scene.Execute();
            Frame();
            camera.SetPosition({moved * static_cast<float>(i), 0});
        }
        Input::Release(0);
        Input::NextFrame();
        scene.Execute();
    }
    SceneObject& camera = SceneObject::Create("MainCamera");
    Telling scene;
};
} // namespace

TEST_F(RefreshSceneTest, KnowsALongPressFromATapAndADrag)
{
    Hold(3);
    EXPECT_EQ(scene.told, "");
    // The camera ends 0.45 away (0.05 times 9), enough to turn ten frames, which make a long press
    // below, into a drag.
    Hold(10, 0.05f);
    EXPECT_EQ(scene.told, "") << "the view has moved";
    Hold(10);
    EXPECT_EQ(scene.told, "held let-go ");

    scene.told.clear();
    SceneGestures::Instance().onBeginDrag({});
    SceneGestures::Instance().onClickUp({});
    Hold(1);
    EXPECT_EQ(scene.told, "click let-go ");
}

TEST_F(RefreshSceneTest, OperationsRunWhileTheyMay)
{
    struct Painting final : ZOperation
    {
        using ZOperation::ZOperation;
        void DoWork(const Args& args) override { painted += args.Get<int32_t>(0); }
        int32_t painted = 0;
    };
    bool allowed = false;
    Painting painting({2}, [&] { return allowed; });
    // Refused here, so DoWork does not run. The second call adds 2 to 0; a total of 4 would mean
    // that the first had worked too.
    painting.Execute();
    EXPECT_FALSE(painting.m_can_excute.Value());
    allowed = true;
    painting.Execute();
    EXPECT_EQ(painting.painted, 2);
}

/*
 * Checks which quality is chosen and which camera effects come with it. Passing 0 leaves the
 * choice to the saved quality or the level: level 19 gets 3, level 20 gets 0, and a saved 2 then
 * gives 2.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/scene/Scene.h"
#include "records/saves/Settings.h"
#include "tests/save/PlayerFixture.h"

class GameQualityTest : public PlayerFixture
{
protected:
    // Takes away the camera made for this test, which effects refers to.
    ~GameQualityTest() override { Scene::Clear(); }

    /// The quality in use and what the camera shows with it.
    std::string Begin(int32_t quality)
    {
        roles.ChangeGameQualitys(quality);
        return std::to_string(roles.mGameQuality) + (effects.contrast ? " crisp" : "") +
               (effects.curves ? " warm" : "") + (effects.vignette ? " dark" : "") + (effects.bloom ? " glow" : "");
    }

    CameraEffects& effects = SceneObject::Create("Camera").Add<Camera>().Object().Add<CameraEffects>();
};

TEST_F(GameQualityTest, FollowsTheChoiceAndSpoilsBeginners)
{
    effects.Object().Get<Camera>()->isMain = true;
    player.lv = 19;
    EXPECT_EQ(Begin(0), "3 crisp warm");
    player.lv = 20;
    EXPECT_EQ(Begin(0), "0");
    roles.mImageQuality->quality = 2;
    EXPECT_EQ(Begin(0), "2 crisp warm dark glow");
    // A number other than 0 goes before the saved 2.
    EXPECT_EQ(Begin(1), "1 crisp dark glow");
    RoleManager::ChangeGameQuality(149);
    EXPECT_TRUE(effects.bloom);
    RoleManager::ChangeGameQuality(0);
    EXPECT_FALSE(effects.bloom);
}

/*
 * Shows a fixed picture during a switch and watches the time scale. A scale of 0 is lifted when
 * the view starts and when it ends; in between, OnUpdate restores normal speed after ten seconds.
 */
#include "engine/controls/ZCImage.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/scene/ZCLoadingPlane.h"

/// The usual loading view: a picture. It never leaves the game paused.
class NormalLoad final : public ZBaseLoad
{
public:
    Handle<SceneObject> Image;
    MEMBERS(Image)

    bool Init() override
    {
        // The view is kept for later switches, so the count has to start again here.
        waittime = 0;
        if (auto* image = Image ? Image->Get<ZCImage>() : nullptr)
            image->SetSprite(Sprite::find("UI2/Texture/China_Load4"));
        return true;
    }
    Routine PlayStart() override
    {
        GoOnWhenPaused();
        co_await NextFrame();
    }
    Routine PlayEnd() override
    {
        Log::Info(fmt::format("timeScale={}", Time::Scale()));
        GoOnWhenPaused();
        co_await NextFrame();
    }
    void OnUpdate() override
    {
        // Unscaled, because scaled time would stand still in a paused game.
        waittime += Time::UnscaledDeltaSeconds();
        if (waittime > 10 && Time::Scale() != 1) Time::SetScale(1);
    }

private:
    static void GoOnWhenPaused()
    {
        if (Time::Scale() == 0) Time::SetScale(1);
    }
    float waittime = 0;
};
COMPONENT(NormalLoad)

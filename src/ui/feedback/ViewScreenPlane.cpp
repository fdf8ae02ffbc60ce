/*
 * Plays the film named by the window's first argument and closes the window at its end. Failures
 * meet in GiveUp, which logs the reason and closes the window too: those thrown while the film is
 * read and started are caught in Init, and those that the player reports come through its `failed`
 * event.
 */
#include "engine/controls/VideoPlayer.h"
#include "framework/Resources.h"
#include "framework/window/ZBasePlane.h"
#include "save/ZConfigManager.h"

/// The window of a film; takes its name. It closes when the film is over or can't be played.
class ViewScreenPlane final : public ZBasePlane
{
public:
    void Init(const Args& args) override
    {
        player = mMainPlane->GetFObject<VideoPlayer>("F_VideoPlayer");
        player->isSilent = !ZConfigManager::Instance().mConfigInfo.mSound;
        // Both events are connected before Play, so that an end or a failure reported at once
        // isn't missed.
        player->ended.Set(this, [this] { CloseMySelf(false); });
        player->failed.Set(this, [this](const std::string& why) { GiveUp(why); });
        try
        {
            const std::string file = "films/" + args.Get<std::string>(0) + ".avi";
            auto bytes = Resources::Read(file);
            if (!bytes) throw std::runtime_error("there is no " + file);
            player->Play(std::make_shared<const Film>(*std::move(bytes)));
        }
        catch (const std::exception& failure)
        {
            GiveUp(failure.what());
        }
    }
    void Clear() override { player->Stop(); }

private:
    void GiveUp(const std::string& why)
    {
        Log::Error("the film can't be played: " + why);
        CloseMySelf(false);
    }

    Handle<VideoPlayer> player;
};
COMPONENT(ViewScreenPlane)

/*
 * Loads a rewarded video and plays it as soon as it is ready. ShowRewardAd makes the request, and
 * OnStep then follows the network's answers, passing each on as "OnAdEvent". With the local
 * network the whole run, from Loaded to Closed, happens before LoadReward returns.
 */
#include "login/Example.h"

#include "common/device/StandIn.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "framework/PlayerManager.h"

namespace
{
/// Plays a video that nobody sees.
class LocalAdverts final : public AdvertNetwork
{
public:
    void Start(const Config&) override {}
    void LoadReward(const Slot&, Listener listener) override
    {
        if (StandIn::Get() == StandIn::Refuses) listener(AdStep::LoadFailed, nullptr);
        if (StandIn::Get() != StandIn::Succeeds) return;
        // This pointer keeps the video alive while Show runs, because OnStep drops rewardAd at
        // Closed, in the middle of that call.
        const auto video = std::make_shared<LocalVideo>(listener);
        listener(AdStep::Loaded, video);
        listener(AdStep::Ready, video);
    }

private:
    struct LocalVideo final : Video
    {
        explicit LocalVideo(Listener listener) : listener(std::move(listener)) {}
        void Show() override
        {
            for (const AdStep step : {AdStep::Shown, AdStep::Finished, AdStep::Rewarded, AdStep::Closed})
                listener(step, nullptr);
        }
        const Listener listener;
    };
};
} // namespace

void Example::ShowRewardAd()
{
    if (!network) network = std::make_unique<LocalAdverts>();
    // The flag is set before Start is called, so later adverts go straight to loading.
    if (!std::exchange(isStarted, true))
        network->Start(
            {Settings::Text("adverts.appId"), Settings::Text("adverts.appName"), Settings::Text("adverts.mediation")});
    rewardAd = nullptr;
    const auto playAgain = [](int32_t count)
    {
        MNextPlayAgainCount = count;
        return std::pair<std::string, std::string>("金币", std::to_string(count) + "个");
    };
    network->LoadReward({Settings::Text("adverts.rewardVideoId"), Settings::Text("adverts.userId"), playAgain},
                        WhileAlive(this, [this](AdStep step, const std::shared_ptr<AdvertNetwork::Video>& video)
                                   { OnStep(step, video); }));
}

void Example::OnStep(AdStep step, const std::shared_ptr<AdvertNetwork::Video>& video)
{
    if (step == AdStep::Loaded) rewardAd = video;
    // The event goes out before Show, otherwise the local video would report Shown and Closed to
    // the game ahead of Ready.
    PlayerManager::Send("OnAdEvent", {step, video});
    if (step == AdStep::Ready && video) video->Show();
    if (step == AdStep::Finished) Log::Error("完成广告");
    if (step != AdStep::Closed) return;
    Log::Error("完成广告后关闭");
    rewardAd = nullptr;
}

#include "login/Example.h"

#include "common/StandIn.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "framework/PlayerManager.h"

namespace
{
/// Plays a video that nobody sees.
class LocalAdverts final : public AdvertNetwork
{
public:
    void Start(const std::string&) override {}
    void LoadReward(const std::string&, Listener listener) override
    {
        if (StandIn::Get() == StandIn::Refuses) listener(AdStep::LoadFailed, nullptr);
        if (StandIn::Get() != StandIn::Succeeds) return;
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
    if (!std::exchange(isStarted, true)) network->Start(Settings::Text("adverts.appId"));
    rewardAd = nullptr;
    network->LoadReward(Settings::Text("adverts.rewardVideoId"),
                        WhileAlive(this, [this](AdStep step, const std::shared_ptr<AdvertNetwork::Video>& video)
                                   { OnStep(step, video); }));
}

void Example::OnStep(AdStep step, const std::shared_ptr<AdvertNetwork::Video>& video)
{
    if (step == AdStep::Loaded) rewardAd = video;
    PlayerManager::Send("OnAdEvent", {step, video});
    if (step == AdStep::Ready && video) video->Show();
    if (step == AdStep::Closed) rewardAd = nullptr;
}

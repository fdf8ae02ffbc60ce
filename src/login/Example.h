#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <functional>
#include <memory>
#include <string>

/// What happens to a rewarded video, as "OnAdEvent" tells it.
enum class AdStep : int32_t
{
    LoadFailed = 0,
    Loaded = 1, // the detail is the video
    Cached = 2,
    Ready = 3, // and shown at once
    Shown = 4,
    DownloadClicked = 5,
    Closed = 6,
    Skipped = 7,
    Finished = 8,
    PlayFailed = 9,
    Rewarded = 10,
    AppDownloaded = 11,
    AppInstalled = 12,
};

/// Whoever sells the adverts. It answers later, or never, on the main thread.
class AdvertNetwork
{
public:
    struct Video
    {
        virtual ~Video() = default;
        virtual void Show() = 0;
    };
    using Listener = std::function<void(AdStep step, std::shared_ptr<Video> video)>;

    /// What the network is told, and what it may find out.
    struct Config
    {
        std::string appId, appName, mediation;
        bool useMediation = true, mayReadPhoneState = false, mayUseLocation = false, isPersonalised = false;
        double latitude = 39.4, longitude = 115.7; // instead of the real place
    };
    struct Slot
    {
        std::string id, userId;
        /// What a further video is rewarded with, if it is the `count`th: a name and an amount.
        std::function<std::pair<std::string, std::string>(int32_t count)> playAgain;
    };

    virtual ~AdvertNetwork() = default;
    virtual void Start(const Config& config) = 0;
    virtual void LoadReward(const Slot& slot, Listener listener) = 0;
};

/// Shows one rewarded video at a time.
class Example final : public ZManagerTemplate<Example>
{
public:
    void ShowRewardAd();

    std::unique_ptr<AdvertNetwork> network;        // the local stand-in until another one is put here
    static inline int32_t MNextPlayAgainCount = 0; // of the last offer of a further video

private:
    void OnStep(AdStep step, const std::shared_ptr<AdvertNetwork::Video>& video);

    std::shared_ptr<AdvertNetwork::Video> rewardAd;
    bool isStarted = false;
};

/*
 * Starts the protection service with two callbacks that only log; unless a service was assigned
 * beforehand, a local one answers within Start itself as StandIn tells it.
 */
#include "login/AntiManage.h"

#include "common/device/StandIn.h"
#include "engine/Log.h"

namespace
{
class LocalAntiService final : public AntiService
{
public:
    void Start(const std::string&, Listener listener) override
    {
        if (StandIn::Get() == StandIn::Succeeds) listener.succeeded({.id = "local"});
        if (StandIn::Get() == StandIn::Refuses) listener.failed(2003, "refused");
    }
};

void OnSucceed(const AntiService::User& user)
{
    Log::Info(fmt::format("id={} name={} type={}", user.id, user.name, user.type));
}
void OnFailed(int32_t code, const std::string& message)
{
    // These two codes are logged as an exit in place of the message, so the local refusal with
    // 2003 never shows "refused".
    const bool hasLeft = code == 2003 || code == 2005;
    Log::Error(hasLeft ? "退出" : message);
}
} // namespace

void AntiManage::InitSDK(const std::string& gameId)
{
    if (!service) service = std::make_unique<LocalAntiService>();
    service->Start(gameId, {OnSucceed, OnFailed});
}

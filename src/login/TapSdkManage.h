#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <functional>
#include <memory>
#include <string>

/// What one store offers: its login, and the protection of minors, which watches who plays and when and shows its own
/// windows. Whatever is asked is answered later, or never.
class TapService
{
public:
    struct Options
    {
        std::string clientId, clientToken;
        int32_t region = 0;      // mainland China
        int32_t language = 1;    // simplified Chinese
        int32_t orientation = 1; // upright
        bool hasLog = true;
        bool showsSwitchAccount = true;
        bool usesAgeRange = true;
    };
    /// The account's union id, empty for none, or why there is none.
    using Account = std::function<void(const std::string& unionId, const std::string& failure)>;
    using Answer = std::function<void(int32_t code, const std::string& extra)>;

    virtual ~TapService() = default;
    /// Throws when it refuses.
    virtual void Init(const Options& options) = 0;
    /// From then on it tells what it thinks of the player.
    virtual void Listen(Answer answer) = 0;
    virtual void GetCurrentAccount(Account reply) = 0;
    virtual void Login(const std::string& scope, Account reply) = 0;
    virtual void CheckMinor(const std::string& unionId) = 0;
};

/// Signs the player in with the store, beside the game's own login, and does what its protection of minors demands.
class TapSdkManage final : public ZManagerTemplate<TapSdkManage>
{
public:
    void LoadTap();

    std::unique_ptr<TapService> service; // the local stand-in until another one is put here

private:
    void Check(const std::string& unionId, const std::string& failure);
    void Answered(int32_t code, const std::string& extra);
};

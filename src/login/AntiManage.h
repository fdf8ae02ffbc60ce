#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <functional>
#include <memory>
#include <string>

/// The protection of minors of another store. It shows its own windows and ends the game itself when it has to.
class AntiService
{
public:
    struct User
    {
        std::string id{}, name{};
        int32_t type = 0;
    };
    struct Listener
    {
        std::function<void(const User& user)> succeeded;
        std::function<void(int32_t code, const std::string& message)> failed;
    };

    virtual ~AntiService() = default;
    virtual void Start(const std::string& gameId, Listener listener) = 0;
};

/// Starts it and logs what it says.
class AntiManage final : public ZManagerTemplate<AntiManage>
{
public:
    void InitSDK(const std::string& gameId);

    std::unique_ptr<AntiService> service; // the local stand-in until another one is put here
};

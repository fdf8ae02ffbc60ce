#pragma once

#include "protocol/G2C_LoginGate.h"

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct Player
{
    std::string device;    // the identity that logs in
    G2C_LoginGate profile; // as the gate tells it
    bool isUsed = true;    // the one of the device's accounts that a login opens
    std::string password;  // sealed; empty: can't be used from other devices
};

/// Everybody who has ever logged in, kept in a file of JSON that may be edited while the server is down.
class Players
{
public:
    /// An empty name keeps nothing.
    explicit Players(std::filesystem::path file);

    /// A device that is not known becomes a new player.
    Player& OfDevice(const std::string& device);
    std::vector<Player*> AccountsOf(const std::string& device) const;
    /// None when there is no such player.
    Player* Find(int64_t uid) const;

    /// A further account of the device, which uses it from now on.
    Player& Add(const std::string& device);
    void Use(Player& account);
    void Save() const;

private:
    const std::filesystem::path file;
    std::vector<std::unique_ptr<Player>> players;
};

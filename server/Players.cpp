/*
 * Loads the players from the JSON file once, at construction, and from then on answers out of
 * memory. Add and Use write the whole file anew, but a change made directly to a Player reaches it
 * only with the next Save. Each Player has its own allocation, so the references and pointers
 * handed out stay good while the list grows.
 */
#include "server/Players.h"

#include "engine/files/Files.h"
#include "protocol/Json.h"

#include <nlohmann/json.hpp>

Players::Players(std::filesystem::path path) : file(std::move(path))
{
    const auto text = file.empty() ? std::nullopt : Files::Read(file);
    // Without a file the list starts empty. One that isn't valid JSON throws here instead of being
    // taken for empty.
    if (!text) return;
    for (const auto& entry : nlohmann::json::parse(*text))
    {
        const SharedMessage profile = FromJson(G2C_LoginGate::Type, entry.at("profile"));
        // Entries may lack the last two: they count as used and without a password.
        players.push_back(std::make_unique<Player>(entry.at("device"), *profile.As<G2C_LoginGate>(),
                                                   entry.value("isUsed", true), entry.value("password", "")));
    }
}

Player& Players::OfDevice(const std::string& device)
{
    // A device whose accounts are all unused gets a new one too.
    for (Player* account : AccountsOf(device))
        if (account->isUsed) return *account;
    return Add(device);
}

std::vector<Player*> Players::AccountsOf(const std::string& device) const
{
    std::vector<Player*> accounts;
    for (const auto& player : players)
        if (player->device == device) accounts.push_back(player.get());
    return accounts;
}

Player* Players::Find(int64_t uid) const
{
    for (const auto& player : players)
        if (player->profile.id == uid) return player.get();
    return nullptr;
}

Player& Players::Add(const std::string& device)
{
    // Ids follow the count: the third player gets 10003 and stands at x = 120.
    const int32_t number = static_cast<int32_t>(players.size());
    players.push_back(std::make_unique<Player>(device, G2C_LoginGate{
                                                           .id = 10001 + number,
                                                           .ava = 100,
                                                           .bagNum = 50,
                                                           .crystal = 5000,
                                                           .lv = 1,
                                                           .gold = 100'000,
                                                           .x = 100 + 10 * number,
                                                           .y = 100,
                                                           .eraId = 1,
                                                           .maxPeople = 100,
                                                           .maxCardBagNum = 20,
                                                       }));
    Use(*players.back());
    return *players.back();
}

void Players::Use(Player& account)
{
    // Exactly one account of the device is left in use, whichever was before.
    for (Player* other : AccountsOf(account.device)) other->isUsed = other == &account;
    Save();
}

void Players::Save() const
{
    if (file.empty()) return;
    auto entries = nlohmann::json::array();
    for (const auto& player : players)
        entries.push_back({{"device", player->device},
                           {"profile", ToJson(player->profile)},
                           {"isUsed", player->isUsed},
                           {"password", player->password}});
    Files::Write(file, entries.dump(4));
}

#include "server/Players.h"

#include "engine/Files.h"
#include "protocol/Json.h"

#include <nlohmann/json.hpp>

Players::Players(std::filesystem::path path) : file(std::move(path))
{
    const auto text = file.empty() ? std::nullopt : Files::Read(file);
    if (!text) return;
    for (const auto& entry : nlohmann::json::parse(*text))
    {
        const SharedMessage profile = FromJson(G2C_LoginGate::Type, entry.at("profile"));
        players.push_back(std::make_unique<Player>(entry.at("device"), *profile.As<G2C_LoginGate>()));
    }
}

Player& Players::OfDevice(const std::string& device)
{
    for (const auto& player : players)
        if (player->device == device) return *player;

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
    Save();
    return *players.back();
}

void Players::Save() const
{
    if (file.empty()) return;
    auto entries = nlohmann::json::array();
    for (const auto& player : players)
        entries.push_back({{"device", player->device}, {"profile", ToJson(player->profile)}});
    Files::Write(file, entries.dump(4));
}
